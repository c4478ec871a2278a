#include <windows.h>

#include <QDir>
#include <QSettings>
#include <QSysInfo>

#include "platform/folders.h"
#include "platform/system_name.h"

namespace platform {

namespace {

// GetVersionEx would answer the version that the program's manifest names.
OSVERSIONINFOW trueVersion() {
    OSVERSIONINFOW version = {};
    version.dwOSVersionInfoSize = sizeof version;
    const auto found = GetProcAddress(GetModuleHandleW(L"ntdll.dll"), "RtlGetVersion");
    using Ask = LONG(WINAPI*)(OSVERSIONINFOW*);
    if (found) reinterpret_cast<Ask>(reinterpret_cast<void*>(found))(&version);
    return version;
}

}  // namespace

QString CONV_OS() {
    const OSVERSIONINFOW version = trueVersion();
    return windowsName(
        QString::asprintf("Windows %lu.%02lu", version.dwMajorVersion, version.dwMinorVersion));
}

QString servicePack() { return QString::fromWCharArray(trueVersion().szCSDVersion); }

QString processor() {
    const QSettings first(R"(HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\CentralProcessor\0)",
                          QSettings::NativeFormat);
    return first.value("ProcessorNameString", QSysInfo::currentCpuArchitecture())
        .toString()
        .simplified();
}

QStringList cdDrives() {
    QStringList roots;
    for (wchar_t root[] = L"A:\\"; root[0] <= L'Z'; ++root[0])
        if (GetDriveTypeW(root) == DRIVE_CDROM) roots += QString::fromWCharArray(root);
    return roots;
}

QString currentDrive() { return rootOf(QDir::currentPath()).chopped(1); }

}  // namespace platform
