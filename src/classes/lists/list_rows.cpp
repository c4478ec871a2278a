#include "classes/lists/list_rows.h"

#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"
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
    for (const Column& column : columns_)
        places_.push_back(rows.column(column.field));
}

const tables::RowList::Column& ListRows::source(int column) const {
    return rows_.columns()[std::size_t(places_[std::size_t(column)])];
}

void ListRows::sortBy(int column) {
    beginResetModel();
    sortedBy_ = column;
    order_.clear();
    order_.reserve(rows_.size());
    const int place = places_[std::size_t(column)];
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
           tables::Order::matches(order_[std::size_t(row)].key, inCapitals(key));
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
    if (!index.isValid()) return {};
    if (role == Qt::TextAlignmentRole) return headerData(index.column(), Qt::Horizontal, role);
    if (role != Qt::DisplayRole) return {};
    const std::size_t row = order_[std::size_t(index.row())].row;
    return shownText(rows_[row], places_[std::size_t(index.column())]);
}

QVariant ListRows::headerData(int section, Qt::Orientation orientation, int role) const {
    if (orientation != Qt::Horizontal) return {};
    if (role == Qt::TextAlignmentRole) {
        const bool isNumber = source(section).type == 'N';
        return int(Qt::AlignVCenter | (isNumber ? Qt::AlignRight : Qt::AlignLeft));
    }
    if (role == a_grid::CharactersRole) return source(section).width;
    if (role == a_grid::NameRole) return columns_[std::size_t(section)].field;
    return role == Qt::DisplayRole ? columns_[std::size_t(section)].caption : QVariant();
}

}  // namespace classes
