// A real mouse. Its clicks come the way of a person's: through the window, which first gives the cursor to
// what is clicked. A click that a test sends to a control itself shows nothing of that.
#pragma once

#include <QTest>
#include <QWidget>
#include <QWindow>

namespace mouse {

inline QPoint inWindow(const QWidget& control, QPoint place) {
    if (place.isNull()) place = control.rect().center();
    return control.mapTo(control.window(), place);
}

inline void click(const QWidget& control, QPoint place = {},
                  Qt::MouseButton button = Qt::LeftButton) {
    QTest::mouseClick(control.window()->windowHandle(), button, {}, inWindow(control, place));
}

inline void doubleClick(const QWidget& control, QPoint place = {}) {
    QTest::mouseDClick(control.window()->windowHandle(), Qt::LeftButton, {},
                       inWindow(control, place));
}

inline void drag(const QWidget& control, QPoint from, QPoint to) {
    QWindow* const window = control.window()->windowHandle();
    QTest::mousePress(window, Qt::LeftButton, {}, inWindow(control, from));
    QTest::mouseMove(window, inWindow(control, (from + to) / 2));
    QTest::mouseMove(window, inWindow(control, to));
    QTest::mouseRelease(window, Qt::LeftButton, {}, inWindow(control, to));
}

}  // namespace mouse
