#include "transactions/listings/transactions_cash_disb_payee_list.h"

namespace transactions {

TRANSACTIONS_CASH_DISB_PAYEE_LIST::TRANSACTIONS_CASH_DISB_PAYEE_LIST(const QString& stem,
                                                                     const QString& JCODE,
                                                                     bool llPTF)
    : CashReportScreen("TRANSACTIONS_CASH_DISB_PAYEE_LIST", "Payee Listing", "_Payee_Listing",
                       CashRows(stem, core::EntryKind::Disbursement, JCODE),
                       textsOf(core::EntryKind::Disbursement)) {
    addMemo();
    addJournal("Include ALL &Journals?");
    chkAllJournals->setFocusPolicy(Qt::ClickFocus);
    accounts_ = new lookups::AccountRangeBoxes(*this, *fields, "Account Number  &Start");
    addPayee();
    addLandscape();
    setToFile(llPTF);
    renewChoices();
}

void TRANSACTIONS_CASH_DISB_PAYEE_LIST::gen_report(printing::ReportRun& run) {
    beginRun(run, "PAYEE DISBURSEMENTS");
    run.REPORT_FORM(layout("cash_disb_payee"),
                    rows_.byAccountAndPayee(accounts_->range(), chosenPayee()));
}

}  // namespace transactions
