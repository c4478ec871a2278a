#include "core/client/client_archives.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <algorithm>
#include <optional>

#include "core/client/put_back.h"
#include "core/files.h"
#include "platform/folders.h"
#include "tables/place.h"
#include "tables/unit.h"
#include "tables/units/undo.h"

namespace core {

using platform::ZipArchive;
using tables::TableError;
using tables::Trouble;

namespace {

constexpr char ProfileExtension[] = ".B1";

QStringList visibleFilesIn(const QDir& folder) {
    QStringList files;
    // abc.b2 beside ABC.B7: a client's files are packed one after the other, under one lock.
    for (const QString& name : folder.entryList(QDir::Files, QDir::Name | QDir::IgnoreCase))
        if (!isHidden(name) && !platform::isTemporaryName(name)) files += folder.filePath(name);
    return files;
}

// Files that come where there are none of their names, and vanish unless they do.
class NewFiles {
   public:
    ~NewFiles() {
        for (const Coming& file : files_)
            QFile::remove(file.made);
    }
    // Answers where to make it; empty when there is such a file.
    QString pathFor(const QString& target) {
        if (exists(target)) return {};
        files_.push_back({platform::temporaryPath(QFileInfo(target).path()), target});
        return files_.back().made;
    }
    void putInPlace(const QString& belongTo = {}) {
        for (const Coming& file : files_) {
            if (!belongTo.isEmpty())
                tables::takeOverRights(file.made, tables::actualPath(belongTo));
            QFile::rename(file.made, file.target);  // replaces nothing
        }
    }

   private:
    struct Coming {
        QString made, target;
    };
    std::vector<Coming> files_;
};

}  // namespace

bool isNamed(const QString& path, const QString& client) {
    return path.startsWith(client + '.', Qt::CaseInsensitive) &&
           path.indexOf('/', client.size()) < 0;
}

bool isHidden(const QString& path) { return path.startsWith('.') || path.contains("/."); }

QStringList filesNamed(const QString& named) {
    // Links of another name stay: the archive is to be found again, and put back, under theirs.
    const QString own = ownStem(named);
    const bool isOfThatName =
        QFileInfo(own).fileName().compare(QFileInfo(named).fileName(), Qt::CaseInsensitive) == 0;
    const QString stem = isOfThatName ? own : named;
    tables::recover(stem + ProfileExtension);
    QStringList files = visibleFilesIn(QFileInfo(stem).path());
    files.removeIf([name = QFileInfo(stem).fileName()](const QString& file) {
        return !isNamed(QFileInfo(file).fileName(), name);
    });
    return files;
}

QStringList filesIn(const QString& folder) {
    const QDir dir(folder);
    // What was broken off there is undone or finished first.
    for (const QString& profile : dir.entryList({QString("*") + ProfileExtension}, QDir::Files))
        if (!isHidden(profile)) tables::recover(dir.filePath(profile));
    return visibleFilesIn(dir);
}

bool packFiles(const QString& archive, const QStringList& files, const platform::Progress& progress,
               platform::Older older) {
    QStringList packed = files;
    packed.removeIf([&](const QString& file) {
        return isHidden(QFileInfo(file).fileName()) || platform::isSameFile(file, archive);
    });
    const auto isMember = [](const QString& file) {
        return memberExtensions().contains('.' + QFileInfo(file).suffix().toUpper());
    };
    std::ranges::stable_partition(packed, isMember);

    // While a client file is read, nobody begins to write an entry.
    std::optional<tables::SetLock> lock;
    QString locked;
    const auto lockSetOf = [&](const QString& file) {
        const std::optional<tables::TableSet> set = tables::tableRules().setOf(file);
        // Nobody waits for the accountant's own files, which may be large.
        if (!isMember(file)) lock.reset();
        if (!set || set->sideFile == locked) return;
        lock.reset();
        locked = set->sideFile;
        if (QFileInfo::exists(set->owner)) lock.emplace(tables::lockSet(*set));
    };
    const auto read = [&](const QString& file) {
        lockSetOf(file);
        return nullptr;
    };
    // A backup of one client is for whoever may work with him.
    const QString first = packed.value(0);
    const bool isOneClients = std::ranges::all_of(
        packed, [&](const QString& file) { return isNamed(file, stemOf(first)); });
    return platform::writeZip(archive, packed, progress, read, isOneClients ? first : QString(),
                              older);
}

QStringList clientFilesIn(const ZipArchive& archive) {
    QStringList names;
    for (const ZipArchive::Member& member : archive.members())
        if (member.path.endsWith(ProfileExtension, Qt::CaseInsensitive) && !isHidden(member.path))
            names += member.path.chopped(int(sizeof ProfileExtension) - 1);
    return names;
}

QString clientOfYear(const ZipArchive& archive) {
    const QStringList clients = clientFilesIn(archive);
    const auto isHim = [&](const QString& client) {
        return std::ranges::all_of(clients, [&](const QString& other) {
            // ABC.OLD.B1 is one of ABC's other files.
            return other.compare(client, Qt::CaseInsensitive) == 0 || isNamed(other, client);
        });
    };
    const auto found = std::ranges::find_if(clients, isHim);
    if (found != clients.end()) return *found;
    throw TableError(Trouble::NotFound, archive.path(),
                     clients.isEmpty()
                         ? "there is no client file in it"
                         : "there are several client files in it: " + clients.join(", "));
}

bool putBackClientFile(const ZipArchive& archive, const QString& name, const QString& stem,
                       NewClientFile::Others others, const platform::Progress& progress,
                       const AskedClientFile& replaced) {
    if (!clientFilesIn(archive).contains(name, Qt::CaseInsensitive))
        throw TableError(Trouble::NotFound, archive.path(), "there is no client file " + name);
    NewFiles accountantsOwn;
    const auto unpack = [&](NewClientFile& made) {
        std::vector<ZipArchive::Extraction> wanted;
        for (const ZipArchive::Member& member : archive.members()) {
            if (!isNamed(member.path, name)) continue;
            const QString extension = member.path.sliced(name.size());
            const QString path = memberExtensions().contains(extension.toUpper())
                                     ? made.stem() + extension.toUpper()
                                     : accountantsOwn.pathFor(stem + extension);
            // Of two names that differ in their letters alone, the first.
            const bool isTaken =
                std::ranges::find(wanted, path, &ZipArchive::Extraction::file) != wanted.end();
            if (!path.isEmpty() && !isTaken) wanted.push_back({member, path});
        }
        return archive.extract(wanted, progress);
    };
    if (!putBack(stem, archive.path(), others, replaced, unpack)) return false;
    accountantsOwn.putInPlace(memberPath(stem, Member::COPRO));
    loadProfileOf(stem);
    return true;
}

bool putBackOtherFiles(const ZipArchive& archive, const QString& folder,
                       const platform::Progress& progress, const WantedMember& isWanted) {
    const QStringList clients = clientFilesIn(archive);
    const QDir dir(folder);
    NewFiles files;
    std::vector<ZipArchive::Extraction> wanted;
    for (const ZipArchive::Member& member : archive.members()) {
        if (member.path.isEmpty() || (isWanted && !isWanted(member))) continue;
        const auto isMembers = [&](const QString& client) { return isNamed(member.path, client); };
        if (isHidden(member.path) || std::ranges::any_of(clients, isMembers)) continue;
        const QString target = dir.filePath(member.path);
        makeFolder(QFileInfo(target).path());
        const QString path = files.pathFor(target);
        if (!path.isEmpty()) wanted.push_back({member, path});
    }
    if (!archive.extract(wanted, progress)) return false;
    files.putInPlace();
    return true;
}

}  // namespace core
