#include <cerrno>
#include <csignal>

#include "platform/processes.h"

namespace platform {

bool isRunning(qint64 process) { return kill(pid_t(process), 0) == 0 || errno == EPERM; }

}  // namespace platform
