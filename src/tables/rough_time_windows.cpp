#include <windows.h>

#include "tables/rough_time.h"

namespace tables {

std::chrono::milliseconds roughTime() { return std::chrono::milliseconds(GetTickCount64()); }

}  // namespace tables
