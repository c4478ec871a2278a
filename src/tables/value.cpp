#include "tables/value.h"

#include <cmath>
#include <limits>

#include "tables/text.h"

namespace tables {

namespace {

double sizeOf(const Value& value) {
    const auto* decimal = std::get_if<Decimal>(&value);
    const double size = decimal ? decimal->toDouble() : std::get<double>(value);
    // Something that is no number would have no place in any order.
    return std::isnan(size) ? -std::numeric_limits<double>::infinity() : size;
}

// The place of its type in the order; the two kinds of number share one.
std::size_t typeOf(const Value& value) {
    return std::holds_alternative<double>(value) ? Value(Decimal()).index() : value.index();
}

std::weak_ordering ordering(int difference) { return difference <=> 0; }

}  // namespace

std::weak_ordering compare(const Value& a, const Value& b) {
    if (typeOf(a) != typeOf(b)) return typeOf(a) <=> typeOf(b);
    if (std::holds_alternative<double>(a) || std::holds_alternative<double>(b)) {
        const double sizeA = sizeOf(a), sizeB = sizeOf(b);
        return ordering((sizeA > sizeB) - (sizeA < sizeB));
    }
    if (const auto* text = std::get_if<QString>(&a))
        return ordering(withoutTrailingBlanks(QStringView(*text))
                            .compare(withoutTrailingBlanks(QStringView(std::get<QString>(b)))));
    if (const auto* number = std::get_if<Decimal>(&a)) return *number <=> std::get<Decimal>(b);
    if (const auto* date = std::get_if<QDate>(&a))
        return date->toJulianDay() <=> std::get<QDate>(b).toJulianDay();
    if (const auto* time = std::get_if<QDateTime>(&a)) {
        const QDateTime& other = std::get<QDateTime>(b);
        return ordering((*time > other) - (*time < other));
    }
    if (const auto* flag = std::get_if<bool>(&a)) return int(*flag) <=> int(std::get<bool>(b));
    return std::weak_ordering::equivalent;
}

}  // namespace tables
