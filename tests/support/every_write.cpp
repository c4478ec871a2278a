#include "support/every_write.h"

#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QDirIterator>
#include <QScopeGuard>
#include <map>

#include "support/processes.h"
#include "tables/error.h"
#include "tables/file.h"
#include "tables/storage/on_read.h"

using tables::File;
using tables::TableError;

namespace {

bool isStoppedCommand = false;

// All below a folder, with times and rights.
class Snapshot {
   public:
    explicit Snapshot(const QString& folder) : folder_(folder) {
        for (const QString& path : allBelow()) {
            const QFileInfo info(path);
            QFile file(path);
            entries_[path] = {info.isDir(), info.lastModified(), info.permissions(),
                              info.isFile() && file.open(QFile::ReadOnly) ? file.readAll() : ""};
        }
    }

    void putBack() const {
        for (const QString& path : allBelow()) {
            if (!QFileInfo(path).isDir())
                QFile::remove(path);
            else if (!entries_.contains(path))
                QDir(path).removeRecursively();
        }
        for (const auto& [path, entry] : entries_) {
            if (entry.isFolder) {
                QDir().mkpath(path);
                continue;
            }
            QFile file(path);
            if (!file.open(QFile::WriteOnly | QFile::Unbuffered) ||
                file.write(entry.bytes) != entry.bytes.size())
                throw std::runtime_error("no room for a test");
            file.setFileTime(entry.written, QFile::FileModificationTime);
            file.setPermissions(entry.rights);
        }
    }

   private:
    struct Entry {
        bool isFolder;
        QDateTime written;
        QFile::Permissions rights;
        QByteArray bytes;
    };
    QStringList allBelow() const {
        QStringList paths;
        QDirIterator all(folder_, QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                         QDirIterator::Subdirectories);
        while (all.hasNext())
            paths += all.next();
        return paths;
    }

