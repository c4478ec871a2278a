#include "transactions/archive/transactions_journal_entries_archive.h"

#include "classes/fields.h"
#include "classes/lists/column_totals.h"
#include "classes/look.h"

namespace transactions {

using namespace classes;
using Viewer = TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE;

namespace {

constexpr int DebitColumn = 2, CreditColumn = 3;

void addShown(QBoxLayout& parts, const QString& caption, a_entrygrid* grid) {
    auto* label = new a_label(caption);
    label->setBuddy(grid);
    grid->setReadOnly(true);
    grid->setFocusPolicy(Qt::StrongFocus);
    grid->rowsInSight = 6;
    parts.addWidget(label);
    parts.addWidget(grid, 1);
}

}  // namespace

Viewer::TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE(const QString& stem, const QString& JCODE)
    : a_form("TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE", "Archived Journal Entries"),
      entries_(core::archivedEntries(stem, JCODE)),
      JTAD(core::openMember(stem, core::Member::COA)) {
    auto* parts = new QVBoxLayout(this);
    addEntries(*parts);
    parts->addSpacing(look::SmallGap);
    addDetails(*parts);

    chkIncludeAmts =
        new a_checkbox("chkIncludeAmts", "&Include the adjustment amounts when selected.");
    auto* cmdSelect = new a_commandbutton("cmdSelect", "&Select");
    Buttons* buttons = dialogButtons({cmdSelect});
    buttons->insertWidget(0, chkIncludeAmts);
    parts->addLayout(buttons);

    connect(grdHeader, &a_grid::rowChanged, this, &Viewer::refresh_details);
    connect(grdHeader, &a_grid::rowChosen, this, &Viewer::select);
    connect(cmdSelect, &QPushButton::clicked, this, &Viewer::select);
    refresh_details();
}

void Viewer::addEntries(QBoxLayout& parts) {
    for (const core::ArchivedEntry& entry : entries_)
        JTAH.add(entry.REFNO, entry.DESC);
    JTAH.setCurrent(0);
    grdHeader = new a_entrygrid("grdHeader", JTAH,
                                {{"REFNO", "Reference Number"}, {"DESC", "Description"}});
    addShown(parts, "&Archived Journal Entries", grdHeader);
}

void Viewer::addDetails(QBoxLayout& parts) {
    grdDetails = new a_entrygrid("grdDetails", JTAD.JE_CURSOR,
                                 {{"ACNO", "Account Number"},
                                  {"ACNA", "Account Name"},
                                  {"DEBIT", "Debit"},
                                  {"CREDIT", "Credit"}});
    addShown(parts, "Adjustment &Details", grdDetails);
    auto* totals = new ColumnTotals(*grdDetails, "Totals");
    txtDebits = totals->add(DebitColumn, "txtDebits");
    txtCredits = totals->add(CreditColumn, "txtCredits");
    parts.addWidget(totals);
}

core::ArchivedEntry Viewer::highlighted() const {
    return entries_.empty() ? core::ArchivedEntry() : entries_[JTAH.current()];
}

void Viewer::refresh_details() {
    JTAD.load(highlighted().lines);
    grdDetails->refresh();
    grdDetails->scrollToTop();
    txtDebits->setMoney(JTAD.total(JournalLines::Side::Debit));
    txtCredits->setMoney(JTAD.total(JournalLines::Side::Credit));
}

void Viewer::select() {
    choice = {true, chkIncludeAmts->isChecked(), highlighted()};
    release();
}

}  // namespace transactions
