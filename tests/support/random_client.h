// Made-up clients, the same for the same seed on every system, whose books are in order.
//
// The year is 2025, with three books; beginning balances and all ten prior years balance in each. Numbers
// are like "4123-02", with the departments 01 to 03, and do not follow the types. All twenty types have
// accounts, some of them at zero or on the other side, with cash-flow codes that fit them; some balance-sheet
// accounts have a W/P reference. Group set 1 has codes and sub-codes that stay within one type, set 2
// codes that stay within balance sheet or income statement; a third of the accounts has none. One to three
// equity accounts take the profit.
//
// Journals: 01 and 04 for entries, 02 and 05 for receipts, 03 and 06 for disbursements; the first of each
// cash kind goes through the bank 1000-01, the second through 1001-02. Entries go to any of the books, a
// fifth of the journal entries is not posted, references may repeat, and some were edited or deleted.
#pragma once

#include "support/client.h"

struct RandomClient {
    unsigned seed = 1;
    int accounts = 50;  // 22 at least
    int entries = 60;   // of all kinds together
    // Half of the numbers have lost their separators, in the chart and wherever an account is named, as older
    // releases left them after an import.
    bool withBothSpellings = false;
};

// Answers the stem, RANDOM and the seed in the user's data folder. He is selected.
QString selectRandomClient(NewUser& user, const RandomClient& wanted);
