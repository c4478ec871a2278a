// The accountant's worksheet: every account from its beginning balance to the adjusted one.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_WORKING_TRIAL_BALANCE : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_WORKING_TRIAL_BALANCE(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;

    classes::a_checkbox* chkExtraLine;
};

}  // namespace reports
