#include <stdexcept>

#include "platform/late_library.h"
#include "platform/print_queue.h"

namespace platform {

bool isLastJobRefused() {
    constexpr int LastSuccess = 0xff;  // of the internet printing protocol
    try {
        const LateFunction<int()> cupsLastError{"libcups.so.2", "cupsLastError"};
        const int status = cupsLastError();
        return status < 0 || status > LastSuccess;
    } catch (const std::runtime_error&) {
        return false;  // no queue of this kind
    }
}

}  // namespace platform
