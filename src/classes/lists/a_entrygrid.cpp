#include "classes/lists/a_entrygrid.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>

#include "classes/a_form.h"
#include "classes/controls/going_back.h"
#include "classes/controls/typed_word.h"
#include "classes/look.h"
#include "classes/pictures.h"

namespace classes {

namespace {

// Not hasFocus(): when a question has closed, its window is the active one for a moment longer.
bool holdsCursor(const QWidget& widget) { return widget.window()->focusWidget() == &widget; }

}  // namespace

a_entrygrid::a_entrygrid(const char* name, tables::RowList& rows,
                         std::vector<ShownRows::Column> columns)
    : a_grid(name), shown_(new ShownRows(rows, std::move(columns), this)) {
    setModel(shown_);
    fitColumns();
    connect(this, &a_grid::rowChanged, this, [this](int row) {
        if (row >= 0) shown_->rows().setCurrent(std::size_t(row));
    });
    refresh();
}

// The current row only leads the eye to the cell with the cursor.
void a_entrygrid::initViewItemOption(QStyleOptionViewItem* option) const {
    a_grid::initViewItemOption(option);
    option->palette.setColor(QPalette::Highlight, QColor(0xd6, 0xe5, 0xf5));
    option->palette.setColor(QPalette::HighlightedText,
                             option->palette.color(QPalette::Active, QPalette::Text));
}

// The longest texts grow with the grid.
void a_entrygrid::fitColumns() {
    int widest = 0;
    for (int column = 0; column < model()->columnCount(); ++column)
        if (naturalWidth(column) > naturalWidth(widest)) widest = column;
    setGrowingColumn(widest);
    for (int column = 0; column < model()->columnCount(); ++column)
        setColumnWidth(column, naturalWidth(column));
}

int a_entrygrid::columnOf(QByteArrayView name) const {
    for (int column = 0; column < model()->columnCount(); ++column)
        if (model()->headerData(column, Qt::Horizontal, NameRole).toByteArray() == name)
            return column;
    Q_ASSERT_X(false, "a_entrygrid", name.data());
    return -1;
}

a_entrygrid::Cell& a_entrygrid::enter(const char* name, a_textbox* box) {
    const int column = columnOf(name);
    Cell& cell = cells_[column];
    cell.box = box;
    box->setParent(viewport());
    box->hide();
    box->setContent(a_textbox::OneValue);
    box->setFocusPolicy(Qt::ClickFocus);  // Tab is the grid's business
    box->setTextMargins(2, 0, 0, 0);      // its text stands where that of the cell does
    box->valid = [this](LeftBy by) { return leaveCell(by); };
    box->installEventFilter(this);
    connect(box, &QLineEdit::textEdited, this, [this] {
        cursor_ = Cursor::InCell;  // after a save that came to nothing, typing goes on
        scrollTo(currentIndex());
    });
    fitColumns();
    return cell;
}

void a_entrygrid::tick(const char* name) {
    ticked_ = columnOf(name);
    painted[ticked_] = [this](QPainter& painter, const QStyleOptionViewItem& cell,
                              const QModelIndex& index) {
        QStyleOptionButton box;
        box.initFrom(this);
        const int side = style()->pixelMetric(QStyle::PM_IndicatorWidth, nullptr, this);
        box.rect = QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, {side, side}, cell.rect);
        const tables::Value value = shown_->value(index);
        const bool* isTicked = std::get_if<bool>(&value);
        box.state.setFlag(QStyle::State_On, isTicked && *isTicked);
        box.state.setFlag(QStyle::State_Off, !isTicked || !*isTicked);
        box.state.setFlag(QStyle::State_HasFocus, false);
        style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, &painter, this);
    };
}

void a_entrygrid::addButton(const char* name, const QString& picture, const QString& tip,
                            const QKeySequence& key, std::function<void()> press) {
    const int column = columnOf(name);
    buttons_[column] = {key, std::move(press)};
    shown_->setTip(column, {tip, key.toString()});
    painted[column] = [this, icon = classes::picture(picture)](
                          QPainter& painter, const QStyleOptionViewItem& cell, const QModelIndex&) {
        const int side = pictureSize(std::min(cell.rect.width(), cell.rect.height()) - 4);
        icon.paint(&painter,
                   QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, {side, side}, cell.rect),
                   Qt::AlignCenter, isReadOnly_ ? QIcon::Disabled : QIcon::Normal);
    };
    fitColumns();
}

