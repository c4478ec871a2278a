#include <windows.h>

#include "tables/storage/rough_time.h"

namespace tables {

std::chrono::milliseconds roughTime() {
    return clockIsAhead + std::chrono::milliseconds(GetTickCount64());
}

}  // namespace tables
