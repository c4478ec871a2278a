// Lines whose columns stand at fixed places.
#pragma once

#include "exchange/readers/sheet.h"

namespace exchange {

struct Place {
    int start, length;  // from 0
    int end() const { return start + length; }
};

// Column 0 holds the accounts' numbers, and all others have the number of the character with which they
// begin, from 1: names, balances, and what stands beside them. That is found by the blanks between the
// columns, which are at the same places for all accounts. Throws Unreadable.
Sheet inColumns(const Sheet& lines, Place number, Place name, Place balance);

// What goes on behind the place of an account number that fills it, up to the next column: the number is longer.
QString restOfNumber(const QString& line, Place number, std::initializer_list<Place> others = {});

}  // namespace exchange
