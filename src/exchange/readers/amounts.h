// The balances of one import file.
#pragma once

#include <optional>

#include "exchange/readers/sheet.h"

namespace exchange {

// Points and commas mean the same in all of them, so each one is noted before the first is read.
class Amounts {
   public:
    void note(const Cell& cell);

    // To the cent, halves away from zero; of an empty cell, or one with a mere line, 0. Nothing for what
    // is no amount as a whole, or may be one of two: "1.234" alone, or "12,50" among "12.50" and "7.25".
    std::optional<tables::Money> read(const Cell& cell) const;

   private:
    int withPoint_ = 0, withComma_ = 0;
    int inThousands_ = 0;  // "1,234"
};

}  // namespace exchange
