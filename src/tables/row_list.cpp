#include "tables/row_list.h"

#include <QSet>
#include <cmath>
#include <cstring>
#include <numeric>
#include <stdexcept>

#include "tables/layout.h"
#include "tables/text.h"

namespace tables {

namespace {

using Columns = std::vector<RowList::Column>;

constexpr int CountWidth = 10;

[[noreturn]] void refuseValue(const char* what, QByteArrayView name) {
    throw std::invalid_argument(what + name.toByteArray().toStdString());
}

int findColumn(const Columns& columns, QByteArrayView name) {
    for (std::size_t place = 0; place < columns.size(); ++place)
        if (name.compare(columns[place].name, Qt::CaseInsensitive) == 0) return int(place);
    return -1;
}

std::size_t placeOf(const Columns& columns, QByteArrayView name) {
    const int place = findColumn(columns, name);
    if (place < 0) refuseValue("no column ", name);
    return std::size_t(place);
}

Columns parseColumns(const QByteArray& text) {
    Columns columns;
    for (const Field& field : parseFields({text.data(), std::size_t(text.size())}))
        columns.push_back({field.name.toUpper(), field.type, field.width, field.decimals});
    return columns;
}

QList<QByteArray> names(const QByteArray& list) {
    QList<QByteArray> names;
    for (const QByteArray& name : list.split(','))
        if (!name.trimmed().isEmpty()) names.append(name.simplified());
    return names;
}

std::vector<std::size_t> placesOf(const Columns& columns, const QByteArray& list) {
    std::vector<std::size_t> places;
    for (const QByteArray& name : names(list))
        places.push_back(placeOf(columns, name));
    return places;
}

bool isNumberType(char type) { return std::strchr("NFIYB", type) != nullptr; }

// The value as its column holds it.
Value fitted(const RowList::Column& column, Value value) {
    if (isMissing(value)) return value;
    const bool fits = isNumberType(column.type) ? std::holds_alternative<Decimal>(value) ||
                                                      std::holds_alternative<double>(value)
                      : column.type == 'D' ? std::holds_alternative<QDate>(value)
                      : column.type == 'T' ? std::holds_alternative<QDateTime>(value)
                      : column.type == 'L' ? std::holds_alternative<bool>(value)
                                           : std::holds_alternative<QString>(value);
    if (!fits) refuseValue("a value of another type for column ", column.name);
    if (!isNumberType(column.type) || column.type == 'B') return value;
    if (const auto* number = std::get_if<double>(&value))
        value = Decimal(std::llround(*number * std::pow(10, column.decimals)), column.decimals);
    const auto rounded = std::get<Decimal>(value).rounded(column.decimals);
    if (!rounded) refuseValue("a number without room in column ", column.name);
    return *rounded;
}

Decimal decimalOf(const Value& value) {
    if (const auto* number = std::get_if<Decimal>(&value)) return *number;
    constexpr int Places = 4;
    const auto* number = std::get_if<double>(&value);
    return number ? Decimal(std::llround(*number * std::pow(10, Places)), Places) : Decimal();
}

Decimal total(std::span<const RowList::Row> rows, std::size_t place) {
    Decimal sum;
    for (const RowList::Row& row : rows) {
        if (row.isMissing(int(place))) continue;
        const Decimal number = row.number(int(place));
        // Numbers that were computed may have any decimals, more than there is room for.
        std::optional<Decimal> a, b;
        for (int decimals = std::max(sum.decimals(), number.decimals()); !a || !b; --decimals) {
            a = sum.rounded(decimals);
            b = number.rounded(decimals);
        }
        sum = Decimal(a->units() + b->units(), a->decimals());
    }
    return sum;
}

bool haveSame(const RowList::Row& a, const RowList::Row& b,
              const std::vector<std::size_t>& places) {
    return std::all_of(places.begin(), places.end(), [&](std::size_t place) {
        return compare(a.value(int(place)), b.value(int(place))) == 0;
    });
}

}  // namespace

std::size_t RowList::Row::place(Which column) const {
    return column.place_ >= 0 ? std::size_t(column.place_) : placeOf(*columns_, column.name_);
}

void RowList::Row::put(std::size_t place, Value value) {
    values_[place] = fitted((*columns_)[place], std::move(value));
}

QString RowList::Row::text(Which column) const {
    const auto* text = std::get_if<QString>(&value(column));
    return text ? *text : QString();
}

Decimal RowList::Row::number(Which column) const { return decimalOf(value(column)); }

Money RowList::Row::money(Which column) const {
    const auto cents = number(column).rounded(2);
    if (!cents) refuseValue("no amount: ", "a number too large for cents");
    return Money::fromCents(cents->units());
}

std::int64_t RowList::Row::integer(Which column) const {
    return number(column).rounded(0)->units();
}

QDate RowList::Row::date(Which column) const {
    const auto* date = std::get_if<QDate>(&value(column));
    return date ? *date : QDate();
}

bool RowList::Row::flag(Which column) const {
    const auto* flag = std::get_if<bool>(&value(column));
    return flag && *flag;
}

RowList::RowList(const QByteArray& columns) : RowList(parseColumns(columns)) {}

RowList::RowList(std::vector<Column> columns)
    : columns_(std::make_shared<const std::vector<Column>>(std::move(columns))) {
    QSet<QByteArray> seen;
    for (const Column& column : *columns_) {
        if (seen.contains(column.name.toUpper())) refuseValue("two columns ", column.name);
        seen.insert(column.name.toUpper());
    }
}

int RowList::column(QByteArrayView name) const { return findColumn(*columns_, name); }

RowList::Row& RowList::insertValues(std::size_t before, std::initializer_list<Value> values) {
    if (values.size() > columns_->size()) refuseValue("more values than columns", {});
    Row row(columns_);
    std::size_t place = 0;
    for (const Value& value : values)
        row.put(place++, value);
    if (before <= current_ && !isEmpty()) ++current_;
    return *rows_.insert(rows_.begin() + std::ptrdiff_t(before), std::move(row));
}

void RowList::remove(std::size_t row) {
    rows_.erase(rows_.begin() + std::ptrdiff_t(row));
    setCurrent(row < current_ ? current_ - 1 : current_);
}

void RowList::removeIf(const Condition& condition) {
    std::size_t kept = 0, current = 0;
    for (std::size_t row = 0; row < size(); ++row) {
        if (row == current_) current = kept;
        if (condition(rows_[row])) continue;
        if (kept != row) rows_[kept] = std::move(rows_[row]);
        ++kept;
    }
    rows_.erase(rows_.begin() + std::ptrdiff_t(kept), rows_.end());
    setCurrent(current);
}

void RowList::clear() {
    rows_.clear();
    current_ = 0;
}

RowList& RowList::sort(const QByteArray& columns) {
    struct Key {
        std::size_t place;
        bool descending;
    };
    std::vector<Key> keys;
    for (const QByteArray& named : names(columns)) {
        const QList<QByteArray> words = named.split(' ');
        const bool descending = words.size() == 2 && words[1].toUpper() == "DESC";
        if (words.size() > 1 && !descending) refuseValue("no order: ", named);
        keys.push_back({placeOf(*columns_, words[0]), descending});
    }

    std::vector<std::size_t> order(size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) {
        for (const Key& key : keys) {
            const auto compared = compare(rows_[a].values_[key.place], rows_[b].values_[key.place]);
            if (compared != 0) return key.descending ? compared > 0 : compared < 0;
        }
        return false;
    });

