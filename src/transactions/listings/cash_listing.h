// The listing of receipts (TRANSACTIONS_CASH_RECEIPTS_LISTING) or of disbursements
// (TRANSACTIONS_CASH_DISB_LISTING): by dates, references and payee, on request with the distributions.
#pragma once

#include "transactions/listings/cash_report_screen.h"

namespace transactions {

class CashListing : public CashReportScreen {
    Q_OBJECT

   public:
    // llPTF: it begins with a file as its output.
    CashListing(const QString& stem, core::EntryKind kind, const QString& JCODE,
                bool llPTF = false);

   private:
    void addRanges();
    void addSort();
    void offer(const CashRows::Choices& choices) override;
    void gen_report(printing::ReportRun& run) override;

    classes::a_cntdatepicker *cntStartDate, *cntEndDate;
    classes::a_combobox *cboRefNoStart, *cboRefNoEnd, *cboSort;
    classes::a_checkbox *chkMonthSub, *chkInclDist;
};

}  // namespace transactions
