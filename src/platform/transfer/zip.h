// ZIP archives: written whole or not at all, and read without trusting what they say.
#pragma once

#include <QDateTime>
#include <QString>
#include <QStringList>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "tables/file.h"

struct zip;
struct zip_error;
struct zip_source;

namespace platform {

// Told how far the work is, from 0 to 1; answers whether to go on.
using Progress = std::function<bool(double done)>;

// Packs files under their bare names, in the place of an older archive. That one stays as it was when
// `progress` stops the work (false) or anything fails (TableError, which names the file).
// `beforeReading` is called before each file is opened; it answers the file where the caller has it open
// for himself alone, else null. The archive is for whoever may work with the file
// that it `belongsTo`, if there is one.
using BeforeReading = std::function<const tables::File*(const QString& file)>;
// Refused (Failed): an archive of that name that somebody else has made meanwhile.
enum class Older { Replaced, Refused };
bool writeZip(const QString& archive, const QStringList& files, const Progress& progress = {},
              const BeforeReading& beforeReading = {}, const QString& belongsTo = {},
              Older older = Older::Replaced);

// The same for files below a folder, by their paths from there; they keep the right to be run.
void writeZipOfFolder(const QString& archive, const QString& folder, const QStringList& paths);

// A name from outside as a path below a folder, with '/' between its parts. Empty when it leads elsewhere,
// or is one that not every system can give to a file.
QString pathBelowFolder(QString name);

// An archive to read from, also one behind a program that unpacks itself.
class ZipArchive {
   public:
    explicit ZipArchive(const QString& path);  // throws Damaged when it is none
    // One that was read from that path, and cannot change any more.
    ZipArchive(const QString& path, const QByteArray& bytes);

    struct Member {
        quint64 place;   // in the archive
        QString name;    // as it stands there
        QString path;    // the same below a folder; empty when it is none that may be written
        qint64 size;     // unpacked
        QDateTime time;  // in steps of two seconds
        bool isRunnable = false;
        bool isLink = false;  // or anything else than a plain file; it is extracted as one
    };
    const std::vector<Member>& members() const { return members_; }  // folders left out
    const QString& path() const { return path_; }

    // Makes new files, all or none. False: `progress` has stopped it. Throws TableError, also for a
    // member that is damaged, encrypted, or not as large as it says.
    struct Extraction {
        Member member;
        QString file;
    };
    bool extract(const std::vector<Extraction>& wanted, const Progress& progress = {}) const;

   private:
    void open(zip_source* source);
    [[noreturn]] void fail(zip_error* error) const;
    void unpack(const Member& member, tables::File& to,
                const std::function<void(qint64)>& count) const;

    const QString path_;
    const QByteArray bytes_;
    std::shared_ptr<std::exception_ptr> thrown_;
    std::shared_ptr<zip> archive_;
    std::vector<Member> members_;
};

}  // namespace platform
