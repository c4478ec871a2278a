// The adjusting entries of a book, line by line, and on request the summary entry, in which their profit
// or loss is closed to the client's closing accounts.
#pragma once

#include "printing/report_screen.h"
#include "reports/journal_entries/entry_rows.h"

namespace reports {

class RPT_JOURNAL_ENTRIES : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_JOURNAL_ENTRIES(const QString& caption = {})
        : RPT_JOURNAL_ENTRIES("RPT_JOURNAL_ENTRIES", caption, {}) {}

   protected:
    // For the listing of the journal-entry screen, which has one journal's entries in an order of its
    // own. The journals are then offered by their codes, as that screen has them.
    RPT_JOURNAL_ENTRIES(const char* name, const QString& caption, const ListedEntries& listed);

   private:
    void addJournals();
    void setUpClosingAccounts();
    EntryChoice choice() const;
    void gen_report(printing::ReportRun& run) override;
    bool staysOpen(const printing::ReportRun&) const override { return lacksClosingAccounts_; }

    const ListedEntries listed_;
    classes::a_combobox* cboJournal;
    classes::a_checkbox *chkUnposted, *chkSummary;
    classes::a_commandbutton* cmdACClose;
    bool lacksClosingAccounts_ = false;  // in the last run
};

}  // namespace reports
