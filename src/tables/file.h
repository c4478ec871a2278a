// One open file as the tables see it: opened shared or exclusively, read and written at offsets,
// with locks on byte ranges that other programs on the same files know.
#pragma once

#include <QDateTime>
#include <QString>
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

namespace tables {

// The file under `path` whatever the letter case of its last part, or `path` itself if there is
// none. The exact name wins.
QString actualPath(const QString& path);

class File {
   public:
    enum class Access { Read, ReadWrite };
    enum class Sharing { Shared, Exclusive };

    // Opens an existing file. Keeps the shared (or exclusive) mark on byte 0x7FFFFFFF while open.
    // Opening and closing leave the file and its times alone.
    static std::unique_ptr<File> open(const QString& path, Access access = Access::ReadWrite,
                                      Sharing sharing = Sharing::Shared);
    // Makes a new, empty file, opened exclusively. An existing one is refused (Failed). Colleagues may work with
    // it as they may with the file that it belongs to (rightsFrom() in tables/place.h). Without such a file, it
    // is for those who may write to the folder, unless this user keeps what he makes to himself.
    static std::unique_ptr<File> create(const QString& path, const QString& belongsTo = {});

    ~File();
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    const QString& path() const { return path_; }
    bool isExclusive() const { return sharing_ == Sharing::Exclusive; }
    bool isWritable() const { return access_ == Access::ReadWrite; }
    // Device and file number: two paths with the same identity are one file.
    using Identity = std::pair<std::uint64_t, std::uint64_t>;
    Identity identity() const { return identity_; }
    // Of the file now under this path, without opening it; nothing when there is none.
    static std::optional<Identity> identify(const QString& path);

    std::int64_t size() const;
    QDateTime lastWrite() const;  // local time, to the second

    // Reads up to `length` bytes and answers how many there were.
    std::size_t readSome(std::int64_t offset, void* bytes, std::size_t length) const;
    // Reads all of it or throws Damaged.
    void read(std::int64_t offset, void* bytes, std::size_t length) const;
    void write(std::int64_t offset, const void* bytes, std::size_t length);
    void truncate(std::int64_t size);
    // Returns when the file is on the disk, whoever has written it.
    void flush();
    void flushChanges();  // the same if anything was written here since the last time
    void beginFlush();    // the disk may start with it while other work is done

    // A lock on a range of bytes, given back at the end of the scope (or by release()).
    class Lock {
       public:
        Lock() = default;
        Lock(Lock&& other) noexcept { swap(other); }
        Lock& operator=(Lock&& other) noexcept {
            swap(other);
            return *this;
        }
        ~Lock() { release(); }
        void release();
        explicit operator bool() const { return file_ != nullptr; }

       private:
        friend class File;
        void swap(Lock& other) noexcept {
            std::swap(file_, other.file_);
            std::swap(start_, other.start_);
            std::swap(length_, other.length_);
        }
        File* file_ = nullptr;
        std::int64_t start_ = 0;
        std::int64_t length_ = 0;
    };
    enum class LockKind { Shared, Exclusive };
    // The locks of whoever writes to a table, an index or memos lie from here to there, in all programs.
    static constexpr std::int64_t FirstLockByte = 0x40000000, LastLockByte = 0x7FFFFFFE;
    // An empty lock when somebody else holds a byte of the range. The caller sees to it that this
    // file object has no overlapping lock already: the system would grant it again.
    Lock tryLock(std::int64_t start, std::int64_t length, LockKind kind);
    // Tries again for a limited time, then throws InUse.
    Lock lock(std::int64_t start, std::int64_t length, LockKind kind,
              std::chrono::milliseconds patience = std::chrono::seconds(5));

    // For tests alone: what is about to be changed. `onChange` may throw, or end the process.
    struct Change {
        const char* what;  // write, truncate, flush, create, rename, remove, flush folder
        QString path;
        std::int64_t offset = 0;      // of a write; the new size of a truncate
        std::string_view bytes = {};  // of a write
        QString from = {};            // the old name of a rename
    };
    static std::function<void(const Change&)> onChange;
    // For tests alone, where thousands of units are to be quick: flush() does nothing.
    static bool withoutFlush;

   private:
    File() = default;
    void unlock(std::int64_t start, std::int64_t length);

    QString path_;
    Access access_ = Access::ReadWrite;
    Sharing sharing_ = Sharing::Shared;
    Identity identity_;
    std::intptr_t handle_ = -1;
    bool isChanged_ = false;
};

// When is it on the disk: before the program goes on, or when the system gets to it?
enum class Flush { Now, Later };

// Puts `from` in the place of `to`, whole or not at all. Both lie in the same folder.
void renameOver(const QString& from, const QString& to);
void removeFile(const QString& path);     // a missing file is no error
void flushFolderOf(const QString& path);  // makes created, renamed and removed names last

}  // namespace tables
