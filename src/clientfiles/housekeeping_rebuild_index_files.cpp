#include "clientfiles/housekeeping_rebuild_index_files.h"

#include "classes/fields.h"
#include "classes/look.h"
#include "clientfiles/listing/file_list_messages.h"
#include "core/asking.h"
#include "core/client/selected_client.h"

namespace clientfiles {

using namespace classes;
using core::asking;
using core::Member;

namespace {

constexpr std::pair<Member, const char*> Tables[] = {{Member::COA, "Chart of Accounts"},
                                                     {Member::LUPS, "Lookup Data"},
                                                     {Member::CTH, "Cash Transactions - Headers"},
                                                     {Member::CTD, "Cash Transactions - Details"},
                                                     {Member::JTH, "Journal Entries - Headers"},
                                                     {Member::JTD, "Journal Entries - Details"},
                                                     {Member::JRLS, "Journals"}};

bool agrees(const QString& question) {
    return asking().agree("REBUILD INDEX FILES?", question, core::Button::No);
}

// Empty for a table that cannot be opened: the others can be rebuilt all the same.
QString recordsOf(const QString& stem, Member member) {
    try {
        return countText(
            openMember(stem, member, {.readOnly = true, .ask = false, .withIndex = false})
                .recordCount());
    } catch (const tables::TableError&) {
        return {};
    }
}

bool rebuild(const QString& stem, Member member, bool llFixPKs) {
    try {
        const tables::NoQuestions meanwhile;
        core::Make_CDX(member, stem, llFixPKs);
        return true;
    } catch (const tables::TableError&) {
        return false;
    }
}

}  // namespace

HOUSEKEEPING_REBUILD_INDEX_FILES::HOUSEKEEPING_REBUILD_INDEX_FILES()
    : a_form("HOUSEKEEPING_REBUILD_INDEX_FILES", "Rebuild Index Files"),
      stem_(core::selectedClient().gcFileSelected) {
    if (!agrees("WARNING:  This option requires EXCLUSIVE access to the following data file:\n\n" +
                stem_ + "\n\nOK TO PROCEED WITH REBUIDING INDEX FILES?")) {
        release();
        return;
    }
    asking().showStatusPanel(false);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(tableRows());
    lines->addWidget(new a_line);
    lines->addWidget(chkPKs = new a_checkbox("chkPKs", "&Re-assign PK's?"));
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    lines->addLayout(dialogButtons({cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, &HOUSEKEEPING_REBUILD_INDEX_FILES::ok);
}

HOUSEKEEPING_REBUILD_INDEX_FILES::~HOUSEKEEPING_REBUILD_INDEX_FILES() {
    asking().showStatusPanel(true);
}

QGridLayout* HOUSEKEEPING_REBUILD_INDEX_FILES::tableRows() {
    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(3 * look::Gap);
    const auto addRow = [&](const QString& description, const QString& records) {
        const int row = grid->rowCount();
        QLabel *left = new a_label(description), *right = new a_label_right_justified(records);
        grid->addWidget(left, row, 0);
        grid->addWidget(right, row, 1);
        return std::array{left, right};
    };
    for (QLabel* heading : addRow("File Description", "Number of Records"))
        heading->setFont(look::bold(font()));
    grid->addWidget(new a_line, grid->rowCount(), 0, 1, 3);
    for (const auto& [member, description] : Tables) {
        const QString alias = core::memberTable(member).alias;
        addRow(description, recordsOf(stem_, member))[1]->setObjectName("lblRecords" + alias);
        auto* status = new a_label({}, qPrintable("lblStatus" + alias));
        status->setMinimumWidth(fontMetrics().horizontalAdvance("Reindexing") * 5 / 4);
        grid->addWidget(status, grid->rowCount() - 1, 2);
        statuses_.emplace_back(member, status);
    }
    return grid;
}

void HOUSEKEEPING_REBUILD_INDEX_FILES::ok() {
    if (!agrees("This option requires EXCLUSIVE access to the following file:\n\n" + stem_ +
                "\n\nHAVE YOU VERIFIED THAT NO ONE EXCEPT YOU IS ACCESSING THIS DATA FILE?"))
        return;
    bool isAnyPassed = false;
    for (const auto& [member, status] : statuses_) {
        status->setText("Reindexing");
        repaint();
        const bool isDone = rebuild(stem_, member, chkPKs->isChecked());
        status->setText(isDone ? "Done" : "Passed");
        isAnyPassed |= !isDone;
    }
    if (isAnyPassed)
        asking().tell("SOME FILES COULD NOT BE REINDEXED!",
                      "Any of the files marked PASSED could not be reindexed because the file "
                      "could not be accessed!  You might want to run this option again in a few "
                      "minutes.");
    else
        asking().tell("REINDEXING COMPLETED!", "All files have been reindexed!");
    release();
}

}  // namespace clientfiles
