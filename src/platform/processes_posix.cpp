#include <QFile>
#include <cerrno>
#include <csignal>

#include "platform/processes.h"

namespace platform {

bool isRunning(qint64 process) { return kill(pid_t(process), 0) == 0 || errno == EPERM; }

void stopInDebugger() {
    QFile status("/proc/self/status");
    if (!status.open(QFile::ReadOnly)) return;
    for (const QByteArray& line : status.readAll().split('\n'))
        if (line.startsWith("TracerPid:") && line.mid(10).trimmed() != "0") std::raise(SIGTRAP);
}

}  // namespace platform
