#include "classes/lists/rows_grid.h"

#include <QHeaderView>
#include <QScrollBar>

namespace classes {

RowsGrid::RowsGrid(const char* name, std::vector<Column> columns, int rowsInSight)
    : a_grid(name), columns_(std::move(columns)), rowsInSight_(rowsInSight) {
    setModel(shown_ = new ShownRows(rows_, std::vector<ShownRows::Column>(columns_.size()), this));
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);  // so that the columns stay where they are
    setGrowingColumn(
        int(std::ranges::max_element(columns_, {}, &Column::digits) - columns_.begin()));
    for (int place = 0; const Column& column : columns_) {
        setCaption(place, column.caption);
        setColumnWidth(place++, column.digits * fontMetrics().horizontalAdvance('0'));
    }
}

void RowsGrid::setRows(tables::RowList rows, std::size_t current) {
    {
        const QSignalBlocker onTheWay(this);
        rows_ = std::move(rows);
        shown_->refresh();
        for (int place = 0; const Column& column : columns_)
            setCaption(place++, column.caption);  // finds it among the new rows' columns
        goToRow(int(current));
    }
    emit rowChanged(currentRow());
}

void RowsGrid::setCaption(int column, const QString& caption) {
    Column& own = columns_[std::size_t(column)];
    own.caption = caption;
    shown_->setColumn(column, {own.name, own.caption});
}

tables::RowList::Row* RowsGrid::current() {
    const auto row = std::size_t(currentRow());
    return row < rows_.size() ? &rows_[row] : nullptr;
}

QSize RowsGrid::sizeHint() const {
    int width = 2 * frameWidth() + verticalScrollBar()->sizeHint().width();
    for (const Column& column : columns_)
        width += column.digits * fontMetrics().horizontalAdvance('0');
    return {width, 2 * frameWidth() + horizontalHeader()->sizeHint().height() +
                       verticalHeader()->defaultSectionSize() * rowsInSight_};
}

}  // namespace classes
