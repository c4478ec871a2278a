#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QDir>
#include <QFile>

#include "platform/rights.h"

namespace platform {

bool CheckDirectoryRights(const QString& tcName, quint32 tuAccess) {
    int mode = 0;
    if (tuAccess & 1) mode |= R_OK;
    if (tuAccess & (2 | 4 | 64)) mode |= W_OK | X_OK;  // one right for all changes
    return mode != 0 && faccessat(AT_FDCWD, QFile::encodeName(tcName), mode, AT_EACCESS) == 0;
}

void letEverybodyWrite(const QString& folder) {
    QStringList paths{QDir(folder).path()};
    for (const QString& name : QDir(folder).entryList(QDir::AllEntries | QDir::Hidden |
                                                      QDir::System | QDir::NoDotAndDotDot))
        paths += QDir(folder).filePath(name);
    for (const QString& path : paths) {
        // Anybody may put a link there, which could lead to a file that is this user's alone.
        const int handle =
            open(QFile::encodeName(path), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
        if (handle < 0) continue;
        struct stat status;
        if (fstat(handle, &status) == 0) {
            if (S_ISDIR(status.st_mode))
                fchmod(handle, 0777);
            else if (S_ISREG(status.st_mode) && status.st_nlink == 1)
                fchmod(handle, 0666);
        }
        close(handle);
    }
}

}  // namespace platform
