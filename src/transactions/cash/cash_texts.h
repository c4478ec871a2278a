// What receipts and disbursements are called, on their screens and in their listings.
#pragma once

#include "core/ledger/entry.h"

namespace transactions {

struct CashTexts {
    const char *screen, *listingScreen;  // their names
    QString caption;                     // "Cash Receipts"
    QString details, distribution, cashAccount;
    QString payeeInList, payeeInDetails, payeeInListing;
    QString deleteQuestion, deleteConfirmation;
    QString noEntriesTitle, noEntries;
    QString noBankAccount;
    QString amountMissing, payeeMissing;  // for Prior Payments
    QString layout;                       // of the listing
};

const CashTexts& textsOf(core::EntryKind kind);

}  // namespace transactions
