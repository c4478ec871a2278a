// The accounts from one number through another, whatever their letter case.
#pragma once

#include "core/accounts.h"

namespace lookups {

class AccountRange {
   public:
    AccountRange(const QString& beginning, const QString& end)
        : beginning_(core::accountKey(beginning)), end_(core::accountKey(end)) {}

    // Numbers compare as texts: a range that ends at "1" ends before 1000.
    bool holds(const QString& ACNO) const {
        const QString key = core::accountKey(ACNO);
        return beginning_ <= key && key <= end_;
    }

   private:
    QString beginning_, end_;
};

}  // namespace lookups
