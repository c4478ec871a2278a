#include "classes/lists/a_entrygrid.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>

#include "classes/a_form.h"
#include "classes/controls/going_back.h"
#include "classes/controls/typed_word.h"
#include "classes/look.h"
#include "classes/loop.h"
#include "classes/pictures.h"
#include "core/asking.h"

namespace classes {

namespace {

// Not hasFocus(): when a question has closed, its window is the active one for a moment longer.
bool holdsCursor(const QWidget& widget) { return widget.window()->focusWidget() == &widget; }

}  // namespace

a_entrygrid::a_entrygrid(const char* name, tables::RowList& rows,
                         std::vector<ShownRows::Column> columns)
    : a_grid(name), shown_(new ShownRows(rows, std::move(columns), this)) {
    begin(shown_);
    refresh();
}

a_entrygrid::a_entrygrid(const char* name, RecordList& records) : a_grid(name), records_(&records) {
    begin(records_);
}

void a_entrygrid::begin(QAbstractItemModel* rows) {
    setModel(rows);
    fitColumns();
    for (QObject* frame :
         {static_cast<QObject*>(this), static_cast<QObject*>(horizontalHeader()->viewport()),
          static_cast<QObject*>(horizontalScrollBar()), static_cast<QObject*>(verticalScrollBar())})
        frame->installEventFilter(this);
    connect(this, &a_grid::rowChanged, this, [this](int row) {
        if (shown_ && row >= 0) shown_->rows().setCurrent(std::size_t(row));
    });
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
        isLeft_ = false;  // after a save that came to nothing, typing goes on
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
        const tables::Value value = valueOfCell(index.data(Qt::EditRole));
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
    if (shown_) shown_->setTip(column, {tip, key.toString()});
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

void a_entrygrid::go(int row, const char* column) {
    refresh();
    if (!isFilledIn()) return;
    put(std::clamp(row, 0, model()->rowCount() - 1), *column ? columnOf(column) : firstCell());
}

void a_entrygrid::put(int row, int column) {
    Cell& cell = cells_.at(column);
    a_textbox* const old = std::exchange(box_, cell.box);
    column_ = column;
    hasMoved_ = true;
    isNowhere_ = false;
    isLeft_ = false;
    setCurrentIndex(model()->index(row, column));
    load();
    placeBox();
    box_->show();
    box_->setFocus(Qt::OtherFocusReason);
    if (old && old != box_) old->hide();
    if (cell.entered) cell.entered();
    if (box_ != cell.box) return;  // it went on
    untouched_ = box_->entry();
    box_->selectAll();
}

void a_entrygrid::comeBack() {
    if (!holdsCursor(*this) || !isFilledIn()) return;
    if (box_ && !isLeft_) return box_->setFocus(Qt::OtherFocusReason);
    put(std::max(0, currentRow()), column_ < 0 ? firstCell() : column_);
}

// What is typed next is for no cell but the one that had the cursor.
void a_entrygrid::clickedBeside() {
    if (!holdsCursor(*this)) return;
    if (isFromCell_) return comeBack();
    isNowhere_ = true;
    hideBox();
}

void a_entrygrid::wantLine() {
    hasMoved_ = false;
    lineWanted();
    if (hasMoved_) return;
    isNowhere_ = true;
    refresh();
    hideBox();
}

void a_entrygrid::load() {
    box_->setEntry(valueOfCell(currentIndex().siblingAtColumn(column_).data(Qt::EditRole)));
    before_ = untouched_ = box_->entry();
}

void a_entrygrid::store(const QModelIndex& cell, const tables::Value& value) {
    if (!model()->setData(cell, cellValue(value), Qt::EditRole))
        core::asking().tell("RECORD NOT FOUND!", "Another user has deleted this record.");
}

bool a_entrygrid::leaveCell(LeftBy by) {
    const Cell& cell = cells_.at(column_);
    const bool isTyped = box_->entry() != untouched_;
    hasMoved_ = false;
    if (cell.valid && !cell.valid(by)) {
        refresh();
        return false;
    }
    // The row may have been removed by the check: its value belongs to no other.
    const bool isGone = shown_ && shown_->rows().size() < std::size_t(model()->rowCount());
    if (isGone && !hasMoved_) {
        isLeft_ = true;
    } else if (!hasMoved_) {
        if (box_->entry() != before_) store(currentIndex().siblingAtColumn(column_), box_->entry());
        isLeft_ = true;
        if (cell.left) cell.left(by);
    }
    refresh();
    if (isTyped) countAsTyped();
    isFilledJustNow_ = isTyped;
    return true;
}

void a_entrygrid::refresh() {
    if (records_) {
        const int row = currentRow();
        records_->refresh();
        if (currentRow() != row) goToRow(std::min(row, model()->rowCount() - 1));
    } else {
        tables::RowList& rows = shown_->rows();
        const int row = rows.isEmpty() ? -1 : int(rows.current());
        const int before = currentRow(), count = model()->rowCount();
        {
            // On the way the grid may choose another row as the current one.
            const QSignalBlocker blocked(this);
            shown_->refresh();
            if (currentRow() != row) setCurrentIndex(model()->index(row, std::max(0, column_)));
        }
        if (row != before || count != model()->rowCount()) emit rowChanged(row);
    }
    viewport()->update();
    if (!box_) return;
    if (model()->rowCount() == 0) return hideBox();
    if (isLeft_) load();
    placeBox();
}

void a_entrygrid::placeBox() {
    if (!box_) return;
    // The lines behind it and below it stay in sight.
    const QRect cell = visualRect(currentIndex().siblingAtColumn(column_));
    box_->setGeometry(cell.adjusted(0, 0, -1, -1));
}

void a_entrygrid::hideBox() {
    if (!box_) return;
    a_textbox* const box = std::exchange(box_, nullptr);
    isLeft_ = true;
    if (holdsCursor(*box)) setFocus(Qt::OtherFocusReason);
    box->hide();
}

void a_entrygrid::setReadOnly(bool readOnly) {
    isReadOnly_ = readOnly;
    isTyped_ = false;
    setFocusPolicy(readOnly ? Qt::ClickFocus : Qt::StrongFocus);
    if (readOnly) hideBox();
    viewport()->update();
}

bool a_entrygrid::isTyped() const {
    return isTyped_ || (box_ && !isLeft_ && box_->entry() != untouched_);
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
    if (!box_ && column_ >= 0 && isFilledIn() && step(next)) return true;
    if (!box_ || !holdsCursor(*box_)) return a_grid::focusNextPrevChild(next);
    if (std::exchange(hasMoved_, false) || step(next)) return true;
    // Qt looks for the next control from the one with the focus.
    isPassedOver_ = true;
    setFocus(Qt::OtherFocusReason);
    isPassedOver_ = false;
    const bool isGone = a_grid::focusNextPrevChild(next);
    if (holdsCursor(*this)) stayAtEnd();  // there is no other
    return isGone;
}

// What is typed next, behind the last amount, is not for that one.
void a_entrygrid::stayAtEnd() {
    box_->setFocus(Qt::OtherFocusReason);
    box_->selectAll();
    if (a_form* const screen = screenOf(*this); screen && isFilledJustNow_) screen->goToNowhere();
}

void a_entrygrid::focusInEvent(QFocusEvent* event) {
    a_grid::focusInEvent(event);
    // A click says itself where the cursor shall go.
    if (isPassedOver_ || !isFilledIn() || event->reason() == Qt::MouseFocusReason) return;
    if (box_ && !isLeft_) return box_->setFocus(Qt::OtherFocusReason);  // back from another screen
    if (isNowhere_ && event->reason() == Qt::ActiveWindowFocusReason) return;  // from a message
    const bool isTab = event->reason() == Qt::TabFocusReason;
    put(std::max(0, currentRow()), isTab || column_ < 0 ? firstCell() : column_);
}

void a_entrygrid::focusOutEvent(QFocusEvent* event) {
    a_grid::focusOutEvent(event);
    isFromCell_ = false;
}

void a_entrygrid::goUpOrDown(int rows) {
    const int row = std::clamp(currentRow() + rows, 0, model()->rowCount() - 1);
    if (row != currentRow() || !box_)
        put(row, column_);
    else
        box_->selectAll();
}

int a_entrygrid::rowsPassedBy(const QKeyEvent& key) const {
    const int page = std::max(1, viewport()->height() / verticalHeader()->defaultSectionSize() - 1);
    const std::map<int, int> ways = {
        {Qt::Key_Up, -1}, {Qt::Key_Down, 1}, {Qt::Key_PageUp, -page}, {Qt::Key_PageDown, page}};
    const auto way = ways.find(key.key());
    return way == ways.end() ? 0 : way->second;
}

// After a click below the rows: as from the cell where the cursor was.
bool a_entrygrid::goOnFromNowhere(const QKeyEvent& key) {
    if (box_ || column_ < 0 || !isFilledIn()) return false;
    const bool isEnter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    const int rows = isEnter && cells_.at(column_).enterGoesDown ? 1 : rowsPassedBy(key);
    if (!isEnter && rows == 0) return false;
    if (rows != 0)
        goUpOrDown(rows);
    else
        focusNextPrevChild(true);
    return true;
}

void a_entrygrid::keyPressEvent(QKeyEvent* event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (!box_ || !holdsCursor(*box_)) {
        if (pressByKey(*event) || goOnFromNowhere(*event)) return;
        if (isEnter && model()->rowCount() == 0 && !isReadOnly_ && lineWanted) return lineWanted();
        if (event->key() == Qt::Key_Space && ticked_ >= 0 && currentRow() >= 0 && !isReadOnly_)
            return tellSoughtInVain() ? void() : toggle(currentRow());
        // What is typed for a cell that isn't there looks for no row: the screen tells it.
        return takesText() || !isText(*event) ? a_grid::keyPressEvent(event) : event->ignore();
    }
    if (isEnter) {
        if (std::exchange(hasMoved_, false)) return;
        if (!cells_.at(column_).enterGoesDown)
            focusNextPrevChild(true);
        else if (currentRow() + 1 < model()->rowCount())
            goUpOrDown(1);
        else
            stayAtEnd();
        return;
    }
    if (event->key() == Qt::Key_Escape && box_->takeBack()) return;
    const int rows = rowsPassedBy(*event);
    if (rows == 0) return event->ignore();
    if (leaveBox() && !std::exchange(hasMoved_, false) && box_) goUpOrDown(rows);
}

void a_entrygrid::keyboardSearch(const QString& typed) {
    if (takesText()) a_grid::keyboardSearch(typed);  // else it is a composed letter
}

bool a_entrygrid::takesText() const { return cells_.empty() || (box_ && holdsCursor(*box_)); }

bool a_entrygrid::leaveBox() {
    bool isTaken = false;
    return tryTo([&] { isTaken = box_->leave(LeftBy::OtherKey); }) && isTaken;
}

void a_entrygrid::press(const Button& button) {
    tryTo(button.press);
    refresh();
}

bool a_entrygrid::pressByKey(const QKeyEvent& key) {
    if (isReadOnly_ || currentRow() < 0) return false;
    for (const auto& [column, button] : buttons_) {
        if (button.key.isEmpty() || button.key[0] != key.keyCombination()) continue;
        if (box_ && !leaveBox()) return true;
        press(button);
        return true;
    }
    return false;
}

bool a_entrygrid::eventFilter(QObject* box, QEvent* event) {
    // A click on the frame, the heading or a scroll bar has brought the cursor to the grid.
    const bool isClick =
        event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    if (isClick && box->parent() != viewport()) clickedBeside();
    if (box != box_) return a_grid::eventFilter(box, event);
    if (event->type() == QEvent::FocusOut) isFromCell_ = holdsCursor(*this);
    // Back from another control, by a click into it.
    if (event->type() == QEvent::FocusIn && isLeft_) {
        const Qt::FocusReason reason = static_cast<QFocusEvent*>(event)->reason();
        if (reason == Qt::MouseFocusReason) put(currentRow(), column_);
    }
    return event->type() == QEvent::KeyPress && pressByKey(*static_cast<QKeyEvent*>(event));
}

// --- Clicks

void a_entrygrid::toggle(int row) {
    endWord();
    const QModelIndex cell = model()->index(row, ticked_);
    const tables::Value value = valueOfCell(cell.data(Qt::EditRole));
    const bool* isTicked = std::get_if<bool>(&value);
    store(cell, !isTicked || !*isTicked);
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
    isBelow_ = lineWanted && isFilledIn() && !index.isValid() && event->button() == Qt::LeftButton;
    if (isBelow_)
        wantLine();
    else if (isFilledIn() && index.isValid() && cells_.count(index.column()))
        put(index.row(), index.column());
    else
        a_grid::mousePressEvent(event);
}

void a_entrygrid::mouseMoveEvent(QMouseEvent* event) {
    // A click that slips would make another row the current one, below the box that is filled in.
    if (!box_ || !holdsCursor(*box_)) a_grid::mouseMoveEvent(event);
}

void a_entrygrid::mouseReleaseEvent(QMouseEvent* event) {
    const bool isSecondClick = std::exchange(isSecondClick_, false);
    if (isBelow_ || (box_ && holdsCursor(*box_)))
        return;  // the click began there, and presses no button
    if (!isSecondClick) a_grid::mouseReleaseEvent(event);
    if (indexAt(event->position().toPoint()).isValid())
        comeBack();  // the cell cannot be filled in: another one of its row
    else
        clickedBeside();
}

void a_entrygrid::mouseDoubleClickEvent(QMouseEvent* event) {
    const QModelIndex index = indexAt(event->position().toPoint());
    if (model()->rowCount() == 0 && !isReadOnly_ && lineWanted)
        lineWanted();
    else if (buttons_.count(index.column()))
        isSecondClick_ = true;
    else if (index.column() == ticked_)
        mousePressEvent(event);  // two clicks
    else
        a_grid::mouseDoubleClickEvent(event);
}

void a_entrygrid::contextMenuEvent(QContextMenuEvent* event) {
    if (!box_ || !holdsCursor(*box_)) return a_grid::contextMenuEvent(event);
    // The click has brought the cursor to this cell: its menu pastes.
    QContextMenuEvent ofBox(event->reason(), box_->mapFromGlobal(event->globalPos()),
                            event->globalPos(), event->modifiers());
    QApplication::sendEvent(box_, &ofBox);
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
