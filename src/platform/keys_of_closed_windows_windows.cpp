#include "platform/keys_of_closed_windows.h"

namespace platform {

void keepKeysOfClosedWindows() {}
quint64 latestKeyAt() { return 0; }

}  // namespace platform
