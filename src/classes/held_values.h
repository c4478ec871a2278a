// Controls that show the values of a struct and put back what a person has made of them.
#pragma once

#include <functional>
#include <vector>

#include "classes/controls/input.h"

namespace classes {

class HeldValues {
   public:
    // The value must outlive the control.
    template <class Control, class T>
    Control* hold(Control* control, T& value) {
        values_.push_back({[=, &value] { control->setEntry(tables::valueOf(value)); },
                           [=, &value] { take(value, control->entry()); }});
        values_.back().show();
        return control;
    }
    void show() const {
        for (const Held& held : values_)
            held.show();
    }
    void store() const {
        for (const Held& held : values_)
            held.store();
    }

   private:
    struct Held {
        std::function<void()> show, store;
    };

    template <class T>
    static void take(T& value, const tables::Value& entry) {
        if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
            value = T(tables::integerOf(entry));
        } else if constexpr (std::is_same_v<T, tables::Money>) {
            const auto* number = std::get_if<tables::Decimal>(&entry);
            const auto cents = number ? number->rounded(2) : std::nullopt;
            value = cents ? tables::Money::fromCents(cents->units()) : tables::Money();
        } else {
            const T* same = std::get_if<T>(&entry);
            value = same ? *same : T();
        }
    }

    std::vector<Held> values_;
};

}  // namespace classes
