#include "platform/print_queue.h"

namespace platform {

bool isLastJobRefused() { return false; }  // there the painter notices it

}  // namespace platform
