// Tells the totals in a list from its accounts, one of which may be called "Total Care Insurance".
#pragma once

#include <QSet>

#include "tables/money.h"

namespace exchange {

class Totals {
   public:
    void add(tables::Money balance);  // of the next account

    // "TOTAL" is one by its name; "Total assets", or a row without a name, when it is the sum of the
    // accounts above it, or of their debits.
    bool has(const QString& name, tables::Money balance) const;

    static bool areNamedIn(const QString& text);  // "Total assets"

   private:
    struct Sum {
        void add(tables::Money amount);
        bool endsIn(tables::Money total) const;

        tables::Money soFar = {}, beforeLast = {};
        QSet<qint64> earlier = {};  // before the last but one: a single account is no sum
    };
    Sum balances_, debits_;
};

}  // namespace exchange
