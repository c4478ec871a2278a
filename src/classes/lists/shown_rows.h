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
    tables::Value value(const QModelIndex& cell) const;  // none in a column for a button
    void set(const QModelIndex& cell, const tables::Value& value);

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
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

}  // namespace classes
