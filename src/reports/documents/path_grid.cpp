#include "reports/documents/path_grid.h"

#include <QHeaderView>

#include "classes/look.h"

namespace reports {

namespace {

struct PathRows : classes::ShownRows {
    PathRows(tables::RowList& rows, std::vector<Column> columns, PathGrid& grid)
        : ShownRows(rows, std::move(columns), &grid), grid(grid) {}

    QVariant data(const QModelIndex& cell, int role) const override {
        if (role == Qt::ForegroundRole && grid.isRed && grid.isRed(cell)) return classes::look::Red;
        return ShownRows::data(cell, role == Qt::ToolTipRole ? int(Qt::DisplayRole) : role);
    }

    const PathGrid& grid;
};

}  // namespace

PathGrid::PathGrid(const char* name, tables::RowList& rows,
                   std::vector<classes::ShownRows::Column> columns)
    : a_grid(name), rows_(new PathRows(rows, std::move(columns), *this)) {
    setModel(rows_);
    setTextElideMode(Qt::ElideMiddle);
    setMinimumWidth(horizontalHeader()->length() + 2 * fontMetrics().height());
}

}  // namespace reports
