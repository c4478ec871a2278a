#include "exchange/readers/amounts.h"

#include <algorithm>

#include "core/written_number.h"

namespace exchange {

namespace {

// "", " $ -   ", "======"
bool isNothing(const QString& text) {
    return std::ranges::all_of(text, [](QChar c) {
        return c.isSpace() || c == u'=' || c == u'_' || c.category() == QChar::Punctuation_Dash ||
               c.category() == QChar::Symbol_Currency;
    });
}

// "1,234", which is over a thousand here, and a little over one where the comma is the point.
bool isInThousands(const tables::Decimal& withPoint, const tables::Decimal& withComma) {
    return withPoint > tables::Decimal() ? withPoint > withComma : withPoint < withComma;
}

std::optional<tables::Money> toCents(const std::optional<tables::Decimal>& number) {
    const auto cents = number ? number->rounded(2) : number;
    return cents ? std::optional(tables::Money::fromCents(cents->units())) : std::nullopt;
}

}  // namespace

void Amounts::note(const Cell& cell) {
    if (cell.isNumber()) return;
    const auto [withPoint, withComma, isClear] = core::writtenNumber(cell.shown());
    if (withPoint && withComma)
        inThousands_ += isInThousands(*withPoint, *withComma);
    else
        withPoint_ += withPoint.has_value(), withComma_ += withComma.has_value();
}

std::optional<tables::Money> Amounts::read(const Cell& cell) const {
    const QString text = cell.shown();
    if (isNothing(text)) return tables::Money();
    const auto [withPoint, withComma, isClear] = core::writtenNumber(text);
    if (cell.isNumber() || withPoint == withComma) return toCents(withPoint);

    const int asHere = withPoint_ + inThousands_;
    if (withPoint && withComma) {
        // Nobody counts in thousandths, so "1,234" is never a little over one.
        if (isInThousands(*withPoint, *withComma))
            return asHere > withComma_ ? toCents(withPoint) : std::nullopt;
        if (withPoint_ > withComma_) return toCents(withPoint);
        return withComma_ > asHere ? toCents(withComma) : std::nullopt;
    }
    const bool isUnlikeMost = withPoint ? withComma_ > asHere : asHere > withComma_;
    return isClear || !isUnlikeMost ? toCents(withPoint ? withPoint : withComma) : std::nullopt;
}

}  // namespace exchange
