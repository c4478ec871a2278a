#include "classes/controls/input.h"

#include <QScopedValueRollback>

#include "classes/a_form.h"
#include "classes/controls/going_back.h"
#include "core/errors.h"
#include "tables/error.h"

namespace classes {

namespace {
bool goesBack = false;
}

bool isGoingBack() { return goesBack; }

bool Input::tryTo(const std::function<void()>& work) {
    for (auto* place = dynamic_cast<QWidget*>(this); place; place = place->parentWidget())
        if (auto* screen = qobject_cast<a_form*>(place)) return screen->tryTo(work);
    work();
    return true;
}

void Input::change(const std::function<void()>& goBack) {
    if (!changed || tryTo(changed)) return;
    goBack();
    const tables::NoQuestions quiet;
    const QScopedValueRollback goingBack(goesBack, true);
    try {
        changed();
    } catch (const tables::TableError&) {  // he has been told
    }
}

}  // namespace classes
