#include "platform/keys_of_closed_windows.h"

namespace platform {

void keepKeysOfClosedWindows() {}
bool areKeysOnTheirWay() { return false; }
quint64 latestKeyAt() { return 0; }

}  // namespace platform
