#include "platform/system_keys.h"

namespace platform {

Stroke strokeOf(const QInputEvent&) { return {}; }
bool passToSystemWindow(const QKeyEvent&) { return false; }

}  // namespace platform
