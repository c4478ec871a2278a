// A balance that is entered as a debit or as a credit, one side at a time: what Enter does with an amount
// on the side that is open.
#pragma once

#include "tables/money.h"

namespace classification {

class SidedEntry {
   public:
    enum class Side { Debit, Credit };

    explicit SidedEntry(tables::Money stored = {})
        : side_(stored < tables::Money() ? Side::Credit : Side::Debit) {}

    Side side() const { return side_; }
    tables::Money signedValue(tables::Money typed) const {
        return side_ == Side::Debit ? typed : -typed;
    }

    // An amount that is not below 0, over the balance that is stored. True: the next account follows.
    // Else this side was left blank, and the other one is open now.
    bool enter(tables::Money typed, tables::Money stored) {
        const bool wereBothBlank = isOtherBlank_ && stored.isZero();
        if (!typed.isZero() || wereBothBlank) return true;
        side_ = side_ == Side::Debit ? Side::Credit : Side::Debit;
        isOtherBlank_ = true;
        return false;
    }

   private:
    Side side_;
    bool isOtherBlank_ = false;
};

}  // namespace classification
