#include "platform/transfer/zip.h"

#include <zip.h>

#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QtEndian>
#include <algorithm>
#include <cerrno>

#include "platform/folders.h"
#include "platform/late_library.h"
#include "tables/error.h"
#include "tables/file.h"

namespace platform {

using tables::File;
using tables::TableError;
using tables::Trouble;

namespace {

LOADED_LATE(zip_close);
LOADED_LATE(zip_discard);
LOADED_LATE(zip_error_code_zip);
LOADED_LATE(zip_error_fini);
LOADED_LATE(zip_error_init);
LOADED_LATE(zip_error_set);
LOADED_LATE(zip_error_strerror);
LOADED_LATE(zip_error_to_data);
LOADED_LATE(zip_fclose);
LOADED_LATE(zip_file_add);
LOADED_LATE(zip_file_get_error);
LOADED_LATE(zip_file_get_external_attributes);
LOADED_LATE(zip_file_set_dostime);
LOADED_LATE(zip_file_set_external_attributes);
LOADED_LATE(zip_fopen_index);
LOADED_LATE(zip_fread);
LOADED_LATE(zip_get_error);
LOADED_LATE(zip_get_num_entries);
LOADED_LATE(zip_open_from_source);
LOADED_LATE(zip_set_file_compression);
LOADED_LATE(zip_source_buffer_create);
LOADED_LATE(zip_source_free);
LOADED_LATE(zip_source_function_create);
LOADED_LATE(zip_source_seek_compute_offset);
LOADED_LATE(zip_stat_index);
LOADED_LATE(zip_stat_init);

constexpr qint64 BlockSize = 1 << 20, ReadAhead = 1 << 17, WriteTogether = 1 << 18;

// A file's mode, as archives from Unix have it in the upper half of its attributes.
constexpr zip_uint32_t KindOfFile = 0170000, PlainFile = 0100000, RunByOwner = 0100;

struct Stopped {};  // by whoever watches the progress

struct Error : zip_error_t {
    Error() { zip_error_init(this); }
    ~Error() { zip_error_fini(this); }
    Error(const Error&) = delete;
};

// libzip reads and writes through our files: their errors name the file, and a path means the same on
// every system. What is thrown on the way waits in `thrown` until libzip has come back.
class Source {
   public:
    using Thrown = std::shared_ptr<std::exception_ptr>;

    explicit Source(Thrown thrown) : thrown_(std::move(thrown)) {}
    virtual ~Source() = default;

    // libzip deletes the source.
    static zip_source_t* give(std::unique_ptr<Source> source) {
        zip_source_t* given = zip_source_function_create(call, source.get(), nullptr);
        if (!given) throw std::bad_alloc();
        source.release();
        return given;
    }

   protected:
    virtual zip_int64_t run(zip_source_cmd_t command, void* data, zip_uint64_t length) = 0;

    Error error_;

   private:
    static zip_int64_t call(void* source, void* data, zip_uint64_t length,
                            zip_source_cmd_t command) {
        Source& self = *static_cast<Source*>(source);
        if (command == ZIP_SOURCE_ERROR) return zip_error_to_data(&self.error_, data, length);
        if (command == ZIP_SOURCE_FREE) {
            delete &self;
            return 0;
        }
        try {
            return self.run(command, data, length);
        } catch (...) {
            *self.thrown_ = std::current_exception();
            zip_error_set(&self.error_, ZIP_ER_INTERNAL, 0);
            return -1;
        }
    }

    const Thrown thrown_;
};

// A file, or what stands behind its first bytes.
class ReadFile : public Source {
   public:
    ReadFile(Thrown thrown, const QString& path, qint64 start = 0)
        : Source(std::move(thrown)), path_(path), start_(start) {}

    BeforeReading beforeReading;
    std::function<void(qint64)> count;  // told of the bytes that were read

