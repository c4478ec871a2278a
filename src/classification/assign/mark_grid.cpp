#include "classification/assign/mark_grid.h"

#include <QKeyEvent>

namespace classification {

namespace {

const QColor PaleYellow(255, 255, 166), StrongerYellow(250, 226, 110);

}  // namespace

MarkGrid::MarkGrid(MarkedAccounts& accounts, std::vector<classes::ShownRows::Column> columns)
    : a_entrygrid("grdAccounts", accounts.SUBSET, std::move(columns)), accounts_(accounts) {
    tick("SEL_AC");
    setMinimumWidth(sizeHint().width());  // before rows come, which have narrower columns
    colours = [this](int row) {
        return Colours{accounts_.isMarked(std::size_t(row)) ? PaleYellow : QColor(Qt::white)};
    };
    connect(this, &a_grid::cellClicked, this,
            [this](int, int, Qt::KeyboardModifiers keys) { shift_click(keys); });
}

void MarkGrid::showAccounts() {
    refresh();
    scrollTo(currentIndex());
}

// The highlight covers the row's own colour, and must not hide that it is marked.
void MarkGrid::initViewItemOption(QStyleOptionViewItem* option) const {
    a_entrygrid::initViewItemOption(option);
    if (accounts_.isMarked(std::size_t(currentRow())))
        option->palette.setColor(QPalette::Highlight, StrongerYellow);
}

void MarkGrid::keyPressEvent(QKeyEvent* event) {
    a_entrygrid::keyPressEvent(event);
    if (event->key() == Qt::Key_Space) shift_click(event->modifiers());
}

void MarkGrid::mouseDoubleClickEvent(QMouseEvent* event) {
    a_entrygrid::mouseDoubleClickEvent(event);
    const QModelIndex cell = indexAt(event->position().toPoint());
    // On the box it is two clicks.
    if (!cell.isValid() || cell.column() == model()->columnCount() - 1) return;
    goToRow(cell.row());
    toggle(cell.row());
    shift_click(event->modifiers());
}

void MarkGrid::shift_click(Qt::KeyboardModifiers keys) {
    accounts_.shift_click(keys.testFlag(Qt::ShiftModifier));
    showAccounts();
}

}  // namespace classification