// --- The cell with the cursor

int a_entrygrid::firstCell() const {
    const QHeaderView& header = *horizontalHeader();
    int first = cells_.begin()->first;
    for (const auto& [column, cell] : cells_)
        if (header.visualIndex(column) < header.visualIndex(first)) first = column;
    return first;
}

a_textbox* a_entrygrid::box() const {
    return cursor_ == Cursor::Elsewhere ? nullptr : cells_.at(column_).box;
}

void a_entrygrid::go(int row, const char* column) {
    refresh();
    if (!isFilledIn()) return;
    put(std::clamp(row, 0, model()->rowCount() - 1), *column ? columnOf(column) : firstCell());
}

void a_entrygrid::put(int row, int column) {
    a_textbox* const old = box();
    const Cell& cell = cells_.at(column);
    column_ = column;
    cursor_ = Cursor::InCell;
    setCurrentIndex(model()->index(row, column));
    load();
    placeBox();
    cell.box->show();
    cell.box->setFocus(Qt::OtherFocusReason);
    if (old && old != cell.box) old->hide();
    if (cell.entered) cell.entered();
    if (box() != cell.box) return;  // it went on
    untouched_ = cell.box->entry();
    cell.box->selectAll();
}

void a_entrygrid::enterRow(int row) {
    put(std::clamp(row, 0, model()->rowCount() - 1), column_ < 0 ? firstCell() : column_);
}

void a_entrygrid::leaveCells() {
    a_textbox* const left = box();
    if (!left) return;
    cursor_ = Cursor::Elsewhere;
    if (holdsCursor(*left)) setFocus(Qt::NoFocusReason);
    left->hide();
}

void a_entrygrid::load() {
    box()->setEntry(shown_->value(currentIndex().siblingAtColumn(column_)));
    before_ = untouched_ = box()->entry();
}

bool a_entrygrid::leaveCell(LeftBy by) {
    const Cell& cell = cells_.at(column_);
    const bool isTyped = cell.box->entry() != untouched_;
    cursor_ = Cursor::Leaving;
    const bool isTaken = !cell.valid || cell.valid(by);
    // Or the check has set the cursor itself.
    if (cursor_ == Cursor::Leaving) {
        cursor_ = isTaken ? Cursor::Left : Cursor::InCell;
        // It may have removed the row, whose value belongs to no other.
        const bool isGone = shown_->rows().size() < std::size_t(model()->rowCount());
        if (isTaken && !isGone) {
            if (cell.box->entry() != before_)
                shown_->set(currentIndex().siblingAtColumn(column_), cell.box->entry());
            if (cell.left) cell.left(by);
        }
    }
    refresh();
    if (isTaken && isTyped) countAsTyped();
    return isTaken;
}

void a_entrygrid::refresh() {
    const tables::RowList& rows = shown_->rows();
    const int row = rows.isEmpty() ? -1 : int(rows.current());
    const int before = currentRow(), count = model()->rowCount();
    {
        // On the way the grid may choose another row as the current one.
        const QSignalBlocker blocked(this);
        shown_->refresh();
        if (currentRow() != row) setCurrentIndex(model()->index(row, std::max(0, column_)));
    }
    if (row != before || count != model()->rowCount()) emit rowChanged(row);
    viewport()->update();
    if (model()->rowCount() == 0) return leaveCells();
    if (cursor_ == Cursor::Left) load();
    placeBox();
}

void a_entrygrid::placeBox() {
    if (!box()) return;
    // The lines behind it and below it stay in sight.
    const QRect cell = visualRect(currentIndex().siblingAtColumn(column_));
    box()->setGeometry(cell.adjusted(0, 0, -1, -1));
}

void a_entrygrid::setReadOnly(bool readOnly) {
    isReadOnly_ = readOnly;
    isTyped_ = false;
    setFocusPolicy(readOnly ? Qt::ClickFocus : Qt::StrongFocus);
    if (readOnly) leaveCells();
    viewport()->update();
}

bool a_entrygrid::isTyped() const {
    return isTyped_ || (box() && cursor_ != Cursor::Left && box()->entry() != untouched_);
}

void a_entrygrid::countAsTyped() {
    isTyped_ = true;
    if (changed) tryTo(changed);  // what was typed stands in its row already
}

void a_entrygrid::scrollContentsBy(int dx, int dy) {
    a_grid::scrollContentsBy(dx, dy);
    placeBox();
}

