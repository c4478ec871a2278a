// The accounts from one number through another, whatever their letter case and the separators of the client's
// mask.
#pragma once

#include "core/accounts.h"

namespace lookups {

class AccountRange {
   public:
    AccountRange(const QString& beginning, const QString& end)  // of the selected client
        : mask_(core::accountMask()), beginning_(keyOf(beginning)), end_(keyOf(end)) {}

    // The first and the last account of a chart: a range from one to the other holds them all. Nothing for an
    // empty chart.
    using Ends = std::pair<tables::Record, tables::Record>;
    static std::optional<Ends> whole(const tables::Table& COA);

    // Numbers compare as texts: a range that ends at "1" ends before 1000.
    bool holds(const QString& ACNO) const {
        const QString key = keyOf(ACNO);
        return beginning_ <= key && key <= end_;
    }

   private:
    QString keyOf(const QString& ACNO) const { return core::accountKey(mask_.bare(ACNO)); }

    core::Mask mask_;
    QString beginning_, end_;
};

}  // namespace lookups
