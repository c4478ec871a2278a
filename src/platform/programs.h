// What the updater has to know of the system on which it replaces a program.
#pragma once

#include <QStringList>

namespace platform {

// Of a product, by its prefix: "ZRV.EXE" on Windows and "ZRV" elsewhere; and the other one of the two.
QString programFileName(const QString& prefix);
QString foreignProgramFileName(const QString& prefix);

// The libraries and plug-ins that a program folder brings along, by their paths from there. Outside Windows
// there are none: they are the system's.
QStringList librariesIn(const QString& programFolder);
void loadNothingFromWorkingFolder();

bool hasInternetLibrary();  // WININET.DLL; other systems need none
// Whether a drive letter may stand for a share which a program with other rights does not see under it.
bool hasMappedDrives();
// "\\SERVER\SHARE" for "H:"; empty when it is connected to none, or that has more characters.
QString shareOfDrive(const QString& drive, int characters);

}  // namespace platform
