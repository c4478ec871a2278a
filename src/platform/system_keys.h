// What Windows does with keys and clicks that Qt leaves out. Elsewhere these functions do nothing.
#pragma once

#include <QInputEvent>

namespace platform {

// Milliseconds that a key or click has lain there until Qt has fetched it, which takes that for its time. To be asked
// once for each event of a window, in their order.
quint64 waited(const QInputEvent& event);

// To a window of the system's own that has the keyboard, such as its file chooser. False: there is none.
bool passToSystemWindow(const QKeyEvent& key);

}  // namespace platform
