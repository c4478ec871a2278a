#pragma once

#include <optional>

#include "tables/money.h"

namespace core {

// As people read it: 1234567.5 is "1,234,567.5", and as an amount "1,234,567.50".
QString numberText(const tables::Decimal& number);
inline QString amountText(tables::Money amount) { return numberText(amount.toDecimal()); }

// The number that a text from elsewhere is as a whole, with all its decimals. It may have the sign or the
// letters of a currency, "=" in front, and separators between its thousands. It is negative with a minus at
// either end, in parentheses, and with CR behind it. Nothing when it is no number, or when its points and
// commas do not say where the decimals begin.
std::optional<tables::Decimal> numberFrom(const QString& text);

}  // namespace core
