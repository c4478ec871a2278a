#include "reports/journal_entries/rpt_journal_entries.h"

#include "clientfiles/information/acclose_allocations.h"
#include "clientfiles/information/allocations.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/ledger/entry.h"
#include "tables/cursor.h"

namespace reports {

using clientfiles::Allocations;
using printing::ReportRun;

RPT_JOURNAL_ENTRIES::RPT_JOURNAL_ENTRIES(const char* name, const QString& caption,
                                         const ListedEntries& listed)
    : ReportScreen(name, caption, "_Journal_Entries"), listed_(listed) {
    addBook();
    addJournals();
    addMemo();
    chkUnposted = addBox("chkUnposted", "Include &UNPOSTED journal entries?");
    chkSummary = new classes::a_checkbox("chkSummary", "Include &Summary Journal Entry report?");
    cmdACClose =
        new classes::a_commandbutton("cmdACClose", "Setup Closing P&&L Account &Allocations");
    fields->add("", {chkSummary, cmdACClose});
    addLandscape();
    cmdACClose->hide();
    chkSummary->changed = [this] { cmdACClose->setVisible(chkSummary->isChecked()); };
    connect(cmdACClose, &QPushButton::clicked, this, &RPT_JOURNAL_ENTRIES::setUpClosingAccounts);
}

void RPT_JOURNAL_ENTRIES::addJournals() {
    fields->add("&Journal Code",
                cboJournal = new classes::a_combobox("cboJournal", {"ALL JOURNAL CODES"}));
    const tables::Table JRLS =
        openMember(core::selectedClient().gcFileSelected, core::Member::JRLS);
    for (tables::Cursor journal(JRLS, listed_.JCODE ? "JCODE" : ""); journal.next();) {
        const QString JCODE = journal.text(JRLS.field("JCODE"));
        if (journal.integer(JRLS.field("TYPE")) == int(core::EntryKind::JournalEntry))
            cboJournal->add(JCODE + " - " + journal.text(JRLS.field("DESC")), JCODE);
    }
    cboJournal->setCurrentIndex(0);
    alignWithBook(cboJournal);
}

void RPT_JOURNAL_ENTRIES::setUpClosingAccounts() {
    clientfiles::ACCLOSE_ALLOCATIONS allocations;
    const Hidden hidden(*this);
    allocations.run();
}

EntryChoice RPT_JOURNAL_ENTRIES::choice() const {
    EntryChoice chosen{.book = book(), .withUnposted = chkUnposted->isChecked(), .listed = listed_};
    if (cboJournal->currentIndex() > 0) chosen.JCODE = cboJournal->currentData().toString();
    return chosen;
}

void RPT_JOURNAL_ENTRIES::gen_report(ReportRun& run) {
    const QString stem = core::selectedClient().gcFileSelected;
    // Not kept open: Client Information of older releases wants that table for itself.
    std::optional<tables::RowList> ALLOCATIONS, SUMREPORT;
    if (chkSummary->isChecked()) ALLOCATIONS = Allocations(stem).rows();
    lacksClosingAccounts_ = ALLOCATIONS && ALLOCATIONS->isEmpty();
    if (lacksClosingAccounts_) {
        core::asking().tell("INVALID CLOSING ACCOUNT",
                            "When printing the Summary Journal Entry report, at least one account "
                            "to close P&L to must be selected.");
        return setUpClosingAccounts();
    }

    tables::RowList PRINREPORT = journalEntryLines(stem, choice());
    if (ALLOCATIONS) SUMREPORT = summaryEntry(stem, PRINREPORT, *ALLOCATIONS);
    const QString title = "JOURNAL ENTRIES for " + cboBook->currentText().trimmed();
    setHeadings(run, title);
    const ReportRun::Result entries =
        run.REPORT_FORM(layout("journal_entries"), PRINREPORT.sort("REFNO, HTNO, ACNO"));
    if (!SUMREPORT || entries == ReportRun::Result::NoData || run.wasCancelled()) return;
    setHeadings(run, "SUMMARY " + title);
    run.REPORT_FORM(layout("journal_entries_summary"), *SUMREPORT);
}

}  // namespace reports
