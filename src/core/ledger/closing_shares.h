// How a year's profit or loss is divided among the closing accounts: the same for the year-end reset and
// for the summary journal entry.
#pragma once

#include <vector>

#include "core/ledger/balances.h"

namespace core {

// Those of the client's table, or else the one that profiles of older releases name.
std::vector<ClosingAccount> closingAccountsOf(const QString& stem);

class ClosingShares {
   public:
    // The percentages need not come to 100, and accounts may be missing from the chart.
    ClosingShares(const tables::Table& accounts, const std::vector<ClosingAccount>& closing);

    struct Share {
        QString ACNO;
        tables::RecordNumber account;  // 0: the chart has none with that number
        std::int64_t parts;            // of Whole, as the four decimals of a percentage count them
        tables::Money AMT = {};
    };
    static constexpr std::int64_t Whole = 1'000'000;

    // Each account once; together they get exactly `amount`. What the percentages and the rounding leave
    // over goes to the one with the largest share, what they gave too much comes from the smallest.
    std::vector<Share> of(tables::Money amount) const;

   private:
    std::vector<Share> shares_;  // in the chart's order of entry, which decides among equal ones
};

}  // namespace core
