#pragma once

#include <QtGlobal>

namespace platform {

bool isRunning(qint64 process);  // by its number

// Comes back when the debugger goes on; at once where none is attached.
void stopInDebugger();

}  // namespace platform
