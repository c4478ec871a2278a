#include "classes/messages/box.h"

#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QPushButton>
#include <QScreen>
#include <QTextDocument>
#include <QTextEdit>
#include <QTimer>
#include <QVBoxLayout>
#include <cmath>

#include "classes/controls/clicks.h"
#include "classes/controls/typed_word.h"
#include "classes/keyboard.h"
#include "classes/pictures.h"

namespace classes {

using core::Button;
using core::Icon;

namespace {

// English on every system, like the texts that they answer.
struct ButtonLook {
    const char* name;
    const char* text;
};
ButtonLook lookOf(Button button) {
    switch (button) {
        case Button::Yes:
            return {"cmdYes", "&Yes"};
        case Button::No:
            return {"cmdNo", "&No"};
        case Button::Cancel:
            return {"cmdCancel", "Cancel"};
        case Button::Ok:
            break;
    }
    return {"cmdOK", "OK"};
}

QLabel* makePicture(Icon icon, QWidget* parent) {
    static const std::map<Icon, const char*> names = {{Icon::Stop, "msg_stop"},
                                                      {Icon::Question, "msg_question"},
                                                      {Icon::Exclamation, "msg_exclamation"},
                                                      {Icon::Information, "msg_information"}};
    auto* label = new QLabel(parent);
    label->setPixmap(picture(names.at(icon)).pixmap(QSize(32, 32), parent->devicePixelRatio()));
    return label;
}

// A label would cut off what has no blank to break at, such as the path of a file.
QTextEdit* makeText(const QString& text, QWidget* parent) {
    auto* edit = new QTextEdit(parent);
    edit->setObjectName("text");
    edit->setFrameShape(QFrame::NoFrame);
    edit->setTextInteractionFlags(Qt::TextSelectableByMouse);
    edit->setFocusPolicy(Qt::ClickFocus);
    isNeitherDraggedNorDropped(edit);
    edit->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    edit->setWordWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    QPalette palette = edit->palette();
    palette.setColor(QPalette::Base, Qt::transparent);
    palette.setColor(QPalette::Text, palette.color(QPalette::WindowText));
    edit->setPalette(palette);

    edit->document()->setDocumentMargin(0);
    edit->setPlainText(text);

    // Measured apart: the edit breaks its lines anew for every width that it is given.
    const std::unique_ptr<QTextDocument> document(edit->document()->clone());
    document->setDefaultFont(edit->font());
    document->setDefaultTextOption(edit->document()->defaultTextOption());
    document->setTextWidth(-1);
    // Lines of a length that reads well. A text that would get too high for the screen has longer
    // ones, and scrolls if that is not enough.
    const QSize screen = parent->screen()->availableSize();
    const int highest = screen.height() * 2 / 3;
    const int whole = int(std::ceil(document->idealWidth())) + 1;
    const auto heightAt = [&](int width) {
        document->setTextWidth(width);
        return int(std::ceil(document->size().height()));
    };
    int width = std::min(whole, edit->fontMetrics().averageCharWidth() * 75);
    int height = heightAt(width);
    if (height > highest) {
        width = std::min(std::max(whole, width), screen.width() * 2 / 3);
        height = heightAt(width);
    }
    edit->setFixedSize(width, std::min(height, highest));
    return edit;
}

// Milliseconds. In running text, a key follows the one before in less than a moment.
constexpr int Moment = 300;
// An answer that is known follows its command. After that, an impatient hand tries again.
constexpr int UntilImpatient = 1000;

bool isTyped(const QKeyEvent& key) { return key.matches(QKeySequence::Paste) || isText(key); }

bool isOfWord(const QKeyEvent& key) {
    return isTyped(key) && !key.text().isEmpty() &&
           (key.text()[0].isLetter() || key.text()[0] == ' ');
}

}  // namespace

Box::Box(QWidget* parent, const Look& look) : QDialog(parent), pressed_(look.buttons.back()) {
    setWindowTitle(look.title);

    auto* whole = new QVBoxLayout(this);
    whole->setContentsMargins(20, 20, 20, 16);
    whole->setSpacing(20);
    whole->setSizeConstraint(QLayout::SetFixedSize);

    auto* top = new QHBoxLayout;
    top->setSpacing(16);
    if (look.icon != Icon::None) top->addWidget(makePicture(look.icon, this), 0, Qt::AlignTop);
    content_ = new QVBoxLayout;
    content_->setSpacing(8);
    if (!look.text.isEmpty())
        content_->addWidget(makeText(look.text, this), 0, Qt::AlignLeft | Qt::AlignVCenter);
    top->addLayout(content_, 1);
    whole->addLayout(top);

    auto* row = new QHBoxLayout;
    row->setSpacing(8);
    row->addStretch();
    for (Button button : look.buttons)
        row->addWidget(makeButton(button));
    whole->addLayout(row);
    if (mustBeAnswered())
        setWindowFlags(Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint);

    // Room for the title, which some texts are shorter than.
    whole->addStrut(std::clamp(fontMetrics().horizontalAdvance(look.title) + 120, 240, 480));
    prefer(look.buttons.front());
}

QPushButton* Box::makeButton(Button button) {
    const ButtonLook look = lookOf(button);
    auto* push = new QPushButton(look.text, this);
    push->setObjectName(look.name);
    push->setMinimumWidth(88);
    push->installEventFilter(this);
    connect(push, &QPushButton::clicked, this, [this, button] { press(button); });
    buttons_.emplace_back(button, push);
    return push;
}

void Box::prefer(Button button) {
    for (const auto& [each, push] : buttons_)
        if (each == button) {
            push->setDefault(true);
            push->setFocus();
        }
}

void Box::press(Button button) {
    pressed_ = button;
    accept();
}

// Esc and the close box never mean No, which often throws away what was typed.
bool Box::mustBeAnswered() const { return buttons_.back().first == Button::No; }

void Box::showEvent(QShowEvent* event) {
    const Keyboard& keyboard = Keyboard::keyboard();
    raisedAt_ = beforeAt_ = latestAt_ = keyboard.typedAt();
    isRaisedByText_ = keyboard.isInText();
    seenFrom_ = keyboard.seenFrom();
    QDialog::showEvent(event);
}

// The program itself may close any box: when it is ended, or after an error.
void Box::closeEvent(QCloseEvent* event) {
    if (event->spontaneous() && mustBeAnswered()) return event->ignore();
    QDialog::closeEvent(event);
}

void Box::addField(QWidget* field) {
    content_->addWidget(field);
    field->setFocus();
    // Tab goes through the window as the eye does.
    setTabOrder(field, buttons_.front().second);
}

bool Box::eventFilter(QObject* button, QEvent* event) {
    if (event->type() == QEvent::ShortcutOverride || event->type() == QEvent::KeyPress)
        if (const quint64 at = Keyboard::keyboard().typedAt(); at != latestAt_)
            beforeAt_ = std::exchange(latestAt_, at);
    if (event->type() == QEvent::ShortcutOverride && isOfBelow(static_cast<QKeyEvent&>(*event))) {
        event->accept();  // it comes as a key then
        return true;
    }
    if (event->type() != QEvent::KeyPress) return QDialog::eventFilter(button, event);
    const auto& key = static_cast<const QKeyEvent&>(*event);
    const bool isForBox = isMeant(key);
    isFirst_ = isKnown();
    const quint64 until =
        Keyboard::keyboard().typedAt() + quint64(isTyped(key) ? Keyboard::UntilSeen : Moment);
    if ((isTyped(key) || !isForBox) && (!textUntil_ || Keyboard::between(*textUntil_, until) > 0))
        textUntil_ = until;
    const bool isEnter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    const bool hasPaused = Keyboard::between(beforeAt_, latestAt_) >= UntilImpatient;
    if (isForBox && isOfBelow(key))
        isExpected(key) ? named(key)->click() : answerUnlessTextFollows(named(key), true);
    else if (isForBox && isEnter && !hasPaused && !key.isAutoRepeat())
        answerUnlessTextFollows(static_cast<QPushButton*>(button), false);
    else
        return !isForBox;
    return true;
}

// Save & New leads to the next entry, which begins with Enter as well, and Alt+Y to another year.
void Box::answerUnlessTextFollows(QPushButton* push, bool isByAccessKey) {
    auto keysWait = std::make_shared<Keyboard::Rest>();
    const auto answer = [this, push, isByAccessKey, keysWait]() mutable {
        keysWait.reset();
        const Keyboard& keyboard = Keyboard::keyboard();
        const QKeyEvent* next = keyboard.next();
        // Whoever has read the question types on behind his Alt+Y, in the field that comes next.
        const bool isAnswer =
            isByAccessKey ? !next || !isTyped(*next) : !keyboard.doesTextFollow(Moment);
        if (isAnswer) return push->click();
        textUntil_ = keyboard.typedAt() + quint64(Keyboard::UntilSeen);
    };
    const int since = Keyboard::between(Keyboard::keyboard().typedAt(), Keyboard::keyboard().now());
    QTimer::singleShot(std::clamp(Moment - since, Moment / 10, Moment), this, [this, answer] {
        QMetaObject::invokeMethod(this, answer, Qt::QueuedConnection);
    });
}

// The one whose access key it is.
QPushButton* Box::named(const QKeyEvent& key) const {
    for (const auto& [button, push] : buttons_)
        if (const QKeySequence access = push->shortcut();
            !access.isEmpty() && access[0].key() == key.key())
            return push;
    return nullptr;
}

// The first key behind what has raised the question, as quick as one who knows it.
bool Box::isKnown() const {
    const quint64 at = Keyboard::keyboard().typedAt();
    return !textUntil_ && Keyboard::between(raisedAt_, at) < UntilImpatient;
}

// Alt+N is Next in many screens, and Alt+Y Prior Payments.
bool Box::isOfBelow(const QKeyEvent& key) const {
    if (!(key.modifiers() & Qt::AltModifier) || !named(key) || !parentWidget()) return false;
    const QKeySequence pressed(Qt::ALT | Qt::Key(key.key()));
    const auto isThere = [&](const QWidget& part, const QKeySequence& access) {
        return access == pressed && part.isVisible() && part.isEnabled() && part.window() != this;
    };
    for (const auto* command : parentWidget()->findChildren<QAbstractButton*>())
        if (isThere(*command, command->shortcut())) return true;
    for (const auto* caption : parentWidget()->findChildren<QLabel*>())
        if (caption->buddy() && isThere(*caption, QKeySequence::mnemonic(caption->text())))
            return true;
    return false;
}

// Who has not seen the question, or types on, means the screen.
bool Box::isForBelow(const QKeyEvent& key) const {
    const quint64 at = Keyboard::keyboard().typedAt();
    const bool isInText = textUntil_ && Keyboard::between(at, *textUntil_) > 0;
    if (!isInText && Keyboard::between(at, seenFrom_) <= 0) return false;
    return !isExpected(key) && isOfBelow(key);
}

bool Box::isExpected(const QKeyEvent& key) const {
    return key.key() == Qt::Key_Y && isKnown() && !isRaisedByText_;
}

// Running text is not, whatever keys are in it: somebody types on who has not looked up.
bool Box::isMeant(const QKeyEvent& key) const {
    const bool isEnter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    // To another button, which the next Enter would press.
    const bool movesOn = key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab ||
                         (key.key() >= Qt::Key_Left && key.key() <= Qt::Key_Down);
    if (isForBelow(key)) return false;
    if (!isTyped(key) && !isEnter && !movesOn) return true;
    const quint64 at = Keyboard::keyboard().typedAt();
    if (textUntil_ && (key.key() == Qt::Key_Space || Keyboard::between(at, *textUntil_) > 0))
        return false;
    if (Keyboard::between(at, seenFrom_) <= 0 || named(key)) return true;
    const bool isQuestion = buttons_.size() > 1;
    return isEnter && isQuestion && !isRaisedByText_ &&
           Keyboard::between(raisedAt_, at) < UntilImpatient;
}

// Y and N alone do what Alt+Y and Alt+N do. A key that is still held down from the question before
// answers nothing.
void Box::keyPressEvent(QKeyEvent* event) {
    if (event->isAutoRepeat()) return;
    if (event->matches(QKeySequence::Cancel) && mustBeAnswered()) return;
    if (event->modifiers() == Qt::NoModifier)
        if (QPushButton* const push = named(*event)) return answerByLetter(push);
    QDialog::keyPressEvent(event);
}

// It may be the first of a word, which the next key shows.
bool Box::isAnswer(const QPushButton& push) const {
    static std::optional<quint64> secondAt;  // when the second answer of a pair was typed
    const quint64 at = Keyboard::keyboard().typedAt();
    const QKeyEvent* next = Keyboard::keyboard().next();
    if (std::exchange(secondAt, {}) == at || !next || !isOfWord(*next)) return true;
    if (Keyboard::between(at, next->timestamp()) >= Moment) return true;
    // No word begins with "yy", "yn" or "nn": that is for the question behind this one.
    const int letter = push.shortcut()[0].key();
    if (next->key() == Qt::Key_N || next->key() == letter) {
        secondAt = next->timestamp();
        return true;
    }
    // Nor with "yw" or "nr", when the answer was known and more text follows.
    return isFirst_ && !QString("AEIOU ").contains(QChar(next->key()));
}

// What follows an answer is for the screen below.
void Box::answerByLetter(QPushButton* push) {
    auto keysWait = std::make_shared<Keyboard::Rest>();
    const auto answer = [this, push, keysWait]() mutable {
        keysWait.reset();
        if (isAnswer(*push)) push->click();
    };
    // The keys that have come meanwhile are read before it.
    const Keyboard& keyboard = Keyboard::keyboard();
    const int since = Keyboard::between(keyboard.typedAt(), keyboard.now());
    const int wait = keyboard.next() ? 0 : std::clamp(Moment - since, Moment / 10, Moment);
    QTimer::singleShot(wait, this, [this, answer] {
        QMetaObject::invokeMethod(this, answer, Qt::QueuedConnection);
    });
}

}  // namespace classes
