// Client files as wholes: made, copied, renamed, erased, replaced.
//
// All of these first make sure that nobody else uses a file that will change and that the target can
// be written; then they write beside it, and exchange everything at the end. Whatever stops them, the
// old files or the new ones are there, never some of each. Refusals are thrown as TableError, whose
// `file` names the one that is in use or cannot be written; nothing has happened then. Before that the
// person is asked whether to try a busy file again, as everywhere.
//
// Only members of the client file are ever replaced, renamed or erased: the accountant's own files of
// the same name stay. When the selected client's files were replaced, his profile is loaded again.
#pragma once

#include <QDateTime>
#include <QString>
#include <QStringList>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "core/client/client_tables.h"
#include "tables/exchange.h"
#include "tables/file.h"

namespace core {

// The extensions that members of a client file have: ".B1", ".B2X", ".VTB".
const QStringList& memberExtensions();
// Where a client file stands whose names are links. There it has all its members, also those that have come
// since the links were made. Otherwise `stem` itself.
QString ownStem(const QString& stem);
// Those that exist, as they are written on the disk: tables, their indexes, archived entries,
// remembered choices, the mark of an archive copy.
QStringList filesOf(const QString& stem);
// What it was before each of its years was closed: beside it, ABC_31-Dec-2024__.ZRX. In the order of their
// names, letter case aside.
QStringList unresetArchivesOf(const QString& stem);
QString clientOfUnresetArchive(const QString& file);  // by its name; empty where it is none
void refuseClientFile(const QString& stem);           // throws when there is one
// Only a whole client file takes the place of another: .B1 ... .B8 are there, each is the table that its
// name says, of this release or an older one, and the profile has its record. Throws TableError for the
// file `source`, from which it has come.
void requireWholeClientFile(const QString& stem, const QString& source);
// The same client file, however it is written?
bool isSameClientFile(const QString& a, const QString& b);
// The selected client's, by whatever path? A table of his that is reached by a link tells its own one.
bool isSelected(const QString& stem);

struct FileState {
    QString path;
    qint64 size;
    QDateTime written;
    bool operator==(const FileState&) const = default;
};

// A client file as a person has agreed to lose it. Before he has answered, a colleague may write to it or give its name
// to another client. Whoever then replaces or erases it hands this over, and is refused (Outdated) with nothing done.
// Indexes do not count.
class AskedClientFile {
   public:
    AskedClientFile() = default;  // nobody was asked: whatever is there will do
    explicit AskedClientFile(const QString& stem);

    bool isUnchanged() const { return states() == states_; }
    void requireUnchanged() const;

   private:
    std::vector<FileState> states() const;

    QString stem_;
    std::vector<FileState> states_;
};

// With the three journals; the profile's record is the caller's business. In the place of a client
// file of that name, once `fill` has written what else it needs, under the stem that it has until then.
void Make_ZRV_Files(const QString& stem,
                    const std::function<void(const QString& aside)>& fill = {});

// Also takes away what the replaced client file had and this one lacks. The copy of an archive copy is a client
// file of its own. The client file itself is refused as a target.
void copyClientFile(const QString& from, const QString& to, const AskedClientFile& replaced = {});
// Under another name it is another client's: what an un-reset would put back over it goes with the replaced one.
bool takesClosedYearsAway(const QString& from, const QString& to);
// Within its folder, with its closed years. Refuses a name that another client file or archive has.
void renameClientFile(const QString& stem, const QString& newName);
// With what an un-reset would put back, also into a new client of that name.
void eraseClientFile(const QString& stem, const AskedClientFile& agreed = {});

// Is this the selected client? Then his profile is loaded again. When it is of an older release or cannot
// be read, nobody is selected any more: no screen is to work on files that selecting has not checked.
bool loadProfileOf(const QString& stem);

// A client file to which nobody else gets while this lives: what is read from it is of one state. For
// that its files are open exclusively. The lock of a unit of work alone would not do: older releases
// write an entry table by table and know nothing of it. Where we may only read, others may have the
// files open, but cannot write.
class HeldClientFile {
   public:
    explicit HeldClientFile(const QString& stem);

    // Where they cannot be opened a second time, they can be read here.
    struct Part {
        QString extension;  // as members have it: ".B1"
        std::unique_ptr<tables::File> file;
        tables::File::Lock lock;
    };
    const std::vector<Part>& files() const { return files_; }

   private:
    std::vector<Part> files_;
};

// A client file that is written beside the place where it will stand, and is put there at once. Until
// then nobody else gets to the one that it replaces; what is not put in its place vanishes.
//
//     NewClientFile made(stem);
//     Make_B(Member::COPRO, made.stem());
//     made.putInPlace();
//
// Tables of the old client file that this process has open already, exclusively, are handed over: what is
// made of them goes by the client's profile (follow_profile.h). Where
// there was no client file, one that somebody else makes meanwhile is refused (Failed), not replaced.
class NewClientFile {
   public:
    explicit NewClientFile(const QString& target, std::vector<tables::Table> held = {});

    const QString& stem() const { return stem_; }  // a stem as any other, for the time being
    // A file of the old client file, for reading. Null for any other.
    const tables::File* replaced(const QString& path) const { return exchange_->held(path); }
    void copyFrom(const QString& from);  // without the mark of an archive copy
    // The same while others have it open: no entry is copied in part. InUse when they keep writing.
    // Members with the extensions `leftOut` are not copied. May be called within atOneMoment().
    void copyFromShared(const QString& from, const QStringList& leftOut = {});

    // What becomes of members that the old client file had and the new one lacks. Indexes of replaced
    // tables go in any case. With his closed years an old client could be put back over a new one.
    enum class Others { Go, Stay, GoWithClosedYears };
    void putInPlace(Others others = Others::Go);

   private:
    const tables::NoQuestions meanwhile_;  // others wait
    const QString target_;
    const QString stem_;
    std::optional<tables::Exchange> exchange_;
};

}  // namespace core
