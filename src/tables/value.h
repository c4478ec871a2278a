// One value of any field type, for lists, filters, searches and memory files.
#pragma once

#include <QDate>
#include <QDateTime>
#include <QString>
#include <variant>

#include "tables/money.h"

namespace tables {

// The first alternative is "no value": a blank number, a missing row of a join. It differs from 0
// and from an empty text.
using Value = std::variant<std::monostate, QString, Decimal, QDate, QDateTime, bool, double>;

inline bool isMissing(const Value& value) { return value.index() == 0; }
inline Value valueOf(Money amount) { return amount.toDecimal(); }

// Missing values first, then in their own order; numbers of both kinds compare by size, texts by
// their characters without trailing blanks.
std::weak_ordering compare(const Value& a, const Value& b);

}  // namespace tables
