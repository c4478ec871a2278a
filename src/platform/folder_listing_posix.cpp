#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>

#include <QFile>
#include <QScopeGuard>
#include <set>

#include "platform/folder_listing.h"

namespace platform {

namespace {

std::set<dev_t> virtualDevices() {
    const QByteArrayList kinds = QByteArray(
                                     "proc sysfs devtmpfs devpts cgroup cgroup2 debugfs tracefs "
                                     "securityfs configfs pstore bpf mqueue fusectl binfmt_misc "
                                     "efivarfs rpc_pipefs nsfs")
                                     .split(' ');
    std::set<dev_t> devices;
    QFile mounts("/proc/self/mounts");
    if (!mounts.open(QFile::ReadOnly)) return devices;
    for (const QByteArray& line : mounts.readAll().split('\n')) {
        const QByteArrayList words = line.split(' ');  // source, place, kind
        struct stat status;
        if ((kinds.contains(words.value(2)) || words.value(1) == "/dev") &&
            stat(words.value(1), &status) == 0)
            devices.insert(status.st_dev);
    }
    return devices;
}

// DT_DIR, DT_REG, or anything else for what is neither. The listing knows it for nearly all entries.
int kindOf(int folder, const dirent& entry) {
    if (entry.d_type != DT_UNKNOWN && entry.d_type != DT_LNK) return entry.d_type;
    struct stat status;
    if (fstatat(folder, entry.d_name, &status, AT_SYMLINK_NOFOLLOW) != 0) return DT_UNKNOWN;
    if (S_ISDIR(status.st_mode)) return DT_DIR;
    const bool isFile = fstatat(folder, entry.d_name, &status, 0) == 0 && S_ISREG(status.st_mode);
    return isFile ? DT_REG : DT_UNKNOWN;
}

}  // namespace

FolderListing listFolder(const QString& folder) {
    using enum FolderListing::Outcome;
    static const std::set<dev_t> virtualOnes = virtualDevices();
    DIR* const open = opendir(QFile::encodeName(folder));
    if (!open) return {NotAccessible};
    const auto atTheEnd = qScopeGuard([&] { closedir(open); });
    // By its name within itself: a folder that may be listed but not entered refuses that.
    struct stat status;
    if (fstatat(dirfd(open), ".", &status, 0) != 0) return {NotAccessible};
    if (virtualOnes.contains(status.st_dev)) return {Virtual};

    FolderListing listing{Listed};
    while (const dirent* entry = readdir(open)) {
        const std::string_view name = entry->d_name;
        if (name == "." || name == "..") continue;
        const int kind = kindOf(dirfd(open), *entry);
        if (kind == DT_DIR || (kind == DT_REG && !name.starts_with('.')))
            listing.entries.push_back({QFile::decodeName(entry->d_name), kind == DT_DIR});
    }
    return listing;
}

}  // namespace platform
