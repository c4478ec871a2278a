#include <ctime>

#include "tables/storage/rough_time.h"

namespace tables {

std::chrono::milliseconds roughTime() {
#ifdef CLOCK_MONOTONIC_COARSE
    constexpr clockid_t Clock = CLOCK_MONOTONIC_COARSE;
#else
    constexpr clockid_t Clock = CLOCK_MONOTONIC;
#endif
    timespec now;
    clock_gettime(Clock, &now);
    return clockIsAhead +
           std::chrono::milliseconds(std::int64_t(now.tv_sec) * 1000 + now.tv_nsec / 1'000'000);
}

}  // namespace tables
