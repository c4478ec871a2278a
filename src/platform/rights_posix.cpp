#include <fcntl.h>
#include <unistd.h>

#include <QFile>

#include "platform/rights.h"

namespace platform {

bool CheckDirectoryRights(const QString& tcName, quint32 tuAccess) {
    int mode = 0;
    if (tuAccess & Read) mode |= R_OK;
    if (tuAccess & (Write | Append | Delete)) mode |= W_OK | X_OK;
    return mode != 0 && faccessat(AT_FDCWD, QFile::encodeName(tcName), mode, AT_EACCESS) == 0;
}

}  // namespace platform
