#include "reports/rpt_working_trial_balance.h"

#include "core/client/selected_client.h"
#include "reports/departments.h"
#include "reports/listings.h"

namespace reports {

RPT_WORKING_TRIAL_BALANCE::RPT_WORKING_TRIAL_BALANCE(const QString& caption)
    : ReportScreen("RPT_WORKING_TRIAL_BALANCE", caption.isEmpty() ? "" : "Working Trial Balance",
                   "_Working_Trial_Balance") {
    addBook();
    addYear();
    addMemo();
    addZeroBalances();
    chkExtraLine = addBox("chkExtraLine", "Print an e&xtra line for adjustments?");
    addDepartments();
    addLandscape();
}

void RPT_WORKING_TRIAL_BALANCE::gen_report(printing::ReportRun& run) {
    if (!run.askForFile()) return;
    setHeadings(run, "WORKING TRIAL BALANCE");
    if (year() > 0) run.setYear(cboPeriod->currentText());
    run.values.set("llExtraLine", chkExtraLine->isChecked());
    run.values.set("llZeroBal", chkZEROBAL->isChecked());
    eachDepartmentPart(run, chkGrpbyDept->isChecked(),
                       workingTrialBalance(core::selectedClient().gcFileSelected, book(), year()),
                       [&](const tables::RowList& PRINREPORT) {
                           run.REPORT_FORM(layout("working_trial_balance"), PRINREPORT);
                       });
}

}  // namespace reports
