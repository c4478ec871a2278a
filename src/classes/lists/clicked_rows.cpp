#include "classes/lists/clicked_rows.h"

#include "classes/a_form.h"
#include "classes/controls/going_back.h"
#include "classes/keyboard.h"
#include "classes/lists/a_entrygrid.h"
#include "classes/pop_up_clicks.h"
#include "core/asking.h"

namespace classes {

namespace {

a_grid* listAround(QWidget* widget) {
    while (widget && !qobject_cast<a_grid*>(widget))
        widget = widget->parentWidget();
    return static_cast<a_grid*>(widget);
}

// How far the row has moved that was clicked on. None: it is gone.
std::optional<QPoint> wayOfRow(const QWindow& window, const QMouseEvent& click) {
    const QWidget* const whole = QWidget::find(window.winId());
    auto* const list = listAround(whole ? whole->childAt(click.position().toPoint()) : nullptr);
    if (!list || !list->isEnabled()) return QPoint();
    const QPoint place = list->viewport()->mapFromGlobal(click.globalPosition().toPoint());
    if (!list->viewport()->rect().contains(place)) return QPoint();
    if (const std::optional<QPoint> now = list->placeOfSeen(place)) return *now - place;
    if (a_form* const screen = screenOf(*list); screen && qobject_cast<a_entrygrid*>(list)) {
        screen->goToNowhere();  // so does what is typed for that line
        return {};
    }
    // He believes that it is marked now, and what he presses next would be done with another one.
    runLater(*list, [] {
        core::asking().tell("NOT IN THE LIST ANY MORE!",
                            "The line that you clicked on is not in the list any more.  Please "
                            "choose again.");
    });
    return {};
}

}  // namespace

bool handToRow(QWindow& window, QMouseEvent& mouse,
               const std::function<bool(QWindow&, QMouseEvent&)>& handle) {
    static std::optional<QPoint> way = QPoint();  // until the mouse button comes up
    if (mouse.type() == QEvent::MouseButtonPress || mouse.type() == QEvent::MouseButtonDblClick)
        way = wayOfRow(window, mouse);
    else if (mouse.buttons() == Qt::NoButton && mouse.type() == QEvent::MouseMove)
        way = QPoint();  // it came up in a message
    const std::optional<QPoint> ofThis = way;
    if (mouse.type() == QEvent::MouseButtonRelease) way = QPoint();
    if (!ofThis) return true;
    if (ofThis->isNull()) return handle(window, mouse);
    return handle(window, *copyFor(window, mouse, mouse.globalPosition() + *ofThis));
}

}  // namespace classes
