// Lines whose columns stand at fixed places.
#pragma once

#include "exchange/readers/sheet.h"

namespace exchange {

struct Place {
    int start, length;  // from 0
    int end() const { return start + length; }
};

// What goes on behind the place of an account number that fills it, up to the next column: the number is longer.
QString restOfNumber(const QString& line, Place number, std::initializer_list<Place> others = {});

}  // namespace exchange
