#include "classes/pop_up_clicks.h"

#include <QApplication>
#include <QPointer>
#include <algorithm>

namespace classes {

namespace {

QList<QPointer<QWidget>> openPopUps() {
    QList<QPointer<QWidget>> popUps;
    if (!QApplication::activePopupWidget()) return popUps;
    for (QWidget* window : QApplication::topLevelWidgets())
        if (window->windowType() == Qt::Popup && window->isVisible()) popUps += window;
    return popUps;
}

bool isOn(const QWidget& popUp, const QMouseEvent& mouse) {
    return popUp.geometry().contains(mouse.globalPosition().toPoint());
}

class Copy : public QMouseEvent {
   public:
    Copy(const QMouseEvent& mouse, const QPointF& inWindow, const QPointF& place)
        : QMouseEvent(mouse.type(), inWindow, inWindow, place, mouse.button(), mouse.buttons(),
                      mouse.modifiers(), mouse.pointingDevice()) {
        setTimestamp(mouse.timestamp());
        m_doubleClick = mouse.flags().testFlag(Qt::MouseEventCreatedDoubleClick);
    }
};

// X11 gives all that the mouse does in a standstill to the pop-up that is open then.
bool isClosedPopUp(const QWindow& window) {
    return window.type() == Qt::Popup && !window.isVisible();
}

}  // namespace

std::unique_ptr<QMouseEvent> copyFor(const QWindow& window, const QMouseEvent& mouse,
                                     const QPointF& place) {
    return std::make_unique<Copy>(mouse, window.mapFromGlobal(place), place);
}

bool isBesidePopUp(const QMouseEvent& click) {
    const auto popUps = openPopUps();
    return !popUps.isEmpty() &&
           std::ranges::none_of(popUps, [&](const auto& popUp) { return isOn(*popUp, click); });
}

bool handOn(QWindow& window, QMouseEvent& mouse,
            const std::function<bool(QWindow&, QMouseEvent&)>& handle) {
    if (!isClosedPopUp(window)) {
        const auto popUps = openPopUps();
        const bool isHandled = handle(window, mouse);
        const bool hasClosed = !popUps.isEmpty() && !QApplication::activePopupWidget();
        const auto isForIt = [&](const auto& popUp) {
            return popUp && (isOn(*popUp, mouse) || popUp->testAttribute(Qt::WA_NoMouseReplay));
        };
        if (mouse.type() != QEvent::MouseButtonPress || !hasClosed ||
            std::ranges::any_of(popUps, isForIt))
            return isHandled;
    }
    QWindow* const below = QGuiApplication::topLevelAt(mouse.globalPosition().toPoint());
    if (!below) return true;
    // Qt's own, which comes on Windows alone, and too late where the mouse button is up already.
    QCoreApplication::removePostedEvents(below, QEvent::MouseButtonPress);
    if (!below->isActive() && !QGuiApplication::modalWindow()) below->requestActivate();
    return handle(*below, *copyFor(*below, mouse, mouse.globalPosition()));
}

}  // namespace classes