    std::vector<Row> sorted;
    sorted.reserve(size());
    std::size_t current = 0;
    for (const std::size_t row : order) {
        if (row == current_) current = sorted.size();
        sorted.push_back(std::move(rows_[row]));
    }
    rows_ = std::move(sorted);
    current_ = current;
    return *this;
}

RowList RowList::where(const Condition& condition) const {
    RowList found(*columns_);
    for (const Row& row : rows_)
        if (condition(row)) found.rows_.push_back(row);
    return found;
}

RowList RowList::withColumns(const std::vector<std::size_t>& places) const {
    std::vector<Column> taken;
    for (const std::size_t place : places)
        taken.push_back((*columns_)[place]);
    RowList list(std::move(taken));
    list.reserve(size());
    for (const Row& row : rows_) {
        Row& copy = list.add();
        for (std::size_t place = 0; place < places.size(); ++place)
            copy.values_[place] = row.values_[places[place]];
    }
    return list;
}

RowList RowList::distinct(const QByteArray& columns) const {
    RowList list = withColumns(placesOf(*columns_, columns));
    const auto all = placesOf(*list.columns_, columns);
    list.sort(columns);
    const auto last = std::unique(list.begin(), list.end(),
                                  [&](const Row& a, const Row& b) { return haveSame(a, b, all); });
    list.rows_.erase(last, list.end());
    return list;
}

RowList RowList::totals(const QByteArray& by, const QByteArray& sums) const {
    const auto groupPlaces = placesOf(*columns_, by);
    auto places = groupPlaces;
    for (const std::size_t place : placesOf(*columns_, sums))
        places.push_back(place);
    RowList sorted = withColumns(places);
    sorted.sort(by);

    std::vector<Column> columns = *sorted.columns_;
    columns.push_back({"COUNT", 'N', CountWidth});
    RowList list(std::move(columns));
    for (const std::span<Row> group : sorted.groups(by)) {
        Row& row = list.add();
        for (std::size_t place = 0; place < places.size(); ++place) {
            if (place < groupPlaces.size())
                row.values_[place] = group[0].values_[place];
            else
                row.put(place, total(group, place));
        }
        row.set(int(places.size()), group.size());
    }
    return list;
}

Money RowList::sum(Which column, const Condition& condition) const {
    Money sum;
    for (const Row& row : rows_)
        if (!condition || condition(row)) sum += row.money(column);
    return sum;
}

std::vector<std::span<RowList::Row>> RowList::groups(const QByteArray& columns) {
    const auto places = placesOf(*columns_, columns);
    std::vector<std::span<Row>> groups;
    for (Row& row : rows_) {
        if (groups.empty() || !haveSame(groups.back().front(), row, places))
            groups.emplace_back(&row, 1);
        else
            groups.back() = {groups.back().data(), groups.back().size() + 1};
    }
    return groups;
}

}  // namespace tables
