#include "report_writer/layout.h"

#include <utility>

namespace report_writer {

using tables::Decimal;
using tables::Money;
using tables::Value;

namespace {

Money moneyOf(const Value& value) {
    const auto* number = std::get_if<Decimal>(&value);
    return Money::fromCents(number ? number->rounded(2).value_or(Decimal()).units() : 0);
}

}  // namespace

Value Values::value(QByteArrayView name) const {
    const auto found = values_.find(keyOf(name));
    return found == values_.end() ? Value() : found->second;
}

QString Values::text(QByteArrayView name) const {
    const Value found = value(name);
    const auto* text = std::get_if<QString>(&found);
    return text ? *text : QString();
}

Money Values::money(QByteArrayView name) const { return moneyOf(value(name)); }

int Values::integer(QByteArrayView name) const { return int(tables::integerOf(value(name))); }

bool Values::flag(QByteArrayView name) const { return value(name) == Value(true); }

Line wholeRow(const std::vector<Column>& columns) {
    Line line;
    for (const Column& column : columns)
        line.cells.push_back({column.name});
    return line;
}

Content field(const QByteArray& column) {
    return [column](const Scope& scope) { return scope.row().value(column); };
}

Content text(const QString& text) {
    return [text](const Scope&) { return Value(text); };
}

Content amount(Money amount) {
    return [amount](const Scope&) { return tables::valueOf(amount); };
}

Content sum(const QByteArray& column, tables::RowList::Condition only) {
    if (!only) return [column](const Scope& scope) { return tables::valueOf(scope.sum(column)); };
    const auto work = std::make_shared<const Scope::Work>(
        [column, only = std::move(only)](const Scope& scope) { return scope.sum(column, only); });
    return [work](const Scope& scope) { return tables::valueOf(scope.once(work)); };
}

Content running(const QByteArray& column) {
    return [column](const Scope& scope) { return tables::valueOf(scope.running(column)); };
}

Content difference(Content from, Content less) {
    return [from = std::move(from), less = std::move(less)](const Scope& scope) {
        const Value a = from(scope), b = less(scope);
        if (tables::isMissing(a) && tables::isMissing(b)) return Value();
        return tables::valueOf(moneyOf(a) - moneyOf(b));
    };
}

}  // namespace report_writer
