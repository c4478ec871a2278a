// What Windows does with keys and clicks that Qt leaves out. Elsewhere these functions do nothing.
#pragma once

#include <QInputEvent>
#include <optional>

namespace platform {

// What Windows itself knows of a key or click.
struct Stroke {
    quint64 waited = 0;  // milliseconds, until Qt has fetched it, which takes that for its time
    // Qt takes a key for held down that was let up in a window of another kind.
    std::optional<bool> isHeld = {};
};
// To be asked once for each event of a window, in their order.
Stroke strokeOf(const QInputEvent& event);

// To a window of the system's own that has the keyboard, such as its file chooser. False: there is none.
bool passToSystemWindow(const QKeyEvent& key);

}  // namespace platform
