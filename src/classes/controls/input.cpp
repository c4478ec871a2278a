#include "classes/controls/input.h"

#include "classes/a_form.h"
#include "core/errors.h"
#include "tables/error.h"

namespace classes {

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
    try {
        changed();
    } catch (const tables::TableError&) {  // he has been told
    }
}

}  // namespace classes