   protected:
    zip_int64_t run(zip_source_cmd_t command, void* data, zip_uint64_t length) override {
        switch (command) {
            case ZIP_SOURCE_OPEN:
                file_ = beforeReading ? beforeReading(path_) : nullptr;
                if (!file_) file_ = (opened_ = File::open(path_, File::Access::Read)).get();
                at_ = 0;
                return 0;
            case ZIP_SOURCE_READ: {
                const qint64 got = read(static_cast<char*>(data), qint64(length));
                at_ += got;
                if (count) count(got);
                return got;
            }
            case ZIP_SOURCE_CLOSE:
                opened_.reset();
                ahead_.clear();
                return 0;
            case ZIP_SOURCE_SEEK: {
                const zip_int64_t place = zip_source_seek_compute_offset(
                    zip_uint64_t(at_), zip_uint64_t(file_->size() - start_), data, length, &error_);
                if (place < 0) return -1;
                at_ = place;
                return 0;
            }
            case ZIP_SOURCE_TELL:
                return at_;
            case ZIP_SOURCE_STAT: {
                const QFileInfo info(path_);
                auto* stat = static_cast<zip_stat_t*>(data);
                zip_stat_init(stat);
                stat->size = zip_uint64_t(std::max<qint64>(info.size() - start_, 0));
                stat->mtime = time_t(info.lastModified().toSecsSinceEpoch());
                stat->valid = ZIP_STAT_SIZE | ZIP_STAT_MTIME;
                return sizeof *stat;
            }
            case ZIP_SOURCE_SUPPORTS:
                return ZIP_SOURCE_SUPPORTS_SEEKABLE;
            default:
                zip_error_set(&error_, ZIP_ER_OPNOTSUPP, 0);
                return -1;
        }
    }

   private:
    // libzip asks for a few thousand bytes at a time, which a network share makes it wait for.
    qint64 read(char* data, qint64 length) {
        if (at_ < aheadAt_ || at_ >= aheadAt_ + ahead_.size()) {
            ahead_.resize(ReadAhead);
            aheadAt_ = at_;
            ahead_.resize(qsizetype(file_->readSome(start_ + at_, ahead_.data(), ReadAhead)));
        }
        const QByteArrayView known = QByteArrayView(ahead_).sliced(at_ - aheadAt_);
        return std::copy_n(known.data(), std::min(length, known.size()), data) - data;
    }

    const QString path_;
    const qint64 start_;
    std::unique_ptr<File> opened_;
    const File* file_ = nullptr;
    qint64 at_ = 0;
    QByteArray ahead_;
    qint64 aheadAt_ = 0;
};

class NewFile : public Source {
   public:
    NewFile(Thrown thrown, const QString& path, const QString& belongsTo)
        : Source(std::move(thrown)), path_(path), belongsTo_(belongsTo) {}

    zip_int64_t run(zip_source_cmd_t command, void* data, zip_uint64_t length) override {
        switch (command) {
            case ZIP_SOURCE_STAT:  // there is none yet
                zip_error_set(&error_, ZIP_ER_READ, ENOENT);
                return -1;
            case ZIP_SOURCE_BEGIN_WRITE:
                file_ = File::create(path_, belongsTo_);
                return 0;
            case ZIP_SOURCE_WRITE:
                if (at_ != heldAt_ + held_.size() || held_.size() >= WriteTogether) writeHeld();
                held_.append(static_cast<const char*>(data), qsizetype(length));
                at_ += qint64(length);
                end_ = std::max(end_, at_);
                return zip_int64_t(length);
            case ZIP_SOURCE_SEEK_WRITE: {
                const zip_int64_t place = zip_source_seek_compute_offset(
                    zip_uint64_t(at_), zip_uint64_t(end_), data, length, &error_);
                if (place < 0) return -1;
                at_ = place;
                return 0;
            }
            case ZIP_SOURCE_TELL_WRITE:
                return at_;
            case ZIP_SOURCE_COMMIT_WRITE:
                writeHeld();
                file_->flush();
                file_.reset();
                return 0;
            case ZIP_SOURCE_ROLLBACK_WRITE:
                file_.reset();
                return 0;
            case ZIP_SOURCE_SUPPORTS:
                return ZIP_SOURCE_SUPPORTS_WRITABLE;
            default:
                zip_error_set(&error_, ZIP_ER_OPNOTSUPP, 0);
                return -1;
        }
    }

