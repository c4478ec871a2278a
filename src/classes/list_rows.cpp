#include "classes/list_rows.h"

#include "classes/a_grid.h"
#include "core/amount_text.h"
#include "core/dates.h"
#include "tables/order.h"

namespace classes {

using tables::RecordNumber;
using tables::Value;

namespace {

Value inCapitals(const Value& value) {
    const auto* text = std::get_if<QString>(&value);
    return text ? Value(text->trimmed().toUpper()) : value;
}

}  // namespace

ListRows::ListRows(const tables::RowList& rows, std::vector<Column> columns, QObject* parent)
    : SortedRows(parent), rows_(rows), columns_(std::move(columns)) {
    sortBy(0);
}

const tables::RowList::Column& ListRows::source(int column) const {
    return rows_.columns()[std::size_t(rows_.column(columns_[std::size_t(column)].field))];
}

void ListRows::sortBy(int column) {
    beginResetModel();
    sortedBy_ = column;
    order_.clear();
    order_.reserve(rows_.size());
    const int place = rows_.column(columns_[std::size_t(column)].field);
    for (std::size_t row = 0; row < rows_.size(); ++row)
        order_.push_back({inCapitals(rows_[row].value(place)), row});
    std::ranges::stable_sort(
        order_, [](const Value& a, const Value& b) { return tables::compare(a, b) < 0; },
        &Entry::key);
    endResetModel();
}

bool ListRows::isDate(int column) const { return source(column).type == 'D'; }

RecordNumber ListRows::numberAt(int row) const {
    return row >= 0 && row < rowCount() ? RecordNumber(order_[std::size_t(row)].row + 1) : 0;
}

int ListRows::rowOf(RecordNumber number) const {
    const auto found = std::ranges::find(order_, std::size_t(number) - 1, &Entry::row);
    return found == order_.end() ? -1 : int(found - order_.begin());
}

int ListRows::find(const Value& key) const {
    const auto found = std::ranges::partition_point(order_, [&](const Entry& entry) {
        return tables::compare(entry.key, inCapitals(key)) < 0;
    });
    const int row = int(found - order_.begin());
    return matches(row, key) ? row : -1;
}

bool ListRows::matches(int row, const Value& key) const {
    return row >= 0 && row < rowCount() &&
           tables::Order::matches(order_[std::size_t(row)].key, inCapitals(key), true);
}

int ListRows::field_length() const {
    const int length = columns_[std::size_t(sortedBy_)].field_length;
    return length ? length : source(sortedBy_).width;
}

int ListRows::rowCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : int(order_.size());
}

int ListRows::columnCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : int(columns_.size());
}

QVariant ListRows::data(const QModelIndex& index, int role) const {
    const Value& value =
        rows_[order_[std::size_t(index.row())].row].value(source(index.column()).name);
    const auto* number = std::get_if<tables::Decimal>(&value);
    if (role == Qt::TextAlignmentRole)
        return int(Qt::AlignVCenter | (number ? Qt::AlignRight : Qt::AlignLeft));
    if (role != Qt::DisplayRole) return {};
    if (number) return core::numberText(*number);
    if (const auto* date = std::get_if<QDate>(&value)) return core::SayDate(*date, 4);
    const auto* text = std::get_if<QString>(&value);
    return text ? *text : QString();
}

QVariant ListRows::headerData(int section, Qt::Orientation orientation, int role) const {
    if (orientation != Qt::Horizontal) return {};
    if (role == a_grid::CharactersRole) return source(section).width;
    return role == Qt::DisplayRole ? columns_[std::size_t(section)].caption : QVariant();
}

}  // namespace classes
