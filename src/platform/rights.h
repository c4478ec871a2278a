// What the user may do in a folder.
#pragma once

#include <QString>

namespace platform {

// The letters R, W, A and D ask for these, others for nothing.
enum Right {
    Read = 1,    // list the folder, read its files
    Write = 2,   // add a file
    Append = 4,  // add a folder
    Delete = 64  // delete what is in it
};

// True when all that is asked for is granted, and anything is asked for at all.
bool CheckDirectoryRights(const QString& tcName, const QString& tuAccess);
bool CheckDirectoryRights(const QString& tcName, quint32 tuAccess);  // a sum of Rights

}  // namespace platform