   private:
    void writeHeld() {  // what comes next stands elsewhere
        if (!held_.isEmpty()) file_->write(heldAt_, held_.data(), std::size_t(held_.size()));
        held_.clear();
        heldAt_ = at_;
    }

    const QString path_, belongsTo_;
    std::unique_ptr<File> file_;
    qint64 at_ = 0;
    qint64 end_ = 0;
    QByteArray held_;  // small pieces that are written together
    qint64 heldAt_ = 0;
};

[[noreturn]] void raise(const Source::Thrown& thrown, const QString& path, zip_error_t* error) {
    if (const std::exception_ptr first = std::exchange(*thrown, {})) std::rethrow_exception(first);
    switch (zip_error_code_zip(error)) {
        case ZIP_ER_NOPASSWD:
        case ZIP_ER_ENCRNOTSUPP:
            throw TableError(Trouble::UnknownKind, path, "it is encrypted");
        case ZIP_ER_COMPNOTSUPP:
        case ZIP_ER_MULTIDISK:
            throw TableError(Trouble::UnknownKind, path, zip_error_strerror(error));
        default:
            throw TableError(Trouble::Damaged, path, zip_error_strerror(error));
    }
}

// Takes `source` over.
std::unique_ptr<zip_t, void (*)(zip_t*)> openZip(zip_source_t* source, int flags,
                                                 const Source::Thrown& thrown,
                                                 const QString& path) {
    Error error;
    zip_t* zip = zip_open_from_source(source, flags, &error);
    if (zip) return {zip, zip_discard};
    zip_source_free(source);
    raise(thrown, path, &error);
}

// Counts bytes, and throws Stopped when nobody wants to go on.
std::function<void(qint64)> counting(const Progress& progress, double total) {
    if (!progress) return [](qint64) {};
    return [&progress, total, done = 0.0](qint64 bytes) mutable {
        done += double(bytes);
        if (!progress(total > 0 ? std::min(done / total, 1.0) : 1.0)) throw Stopped();
    };
}

// Files that vanish unless they are kept.
struct MadeFiles : QStringList {
    ~MadeFiles() {
        for (const QString& file : *this)
            QFile::remove(file);
    }
};

constexpr qint64 FarthestEnd = 128 << 10;  // a signature may follow the archive

// Where the archive begins: behind the program in front of it, unless its offsets count that too. `end` is
// the file from `start` on.
qint64 startOfArchive(const QString& path, QByteArrayView end, qint64 start) {
    constexpr qint64 EndLength = 22;
    if (end.isEmpty()) throw TableError(Trouble::Damaged, path, "the file is empty");
    for (qsizetype at = end.size() - EndLength; at >= 0; --at) {
        if (!end.sliced(at).startsWith("PK\5\6")) continue;
        const qint64 folderSize = qFromLittleEndian<quint32>(end.data() + at + 12);
        const qint64 folderStart = qFromLittleEndian<quint32>(end.data() + at + 16);
        const qint64 front = start + at - folderSize - folderStart;
        if (front >= 0) return front;
    }
    return 0;
}

qint64 startOfArchive(const QString& path) {
    const auto file = File::open(path, File::Access::Read);
    const qint64 size = file->size(), start = std::max<qint64>(size - FarthestEnd, 0);
    QByteArray end(size - start, '\0');
    file->read(start, end.data(), std::size_t(end.size()));
    return startOfArchive(path, end, start);
}

// Without a folder: under their bare names.
bool pack(const QString& archive, const QStringList& files, const QString& folder,
          const Progress& progress, const BeforeReading& beforeReading, const QString& belongsTo,
          Older older) {
    if (files.isEmpty()) throw TableError(Trouble::NotFound, archive, "there is nothing to pack");
    double total = 0;
    for (const QString& file : files)
        total += double(QFileInfo(file).size());
    std::function<void(qint64)> count = counting(progress, total);

    const QString made = temporaryPath(QFileInfo(archive).path());
    MadeFiles unfinished{{made}};
    const auto thrown = std::make_shared<std::exception_ptr>();
    zip_source_t* target = Source::give(
        std::make_unique<NewFile>(thrown, made, belongsTo.isEmpty() ? archive : belongsTo));
    auto zip = openZip(target, ZIP_CREATE | ZIP_TRUNCATE, thrown, archive);
    for (const QString& file : files) {
        auto source = std::make_unique<ReadFile>(thrown, file);
        source->beforeReading = beforeReading;
        source->count = std::ref(count);
        zip_source_t* given = Source::give(std::move(source));
        const QByteArray name =
            (folder.isEmpty() ? QFileInfo(file).fileName() : file.mid(folder.size())).toUtf8();
        const zip_int64_t place = zip_file_add(zip.get(), name, given, ZIP_FL_ENC_UTF_8);
        if (place < 0) {
            zip_source_free(given);
            raise(thrown, file, zip_get_error(zip.get()));
        }
        zip_set_file_compression(zip.get(), zip_uint64_t(place), ZIP_CM_DEFLATE, 5);
        if (folder.isEmpty()) continue;
        const zip_uint32_t mode = PlainFile | (QFileInfo(file).isExecutable() ? 0755 : 0644);
        zip_file_set_external_attributes(zip.get(), zip_uint64_t(place), 0, ZIP_OPSYS_UNIX,
                                         mode << 16);
        // An archive's times say nothing of their zone.
        const QDateTime utc = QFileInfo(file).lastModified().toUTC();
        const QDate date = utc.date();
        const QTime time = utc.time();
        zip_file_set_dostime(
            zip.get(), zip_uint64_t(place),
            zip_uint16_t(time.hour() << 11 | time.minute() << 5 | time.second() / 2),
            zip_uint16_t((date.year() - 1980) << 9 | date.month() << 5 | date.day()), 0);
    }
    try {
        // Only now the files are read.
        if (zip_close(zip.get()) != 0) raise(thrown, archive, zip_get_error(zip.get()));
    } catch (const Stopped&) {
        return false;
    } catch (const TableError& failure) {
        if (failure.file != made) throw;
        throw TableError(failure.trouble, archive, failure.detail);  // the name that people know
    }
    (void)zip.release();
    if (older == Older::Refused) {
        if (QFileInfo::exists(tables::actualPath(archive)))
            throw TableError(Trouble::Failed, archive, "somebody else has just made it");
        File::create(archive);  // refuses one that has come since
        unfinished += archive;
    }
    tables::renameOver(made, tables::actualPath(archive));
    unfinished.clear();
    tables::flushFolderOf(archive);
    return true;
}

}  // namespace

QString pathBelowFolder(QString name) {
    static const QRegularExpression fileName(
        R"(\A[^\x00-\x1F\x7F\\/:*?"<>|]*[^\x00-\x1F\x7F\\/:*?"<>|. ]\z)");
    name.replace('\\', '/');
    for (const QString& part : name.split('/'))
        if (!part.contains(fileName) || isDeviceName(part)) return {};
    return name;
}

bool writeZip(const QString& archive, const QStringList& files, const Progress& progress,
              const BeforeReading& beforeReading, const QString& belongsTo, Older older) {
    return pack(archive, files, {}, progress, beforeReading, belongsTo, older);
}

void writeZipOfFolder(const QString& archive, const QString& folder, const QStringList& paths) {
    QStringList files;
    for (const QString& path : paths)
        files += withSeparator(folder) + path;
    pack(archive, files, withSeparator(folder), {}, {}, {}, Older::Replaced);
}

ZipArchive::ZipArchive(const QString& path)
    : path_(tables::actualPath(path)), thrown_(std::make_shared<std::exception_ptr>()) {
    open(Source::give(std::make_unique<ReadFile>(thrown_, path_, startOfArchive(path_))));
}

ZipArchive::ZipArchive(const QString& path, const QByteArray& bytes)
    : path_(path), bytes_(bytes), thrown_(std::make_shared<std::exception_ptr>()) {
    const QByteArrayView all(bytes_);
    const qint64 end = std::max<qint64>(all.size() - FarthestEnd, 0);
    const QByteArrayView archive = all.sliced(startOfArchive(path, all.sliced(end), end));
    zip_source_t* source =
        zip_source_buffer_create(archive.data(), zip_uint64_t(archive.size()), 0, nullptr);
    if (!source) throw std::bad_alloc();
    open(source);
}

void ZipArchive::open(zip_source* source) {
    archive_ = openZip(source, ZIP_RDONLY, thrown_, path_);
    zip_t* const opened = archive_.get();

    const auto count = zip_uint64_t(zip_get_num_entries(opened, 0));
    for (zip_uint64_t place = 0; place < count; ++place) {
        zip_stat_t stat;
        if (zip_stat_index(opened, place, 0, &stat) != 0) fail(zip_get_error(opened));
        const QString name = QString::fromUtf8(stat.name);
        if (name.endsWith('/')) continue;
        if (stat.size > zip_uint64_t(std::numeric_limits<qint64>::max()))
            throw TableError(Trouble::Damaged, path_, name + " has an impossible size");
        zip_uint8_t system = 0;
        zip_uint32_t attributes = 0;
        zip_file_get_external_attributes(opened, place, 0, &system, &attributes);
        const zip_uint32_t mode = system == ZIP_OPSYS_UNIX ? attributes >> 16 : 0;
        members_.push_back({.place = place,
                            .name = name,
                            .path = pathBelowFolder(name),
                            .size = qint64(stat.size),
                            .time = QDateTime::fromSecsSinceEpoch(stat.mtime),
                            .isRunnable = (mode & RunByOwner) != 0,
                            .isLink = (mode & KindOfFile & ~PlainFile) != 0});
    }
}

void ZipArchive::fail(struct zip_error* error) const { raise(thrown_, path_, error); }

bool ZipArchive::extract(const std::vector<Extraction>& wanted, const Progress& progress) const {
    double total = 0;
    for (const Extraction& one : wanted)
        total += double(one.member.size);
    const std::function<void(qint64)> count = counting(progress, total);

    MadeFiles made;
    try {
        for (const Extraction& one : wanted) {
            const std::unique_ptr<File> file = File::create(one.file);
            made += one.file;
            unpack(one.member, *file, count);
            file->beginFlush();  // whoever wants it on the disk need not wait for all at the end
        }
    } catch (const Stopped&) {
        return false;
    }
    for (const Extraction& one : wanted) {
        QFile file(one.file);
        if (file.open(QIODevice::ReadWrite | QIODevice::ExistingOnly))
            file.setFileTime(one.member.time, QFile::FileModificationTime);
    }
    made.clear();
    return true;
}

void ZipArchive::unpack(const Member& member, File& to,
                        const std::function<void(qint64)>& count) const {
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> from(
        zip_fopen_index(archive_.get(), member.place, 0), zip_fclose);
    if (!from) fail(zip_get_error(archive_.get()));
    QByteArray block(BlockSize, '\0');
    qint64 at = 0;
    while (at <= member.size) {
        const zip_int64_t got = zip_fread(from.get(), block.data(), zip_uint64_t(block.size()));
        if (got < 0) fail(zip_file_get_error(from.get()));
        if (got == 0) break;
        to.write(at, block.data(), std::size_t(got));
        at += got;
        count(got);
    }
    if (at != member.size)
        throw TableError(Trouble::Damaged, path_, member.name + " has another size than it says");
}

}  // namespace platform
