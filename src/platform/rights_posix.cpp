#include <fcntl.h>
#include <unistd.h>

#include <QFile>

#include "platform/rights.h"

namespace platform {

bool CheckDirectoryRights(const QString& tcName, quint32 tuAccess) {
    int mode = 0;
    if (tuAccess & 1) mode |= R_OK;
    if (tuAccess & (2 | 4 | 64)) mode |= W_OK | X_OK;  // one right for all changes
    return mode != 0 && faccessat(AT_FDCWD, QFile::encodeName(tcName), mode, AT_EACCESS) == 0;
}

}  // namespace platform