    const QString folder_;
    std::map<QString, Entry> entries_;
};

// How the command's process ends: with one of these, or with FirstTold plus what was told.
constexpr int NotReached = 10, NothingToTear = 11, FirstTold = 20;

// A disk writes whole sectors; a file that grows may end anywhere.
void tear(const File::Change& change) {
    constexpr std::int64_t Sector = 512;
    const std::int64_t end = change.offset + std::ssize(change.bytes);
    const std::int64_t middle = (change.offset + end) / 2;
    std::int64_t cut = middle / Sector * Sector;
    if (cut <= change.offset) cut += Sector;
    if (middle > QFileInfo(change.path).size()) cut = middle;
    if (cut <= change.offset || cut >= end) _exit(NothingToTear);
    const int handle = open(QFile::encodeName(change.path), O_WRONLY);
    if (pwrite(handle, change.bytes.data(), std::size_t(cut - change.offset), change.offset) < 0)
        _exit(1);
}

// An error that a command leaves to others is told where commands begin.
Told toldOf(const std::function<Told()>& command) {
    try {
        return command();
    } catch (const TableError& error) {
        return error.mayBeWritten() ? Told::NotKnown : Told::NothingChanged;
    }
}

int runStopped(Stop by, int at, const std::function<Told()>& command) {
    const pid_t process = tables::startProcess([&] {
        File::withoutFlush = false;  // a flush is a place to stop at, too
        isStoppedCommand = true;
        const auto endAfter = [&](const auto& failing) {
            Told told = toldOf(command);
            // The network is back, and the person tries again.
            if (by == Stop::FailingRead && told == Told::NothingChanged) told = toldOf(command);
            _exit(failing.hasFailed() ? FirstTold + int(told) : NotReached);
        };
        if (by == Stop::FailingWrites) endAfter(FailingWrites(at));
        if (by == Stop::FailingRead) endAfter(FailingReads(at, FailingReads::Once));
        if (by == Stop::LostShare) endAfter(FailingReads(at, FailingReads::FromThenOn));
        File::onChange = [&](const File::Change& change) {
            if (--at > 0) return;
            if (by == Stop::TornWrite) tear(change);
            _exit(FirstTold + int(Told::Nothing));
        };
        command();
        _exit(NotReached);
    });
    int status = 0;
    waitpid(process, &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

const char* nameOf(Stop by) {
    switch (by) {
        case Stop::Kill:
            return "killed at change";
        case Stop::TornWrite:
            return "torn at change";
        case Stop::FailingWrites:
            return "failing from change";
        case Stop::FailingRead:
            return "failing at read";
        case Stop::LostShare:
            return "without its files from read";
    }
    return "";
}

}  // namespace

// These stand in for the system's own: hundreds of runs need not wait for the disk.
extern "C" int fsync(int file) { return isStoppedCommand ? 0 : int(syscall(SYS_fsync, file)); }
extern "C" int fdatasync(int file) {
    return isStoppedCommand ? 0 : int(syscall(SYS_fdatasync, file));
}
extern "C" int sync_file_range(int, off64_t, off64_t, unsigned) { return 0; }  // only a hint

Told toldBy(const std::function<void()>& work) {
    return toldOf([&] {
        work();
        return Told::Done;
    });
}

int atEveryWrite(const QString& folder, const std::function<Told()>& command,
                 const std::function<void(const Stopped&)>& check) {
    const Snapshot before(folder);
    const auto asBefore =
        qScopeGuard([was = std::exchange(File::withoutFlush, true)] { File::withoutFlush = was; });
    int changes = 0;
    for (const Stop by :
         {Stop::Kill, Stop::TornWrite, Stop::FailingWrites, Stop::FailingRead, Stop::LostShare}) {
        // A command may read thousands of times, and most of these lead to the same end.
        const auto step = [&](int at) {
            if (by == Stop::LostShare) return 7 + at / 20;
            return by == Stop::FailingRead ? 1 + at / 40 : 1;
        };
        for (int at = 1;; at += step(at)) {
            SCOPED_TRACE(testing::Message() << nameOf(by) << ' ' << at);
            before.putBack();
            const int end = runStopped(by, at, command);
            if (end == NotReached) break;
            if (by == Stop::Kill) changes = at;
            if (end == NothingToTear) continue;
            if (end < FirstTold)
                ADD_FAILURE() << "the command has thrown, or crashed";
            else
                check({by, at, Told(end - FirstTold)});
            if (testing::Test::HasFailure()) return changes;
        }
    }
    EXPECT_GT(changes, 0) << "the command has written nothing";
    return changes;
}

int expectAllOrNothing(const QString& folder, const std::function<Told()>& command,
                       const std::function<std::string()>& state) {
    const std::string before = state();
    const Snapshot start(folder);
    EXPECT_TRUE(tables::runInProcess([&] { _exit(command() == Told::Done ? 0 : 1); }))
        << "the command fails undisturbed";
    const std::string after = state();
    start.putBack();
    return atEveryWrite(folder, command, [&](const Stopped& stopped) {
        if (stopped.by == Stop::FailingRead) EXPECT_NE(stopped.told, Told::NothingChanged);
        const std::string left = state();
        const bool isAfter =
            stopped.told == Told::Done || (stopped.told != Told::NothingChanged && left != before);
        EXPECT_EQ(left, isAfter ? after : before)
            << (stopped.told == Told::Done             ? "it was said to be done"
                : stopped.told == Told::NothingChanged ? "nothing was said to be changed"
                                                       : "it is neither as before nor as after");
    });
}

namespace {

[[noreturn]] void failAt(const QString& path) {
    throw TableError(tables::Trouble::Failed, path, "the network is gone");
}

}  // namespace

FailingWrites::FailingWrites(int from) : left_(from) {
    File::onChange = [this](const File::Change& change) {
        if (--left_ <= 0) failAt(change.path);
    };
}

FailingWrites::~FailingWrites() { File::onChange = nullptr; }

FailingReads::FailingReads(int from, How how) : left_(from) {
    tables::onRead = [this, how](const QString& path) {
        --left_;
        if (left_ == 0 || (left_ < 0 && how == FromThenOn)) failAt(path);
    };
    if (how == FromThenOn)
        File::onChange = [this](const File::Change& change) {
            if (hasFailed()) failAt(change.path);
        };
}

FailingReads::~FailingReads() {
    tables::onRead = nullptr;
    File::onChange = nullptr;
}
