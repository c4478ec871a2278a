#include "exchange/import/totals.h"

#include <QRegularExpression>

namespace exchange {

void Totals::Sum::add(tables::Money amount) {
    earlier += beforeLast.cents();
    beforeLast = soFar;
    soFar += amount;
}

bool Totals::Sum::endsIn(tables::Money total) const {
    return earlier.contains((soFar - total).cents());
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
    return name.contains(whole) ||
           (!balance.isZero() && (name.contains(nothing) || areNamedIn(name)) &&
            (balances_.endsIn(balance) || debits_.endsIn(balance)));
}

}  // namespace exchange
