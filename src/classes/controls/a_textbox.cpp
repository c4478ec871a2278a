#include "classes/controls/a_textbox.h"

#include <QKeyEvent>
#include <QRegularExpression>

#include "classes/controls/access_keys.h"
#include "classes/controls/clicks.h"
#include "classes/controls/composed_letters.h"
#include "classes/controls/pasting.h"
#include "classes/controls/typed_word.h"
#include "classes/look.h"
#include "core/accounts.h"
#include "core/asking.h"
#include "core/written_number.h"

namespace classes {

namespace {

// What is pasted or stored may be longer than what the mask leaves of it.
constexpr int LongestMasked = 64;

}  // namespace

a_textbox::a_textbox(const char* name, int width, Content content) {
    setObjectName(name);
    takesNoAccessKeys(this);
    connect(this, &QLineEdit::textChanged, this, [this] {
        // Whoever types at the end, or replaces the whole text, has seen that it is missing.
        if (!isEndRefused() || cursorPosition() == text().size()) refused_.clear();
    });
    connect(this, &QLineEdit::textEdited, this, [this] { isTypedIn_ = isModified(); });
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    setTextMargins(2, 0, 2, 0);
    setAcceptDrops(false);  // a text would go where the cursor is not, and nobody checks it
    if (width > 0) setMaxLength(width);
    // Nobody types 60 letters W; a few of them have room.
    longest_ = QString(std::min(width ? width : 20, 50), 'n') + "W";
    setContent(content);
    entered_ = QString();
}

void a_textbox::setContent(Content content) {
    content_ = content;
    selectedByClicks(this, content == OneValue || isReadOnly());  // to be copied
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
    setMask(core::accountMask().text(), true);
    isAccountNumber_ = takesOnlyItsOwn_ = true;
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
    const bool isReplacedByTyping = visit_.lasts() && selectedText() == this->text();
    put(text);
    refused_.clear();
    if (isReplacedByTyping) selectAll();
    isTypedIn_ = false;
    before_ = this->text();
    entered_ = entry();
}

void a_textbox::propose(const QString& text, const QStringList& proposals) {
    const auto isShown = [this](const QString& proposal) {
        return proposal.left(maxLength()).trimmed() == this->text().trimmed();
    };
    if (isEmpty() || std::ranges::any_of(proposals, isShown)) setText(text);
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
    setModified(false);  // what is typed from now on is new
}

void a_textbox::refuse(const QString& typed) {
    refused_ += typed;
    refusedAt_ = place();
}

std::pair<qsizetype, qsizetype> a_textbox::place() const {
    return {text().size() - cursorPosition(), selectedText().size()};
}

bool a_textbox::isBehindRefused() const { return !refused_.isEmpty() && refusedAt_ == place(); }

int a_textbox::room() const { return mask_ && mask_->length() > 0 ? mask_->length() : maxLength(); }

bool a_textbox::tellRefused() const {
    if (!isAccountNumber_) return tellCutOff(refused_, room(), "typed");
    QString tried = (text().size() < room() ? text() : QString()) + refused_[0];
    int behind = int(tried.size());
    if (mask_->validate(tried, behind) == QValidator::Invalid) {
        core::asking().tell("ACCOUNT NUMBER NOT TAKEN AS TYPED!",
                            "Account numbers of this client have the format " + mask_->text() +
                                ", and can not contain what you typed ( " + refused_ +
                                " ).\n\nThe field now shows ( " + text() +
                                " ).  Please check the account number.");
        return true;
    }
    core::asking().tell(
        "ACCOUNT NUMBER TOO LONG!",
        "You have typed more characters than this client's account numbers have ( " +
            mask_->text() + " ).  Only the first ones were taken:  " + text() +
            "\n\nPlease check the account number.");
    return true;
}

bool a_textbox::hasLostNothing() {
    const int cursor = cursorPosition();
    const bool isTold = !refused_.isEmpty() && tellRefused();
    refused_.clear();
    if (isTold) goOnAt(cursor);
    return !isTold;
}

// After a message the whole text is marked. One that is long would be lost with the next letter.
void a_textbox::goOnAt(int cursor) {
    if (content_ == OneValue) return selectAll();
    deselect();
    setCursorPosition(cursor);
}

bool a_textbox::leave(LeftBy by) {
    if (isReadOnly()) return true;
    if (!hasLostNothing()) return false;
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

bool a_textbox::takeBack() {
    if (isReadOnly() || (text() == before_ && refused_.isEmpty())) return false;
    const QValidator* const mask = validator();
    setValidator(nullptr);
    replaceBy(before_);
    setValidator(mask);
    setModified(false);
    isTypedIn_ = false;
    refused_.clear();
    selectAll();
    return true;
}

QSize a_textbox::sizeHint() const {
    // Fonts are rounded up when the window grows, and a few widths look better than many.
    const int text = fontMetrics().horizontalAdvance(longest_) * 11 / 10 + 14;
    const int step = fontMetrics().height();
    return {(text + step - 1) / step * step, look::fieldHeight(*this)};
}

void a_textbox::changeEvent(QEvent* event) {
    // Behind a question that has just closed, the cursor goes without a word.
    if (!isEnabled()) visit_.end();
    if (event->type() == QEvent::ReadOnlyChange) {
        QPalette colours = QPalette();
        if (isReadOnly()) colours.setColor(QPalette::Base, colours.color(QPalette::Window));
        setPalette(colours);
        setFocusPolicy(isReadOnly() ? Qt::ClickFocus : Qt::StrongFocus);  // can still be copied
        setContent(content_);
    }
    QLineEdit::changeEvent(event);
}

void a_textbox::focusInEvent(QFocusEvent* event) {
    QLineEdit::focusInEvent(event);
    if (visit_.goesOn(*event)) return noteReturn(*this);
    before_ = text();
    refused_.clear();
    const bool isByKey = event->reason() != Qt::MouseFocusReason;
    if (isByKey || content_ == OneValue || isReadOnly()) selectAll();
}

void a_textbox::focusOutEvent(QFocusEvent* event) {
    visit_.endUnlessPassing(*event);
    if (!visit_.lasts()) tidy();
    QLineEdit::focusOutEvent(event);
}

void a_textbox::keyPressEvent(QKeyEvent* event) {
    if (event->matches(QKeySequence::Undo) && !isUndoAvailable() && !isReadOnly()) {
        // The steps are lost when a text was put into shape.
        if (!takeBack()) selectAll();
        return;
    }
    if (event->matches(QKeySequence::Paste)) return paste();
    // In one line, the text's beginning and end are the line's.
    const bool isToAnEnd = event->key() == Qt::Key_Home || event->key() == Qt::Key_End;
    if (isToAnEnd && event->modifiers() & Qt::ControlModifier) {
        QKeyEvent inLine(event->type(), event->key(), event->modifiers() & Qt::ShiftModifier);
        return QLineEdit::keyPressEvent(&inLine);
    }
    if (takesOnlyItsOwn_ && goesOnBehindRefused(*event)) return refuse(event->text());
    const QString typed = event->text(), capitals = typed.toUpper();
    // Text for another field would begin by emptying this one.
    const bool isNothing = typed == " " || (mask_ && !typed.isEmpty() && mask_->isEmpty(typed));
    if (isNothing && validator() && hasSelectedText() && selectedText() == text()) return;
    if (event->key() == Qt::Key_Backspace && !event->modifiers() && isBehindRefused())
        return refused_.chop(1);
    const bool isMeant = isText(*event) && (room() == maxLength() || typed[0].isLetterOrNumber());
    const bool isFull = !isReadOnly() && !hasSelectedText() && text().size() >= room();
    const QString before = text();
    const std::pair placeBefore = place();
    const bool mayMakeRoom =
        event->key() == Qt::Key_Delete && !hasSelectedText() && isBehindRefused();
    const QString waiting = mayMakeRoom ? refused_ : QString();
    QKeyEvent capital(event->type(), event->key(), event->modifiers(), capitals);
    QLineEdit::keyPressEvent(capitals_ && typed != capitals ? &capital : event);
    const bool hasNoPlace = isFull || (takesOnlyItsOwn_ && !isReadOnly() && place() == placeBefore);
    if (isMeant && hasNoPlace && text() == before && echoMode() == Normal)
        refuse(capitals_ ? capitals : typed);
    if (waiting.isEmpty() || text() == before) return;
    refused_.clear();
    pressEach(waiting, [this](QKeyEvent* letter) { keyPressEvent(letter); });
}

// 10o2 is not 102, and F12 is text for another box. But a stray sign in front of a number is no part of it: #12.
bool a_textbox::goesOnBehindRefused(const QKeyEvent& key) const {
    if (!isBehindRefused() || !isText(key)) return false;
    const bool isStray = refused_.size() == 1 && !refused_[0].isLetter();
    return !isStray || selectedText() != text() || !key.text()[0].isDigit();
}

void a_textbox::mouseReleaseEvent(QMouseEvent* event) {
    if (event->button() == Qt::MiddleButton) return paste(QClipboard::Selection);
    QLineEdit::mouseReleaseEvent(event);
}

void a_textbox::contextMenuEvent(QContextMenuEvent* event) {
    makeMenu(*this, [this] { paste(); })->popup(event->globalPos());
}

void a_textbox::inputMethodEvent(QInputMethodEvent* event) {
    if (event->commitString().isEmpty() || event->replacementLength() > 0 || isReadOnly())
        return QLineEdit::inputMethodEvent(event);
    QInputMethodEvent isDone;
    QLineEdit::inputMethodEvent(&isDone);
    pressEach(event->commitString(), [this](QKeyEvent* letter) { keyPressEvent(letter); });
}

void a_textbox::paste(QClipboard::Mode from) {
    const QString pasted = textToPaste(from);
    if (!isReadOnly() && !pasted.isEmpty()) takePasted(pasted);
}

QString a_textbox::withPasted(const QString& pasted) const {
    const int start = hasSelectedText() ? selectionStart() : cursorPosition();
    return text().replace(start, selectedText().size(), pasted);
}

void a_textbox::replaceBy(const QString& text) {
    selectAll();
    insert(text);
}

bool a_textbox::hasRoomFor(QString text) const {
    int end = int(text.size());
    return !validator() || validator()->validate(text, end) != QValidator::Invalid;
}

void a_textbox::insertWhatFits(const QString& pasted) {
    const qsizetype room = maxLength() - (text().size() - selectedText().size());
    insert(pasted);
    const int end = cursorPosition();
    if (tellCutOff(pasted.mid(room), maxLength(), "pasted")) goOnAt(end);
}

void a_textbox::takePasted(const QString& text) {
    const QString pasted = capitals_ ? onOneLine(text).toUpper() : onOneLine(text);
    if (hasRoomFor(withPasted(pasted))) return insertWhatFits(pasted);
    // A whole account number that is pasted behind the old one takes its place.
    hasRoomFor(pasted) ? replaceBy(pasted) : refusePasted(pasted);
}

a_numberbox::a_numberbox(const char* name, const char* mask)
    : a_textbox(name, 0, OneValue), mask_(new NumberMask(mask, this)) {
    setAlignment(Qt::AlignRight);
    setRoom(LongestMasked, mask);
    setNumber({});
    setValidator(mask_);
    connect(this, &QLineEdit::textChanged, this, [this] { isSigned_ = false; });
    const auto forget = [this] { typedOver_.clear(); };
    connect(this, &QLineEdit::textChanged, this, forget);
    connect(this, &QLineEdit::cursorPositionChanged, this, forget);
    connect(this, &QLineEdit::selectionChanged, this, forget);
}

tables::Money a_numberbox::money() const {
    return tables::Money::fromCents(number().rounded(2).value_or(tables::Decimal()).units());
}

void a_numberbox::setEntry(const tables::Value& value) {
    const auto* number = std::get_if<tables::Decimal>(&value);
    setNumber(number ? *number : tables::Decimal());
}

// 0,125.50 lacks a digit, which nobody has typed by now.
bool a_numberbox::leave(LeftBy by) {
    typedOver_.clear();
    if (NumberMask::isMisparted(text())) {
        const QString lost = "," + refused();
        put(text().remove(','));
        refuse(lost);
    }
    return a_textbox::leave(by);
}

void a_numberbox::mouseDoubleClickEvent(QMouseEvent*) { selectAll(); }

void a_numberbox::takePasted(const QString& copied) {
    // Only percentages are written without commas, and spreadsheets give them with their sign.
    const QString pasted = mask_->isGrouped() ? copied : QString(copied).remove('%');
    // Digits may be meant for the marked part, or for the decimals behind a typed point, and all numbers for a minus.
    // Else it is a whole number.
    static const QRegularExpression digits("^[\\d.]+$"), digit("\\d"), dash("^[\\p{Sc}\\h]*-\\h*$"),
        point("\\d[.,]$"), figures("^\\d+$");
    const bool areDecimals = !hasSelectedText() && cursorPosition() == text().size() &&
                             point.match(text()).hasMatch() && figures.match(pasted).hasMatch() &&
                             pasted.size() <= mask_->decimals();
    QString whole = pasted;
    if (hasSelectedText() && digits.match(pasted).hasMatch())
        whole = withPasted(pasted).remove(',');
    else if (areDecimals || !text().contains(digit))
        whole = withPasted(pasted);
    std::optional<tables::Decimal> number = core::writtenNumber(whole).value();
    if (!number) number = core::writtenNumber(pasted).value();
    if (dash.match(pasted).hasMatch()) number = tables::Decimal();  // an accountant's 0.00
    if (number) number = number->rounded(mask_->decimals());
    if (!number || !hasRoomFor(number->toString())) return refusePasted(pasted);
    replaceBy(number->toString());
}

// Whoever goes on at the end, or takes the last digits back, has typed the commas himself: 12,505 with Backspace is
// 12,50 again.
bool a_numberbox::goesOnAtEnd(const QKeyEvent& key) const {
    if (!isModified() || key.modifiers() & Qt::ControlModifier) return false;
    const int end = hasSelectedText() ? selectionEnd() : cursorPosition();
    return end + (key.key() == Qt::Key_Delete) >= text().size();
}

// They are only in the way once the number is worked on elsewhere.
void a_numberbox::dropSeparators() {
    const QString plain = NumberMask::withoutSeparators(text());
    if (plain == text() || selectedText() == text()) return;
    const int start = hasSelectedText() ? selectionStart() : cursorPosition();
    const int end = hasSelectedText() ? selectionEnd() : start;
    const auto before = [&](int place) { return place - int(text().left(place).count(',')); };
    const int from = before(start), to = before(end);
    {
        const QSignalBlocker blocked(this);  // it is the same number
        QLineEdit::setText(plain);
    }
    setSelection(from, to - from);
    if (from == to) setCursorPosition(from);
}

// A point at the end is no loss, nor are zeros there, unless they may be thousands: 5.000.
bool a_numberbox::tellRefused() const {
    static const QRegularExpression point("[.,]"), zeros("^0+$");
    const qsizetype decimals = text().size() - text().indexOf(point) - 1 + refused().size();
    const bool isInDecimals = text().contains(point) && isEndRefused();
    const bool areZeros = isInDecimals && decimals != 3 && zeros.match(refused()).hasMatch();
    if (areZeros || refused() == ".") return false;
    core::asking().tell("NUMBER NOT TAKEN AS TYPED!",
                        "This part of what you typed can NOT be entered here:  " + refused() +
                            "\n\nThe number is now:  " + atRest() + "\n\nPlease check the number.");
    return true;
}

void a_numberbox::enterPoint() {
    if (hasSelectedText()) del();
    const int place = cursorPosition(), point = int(text().indexOf('.'));
    if (hasTypedPoint_ && point >= 0 && place > point + 1) return refuse(".");
    hasTypedPoint_ = true;
    const int behind = int(point < 0 ? text().size() - mask_->decimals() : point) - place;
    if (behind > 0 && place > text().startsWith('-')) {
        setSelection(place, int(point < 0 ? text().size() : point) - place);
        del();
    }
    // A point behind 12, takes the place of the comma. Behind 30,15 it may show that a digit is missing.
    const bool partsThousands =
        text().contains('.') || (place == text().size() && !text().endsWith(','));
    if (const int comma = int(text().indexOf(',')); comma >= 0 && !partsThousands) {
        setSelection(comma, 1);
        insert(".");
        return end(false);
    }
    if (!text().contains('.')) insert(".");
    if (!text().contains('.')) {  // there are more digits behind the cursor than decimals
        end(false);
        insert(".");
    }
    const int decimals = int(text().indexOf('.')) + 1;
    setSelection(decimals, int(text().size()) - decimals);
}

// Wherever the cursor is, it is the sign of the whole number.
void a_numberbox::enterSign(const QString& sign) {
    if (selectedText() == text()) {
        insert(sign);
    } else {
        const int behind = int(text().size()) - cursorPosition();
        home(false);
        insert(sign);
        setCursorPosition(int(text().size()) - behind);
        isSigned_ = behind == 0 && cursorPosition() > text().startsWith('-');
    }
    const bool hasRoom = text().startsWith(sign) || sign == "+";
    if (!hasRoom && validator() == mask_) refuse(sign);  // other masks may have no use for it
}

// Delete takes the first one away, and Backspace makes room for the last one.
bool a_numberbox::removeTypedOver(QKeyEvent* event) {
    if (typedOver_.isEmpty() || event->modifiers() & ~Qt::KeypadModifier) return false;
    if (event->key() == Qt::Key_Delete) return typedOver_.remove(0, 1), true;
    if (event->key() != Qt::Key_Backspace || isBehindRefused()) return false;
    QString left = typedOver_;
    a_textbox::keyPressEvent(event);
    if (cursorPosition() > text().indexOf('.')) {
        insert(left.last(1));
        cursorBackward(false);
        left.chop(1);
    }
    typedOver_ = left;
    return true;
}

void a_numberbox::keyPressEvent(QKeyEvent* event) {
    const QString typed = event->text();
    const bool isTyped = isText(*event);
    const bool removes = event->key() == Qt::Key_Delete || event->key() == Qt::Key_Backspace ||
                         event->matches(QKeySequence::Cut);
    if (isReadOnly() || (!isTyped && !removes)) return a_textbox::keyPressEvent(event);
    if (removeTypedOver(event)) return;
    if (!goesOnAtEnd(*event)) dropSeparators();
    const bool isBehindSign =
        std::exchange(isSigned_, false) && !hasSelectedText() && cursorPosition() == text().size();
    if (!isTyped) return a_textbox::keyPressEvent(event);

    const bool isDigit = typed[0] >= '0' && typed[0] <= '9';
    // 1.234.56 is not 1.56, nor 50+30 5030.
    if (goesOnBehindRefused(*event) || (isBehindSign && isDigit)) return refuse(typed);
    if (!isModified() || !text().contains('.')) hasTypedPoint_ = false;
    // Wherever the cursor is in a 0.00 that nobody has typed, the first digit takes its place.
    if ((isDigit || QString(".,-+").contains(typed)) && !isModified() && text() == mask_->shown({}))
        selectAll();
    const bool isOnKeypad = event->modifiers() & Qt::KeypadModifier;
    if (typed == "." || (typed == "," && (isOnKeypad || !mask_->isGrouped()))) return enterPoint();
    if (typed == "-" || typed == "+") return enterSign(typed);
    if (isDigit) return enterDigit(event);

    if (typed == "," && !hasSelectedText() && text().mid(cursorPosition()).startsWith('.'))
        setSelection(cursorPosition(), int(text().size()));  // 12,50 before .00 is no 1,250
    const QString before = text();
    a_textbox::keyPressEvent(event);
    static const QRegularExpression meaningless("[-+(),$%'\\s\\p{Sc}\u2212]");
    if (text() == before && !meaningless.match(typed).hasMatch()) refuse(typed);
}

void a_numberbox::enterDigit(QKeyEvent* event) {
    const int place = cursorPosition(), point = int(text().indexOf('.'));
    QString typedOver = typedOver_;
    if (!hasSelectedText()) {
        // 12 before 0.50 is 12.50, and full decimals are typed over.
        const bool isZero =
            text().mid(place).startsWith("0.") && (place == 0 || text()[place - 1] == '-');
        const bool isFull = point >= 0 && text().size() - point > mask_->decimals();
        if (isZero || (isFull && place > point && place < text().size())) {
            setSelection(place, 1);
            typedOver += selectedText();
        }
    }
    const bool isAdded = !hasSelectedText();
    const QString before = text();
    a_textbox::keyPressEvent(event);
    if (isAdded && text() == before) refuse(event->text());
    typedOver_ = typedOver;
}

}  // namespace classes
