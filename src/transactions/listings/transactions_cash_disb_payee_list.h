// What was paid to each payee, account by account: the totals that a form 1099 needs.
#pragma once

#include "lookups/account_range_boxes.h"
#include "transactions/listings/cash_report_screen.h"

namespace transactions {

class TRANSACTIONS_CASH_DISB_PAYEE_LIST : public CashReportScreen {
    Q_OBJECT

   public:
    TRANSACTIONS_CASH_DISB_PAYEE_LIST(const QString& stem, const QString& JCODE,
                                      bool llPTF = false);

   private:
    void gen_report(printing::ReportRun& run) override;

    lookups::AccountRangeBoxes* accounts_;
};

}  // namespace transactions
