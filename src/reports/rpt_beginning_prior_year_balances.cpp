#include "reports/rpt_beginning_prior_year_balances.h"

#include "core/client/selected_client.h"
#include "core/dates.h"
#include "reports/listings.h"

namespace reports {

namespace {

QString current_period() { return core::SayDate(core::selectedClient().gdYr_End, 9); }

}  // namespace

RPT_BEGINNING_PRIOR_YEAR_BALANCES::RPT_BEGINNING_PRIOR_YEAR_BALANCES(const QString& caption)
    : ReportScreen("RPT_BEGINNING_PRIOR_YEAR_BALANCES", caption,
                   "_Beginning_PriorYear_Balances_Report") {
    addBook();
    addYear();
    addMemo();
    addLandscape();
    chkInclCY = addBox("chkInclCY",
                       "&Include comparative current year ( " + current_period() + " ) balances?");
    cboPeriod->changed = [this] { yearChanged(); };
    yearChanged();
}

void RPT_BEGINNING_PRIOR_YEAR_BALANCES::yearChanged() {
    chkInclCY->setVisible(year() > 0);
    chkInclCY->setEnabled(year() > 0);
    chkInclCY->setChecked(year() > 0);
}

void RPT_BEGINNING_PRIOR_YEAR_BALANCES::gen_report(printing::ReportRun& run) {
    setHeadings(run, "BEGINNING / PRIOR YEAR BALANCES REPORT");
    run.values.set("lcCurrentPeriod", current_period());
    run.values.set("llIncludeCY", chkInclCY->isChecked());
    run.REPORT_FORM(layout("beginning_prior_year_balance"),
                    beginningBalances(core::selectedClient().gcFileSelected, book(), year()));
}

}  // namespace reports
