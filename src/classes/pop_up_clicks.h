// Clicks while something has popped up over the screens, such as a drop-down list or a menu.
#pragma once

#include <QMouseEvent>
#include <QWindow>
#include <functional>

namespace classes {

// Hands to a window, by `handle`, what the mouse does there. A click beside a pop-up closes that, and then counts for
// what it was made on, unless this is the control from which the pop-up has come.
bool handOn(QWindow& window, QMouseEvent& mouse,
            const std::function<bool(QWindow&, QMouseEvent&)>& handle);

// It will only close one, and comes again.
bool isBesidePopUp(const QMouseEvent& click);

// X11 gives all that the mouse does in a standstill to the pop-up that is open then. `handOn` passes what has come too
// late for that to the window below.
bool isClosedPopUp(const QWindow& window);

}  // namespace classes
