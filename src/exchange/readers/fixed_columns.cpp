#include "exchange/readers/fixed_columns.h"

#include <algorithm>

namespace exchange {

QString restOfNumber(const QString& line, Place number, std::initializer_list<Place> others) {
    const auto isOfNumber = [](QChar c) {
        return c.isLetterOrNumber() || QStringView(u"-./").contains(c);
    };
    const auto isFree = [&](int at) {
        return std::ranges::none_of(
            others, [=](Place place) { return at >= place.start && at < place.end(); });
    };
    int end = number.end();
    if (line.size() <= end || line[number.start].isSpace() || line[end - 1].isSpace()) return {};
    while (end < line.size() && isFree(end) && isOfNumber(line[end]))
        ++end;
    return line.sliced(number.end(), end - number.end());
}

}  // namespace exchange
