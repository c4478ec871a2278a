#include "transactions/listings/transactions_cash_disb_reports.h"

#include "classes/controls/labels.h"
#include "classes/look.h"
#include "transactions/listings/cash_listing.h"
#include "transactions/listings/transactions_cash_disb_payee_list.h"

namespace transactions {

using namespace classes;

TRANSACTIONS_CASH_DISB_REPORTS::TRANSACTIONS_CASH_DISB_REPORTS(const QString& stem,
                                                               const QString& JCODE)
    : a_form("TRANSACTIONS_CASH_DISB_REPORTS", "Cash Disbursements Reports"),
      stem_(stem),
      JCODE_(JCODE),
      chkCashDisbListing(new a_checkbox("chkCashDisbListing", "Cash &Disbursements Listing")),
      chkPayeeListing(new a_checkbox("chkPayeeListing", "&Payee Disbursements Listing ")) {
    chkCashDisbListing->setChecked(true);
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(chkCashDisbListing);
    lines->addWidget(chkPayeeListing);
    lines->addSpacing(look::SmallGap);
    lines->addWidget(
        makeHint("The Payee Disbursements Listing shows the total amount paid to each payee by "
                 "account number."));
    lines->addWidget(
        makeHint("If you need to prepare 1099's for all payees in a specific account number, this "
                 "report will provide totals by payee."));
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    lines->addLayout(dialogButtons({cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, &TRANSACTIONS_CASH_DISB_REPORTS::runListings);
}

void TRANSACTIONS_CASH_DISB_REPORTS::runListings() {
    const bool ofEntries = chkCashDisbListing->isChecked(), ofPayees = chkPayeeListing->isChecked();
    if (!ofEntries && !ofPayees) return;
    const Hidden hidden(*this);
    if (ofEntries) CashListing(stem_, core::EntryKind::Disbursement, JCODE_).run();
    if (ofPayees) TRANSACTIONS_CASH_DISB_PAYEE_LIST(stem_, JCODE_).run();
    if (ofEntries && ofPayees) release();
}

}  // namespace transactions
