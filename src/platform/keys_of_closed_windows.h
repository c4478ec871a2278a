// X11 sends each key to the window that had the keyboard when it was pressed. Qt drops those that the
// program reads only after it has closed that window, or opened a dialog above it: the first letters after a
// menu or a question, and before one. So it does with clicks beside a question that has just been answered.
#pragma once

#include <QtGlobal>

namespace platform {

// From now on keys come to the window that has the keyboard next, and clicks to the question. Does nothing where Qt loses
// none.
void keepKeysOfClosedWindows();

// Earlier ones than those that have come.
bool areKeysOnTheirWay();

// When the latest key was typed, in the system's own time. Letters that are composed carry none.
quint64 latestKeyAt();

}  // namespace platform
