// A workpaper for each account type or group code: last year's balances and this year's, in detail with
// the adjustments.
#pragma once

#include "printing/report_screen.h"
#include "reports/adjusted/lead_schedule_rows.h"

namespace reports {

class RPT_LEAD_SCHEDULES : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_LEAD_SCHEDULES(const QString& caption = {});

   private:
    void addGrouping();
    void addAccountsToInclude();
    LeadSchedules choice() const;
    void groupingChanged();
    void enableControls();
    void update_ranges();
    void gen_report(printing::ReportRun& run) override;

    classes::a_optiongroup *opgGroupBy, *opgInclude, *opgFormat;
    classes::a_combobox *cboGroups, *cboBeg, *cboEnd;
    classes::a_checkbox* chkNoPgBreaks;
};

}  // namespace reports
