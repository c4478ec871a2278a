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

namespace platform {

// Told how far the work is, from 0 to 1; answers whether to go on.
using Progress = std::function<bool(double done)>;

// Packs files under their bare names, in the place of an older archive. That one stays as it was when
// `progress` stops the work (false) or anything fails (TableError, which names the file).
// `beforeReading` is called before each file is opened; it answers the file where the caller has it open
// for himself alone, else null.
using BeforeReading = std::function<const tables::File*(const QString& file)>;
bool writeZip(const QString& archive, const QStringList& files, const Progress& progress = {},
              const BeforeReading& beforeReading = {});

// An archive to read from, also one behind a program that unpacks itself.
class ZipArchive {
   public:
    explicit ZipArchive(const QString& path);  // throws Damaged when it is none

    struct Member {
        quint64 place;   // in the archive
        QString name;    // as it stands there
        QString path;    // the same below a folder; empty when it is none that may be written
        qint64 size;     // unpacked
        QDateTime time;  // in steps of two seconds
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
    [[noreturn]] void fail(zip_error* error) const;
    void unpack(const Member& member, tables::File& to,
                const std::function<void(qint64)>& count) const;

    const QString path_;
    std::shared_ptr<std::exception_ptr> thrown_;
    std::shared_ptr<zip> archive_;
    std::vector<Member> members_;
};

}  // namespace platform
