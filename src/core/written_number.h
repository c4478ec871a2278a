#pragma once

#include <optional>

#include "tables/money.h"

namespace core {

// A number as people, spreadsheets and other programs write it: "$ 1,234.50", "(1.234,50 €)",
// "25,00,000.00 Cr", "1 201,50-", "5.82E-11". Credits are negative. What is no number as a whole,
// such as a date, has neither reading.
struct WrittenNumber {
    std::optional<tables::Decimal> withPoint;  // where a point stands before the decimals
    std::optional<tables::Decimal> withComma;  // where a comma does

    // For a number on its own: the point goes first, as in this program.
    std::optional<tables::Decimal> value() const { return withPoint ? withPoint : withComma; }
};

WrittenNumber writtenNumber(QStringView text);
bool hasDigit(QStringView text);

// Blanks, dashes and apostrophes come in many widths, and some characters are never seen. An apostrophe in
// front only tells a spreadsheet that a text follows, and quotation marks only where it ends.
QString inPlainCharacters(QStringView text);

}  // namespace core
