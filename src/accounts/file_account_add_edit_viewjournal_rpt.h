// The report "Journal Entries by Account": the lines that the journal view of an account shows.
#pragma once

#include "printing/report_screen.h"
#include "tables/record.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT : public printing::ReportScreen {
    Q_OBJECT

   public:
    // `lcJournal` and `lcBook` say how the lines were chosen. The lines must outlive the screen.
    FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT(const tables::Record& account,
                                          const tables::RowList& lines, const QString& lcJournal,
                                          const QString& lcBook);

   private:
    void gen_report(printing::ReportRun& run) override;

    const tables::RowList& PRINREPORT;
    const QString lcAcctInfo_, lcJournal_, lcBook_;
    classes::a_checkbox *chkSubtotals, *chkTotals;
};

}  // namespace accounts
