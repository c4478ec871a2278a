// Amounts as other programs write them.
#pragma once

#include <QString>

#include "tables/money.h"

namespace exchange {

// The number with which a text begins, to the cent, halves away from zero; 0 when there is none. A dollar
// sign and commas before groups of three digits are dropped. A minus sign at either end, parentheses, or
// CR behind the number make a credit. What is too large for any field comes back as an amount that has no
// room either.
tables::Money amountIn(QStringView text);

// Its first 15 digits, which is what a spreadsheet shows, and never an exponent: "1000", "-537.42".
QString plainDigits(double number);

}  // namespace exchange
