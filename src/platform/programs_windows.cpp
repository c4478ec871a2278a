#include <windows.h>

#include <QDirIterator>
#include <QOperatingSystemVersion>

#include "platform/programs.h"

namespace platform {

QString programFileName(const QString& prefix) { return prefix.toUpper() + ".EXE"; }
QString foreignProgramFileName(const QString& prefix) { return prefix.toUpper(); }

QStringList librariesIn(const QString& programFolder) {
    QStringList paths;
    QDirIterator files(programFolder, {"*.dll", "qt.conf"}, QDir::Files,
                       QDirIterator::Subdirectories);
    while (files.hasNext())
        paths += QDir(programFolder).relativeFilePath(files.next());
    return paths;
}

void loadNothingFromWorkingFolder() { SetDllDirectoryW(L""); }

bool hasInternetLibrary() {
    const QString windows = qEnvironmentVariable("WINDIR");
    return QFile::exists(windows + "/SYSTEM32/WININET.DLL") ||
           QFile::exists(windows + "/SYSTEM/WININET.DLL");
}

bool hasMappedDrives() { return QOperatingSystemVersion::current().majorVersion() > 5; }

QString shareOfDrive(const QString& drive, int characters) {
    std::wstring share(std::size_t(characters) + 1, L'\0');
    DWORD size = DWORD(share.size());
    if (WNetGetConnectionW(drive.toStdWString().c_str(), share.data(), &size) != NO_ERROR)
        return {};
    return QString::fromWCharArray(share.c_str());
}

}  // namespace platform
