#include "transactions/cash/cash_texts.h"

namespace transactions {

namespace {

// %1 is "cash receipts", %2 the same in capitals, %3 "cash receipt".
const char* const NoEntries =
    "Since there are no %2 that have been added for this %1 journal, click the ADD button to "
    "enter a %3.";
const char* const NoBankAccount =
    "Before you can enter %1, you must assign an account number ( for a bank account ) to the "
    "journal that will be used to track the %1 entered for that bank account.  Currently, a BANK "
    "account number has not been assigned to any of your journals.\n\nTo assign a bank account to "
    "a %1 journal, select FILE, JOURNAL and then edit an existing %2 JOURNAL or create a new one "
    "and assign an account number that represents the bank account that you want assigned to that "
    "journal.\n\nDo you want to assign a bank account to a %1 journal now?";

QString about(const QString& entry, QString text) {
    const QString entries = entry + "s";
    return text.replace("%1", entries).replace("%2", entries.toUpper()).replace("%3", entry);
}

}  // namespace

const CashTexts& textsOf(core::EntryKind kind) {
    static const CashTexts receipts = {
        .screen = "TRANSACTIONS_CASH_RECEIPTS",
        .listingScreen = "TRANSACTIONS_CASH_RECEIPTS_LISTING",
        .caption = "Cash Receipts",
        .details = "[  Cash Receipt Details  ]",
        .distribution = "CASH RECEIPTS ACCOUNT DISTRIBUTION",
        .cashAccount = "CASH ACCOUNT DEBITED: ",
        .payeeInList = "Payer",
        .payeeInDetails = "Payor",
        .payeeInListing = "Received From",
        .deleteQuestion = "Delete the following CASH RECEIPT transaction?",
        .deleteConfirmation = "CONFIRM:  Delete journal entry?",
        .noEntriesTitle = "NO CASH RECEIPTS ENTERED YET!",
        .noEntries = about("cash receipt", NoEntries),
        .noBankAccount = about("cash receipt", NoBankAccount),
        .amountMissing =
            "You must enter the PAYOR and an AMOUNT before prior payments can be viewed!",
        .payeeMissing = "You must enter the PAYOR before prior payments can be viewed!",
        .layout = "cash_receipts_listing"};
    static const CashTexts disbursements = {
        .screen = "TRANSACTIONS_CASH_DISBURSEMENTS",
        .listingScreen = "TRANSACTIONS_CASH_DISB_LISTING",
        .caption = "Cash Disbursements",
        .details = "[  Cash Disbursement Details  ]",
        .distribution = "CASH DISBURSEMENTS ACCOUNT DISTRIBUTION",
        .cashAccount = "CASH ACCOUNT CREDITED: ",
        .payeeInList = "Payee",
        .payeeInDetails = "Payee",
        .payeeInListing = "Payee",
        .deleteQuestion = "Delete the following CASH DISBURSEMENT transaction?",
        .deleteConfirmation = "CONFIRM:  Delete cash disbursement transaction?",
        .noEntriesTitle = "NO CASH DISBURSEMENTS ENTERED YET!",
        .noEntries = about("cash disbursement", NoEntries),
        .noBankAccount = about("cash disbursement", NoBankAccount),
        .amountMissing =
            "You must enter the PAYEE and an AMOUNT before prior payments can be viewed!",
        .payeeMissing = "You must enter the PAYEE before prior payments can be viewed!",
        .layout = "cash_disb_listing"};
    return kind == core::EntryKind::Receipt ? receipts : disbursements;
}

}  // namespace transactions
