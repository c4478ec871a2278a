// The balances that were entered for the beginning of the year or for a prior year, to be checked.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_BEGINNING_PRIOR_YEAR_BALANCES : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_BEGINNING_PRIOR_YEAR_BALANCES(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;
    void yearChanged();

    classes::a_checkbox* chkInclCY;
};

}  // namespace reports
