// All that was posted to a range of accounts between two days, cash and adjustments together.
#pragma once

#include "lookups/account_range_boxes.h"
#include "printing/report_screen.h"

namespace reports {

class RPT_GENERAL_LEDGER : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_GENERAL_LEDGER(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;

    lookups::AccountRangeBoxes* accounts_;
    classes::a_cntdatepicker *cntStartDate, *cntEndDate;
};

}  // namespace reports
