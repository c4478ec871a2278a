#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QFile>
#include <QScopeGuard>
#include <QUuid>

#include "platform/other_users.h"

namespace platform {

namespace {

using Status = struct stat;

bool handOver(int handle, const Status& owner) {
    Status now;
    return fstat(handle, &now) == 0 &&
           (now.st_uid == owner.st_uid || fchown(handle, owner.st_uid, owner.st_gid) == 0);
}

// Every change of a table puts a side file beside it.
bool mayWriteIn(int folder, const Status& owner) {
    Status now;
    if (fstat(folder, &now) != 0) return false;
    if (owner.st_uid == 0) return true;
    if (now.st_uid == owner.st_uid) return now.st_mode & S_IWUSR;
    return now.st_mode & (now.st_gid == owner.st_gid ? S_IWGRP : S_IWOTH);
}

bool replaceFile(int folder, const QByteArray& name, const QByteArray& bytes, const Status& owner) {
    const QByteArray aside = ".~" + QUuid::createUuid().toByteArray(QUuid::Id128);
    const int file = openat(folder, aside, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0) return false;
    bool isDone = write(file, bytes.constData(), std::size_t(bytes.size())) == bytes.size() &&
                  handOver(file, owner) && fsync(file) == 0;
    isDone &= close(file) == 0;
    isDone = isDone && renameat(folder, aside, folder, name) == 0;
    if (!isDone) unlinkat(folder, aside, 0);
    return isDone;
}

// From one open folder to the next, so that no name can be exchanged for a link on the way.
bool putBelow(int folder, const QStringList& steps, const QByteArray& bytes, const Status& owner) {
    const QByteArray name = QFile::encodeName(steps.first());
    if (steps.size() == 1)
        return mayWriteIn(folder, owner) && replaceFile(folder, name, bytes, owner);
    const bool isMade = mkdirat(folder, name, 0755) == 0;
    const int next = openat(folder, name, O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
    const bool isDone = next >= 0 && (!isMade || handOver(next, owner)) &&
                        putBelow(next, steps.mid(1), bytes, owner);
    if (next >= 0) close(next);
    if (isMade && !isDone) unlinkat(folder, name, AT_REMOVEDIR);
    return isDone;
}

}  // namespace

bool putIntoProfile(const QString& profile, const QStringList& steps, const QByteArray& bytes) {
    const int folder = open(QFile::encodeName(profile), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return false;
    const auto atTheEnd = qScopeGuard([&] { close(folder); });
    Status owner;
    return fstat(folder, &owner) == 0 && putBelow(folder, steps, bytes, owner);
}

QStringList homesOfAccounts() {
    QStringList homes;
    setpwent();
    while (const passwd* account = getpwent())
        homes += QFile::decodeName(account->pw_dir);
    endpwent();
    return homes;
}

}  // namespace platform
