// Letters that are composed, with a dead key for one, come in an event of their own. They are typed like
// all others.
#pragma once

#include <QAbstractItemView>
#include <QInputMethodEvent>
#include <QKeyEvent>

namespace classes {

// Qt composes letters only where a text can be edited. In this list they are searched.
void searchesComposedLetters(QAbstractItemView* list);

// Calls keyPressEvent with each of these letters: those that have been composed, or that had no room before.
template <class Press>
void pressEach(const QString& letters, Press keyPressEvent) {
    for (char32_t letter : letters.toUcs4()) {
        QKeyEvent key(QEvent::KeyPress, 0, Qt::NoModifier, QString::fromUcs4(&letter, 1));
        keyPressEvent(&key);
    }
}

}  // namespace classes
