#include "platform/desktop.h"

#include <utility>

#include "platform/system_desktop.h"

namespace platform {

namespace {

Desktop* another = nullptr;

}  // namespace

Desktop& desktop() { return another ? *another : systemDesktop(); }

Desktop* setDesktop(Desktop* other) { return std::exchange(another, other); }

}  // namespace platform
