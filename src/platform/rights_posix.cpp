#include <fcntl.h>
#include <sys/stat.h>
#include <sys/xattr.h>
#include <unistd.h>

#include <QDir>
#include <QFile>

#include "platform/rights.h"

namespace platform {

namespace {

// What is made in the folder from now on is everybody's, too, whatever its maker's mask takes away. Some
// file systems cannot do this.
void shareWhatComes(int folder) {
    // Version 2; owner, group and others may read, write and enter.
    constexpr char rights[] =
        "\x02\0\0\0"
        "\x01\0\x07\0\xFF\xFF\xFF\xFF"
        "\x04\0\x07\0\xFF\xFF\xFF\xFF"
        "\x20\0\x07\0\xFF\xFF\xFF\xFF";
    fsetxattr(folder, "system.posix_acl_default", rights, sizeof rights - 1, 0);
}

}  // namespace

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
            if (S_ISDIR(status.st_mode)) {
                fchmod(handle, 0777);
                shareWhatComes(handle);
            } else if (S_ISREG(status.st_mode) && status.st_nlink == 1) {
                fchmod(handle, 0666);
            }
        }
        close(handle);
    }
}

}  // namespace platform
