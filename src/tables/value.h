// One value of any field type, for lists, filters, searches and memory files.
#pragma once

#include <QDate>
#include <QDateTime>
#include <QString>
#include <type_traits>
#include <variant>

#include "tables/money.h"

namespace tables {

// The first alternative is "no value": a blank number, a missing row of a join. It differs from 0
// and from an empty text.
using Value = std::variant<std::monostate, QString, Decimal, QDate, QDateTime, bool, double>;

inline bool isMissing(const Value& value) { return value.index() == 0; }

// From anything that a value can stand for: amounts, whole numbers, texts, dates, true and false.
template <class T>
Value valueOf(const T& value) {
    if constexpr (std::is_same_v<T, Money>)
        return value.toDecimal();
    else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>)
        return Decimal(value, 0);
    else
        return Value(value);
}

// The other way: the nearest whole number; 0 when the value is no number.
inline std::int64_t integerOf(const Value& value) {
    const auto* number = std::get_if<Decimal>(&value);
    return number ? number->rounded(0).value_or(Decimal()).units() : 0;
}

// Missing values first, then in their own order; numbers of both kinds compare by size, texts by
// their characters without trailing blanks.
std::weak_ordering compare(const Value& a, const Value& b);

}  // namespace tables
