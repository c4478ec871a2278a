#include <utility>

#include "tables/order.h"
#include "tables/text.h"

namespace tables {

namespace {

// False for a number that was lost by overflow: it is neither equal to anything nor less.
bool read(const Record& record, const Field& field, Value& value) {
    if (!record.isReadable(field)) return false;
    if (field.isNumber() && record.isBlank(field))
        value.emplace<Decimal>();
    else if (field.type == 'L')
        value.emplace<bool>(record.flag(field));
    else
        value = record.value(field);
    return true;
}

template <class Holds>
Filter compared(const Field& field, Value value, Holds holds) {
    return [field, value = std::move(value), holds](const Record& record) {
        Value found;
        return read(record, field, found) && holds(compare(found, value));
    };
}

}  // namespace

Filter isEqual(const Field& field, Value value) {
    return compared(field, std::move(value), [](auto order) { return order == 0; });
}

Filter isLess(const Field& field, Value value) {
    return compared(field, std::move(value), [](auto order) { return order < 0; });
}

Filter isGreater(const Field& field, Value value) {
    return compared(field, std::move(value), [](auto order) { return order > 0; });
}

Filter textBegins(const Field& field, QString beginning, Qt::CaseSensitivity letters) {
    beginning.truncate(withoutTrailingBlanks(QStringView(beginning)).size());
    return [field, beginning = std::move(beginning), letters](const Record& record) {
        return record.text(field).startsWith(beginning, letters);
    };
}

Filter textContains(const Field& field, QString part, Qt::CaseSensitivity letters) {
    part.truncate(withoutTrailingBlanks(QStringView(part)).size());
    return [field, part = std::move(part), letters](const Record& record) {
        return record.text(field).contains(part, letters);
    };
}

Filter both(Filter a, Filter b) {
    if (!a || !b) return a ? a : b;
    return [a = std::move(a), b = std::move(b)](const Record& record) {
        return a(record) && b(record);
    };
}

Filter either(Filter a, Filter b) {
    if (!a || !b) return {};
    return [a = std::move(a), b = std::move(b)](const Record& record) {
        return a(record) || b(record);
    };
}

Filter isNot(Filter a) {
    return [a = std::move(a)](const Record& record) { return a && !a(record); };
}

}  // namespace tables
