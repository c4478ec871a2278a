#include "platform/programs.h"

namespace platform {

QString programFileName(const QString& prefix) { return prefix.toUpper(); }
QString foreignProgramFileName(const QString& prefix) { return prefix.toUpper() + ".EXE"; }

QStringList librariesIn(const QString&) { return {}; }
void loadNothingFromWorkingFolder() {}

bool hasInternetLibrary() { return true; }
bool hasMappedDrives() { return false; }
QString shareOfDrive(const QString&, int) { return {}; }

}  // namespace platform
