#include "classes/controls/typed_word.h"

#include <QAbstractButton>
#include <QApplication>
#include <QKeyEvent>
#include <QTabBar>
#include <memory>
#include <optional>

#include "classes/keyboard.h"
#include "core/asking.h"

namespace classes {

namespace {

std::optional<int> soughtInVainIn;  // the screen

}  // namespace

int rowBeginningWith(const QString& text, int rows, const TypedWord::TextOf& textOf, int from) {
    for (int i = 0; i < rows; ++i) {
        const int row = (std::max(from, 0) + i) % rows;
        if (textOf(row).startsWith(text, Qt::CaseInsensitive)) return row;
    }
    return -1;
}

const QString& TypedWord::add(const QString& typed) {
    const quint64 now = Keyboard::keyboard().typedAt();
    if (isOver_ || Keyboard::between(latest_, now) > Pause) text_.clear();
    latest_ = now;
    isOver_ = false;
    return text_ += typed;
}

int TypedWord::seek(const QString& typed, int rows, const TextOf& textOf, int current) {
    const QString before = text_;
    const QString word = add(typed);
    int row = rowBeginningWith(word, rows, textOf, current);
    const bool isOneLetter = word.count(word[0], Qt::CaseInsensitive) == word.size();
    if (isOneLetter && (row < 0 || word == before))
        row = rowBeginningWith(word.left(1), rows, textOf, current + 1);
    isInVain_ = row < 0;
    return isInVain_ ? current : row;
}

bool isText(const QKeyEvent& key) {
    return !key.text().isEmpty() && key.text()[0].isPrint() &&
           !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
}

bool hasNoUseForText(const QWidget* control) {
    return qobject_cast<const QAbstractButton*>(control) || qobject_cast<const QTabBar*>(control);
}

bool seekIn(QWidget* list, const QKeyEvent& typed) {
    if (!isText(typed) || typed.text()[0].isSpace() ||
        !hasNoUseForText(QApplication::focusWidget()) || !list || !list->isEnabled() ||
        !list->isVisible())
        return false;
    passOn(typed, *list);
    return true;
}

void passOn(const QKeyEvent& typed, QWidget& to) {
    to.setFocus();
    const std::unique_ptr<QEvent> again(typed.clone());
    QCoreApplication::sendEvent(&to, again.get());
}

void noteSought(bool isFound) {
    soughtInVainIn.reset();
    if (!isFound) soughtInVainIn = Keyboard::screenNumber();
}

bool isSoughtInVain() { return soughtInVainIn == Keyboard::screenNumber(); }

bool tellSoughtInVain() {
    if (std::exchange(soughtInVainIn, {}) != Keyboard::screenNumber()) return false;
    core::asking().tell("RECORD NOT FOUND!", "The record requested was NOT found!");
    return true;
}

}  // namespace classes
