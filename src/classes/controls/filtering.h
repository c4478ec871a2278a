// A list that is narrowed down while a box is ticked: "Filter ON?".
#pragma once

#include "classes/controls.h"

namespace classes {

// The list never shows anything else than its filter says: `list` fills it, also after each change that a person
// makes to the filter while it is on.
inline void followFilter(const a_checkbox& isOn, std::initializer_list<Input*> filter,
                         const std::function<void()>& list) {
    for (Input* control : filter)
        control->changed = [&isOn, list, first = std::move(control->changed)] {
            if (first) first();
            if (isOn.isChecked()) list();
        };
}

}  // namespace classes
