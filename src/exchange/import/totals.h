// Tells the totals in a list from its accounts, one of which may be called "Total Care Insurance".
#pragma once

#include <QSet>

#include "tables/money.h"

namespace exchange {

class Totals {
   public:
    void add(tables::Money balance);  // of the next account

    // "TOTAL" is one by its name; "Total assets" when it is the sum of accounts above it, or of their debits, even of
    // one; a row without a name when it is that of several.
    bool has(const QString& name, tables::Money balance) const;

    static bool areNamedIn(const QString& text);  // "Total assets"

   private:
    struct Sum {
        void add(tables::Money amount);
        bool endsIn(tables::Money total, bool mayBeOfOne) const;

        tables::Money soFar = {}, beforeLast = {};
        QSet<qint64> earlier = {};  // before the last but one
    };
    Sum balances_, debits_;
};

}  // namespace exchange
