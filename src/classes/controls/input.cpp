#include "classes/controls/input.h"

#include <QScopedValueRollback>

#include "classes/a_form.h"
#include "classes/controls/going_back.h"
#include "tables/error.h"

namespace classes {

namespace {
bool goesBack = false;
}  // namespace

bool isPassing(const QFocusEvent& event) {
    return event.reason() == Qt::ActiveWindowFocusReason || event.reason() == Qt::PopupFocusReason;
}

bool isGoingBack() { return goesBack; }

a_form* screenOf(QWidget& control) {
    QWidget* place = &control;
    while (place && !qobject_cast<a_form*>(place))
        place = place->parentWidget();
    return static_cast<a_form*>(place);
}

bool tryTo(QWidget& control, const std::function<void()>& work) {
    if (a_form* const screen = screenOf(control)) return screen->tryTo(work);
    work();
    return true;
}

void goBack(const std::function<void()>& work) {
    const tables::NoQuestions quiet;
    const QScopedValueRollback goingBack(goesBack, true);
    try {
        work();
    } catch (const tables::TableError&) {  // he has been told
    }
}

bool Input::tryTo(const std::function<void()>& work) {
    return classes::tryTo(dynamic_cast<QWidget&>(*this), work);
}

void Input::change(const std::function<void()>& restore) {
    if (!changed || tryTo(changed)) return;
    restore();
    goBack(changed);
}

}  // namespace classes
