#include "exchange/import/totals.h"

#include <QRegularExpression>

namespace exchange {

void Totals::Sum::add(tables::Money amount) {
    earlier += beforeLast.cents();
    beforeLast = soFar;
    soFar += amount;
}

bool Totals::Sum::endsIn(tables::Money total, bool mayBeOfOne) const {
    return earlier.contains((soFar - total).cents()) || (mayBeOfOne && total == soFar - beforeLast);
}

void Totals::add(tables::Money balance) {
    balances_.add(balance);
    debits_.add(std::max(balance, tables::Money()));
}

bool Totals::areNamedIn(const QString& text) {
    static const QRegularExpression word(R"(\b(SUB)?TOTALE?S?\b)",
                                         QRegularExpression::CaseInsensitiveOption);
    return text.contains(word);
}

bool Totals::has(const QString& name, tables::Money balance) const {
    static const QRegularExpression whole(R"(\A\W*(GRAND |SUB-?)?TOTALE?S?\W*\z)",
                                          QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression nothing(R"(\A\W*\z)");
    if (name.contains(whole)) return true;
    const bool isNamed = areNamedIn(name);
    return !balance.isZero() && (isNamed || name.contains(nothing)) &&
           (balances_.endsIn(balance, isNamed) || debits_.endsIn(balance, isNamed));
}

}  // namespace exchange
