#include "exchange/readers/sheet.h"

#include <algorithm>
#include <charconv>

#include "core/written_number.h"

namespace exchange {

namespace {
constexpr int ShownDigits = 15;
}

QString Cell::text() const { return std::isnan(number_) ? text_ : plainDigits(number_); }

tables::Money Cell::amount() const {
    const auto cents = core::writtenNumber(text()).value().value_or(tables::Decimal()).rounded(2);
    return tables::Money::fromCents(cents ? cents->units() : 0);
}

const Cell& Sheet::Row::operator[](int column) const {
    static const Cell none;
    const auto behind = std::ranges::upper_bound(cells_, column, {}, &Placed::column);
    return behind != cells_.begin() && behind[-1].column == column ? behind[-1].cell : none;
}

Sheet::Sheet(std::vector<Placed> cells) : cells_(std::move(cells)) {
    const auto isBefore = [](const Placed& a, const Placed& b) {
        return std::pair(a.row, a.column) < std::pair(b.row, b.column);
    };
    if (!std::ranges::is_sorted(cells_, isBefore)) {
        // Not the cells themselves: GCC 12 takes those that it swaps for uninitialized.
        std::vector<std::reference_wrapper<const Placed>> order(cells_.begin(), cells_.end());
        std::ranges::stable_sort(order, isBefore);
        cells_ = std::vector<Placed>(order.begin(), order.end());
    }
    for (const Placed& placed : cells_)
        columnCount_ = std::max(columnCount_, placed.column + 1);
}

Sheet::Row Sheet::row(int place) const {
    return {place,
            {std::ranges::lower_bound(cells_, place, {}, &Placed::row),
             std::ranges::upper_bound(cells_, place, {}, &Placed::row)}};
}

std::vector<Sheet::Row> Sheet::filledRows(int from) const {
    std::vector<Row> rows;
    for (auto first = std::ranges::lower_bound(cells_, from, {}, &Placed::row);
         first != cells_.end();) {
        const int place = first->row;
        const auto end =
            std::find_if(first, cells_.end(), [=](const Placed& one) { return one.row != place; });
        rows.push_back({place, {first, end}});
        first = end;
    }
    return rows;
}

QString plainDigits(double number) {
    if (!std::isfinite(number)) return {};
    char written[32] = {};  // "5.37420000000000e+02"
    std::to_chars(written, written + sizeof written - 1, std::abs(number),
                  std::chars_format::scientific, ShownDigits - 1);
    QString digits = QLatin1Char(written[0]) + QLatin1String(written + 2, ShownDigits - 1);
    const int beforePoint = std::atoi(written + ShownDigits + 2) + 1;

    if (beforePoint <= 0) digits.prepend(QString(1 - beforePoint, u'0'));
    digits = digits.leftJustified(beforePoint, u'0');
    digits.insert(std::max(beforePoint, 1), u'.');
    while (digits.endsWith(u'0'))
        digits.chop(1);
    if (digits.endsWith(u'.')) digits.chop(1);
    return number < 0 ? u'-' + digits : digits;
}

int columnOf(const QString& letters) {
    int number = 0;
    for (const QChar letter : letters.trimmed().left(3).toUpper()) {
        if (letter < u'A' || letter > u'Z') return -1;
        number = number * 26 + letter.unicode() - u'A' + 1;
    }
    return number - 1;
}

}  // namespace exchange
