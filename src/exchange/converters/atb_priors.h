// ATB's table of prior years, which has a row for each account and year. Its ten newest dates are the
// prior years 1 to 10.
#pragma once

#include <QString>
#include <map>
#include <vector>

#include "core/numbered.h"
#include "tables/money.h"

namespace exchange {

class AtbPriors {
   public:
    explicit AtbPriors(const QString& path);  // throws Unreadable

    // Of prior years 1 to 10, for each of ATB's four balances. Where a year has no row of exactly this
    // number, the first one serves that agrees with it as far as the shorter of the two reaches.
    core::Numbered<std::vector<tables::Money>, 4> balancesOf(const QString& ACNO) const;

   private:
    struct Row {
        unsigned place;
        core::Numbered<tables::Money, 4> balances;
    };
    using Year = std::map<QString, Row>;  // the first row of each number
    static const Row* rowOf(const Year& year, const QString& number);

    std::vector<Year> years_;
};

}  // namespace exchange
