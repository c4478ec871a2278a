// Clicks while something has popped up over the screens, such as a drop-down list or a menu.
#pragma once

#include <QMouseEvent>
#include <QWindow>
#include <functional>
#include <memory>

namespace classes {

// Hands to a window, by `handle`, what the mouse does there. A click beside a pop-up closes that, and then counts for
// what it was made on, unless this is the control from which the pop-up has come.
bool handOn(QWindow& window, QMouseEvent& mouse,
            const std::function<bool(QWindow&, QMouseEvent&)>& handle);

// It will only close one, and comes again.
bool isBesidePopUp(const QMouseEvent& click);

// For a window that had not got it, or at a place on the display that the event no longer knows.
std::unique_ptr<QMouseEvent> copyFor(const QWindow& window, const QMouseEvent& mouse,
                                     const QPointF& place);

}  // namespace classes
