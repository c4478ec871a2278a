// A list of rows in memory that are only looked at, and replaced as a whole.
#pragma once

#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"

namespace classes {

class RowsGrid : public a_grid {
    Q_OBJECT

   public:
    struct Column {
        QByteArray name;
        QString caption;
        int digits;  // that it has room for; the widest one takes what is left, too
    };
    RowsGrid(const char* name, std::vector<Column> columns, int rowsInSight);

    void setRows(tables::RowList rows, std::size_t current = 0);
    void setCaption(int column, const QString& caption);
    const tables::RowList& rows() const { return rows_; }
    tables::RowList::Row* current();  // null: there is no row

   protected:
    QSize sizeHint() const override;

   private:
    tables::RowList rows_;
    std::vector<Column> columns_;
    ShownRows* shown_;
    const int rowsInSight_;
};

}  // namespace classes
