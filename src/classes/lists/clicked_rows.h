// Clicks on the rows of lists. Each is for the row that the person saw, wherever that has gone since.
#pragma once

#include <QMouseEvent>
#include <QWindow>
#include <functional>

namespace classes {

// Hands to a window, by `handle`, what the mouse does there.
bool handToRow(QWindow& window, QMouseEvent& mouse,
               const std::function<bool(QWindow&, QMouseEvent&)>& handle);

}  // namespace classes
