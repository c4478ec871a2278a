// What the mouse does in boxes for typing, beyond what every one does.
#pragma once

#include <QAbstractScrollArea>
#include <QLineEdit>

namespace classes {

// One value is filled in anew more often than it is corrected: each plain click selects it as a whole, also
// when the cursor was there before, so that typing replaces it. Only a drag or a double click sets a
// selection of its own.
void selectedByClicks(QLineEdit* box, bool isSelected = true);

// For a long text, a QPlainTextEdit or QTextEdit. What is dragged out of one would be dropped into whatever
// lies under the mouse, and take the keys of its window along.
void isNeitherDraggedNorDropped(QAbstractScrollArea* text);

}  // namespace classes