void a_entrygrid::updateGeometries() {
    a_grid::updateGeometries();
    placeBox();
}

// --- Keys

bool a_entrygrid::step(bool forward) {
    const QHeaderView& header = *horizontalHeader();
    int row = currentRow(), place = header.visualIndex(column_);
    do {
        place += forward ? 1 : -1;
        if (place < 0 || place == header.count()) {
            row += forward ? 1 : -1;
            place = forward ? 0 : header.count() - 1;
        }
        if (row < 0 || row >= model()->rowCount()) return false;
    } while (!cells_.count(header.logicalIndex(place)));
    put(row, header.logicalIndex(place));
    return true;
}

bool a_entrygrid::focusNextPrevChild(bool next) {
    if (!box() && isFilledIn()) return enterRow(currentRow()), true;
    if (cursor_ == Cursor::InCell) return true;  // the check has set it there
    if (cursor_ == Cursor::Left && step(next)) return true;
    leaveCells();  // Qt looks for the next control from the one with the cursor
    return a_grid::focusNextPrevChild(next);
}

void a_entrygrid::focusInEvent(QFocusEvent* event) {
    a_grid::focusInEvent(event);
    const Qt::FocusReason reason = event->reason();
    if (!isFilledIn() || reason == Qt::NoFocusReason) return;
    // A click beside the cells leaves it where it is, and so does a message.
    if (box()) return box()->setFocus(Qt::OtherFocusReason);
    if (reason == Qt::MouseFocusReason || reason == Qt::ActiveWindowFocusReason) return;
    if (reason == Qt::TabFocusReason) column_ = firstCell();
    enterRow(currentRow());
}

int a_entrygrid::rowsPassedBy(const QKeyEvent& key) const {
    const int page = std::max(1, viewport()->height() / verticalHeader()->defaultSectionSize() - 1);
    const std::map<int, int> ways = {
        {Qt::Key_Up, -1}, {Qt::Key_Down, 1}, {Qt::Key_PageUp, -page}, {Qt::Key_PageDown, page}};
    const auto way = ways.find(key.key());
    return way == ways.end() ? 0 : way->second;
}

void a_entrygrid::keyPressEvent(QKeyEvent* event) {
    if (box() && holdsCursor(*box())) return pressInCell(event);
    if (pressByKey(*event)) return;
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    const int rows = rowsPassedBy(*event);
    if (isFilledIn() && rows != 0)
        enterRow(currentRow() + rows);
    else if (isEnter && model()->rowCount() == 0 && !isReadOnly_ && lineWanted)
        lineWanted();
    else if (event->key() == Qt::Key_Space && ticked_ >= 0 && currentRow() >= 0 && !isReadOnly_)
        toggle(currentRow());
    else if (cells_.empty() || !isText(*event))
        a_grid::keyPressEvent(event);
    else
        event->ignore();
}

void a_entrygrid::pressInCell(QKeyEvent* event) {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) {
        if (cursor_ == Cursor::InCell) return;  // the check has set it there
        if (!cells_.at(column_).enterGoesDown)
            focusNextPrevChild(true);
        else if (currentRow() + 1 < model()->rowCount())
            enterRow(currentRow() + 1);
        else
            leaveCells();  // what is typed behind the last one is not for that
        return;
    }
    if (event->key() == Qt::Key_Escape && box()->takeBack()) return;
    const int rows = rowsPassedBy(*event);
    if (rows == 0) return event->ignore();
    if (leaveBox() && cursor_ == Cursor::Left) enterRow(currentRow() + rows);
}

void a_entrygrid::keyboardSearch(const QString& typed) {
    if (cells_.empty()) a_grid::keyboardSearch(typed);  // else it is a composed letter
}

bool a_entrygrid::leaveBox() {
    bool isTaken = false;
    return tryTo([&] { isTaken = box()->leave(LeftBy::Other); }) && isTaken;
}

void a_entrygrid::press(const Button& button) {
    tryTo(button.press);
    refresh();
}

bool a_entrygrid::pressByKey(const QKeyEvent& key) {
    if (isReadOnly_ || currentRow() < 0) return false;
    for (const auto& [column, button] : buttons_) {
        if (button.key.isEmpty() || button.key[0] != key.keyCombination()) continue;
        if (box() && !leaveBox()) return true;
        press(button);
        return true;
    }
    return false;
}

