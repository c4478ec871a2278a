#pragma once

#include "tables/money.h"

namespace core {

// As people read it: 1234567.5 is "1,234,567.5", and as an amount "1,234,567.50".
QString numberText(const tables::Decimal& number);
inline QString amountText(tables::Money amount) { return numberText(amount.toDecimal()); }

}  // namespace core
