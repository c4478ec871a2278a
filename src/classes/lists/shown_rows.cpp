#include "classes/lists/shown_rows.h"

#include "classes/lists/a_grid.h"
#include "core/amount_text.h"
#include "core/dates.h"

namespace classes {

using tables::RowList;

QString shownText(const RowList::Row& row, int place) {
    const tables::Value& value = row.value(place);
    if (const auto* number = std::get_if<tables::Decimal>(&value)) return core::numberText(*number);
    if (const auto* date = std::get_if<QDate>(&value)) return core::SayDate(*date, 4);
    return row.text(place);
}

ShownRows::ShownRows(RowList& rows, std::vector<Column> columns, QObject* parent)
    : QAbstractTableModel(parent),
      rows_(rows),
      columns_(std::move(columns)),
      count_(int(rows.size())) {
    for (const Column& column : columns_)
        places_.push_back(rows.column(column.name));
}

void ShownRows::setColumn(int place, Column column) {
    places_[std::size_t(place)] = rows_.column(column.name);
    columns_[std::size_t(place)] = std::move(column);
    emit headerDataChanged(Qt::Horizontal, place, place);
    if (count_ > 0) emit dataChanged(index(0, place), index(count_ - 1, place));
}

// The rows are read as they are painted, so only their number matters.
void ShownRows::refresh() {
    const int now = int(rows_.size());
    if (now > count_) {
        beginInsertRows({}, count_, now - 1);
        count_ = now;
        endInsertRows();
    } else if (now < count_) {
        beginRemoveRows({}, now, count_ - 1);
        count_ = now;
        endRemoveRows();
    }
}

int ShownRows::rowCount(const QModelIndex& parent) const { return parent.isValid() ? 0 : count_; }

int ShownRows::columnCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : int(columns_.size());
}

Qt::Alignment ShownRows::alignment(int place) const {
    const bool isNumber = place >= 0 && rows_.columns()[std::size_t(place)].type == 'N';
    return Qt::AlignVCenter | (isNumber ? Qt::AlignRight : Qt::AlignLeft);
}

QVariant ShownRows::data(const QModelIndex& index, int role) const {
    if (!index.isValid()) return {};
    const auto row = std::size_t(index.row()), column = std::size_t(index.column());
    const int place = places_[column];
    if (role == Qt::TextAlignmentRole) return int(alignment(place));
    if (role == Qt::ToolTipRole && tips_.count(index.column())) {
        const Tip& tip = tips_.at(index.column());
        return tip.text + " (" + tip.key + ")";
    }
    if (role != Qt::DisplayRole || row >= rows_.size()) return {};
    if (columns_[column].text) return columns_[column].text(rows_[row]);
    return place < 0 ? QString() : shownText(rows_[row], place);
}

tables::Value ShownRows::value(const QModelIndex& cell) const {
    const auto row = std::size_t(cell.row());
    if (row >= rows_.size()) return {};
    const int place = places_[std::size_t(cell.column())];
    return place < 0 ? tables::Value() : rows_[row].value(place);
}

void ShownRows::set(const QModelIndex& cell, const tables::Value& value) {
    rows_[std::size_t(cell.row())].set(places_[std::size_t(cell.column())], value);
    emit dataChanged(cell, cell);
}

QVariant ShownRows::headerData(int section, Qt::Orientation orientation, int role) const {
    if (orientation != Qt::Horizontal) return {};
    const Column& column = columns_[std::size_t(section)];
    const int place = places_[std::size_t(section)];
    switch (role) {
        case Qt::DisplayRole:
            return column.caption;
        case Qt::TextAlignmentRole:
            return int(alignment(place));
        case a_grid::CharactersRole:
            return place < 0 ? 0 : rows_.columns()[std::size_t(place)].width;
        case a_grid::NameRole:
            return column.name;
        case Qt::ToolTipRole:
            return tips_.count(section) ? tips_.at(section).text : QVariant();
        default:
            return {};
    }
}

}  // namespace classes
