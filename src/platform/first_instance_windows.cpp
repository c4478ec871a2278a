#include <windows.h>

#include <QWindow>

#include "platform/first_instance.h"

namespace platform {

bool FirstInstance(const QString& lcApplicationAbbrev, QWindow& mainWindow) {
    const std::wstring name = lcApplicationAbbrev.toStdWString();
    // Names without a prefix belong to the logon. The system gives the mutex back when the process
    // ends.
    const HANDLE mutex = CreateMutexW(nullptr, TRUE, name.c_str());
    const DWORD error = GetLastError();
    // A copy with more rights than this one denies access to its mutex.
    if (error != ERROR_ALREADY_EXISTS && error != ERROR_ACCESS_DENIED) {
        SetPropW(reinterpret_cast<HWND>(mainWindow.winId()), name.c_str(),
                 reinterpret_cast<HANDLE>(1));
        return true;
    }
    for (HWND window = GetWindow(GetDesktopWindow(), GW_CHILD); window;
         window = GetWindow(window, GW_HWNDNEXT)) {
        if (GetPropW(window, name.c_str()) != reinterpret_cast<HANDLE>(1)) continue;
        if (IsIconic(window)) ShowWindow(window, SW_RESTORE);
        SetForegroundWindow(window);
        break;
    }
    if (mutex) CloseHandle(mutex);
    return false;
}

}  // namespace platform
