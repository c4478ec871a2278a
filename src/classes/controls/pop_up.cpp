#include "classes/controls/pop_up.h"

#include <QScreen>

namespace classes {

QRect popUpRoom(const QWidget& control) {
    const QWidget& outer = *control.window();
    return outer.windowType() == Qt::Dialog ? outer.screen()->availableGeometry()
                                            : outer.geometry();
}

QPoint popUpPlace(const QRect& control, const QSize& size, const QRect& room) {
    QPoint place = control.bottomLeft() + QPoint(0, 1);
    if (place.y() + size.height() > room.bottom() + 1 &&
        control.top() - size.height() >= room.top())
        place.setY(control.top() - size.height());
    if (place.x() + size.width() > room.right() + 1) place.setX(control.right() + 1 - size.width());
    return place;
}

QPoint popUpPlaceAside(const QRect& control, const QSize& size, const QRect& room) {
    if (control.right() + size.width() <= room.right()) {
        const int lowest = room.bottom() + 1 - size.height();
        return {control.right() + 1, std::min(control.top(), lowest)};
    }
    return {control.left(), std::max(control.top() - size.height(), room.top())};
}

}  // namespace classes
