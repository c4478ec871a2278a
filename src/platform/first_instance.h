// One running copy of the program for each logon.
#pragma once

#include <QString>

class QWindow;

namespace platform {

// True when this is the only copy of the program in this logon; it counts as running until its process
// ends, however that happens. Otherwise the running copy's main window is restored and comes to the
// front, and this copy is to end at once. A logon is that of Windows; elsewhere it is a profile folder
// (see userFolder()).
//
//     window.winId();  // makes the QWindow
//     if (!platform::FirstInstance("ZRV06", *window.windowHandle())) return 0;
bool FirstInstance(const QString& lcApplicationAbbrev, QWindow& mainWindow);

}  // namespace platform
