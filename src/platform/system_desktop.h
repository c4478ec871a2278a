#pragma once

#include "platform/desktop.h"

namespace platform {

Desktop& systemDesktop();  // as the running system has it; everybody else asks desktop()

}  // namespace platform
