#include "classification/assign/mark_grid.h"

#include <QKeyEvent>

namespace classification {

namespace {

const QColor PaleYellow(255, 255, 166), StrongerYellow(250, 226, 110);

}  // namespace

MarkGrid::MarkGrid(MarkedAccounts& accounts, std::vector<classes::ShownRows::Column> columns)
    : a_entrygrid("grdAccounts", accounts.SUBSET, std::move(columns)),
      accounts_(accounts),
      plainHighlight_(palette().color(QPalette::Highlight)) {
    tick("SEL_AC");
    colours = [this](int row) {
        return Colours{accounts_.isMarked(std::size_t(row)) ? PaleYellow : QColor(Qt::white)};
    };
    keyPressed = [this](int, const QKeyEvent& key) {
        if (key.key() != Qt::Key_Space) return false;
        toggle(currentRow());
        clicked(key.modifiers());
        return true;
    };
    connect(this, &a_grid::cellClicked, this,
            [this](int, int, Qt::KeyboardModifiers keys) { clicked(keys); });
    connect(this, &a_grid::rowChanged, this, [this] { tintCurrentRow(); });
}

void MarkGrid::showAccounts() {
    refresh();
    scrollTo(currentIndex());
    tintCurrentRow();
}

void MarkGrid::mouseDoubleClickEvent(QMouseEvent* event) {
    a_entrygrid::mouseDoubleClickEvent(event);
    const QModelIndex cell = indexAt(event->position().toPoint());
    // On the box it is two clicks.
    if (!cell.isValid() || cell.column() == model()->columnCount() - 1) return;
    goToRow(cell.row());
    toggle(cell.row());
    clicked(event->modifiers());
}

void MarkGrid::clicked(Qt::KeyboardModifiers keys) {
    accounts_.shift_click(keys.testFlag(Qt::ShiftModifier));
    showAccounts();
}

// The highlight covers the row's own colour, and must not hide that it is marked.
void MarkGrid::tintCurrentRow() {
    QPalette tinted = palette();
    tinted.setColor(QPalette::Highlight,
                    accounts_.isMarked(std::size_t(currentRow())) ? StrongerYellow : plainHighlight_);
    setPalette(tinted);
}

}  // namespace classification