bool a_entrygrid::eventFilter(QObject* part, QEvent* event) {
    if (!box() || part != box()) return a_grid::eventFilter(part, event);
    if (event->type() == QEvent::FocusOut && cursor_ == Cursor::Left) {
        // To another control of the screen, and not to a message or a screen above it.
        const a_form* const screen = screenOf(*this);
        const QWidget* const to = window()->focusWidget();
        if (to != part && to != this && screen && screen->isAncestorOf(to)) leaveCells();
    }
    return event->type() == QEvent::KeyPress && pressByKey(*static_cast<QKeyEvent*>(event));
}

// --- Clicks

void a_entrygrid::toggle(int row) {
    endWord();
    const QModelIndex cell = model()->index(row, ticked_);
    const tables::Value value = shown_->value(cell);
    const bool* isTicked = std::get_if<bool>(&value);
    shown_->set(cell, !isTicked || !*isTicked);
    viewport()->update();
    countAsTyped();
}

void a_entrygrid::click(const QModelIndex& index) {
    if (isReadOnly_) return;
    if (index.column() == ticked_) toggle(index.row());
    const auto button = buttons_.find(index.column());
    if (button == buttons_.end()) return;
    // Wherever the cursor goes, the next line moves up below the mouse: also at the end, where Qt would move the
    // others down.
    QScrollBar& bar = *verticalScrollBar();
    const int first = bar.value(), offset = verticalHeader()->offset();
    press(button->second);
    executeDelayedItemsLayout();
    bar.setMaximum(std::max(bar.maximum(), first));
    bar.setValue(first);
    verticalHeader()->setOffset(offset);
    placeBox();
}

void a_entrygrid::mousePressEvent(QMouseEvent* event) {
    const QModelIndex index = indexAt(event->position().toPoint());
    const bool isForCell =
        isFilledIn() && (index.isValid() ? cells_.count(index.column()) > 0 : bool(lineWanted));
    if (!isForCell) return a_grid::mousePressEvent(event);
    letGo();  // wherever the hand slips, it presses no button there
    if (index.isValid()) return put(index.row(), index.column());
    leaveCells();
    lineWanted();
}

void a_entrygrid::mouseMoveEvent(QMouseEvent* event) {
    // A click that slips would make another row the current one, below the box that is filled in.
    if (!box()) a_grid::mouseMoveEvent(event);
}

void a_entrygrid::mouseReleaseEvent(QMouseEvent* event) {
    a_grid::mouseReleaseEvent(event);
    // The cell cannot be filled in: another one of its row.
    const bool isHere = holdsCursor(*this) || (box() && holdsCursor(*box()));
    if (isHere && cursor_ != Cursor::InCell && isFilledIn() &&
        indexAt(event->position().toPoint()).isValid())
        enterRow(currentRow());
}

void a_entrygrid::mouseDoubleClickEvent(QMouseEvent* event) {
    const QModelIndex index = indexAt(event->position().toPoint());
    if (model()->rowCount() == 0 && !isReadOnly_ && lineWanted)
        lineWanted();
    else if (buttons_.count(index.column()))
        letGo();  // the first click may have deleted a line, and another one lies there now
    else if (index.column() == ticked_)
        mousePressEvent(event);  // two clicks
    else
        a_grid::mouseDoubleClickEvent(event);
}

void a_entrygrid::contextMenuEvent(QContextMenuEvent* event) {
    if (!box() || !holdsCursor(*box())) return a_grid::contextMenuEvent(event);
    // The click has brought the cursor to this cell: its menu pastes.
    QContextMenuEvent ofBox(event->reason(), box()->mapFromGlobal(event->globalPos()),
                            event->globalPos(), event->modifiers());
    QApplication::sendEvent(box(), &ofBox);
}

// --- Sizes

int a_entrygrid::naturalWidth(int column) const {
    const int text = a_grid::naturalWidth(column);
    if (buttons_.count(column)) return verticalHeader()->defaultSectionSize() * 3 / 2;
    const auto cell = cells_.find(column);
    if (cell == cells_.end()) return text;
    const QWidget& box = *cell->second.box;
    return std::max(text, box.sizeHint().width());
}

QSize a_entrygrid::sizeHint() const {
    int width = 2 * frameWidth() + verticalScrollBar()->sizeHint().width();
    for (int column = 0; column < model()->columnCount(); ++column)
        width += naturalWidth(column);
    return {width, 2 * frameWidth() + horizontalHeader()->sizeHint().height() +
                       verticalHeader()->defaultSectionSize() * rowsInSight};
}

}  // namespace classes
