// The rows of a list in memory as the rows of a grid, once they are sorted. The list must outlive them,
// and keep its rows.
#pragma once

#include <vector>

#include "classes/lists/sorted_rows.h"
#include "tables/row_list.h"

namespace classes {

class ListRows : public SortedRows {
    Q_OBJECT

   public:
    struct Column {
        QByteArray field;
        QString caption;
        int field_length = 0;  // of what may be typed to search it; 0: as long as the field
    };
    ListRows(const tables::RowList& rows, std::vector<Column> columns, QObject* parent = nullptr);

    void sortBy(int column) override;
    bool isDate(int column) const override;

    tables::RecordNumber numberAt(int row) const override;
    int rowOf(tables::RecordNumber number) const override;
    int find(const tables::Value& key) const override;
    bool matches(int row, const tables::Value& key) const override;
    int field_length() const override;

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

   private:
    struct Entry {
        tables::Value key;
        std::size_t row;
    };
    const tables::RowList::Column& source(int column) const;

    const tables::RowList& rows_;
    const std::vector<Column> columns_;
    std::vector<int> places_;  // of the columns in the list
    std::vector<Entry> order_;
};

}  // namespace classes
