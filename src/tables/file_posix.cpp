// Files and locks on systems with POSIX calls. Locks belong to the open file description (F_OFD_*):
// the older kind vanishes as soon as any descriptor of the file closes.
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QFile>
#include <QFileInfo>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <ctime>

#include "tables/error.h"
#include "tables/file.h"
#include "tables/place.h"
#include "tables/storage/on_read.h"
#include "tables/wall_clock.h"

namespace tables {

namespace {

constexpr std::int64_t OpenMark = 0x7FFFFFFF;

[[noreturn]] void fail(const QString& path, int error,
                       const std::source_location& at = std::source_location::current()) {
    const Trouble trouble = error == ENOENT || error == ENOTDIR ? Trouble::NotFound
                            : error == EACCES || error == EPERM || error == EROFS  ? Trouble::Denied
                            : error == ENOSPC || error == EDQUOT || error == EFBIG ? Trouble::Full
                            : error == EAGAIN || error == ETXTBSY || error == EBUSY
                                ? Trouble::InUse
                                : Trouble::Failed;
    throw TableError(trouble, path, QString::fromLocal8Bit(std::strerror(error)), at);
}

void announce(const File::Change& change) {
    if (File::onChange) File::onChange(change);
}

struct flock range(short type, std::int64_t start, std::int64_t length) {
    struct flock lock = {};
    lock.l_type = type;
    lock.l_whence = SEEK_SET;
    lock.l_start = start;
    lock.l_len = length;
    return lock;
}

bool setLock(int handle, const QString& path, short type, std::int64_t start, std::int64_t length) {
    noteInquiry();
    struct flock lock = range(type, start, length);
    while (fcntl(handle, F_OFD_SETLK, &lock) != 0) {
        if (errno == EINTR) continue;
        if (errno == EAGAIN || errno == EACCES) return false;
        fail(path, errno);
    }
    return true;
}

File::Identity identityOf(const struct stat& status) { return {status.st_dev, status.st_ino}; }

std::optional<struct stat> statusOf(const QString& path) {
    struct stat status;
    if (stat(QFile::encodeName(path), &status) != 0) return {};
    return status;
}

// As far as this user may grant it.
void share(int handle, const struct stat& now, const struct stat& model, mode_t mode) {
    const bool isSame = now.st_uid == model.st_uid && now.st_gid == model.st_gid;
    // Only the administrator may give a file to somebody else, and only a member to a group.
    if (!isSame && fchown(handle, model.st_uid, model.st_gid) != 0 && now.st_gid != model.st_gid &&
        fchown(handle, uid_t(-1), model.st_gid) != 0)
        mode = (mode & ~mode_t(S_IRWXG)) | (mode & S_IRWXO) << 3;  // this group is another one
    if (now.st_mode != mode) fchmod(handle, mode & 07777);
}

void shareWithFolder(int handle, const struct stat& now, const QString& path) {
    const auto folder = statusOf(QFileInfo(path).path());
    const bool isShared = folder && (folder->st_mode & S_IWGRP) && !(folder->st_mode & S_ISVTX);
    if (!isShared || !(now.st_mode & S_IRGRP)) return;
    if (now.st_gid != folder->st_gid && fchown(handle, uid_t(-1), folder->st_gid) != 0) return;
    fchmod(handle, (now.st_mode | S_IWGRP) & 07777);
}

}  // namespace

std::unique_ptr<File> File::open(const QString& path, Access access, Sharing sharing) {
    if (onRead) onRead(path);
    QString actual = path;
    QByteArray name = QFile::encodeName(actual);
    // An exclusive mark needs a writable handle even where nothing will be written.
    const bool writable = access == Access::ReadWrite || sharing == Sharing::Exclusive;
    // Nobody waits for the other end of a pipe.
    int flags = (writable ? O_RDWR : O_RDONLY) | O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK;
    for (;;) {
        const int handle = ::open(name, flags);
        if (handle < 0 && errno == ELOOP && withoutLinks(actual) != actual) {
            // What belongs to the file lies beside it, not beside a link to it.
            actual = withoutLinks(actual);
            name = QFile::encodeName(actual);
            continue;
        }
        if (handle < 0 && errno == EAGAIN && (flags & O_NONBLOCK)) {
            flags &= ~O_NONBLOCK;  // a file server gives back what it holds of the file
            continue;
        }
        if (handle < 0 && errno == ENOENT && actual == path) {
            actual = actualPath(path);  // the name in other letters
            if (actual == path) fail(path, ENOENT);
            name = QFile::encodeName(actual);
            continue;
        }
        if (handle < 0) fail(actual, errno);
        std::unique_ptr<File> file(new File);
        file->path_ = actual;
        file->access_ = access;
        file->sharing_ = sharing;
        file->handle_ = handle;

        struct stat status;
        if (fstat(handle, &status) != 0) fail(actual, errno);
        if (!S_ISREG(status.st_mode)) throw TableError(Trouble::NotATable, actual, "no plain file");
        file->identity_ = identityOf(status);
        if (!setLock(handle, actual, sharing == Sharing::Exclusive ? F_WRLCK : F_RDLCK, OpenMark,
                     1))
            throw TableError(Trouble::InUse, actual, "another program has the file open");
        // Someone may have put another file in its place before the mark was set.
        struct stat named;
        if (stat(name, &named) != 0) {
            if (errno == ENOENT) continue;
            fail(actual, errno);
        }
        if (identityOf(named) == file->identity_) return file;
    }
}

std::optional<File::Identity> File::identify(const QString& path) {
    noteInquiry();
    struct stat status;
    if (stat(QFile::encodeName(path), &status) == 0) return identityOf(status);
    const QString actual = actualPath(path);
    if (actual == path || stat(QFile::encodeName(actual), &status) != 0) return std::nullopt;
    return identityOf(status);
}

std::unique_ptr<File> File::create(const QString& path, const QString& belongsTo) {
    announce({.what = "create", .path = path});
    const int handle = ::open(QFile::encodeName(path), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    if (handle < 0) fail(path, errno);
    std::unique_ptr<File> file(new File);
    file->path_ = path;
    file->sharing_ = Sharing::Exclusive;
    file->handle_ = handle;
    struct stat status;
    if (fstat(handle, &status) != 0) fail(path, errno);
    file->identity_ = identityOf(status);
    if (const auto model = statusOf(belongsTo))
        share(handle, status, *model, S_IFREG | S_IRUSR | S_IWUSR | (model->st_mode & 0666));
    else
        shareWithFolder(handle, status, path);
    if (!setLock(handle, path, F_WRLCK, OpenMark, 1))
        throw TableError(Trouble::InUse, path, "another program has the file open");
    // Somebody may have taken it for a forgotten one before the mark was set.
    if (identify(path) != file->identity_)
        throw TableError(Trouble::InUse, path, "another program has removed it");
    return file;
}

File::~File() {
    if (handle_ >= 0) ::close(int(handle_));
}

std::int64_t File::size() const {
    noteInquiry();
    struct stat status;
    if (fstat(int(handle_), &status) != 0) fail(path_, errno);
    return status.st_size;
}

QDateTime File::lastWrite() const {
    noteInquiry();
    struct stat status;
    if (fstat(int(handle_), &status) != 0) fail(path_, errno);
    return QDateTime::fromSecsSinceEpoch(status.st_mtime);
}

std::optional<WallClock> lastWriteOf(const QString& path) {
    noteInquiry();
    struct stat status;
    std::tm local;
    if (stat(QFile::encodeName(path), &status) != 0 || !localtime_r(&status.st_mtime, &local))
        return {};
    return WallClock{QDate(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday).toJulianDay(),
                     (local.tm_hour * 60 + local.tm_min) * 60 + local.tm_sec};
}

std::size_t File::readSome(std::int64_t offset, void* bytes, std::size_t length) const {
    if (onRead) onRead(path_);
    std::size_t done = 0;
    while (done < length) {
        const ssize_t got = pread(int(handle_), static_cast<char*>(bytes) + done, length - done,
                                  offset + std::int64_t(done));
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) fail(path_, errno);
        if (got == 0) break;
        done += std::size_t(got);
    }
    return done;
}

void File::write(std::int64_t offset, const void* bytes, std::size_t length) {
    if (access_ == Access::Read) throw TableError(Trouble::ReadOnly, path_, "opened for reading");
    announce({.what = "write",
              .path = path_,
              .offset = offset,
              .bytes = {static_cast<const char*>(bytes), length}});
    isChanged_ = true;
    std::size_t done = 0;
    while (done < length) {
        const ssize_t put = pwrite(int(handle_), static_cast<const char*>(bytes) + done,
                                   length - done, offset + std::int64_t(done));
        if (put < 0 && errno == EINTR) continue;
        if (put < 0) fail(path_, errno);
        done += std::size_t(put);
    }
}

void File::truncate(std::int64_t size) {
    announce({.what = "truncate", .path = path_, .offset = size});
    isChanged_ = true;
    if (ftruncate(int(handle_), size) != 0) fail(path_, errno);
}

void File::flush() {
    if (withoutFlush) return;
    announce({.what = "flush", .path = path_});
    if (fdatasync(int(handle_)) != 0) fail(path_, errno);
    isChanged_ = false;
}

void File::beginFlush() {
#ifdef SYNC_FILE_RANGE_WRITE
    if (isChanged_ && !withoutFlush) sync_file_range(int(handle_), 0, 0, SYNC_FILE_RANGE_WRITE);
#endif
}

File::Lock File::tryLock(std::int64_t start, std::int64_t length, LockKind kind) {
    Lock lock;
    // A file opened for reading can only be locked against writers.
    const bool exclusive = kind == LockKind::Exclusive && access_ == Access::ReadWrite;
    if (!setLock(int(handle_), path_, exclusive ? F_WRLCK : F_RDLCK, start, length)) return lock;
    lock.file_ = this;
    lock.start_ = start;
    lock.length_ = length;
    return lock;
}

void File::unlock(std::int64_t start, std::int64_t length) {
    noteInquiry();
    struct flock lock = range(F_UNLCK, start, length);
    fcntl(int(handle_), F_OFD_SETLK, &lock);
}

void renameOver(const QString& from, const QString& to) {
    announce({.what = "rename", .path = to, .from = from});
    if (std::rename(QFile::encodeName(from), QFile::encodeName(to)) != 0) fail(to, errno);
}

void takeOverRights(const QString& made, const QString& old) {
    const auto model = statusOf(old);
    if (!model) return;
    // A link is being renamed: it has no rights, and the file that it leads to keeps its own.
    const int handle =
        ::open(QFile::encodeName(made), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (handle < 0) return;
    struct stat now;
    if (fstat(handle, &now) == 0) share(handle, now, *model, model->st_mode);
    ::close(handle);
}

void removeFile(const QString& path) {
    announce({.what = "remove", .path = path});
    if (::unlink(QFile::encodeName(path)) != 0 && errno != ENOENT) fail(path, errno);
}

void flushFolderOf(const QString& path) {
    const QString folder = QFileInfo(path).absolutePath();
    if (File::withoutFlush) return;
    announce({.what = "flush folder", .path = folder});
    const int handle = ::open(QFile::encodeName(folder), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) fail(folder, errno);
    // Some network file systems cannot do this, and need not.
    if (fsync(handle) != 0 && errno != EINVAL && errno != ENOTSUP) {
        const int error = errno;
        ::close(handle);
        fail(folder, error);
    }
    ::close(handle);
}

}  // namespace tables
