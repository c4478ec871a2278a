#include "classes/controls/a_textbox.h"

#include <QKeyEvent>

#include "classes/controls/access_keys.h"
#include "classes/controls/clicks.h"
#include "classes/look.h"
#include "core/client/selected_client.h"

namespace classes {

namespace {

// What is pasted or stored may be longer than what the mask leaves of it.
constexpr int LongestMasked = 64;

// Another window or a menu is in front of the box for a while.
bool isPassing(const QFocusEvent& event) {
    return event.reason() == Qt::ActiveWindowFocusReason || event.reason() == Qt::PopupFocusReason;
}

}  // namespace

a_textbox::a_textbox(const char* name, int width, Content content) {
    setObjectName(name);
    takesNoAccessKeys(this);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    setTextMargins(2, 0, 2, 0);
    setAcceptDrops(false);  // a text would go where the cursor is not, and nobody checks it
    if (width > 0) setMaxLength(width);
    // Nobody types 60 letters W; a few of them have room.
    longest_ = QString(std::min(width ? width : 20, 50), 'n') + "W";
    setContent(content);
}

void a_textbox::setContent(Content content) {
    content_ = content;
    selectedByClicks(this, content == OneValue);
}

void a_textbox::setCapitals() { setMask({}, true); }

void a_textbox::setAsterisks() {
    setEchoMode(Password);
    setContent(OneValue);
}

void a_textbox::setMask(const QString& mask, bool capitals) {
    delete std::exchange(mask_, new TextMask(mask, capitals, this));
    capitals_ = capitals;
    setValidator(mask_);
    setContent(OneValue);
    if (!mask.isEmpty()) setRoom(LongestMasked, QString(mask).replace('X', 'W').replace('A', 'W'));
}

void a_textbox::setAccountNumbers() {
    const core::SelectedClient& client = core::selectedClient();
    const QString any(client.gnACLEN, 'X');
    setMask(client.gcACPIC.isEmpty() ? any : client.gcACPIC.left(client.gnACLEN), true);
}

void a_textbox::setRoom(int width, const QString& longest) {
    setMaxLength(width);
    longest_ = longest;
    updateGeometry();
}

void a_textbox::put(const QString& text) {
    const QValidator* const mask = validator();
    setValidator(nullptr);
    QLineEdit::setText(text);
    setValidator(mask);
}

void a_textbox::setText(const QString& text) {
    put(text);
    before_ = this->text();
    entered_ = entry();
}

bool a_textbox::isEmpty() const {
    return mask_ ? mask_->isEmpty(text()) : text().trimmed().isEmpty();
}

void a_textbox::setEntry(const tables::Value& value) {
    const QString* text = std::get_if<QString>(&value);
    setText(text ? *text : QString());
}

QString a_textbox::atRest() const {
    const bool isTyped = mask_ && tables::Value(text()) != entered_;
    return isTyped ? mask_->completed(text()) : text();
}

void a_textbox::tidy() {
    const QString tidied = atRest();
    if (tidied != text()) put(tidied);
}

bool a_textbox::leave(LeftBy by) {
    if (isReadOnly()) return true;
    tidy();
    if (!isComplete() || (valid && !valid(by))) {
        selectAll();
        return false;
    }
    const tables::Value now = entry();
    if (now == entered_) return true;
    const tables::Value before = std::exchange(entered_, now);
    try {
        if (changed) changed();
    } catch (...) {
        entered_ = before;  // it runs again the next time
        throw;
    }
    return true;
}

QSize a_textbox::sizeHint() const {
    // Fonts are rounded up when the window grows, and a few widths look better than many.
    const int text = fontMetrics().horizontalAdvance(longest_) * 11 / 10 + 14;
    const int step = fontMetrics().height();
    return {(text + step - 1) / step * step, look::fieldHeight(*this)};
}

void a_textbox::changeEvent(QEvent* event) {
    if (event->type() == QEvent::ReadOnlyChange) {
        QPalette colours = QPalette();
        if (isReadOnly()) colours.setColor(QPalette::Base, colours.color(QPalette::Window));
        setPalette(colours);
        setFocusPolicy(isReadOnly() ? Qt::ClickFocus : Qt::StrongFocus);  // can still be copied
    }
    QLineEdit::changeEvent(event);
}

void a_textbox::focusInEvent(QFocusEvent* event) {
    QLineEdit::focusInEvent(event);
    if (std::exchange(hasCursor_, true) && isPassing(*event)) return;
    before_ = text();
    if (content_ == OneValue || event->reason() != Qt::MouseFocusReason) selectAll();
}

void a_textbox::focusOutEvent(QFocusEvent* event) {
    if (!isPassing(*event)) {
        hasCursor_ = false;
        tidy();
    }
    QLineEdit::focusOutEvent(event);
}

void a_textbox::keyPressEvent(QKeyEvent* event) {
    if (event->matches(QKeySequence::Undo) && !isUndoAvailable() && !isReadOnly()) {
        // The steps are lost when a text was put into shape.
        if (text() != before_) put(before_);
        selectAll();
        return;
    }
    const QString capitals = event->text().toUpper();
    if (capitals_ && event->text() != capitals) {
        QKeyEvent capital(event->type(), event->key(), event->modifiers(), capitals);
        QLineEdit::keyPressEvent(&capital);
        return;
    }
    QLineEdit::keyPressEvent(event);
}

a_numberbox::a_numberbox(const char* name, const char* mask)
    : a_textbox(name, 0, OneValue), mask_(new NumberMask(mask, this)) {
    setAlignment(Qt::AlignRight);
    setRoom(LongestMasked, mask);
    setNumber({});
    setValidator(mask_);
}

tables::Money a_numberbox::money() const {
    return tables::Money::fromCents(number().rounded(2).value_or(tables::Decimal()).units());
}

void a_numberbox::setEntry(const tables::Value& value) {
    const auto* number = std::get_if<tables::Decimal>(&value);
    setNumber(number ? *number : tables::Decimal());
}

void a_numberbox::mouseDoubleClickEvent(QMouseEvent*) { selectAll(); }

void a_numberbox::keyPressEvent(QKeyEvent* event) {
    // Separators are only in the way once the number is worked on.
    const bool edits = !event->text().isEmpty() || event->key() == Qt::Key_Delete ||
                       event->key() == Qt::Key_Backspace;
    if (edits && !isReadOnly() && text().contains(',') && selectedText() != text()) {
        const int start = hasSelectedText() ? selectionStart() : cursorPosition();
        const int end = hasSelectedText() ? selectionEnd() : start;
        const auto before = [&](int place) { return place - int(text().left(place).count(',')); };
        const int from = before(start), to = before(end);
        QLineEdit::setText(text().remove(','));
        setSelection(from, to - from);
        if (from == to) setCursorPosition(from);
    }
    if ((event->text() == "-" || event->text() == "+") && !isReadOnly() && !hasSelectedText()) {
        // Wherever the cursor is, the sign is that of the whole number.
        const int behind = int(text().size()) - cursorPosition();
        home(false);
        insert(event->text());
        setCursorPosition(int(text().size()) - behind);
        return;
    }
    a_textbox::keyPressEvent(event);
}

}  // namespace classes
