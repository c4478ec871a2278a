#pragma once

#include <QWidget>

namespace classes {

// Where what drops down from a control may lie, on the display: on the main window, or anywhere when
// the control is on a window of its own.
QRect popUpRoom(const QWidget& control);

// The place of a pop-up of this size: below the control, or above it when there is no room; shifted to
// the left so that it ends with the control where it would stand out.
QPoint popUpPlace(const QRect& control, const QSize& size, const QRect& room);

// What opens while somebody types must leave the fields free that come next: it stands to the right of the
// control, or else above it.
QPoint popUpPlaceAside(const QRect& control, const QSize& size, const QRect& room);

}  // namespace classes
