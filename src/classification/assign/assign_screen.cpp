#include "classification/assign/assign_screen.h"

#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/look.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/first_lines.h"

namespace classification {

using namespace classes;

namespace {

std::vector<ShownRows::Column> withNumberAndMark(std::vector<ShownRows::Column> columns,
                                                 const QString& markCaption) {
    columns.insert(columns.begin(), {{"ACNO", "Account Number"}, {"ACNA", "Account Name"}});
    columns.push_back({"SEL_AC", markCaption});
    return columns;
}

}  // namespace

const QString AssignScreen::RangeByClicks =
    "NOTE - To select a range of accounts, click the first account in the range, then press "
    "SHIFT-CLICK on the last account.";

AssignScreen::AssignScreen(const char* name, const QString& caption,
                           const std::vector<ShownRows::Column>& columns,
                           const QString& markCaption)
    : a_form(name, caption),
      stem(core::selectedClient().gcFileSelected),
      COA(core::openMember(stem, core::Member::COA)),
      grdAccounts(new MarkGrid(listed, withNumberAndMark(columns, markCaption))),
      cmdAssign(new a_commandbutton("cmdAssign", "&Assign")),
      chkClearGrid(new a_checkbox("chkClearGrid", "Clear grid after eac&h assignment?")) {
    grdAccounts->rowsInSight = 12;
    chkClearGrid->setChecked(true);
    // A write that fails ends it there: the grid stays as it is, with its marks.
    connect(cmdAssign, &QPushButton::clicked, this, [this] { tryTo([this] { assign(); }); });
}

void AssignScreen::place(const Parts& parts) {
    auto* cmdMarkAll = makeButton("cmdMarkAll", "&Mark All", [this] { markAll(true); });
    auto* cmdClearAll = makeButton("cmdClearAll", "C&lear All", [this] { markAll(false); });
    auto* cmdOK = makeButton("cmdOK", "&Done", [this] { QueryUnload(); });

    auto* marking = new QHBoxLayout;
    marking->addWidget(chkClearGrid);
    marking->addStretch();
    marking->addWidget(cmdMarkAll);
    marking->addWidget(cmdClearAll);

    auto* assigning = new QHBoxLayout;
    assigning->addLayout(parts.choice);
    assigning->addSpacing(look::Gap);
    assigning->addStretch();
    assigning->addWidget(cmdAssign);
    if (parts.cmdRemove) assigning->addWidget(parts.cmdRemove);
    assigning->addWidget(cmdOK);

    auto* lines = new QVBoxLayout(this);
    lines->addLayout(parts.above);
    lines->addWidget(new a_label(parts.explanation));
    lines->addWidget(grdAccounts, 1);
    lines->addWidget(makeHint(parts.rangeNote));
    lines->addLayout(marking);
    lines->addWidget(new a_line);
    lines->addLayout(assigning);
}

void AssignScreen::refill(const QByteArray& codeField, const tables::Filter& only) {
    listed.refill(accountsToMark(COA, codeField, only));
    grdAccounts->showAccounts();
}

void AssignScreen::markAll(bool isMarked) {
    listed.markAll(isMarked);
    grdAccounts->showAccounts();
}

core::Message AssignScreen::noAccountsTo(const QString& what) {
    return {"NO ACCOUNTS IN GRID!", "There are NO accounts in the grid to " + what + "!",
            core::Icon::Stop};
}

bool AssignScreen::hasMarks(const core::Message& ifEmpty, const QString& ifUnmarked) {
    if (listed.isAnyMarked()) return true;
    if (listed.SUBSET.isEmpty())
        core::asking().show(ifEmpty);
    else if (core::asking().agree(
                 "NO ACCOUNTS MARKED - MARK ALL ACCOUNTS?!",
                 ifUnmarked + "\n\nDo you want to mark all the accounts in the grid?"))
        markAll(true);
    else
        grdAccounts->setFocus();
    return false;
}

bool AssignScreen::apply(const Assigned& assigned, const Write& write) {
    const std::vector<bool> isWritten = write(listed.marked(assigned.column, assigned.field));
    const bool isAny = std::ranges::find(isWritten, true) != isWritten.end();
    const QStringList renewed = isAny ? QStringList() : renewMarked(assigned);
    if (renewed.isEmpty()) listed.show(assigned.column, assigned.value, isWritten);
    grdAccounts->showAccounts();
    grdAccounts->setFocus();  // the next accounts are marked there
    if (renewed.isEmpty()) return true;
    core::asking().tell("ACCOUNTS CHANGED!",
                        "Another user has changed the following accounts since they were "
                        "listed:\n\n" +
                            core::firstLines(renewed, 20) +
                            "\n\nNothing has been assigned or removed yet.  The accounts are now "
                            "shown as they are.  Clear the marks of those that are to stay so, and "
                            "do it again.");
    return false;
}

// Answers the numbers of those that were shown with something else.
QStringList AssignScreen::renewMarked(const Assigned& assigned) {
    const int column = listed.SUBSET.column(assigned.column),
              SEL_AC = listed.SUBSET.column("SEL_AC");
    QStringList renewed;
    for (tables::RowList::Row& row : listed.SUBSET) {
        if (!row.flag(SEL_AC)) continue;
        const std::optional<tables::Record> account = accounts::ListedAccount::of(row).in(COA);
        if (!account) continue;
        const QString stored = account->text(COA.field(assigned.field));
        if (tables::sameText(stored, row.text(column))) continue;
        row.set(column, stored);
        renewed += account->text(COA.field("ACNO")).trimmed();
    }
    return renewed;
}

void AssignScreen::clearIfWanted() {
    if (chkClearGrid->isChecked()) markAll(false);
}

}  // namespace classification
