// Which system the program runs on, as support wants to be told. The room on a drive is in folders.h,
// the default printer in classes/printer_names.h.
#pragma once

#include <QStringList>

namespace platform {

QString CONV_OS();           // "Windows 7"; other systems as they call themselves
QString servicePack();       // "Service Pack 1"; of other systems their kernel and its version
QString processor();         // by the name that its maker gives it, else by its kind: "x86_64"
QString currentDrive();      // "C:"; on other systems where the current folder's disk is mounted
QString systemTempFolder();  // the system's, not gcTempDir
QStringList cdDrives();      // their roots; on other systems only those with a disc that is mounted
QString searchPath();        // where the system looks for programs

// The name for a text such as "Windows 6.01". Versions after that one are "(Unknown)".
QString windowsName(const QString& nameAndVersion);

}  // namespace platform
