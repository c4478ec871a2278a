#include <windows.h>

#include "platform/processes.h"

namespace platform {

bool isRunning(qint64 process) {
    const HANDLE handle = OpenProcess(SYNCHRONIZE, FALSE, DWORD(process));
    if (!handle) return GetLastError() == ERROR_ACCESS_DENIED;  // another user's
    const bool hasEnded = WaitForSingleObject(handle, 0) == WAIT_OBJECT_0;
    CloseHandle(handle);
    return !hasEnded;
}

void stopInDebugger() {
    if (IsDebuggerPresent()) DebugBreak();
}

}  // namespace platform
