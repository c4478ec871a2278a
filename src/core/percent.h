// One amount in percent of another.
#pragma once

#include <optional>

#include "tables/money.h"

namespace core {

// Exact to two decimals, halves away from zero. Nothing of a base of 0, or when it has over 18 digits.
std::optional<tables::Decimal> percentOf(tables::Money part, tables::Money base);

}  // namespace core
