#include "platform/system_keys.h"

namespace platform {

quint64 waited(const QInputEvent&) { return 0; }
bool passToSystemWindow(const QKeyEvent&) { return false; }

}  // namespace platform
