// The books of a small client: a bank, a few accounts, and a journal of each kind.
#pragma once

#include "core/ledger/ledger.h"
#include "support/client.h"
#include "support/files.h"
#include "support/money.h"

namespace core {

// Journal 01 is for entries, 02 for receipts and 03 for disbursements; both go through account 1000.
// The year is 2025.
QString makeBooks(NewUser& user, int bookCount);

Entry receipt(const char* REFNO, const char* AMT, const std::vector<EntryLine>& distribution,
              const char* POST2BOOK = "100");
Entry disbursement(const char* REFNO, const char* AMT, const std::vector<EntryLine>& distribution,
                   const char* POST2BOOK = "100");
Entry journalEntry(const char* REFNO, const std::vector<EntryLine>& lines,
                   const char* POST2BOOK = "100");

// For tests that begin with such books.
struct SmallBooks : testing::Test {
    explicit SmallBooks(int bookCount = 2) : stem(makeBooks(user, bookCount)) {}

    StoredEntry add(Entry entry);
    std::string balances(const char* ACNO) const;  // in all three books

    Quickly quickly;
    NewUser user;
    const QString stem;
};

}  // namespace core
