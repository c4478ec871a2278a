// Rows in memory as the rows of a grid. Whoever changes them calls refresh().
#pragma once

#include <QAbstractTableModel>
#include <map>

#include "tables/row_list.h"

namespace classes {

class ShownRows : public QAbstractTableModel {
    Q_OBJECT

   public:
    struct Column {
        QByteArray name;  // one that the rows haven't is for a button
        QString caption;
        // What is shown instead of the row's own value.
        std::function<QString(const tables::RowList::Row&)> text = {};
    };
    ShownRows(tables::RowList& rows, std::vector<Column> columns, QObject* parent = nullptr);

    tables::RowList& rows() { return rows_; }
    void setColumn(int place, Column column);  // another source and caption
    struct Tip {
        QString text, key;  // the cells name the key as well
    };
    void setTip(int column, Tip tip) { tips_[column] = std::move(tip); }
    void refresh();

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    bool setData(const QModelIndex& index, const QVariant& value, int role) override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

   private:
    Qt::Alignment alignment(int place) const;

    tables::RowList& rows_;
    std::vector<Column> columns_;
    std::vector<int> places_;  // of the columns in the rows
    std::map<int, Tip> tips_;
    int count_;  // of the rows, as the grid knows it
};

// A date as lists show it, a number with separators, a text as it is.
QString shownText(const tables::RowList::Row& row, int place);

// Grids ask for a cell's value, and set it, under Qt::EditRole.
inline QVariant cellValue(const tables::Value& value) { return QVariant::fromValue(value); }
inline tables::Value valueOfCell(const QVariant& cell) { return cell.value<tables::Value>(); }

}  // namespace classes
