#pragma once

#include <QAbstractItemView>

namespace classes {

// Qt composes letters, with a dead key for one, only where a text can be edited. In this list they are searched.
void searchesComposedLetters(QAbstractItemView* list);

}  // namespace classes
