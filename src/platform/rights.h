// What the user may do in a folder.
#pragma once

#include <QString>

namespace platform {

// True when all that is asked for is granted, and anything is asked for at all. The letters ask for
//     R   1   listing the folder and reading its files
//     W   2   adding files
//     A   4   adding folders
//     D  64   deleting what is in it
// and others for nothing. Numbers are the sums of these.
bool CheckDirectoryRights(const QString& tcName, const QString& tuAccess);
bool CheckDirectoryRights(const QString& tcName, quint32 tuAccess);

// Every user of the computer may change the folder and what is in it, now and later, as far as this one can
// grant it. What others made there is theirs to grant, and files of sub-folders stay as they are.
void letEverybodyWrite(const QString& folder);

}  // namespace platform
