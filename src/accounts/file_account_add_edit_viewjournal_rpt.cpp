#include "accounts/file_account_add_edit_viewjournal_rpt.h"

#include "accounts/behind_account.h"

namespace accounts {

FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT::FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT(
    const tables::Record& account, const tables::RowList& lines, const QString& lcJournal,
    const QString& lcBook)
    : ReportScreen("FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT",
                   "JOURNAL ENTRIES FOR " + numberAndName(account).toUpper(), "_Journal_Entries"),
      PRINREPORT(lines),
      lcAcctInfo_(numberAndName(account)),
      lcJournal_(lcJournal),
      lcBook_(lcBook) {
    addMemo();
    addLandscape();
    chkSubtotals = addBox("chkSubtotals", "Print &Subtotals?");
    chkTotals = addBox("chkTotals", "Print &Totals?", true);
    setToFile(false);
}

void FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT::gen_report(printing::ReportRun& run) {
    // Beside the client's files, wherever his other reports go.
    run.file.lcPTF_Folder = printing::clientFolder();
    run.setHeadings("Journal Entries by Account");
    run.values.set("lcAcctInfo", lcAcctInfo_);
    run.values.set("lcRT_BOOK", lcBook_);
    run.values.set("lcRT_CRITERIA", lcJournal_);
    run.values.set("lcRT_MEMO", txtRptMemo->text().trimmed());
    run.values.set("llSubtotals", chkSubtotals->isChecked());
    run.values.set("llTotals", chkTotals->isChecked());
    run.REPORT_FORM(layout("file_account_add_edit_viewjournal"), PRINREPORT);
}

}  // namespace accounts
