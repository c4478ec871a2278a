#include "core/asking.h"

#include <stdexcept>
#include <utility>

namespace core {

namespace {
Asking* answering = nullptr;
}

void Asking::tell(const QString& title, const QString& text, Icon icon) {
    show({.title = title, .text = text, .icon = icon});
}

bool Asking::agree(const QString& title, const QString& text, Button preferred) {
    return show({.title = title,
                 .text = text,
                 .icon = Icon::Question,
                 .buttons = Buttons::YesNo,
                 .preferred = preferred}) == Button::Yes;
}

Asking& asking() {
    if (!answering) throw std::logic_error("nobody is there to answer");
    return *answering;
}

Asking* setAsking(Asking* asking) { return std::exchange(answering, asking); }

}  // namespace core
