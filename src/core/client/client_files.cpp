#include "core/client/client_files.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QScopeGuard>
#include <algorithm>
#include <chrono>
#include <thread>
#include <tuple>

#include "core/asking.h"
#include "core/client/follow_profile.h"
#include "core/client/selected_client.h"
#include "core/clock.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "platform/folders.h"
#include "tables/cursor.h"
#include "tables/place.h"
#include "tables/set_lock.h"
#include "tables/unit.h"
#include "tables/units/undo.h"

namespace core {

using tables::File;
using tables::Replacement;
using tables::TableError;
using tables::Trouble;

namespace {

// The company profile tells whether there is a client file. It comes first to its place and leaves it
// last, so that whoever looks for client files finds one that is being exchanged, and finishes that.
const QStringList Extensions = {".B1",  ".B2",  ".B3",  ".B4",  ".B5",  ".B6",  ".B7",  ".B8",
                                ".B9",  ".B11", ".B2X", ".B3X", ".B4X", ".B5X", ".B6X", ".B7X",
                                ".B8X", ".B6A", ".AJE", ".VTB", ".LST", ".BA"};
constexpr char ArchiveMarkExtension[] = ".BA";

constexpr auto Patience = std::chrono::seconds(5);
constexpr auto Pause = std::chrono::milliseconds(5);
constexpr int AttemptsToCopy = 5;

struct Found {
    QString extension;  // as it stands above
    QString path;       // as it stands on the disk
};

// Looks at nothing but the names, also while the client file is being exchanged.
std::vector<Found> membersOf(const QString& stem) {
    const QString name = QFileInfo(stem).fileName();
    const QDir folder(QFileInfo(stem).path());
    std::vector<QString> names(std::size_t(Extensions.size()));
    for (const QString& found :
         folder.entryList(QDir::Files | QDir::Hidden | QDir::System, QDir::NoSort)) {
        if (!found.startsWith(name, Qt::CaseInsensitive)) continue;
        const qsizetype extension = Extensions.indexOf(found.mid(name.size()).toUpper());
        if (extension < 0) continue;
        // Of several that differ in their letters, the one that tables::actualPath() takes.
        const QString exact = name + Extensions[extension];
        QString& known = names[std::size_t(extension)];
        if (known.isEmpty() || found == exact || (known != exact && found < known)) known = found;
    }
    std::vector<Found> members;
    for (std::size_t i = 0; i < names.size(); ++i)
        if (!names[i].isEmpty())
            members.push_back({Extensions[qsizetype(i)], folder.filePath(names[i])});
    return members;
}

QStringList pathsOf(const std::vector<Found>& members) {
    QStringList paths;
    for (const Found& member : members)
        paths += member.path;
    return paths;
}

bool hasProfile(const QString& stem) { return exists(memberPath(stem, Member::COPRO)); }

tables::TableSet setOf(const QString& stem) {
    return tables::setOf(memberPath(stem, Member::COPRO));
}

// For what is done to the names: where they are links, the files that they lead to stay.
tables::TableSet setOfNames(const QString& stem) {
    return {tables::actualPath(memberPath(stem, Member::COA)), sideFileOf(stem)};
}

// Copies and backups of NAME.* do not take it along.
QString besideStem(const QString& stem) {
    const QFileInfo info(stem);
    return info.path() + "/.~" + info.fileName();
}

// All that may come to stand there.
QStringList filesBeside(const QString& stem) {
    const QString beside = besideStem(stem);
    QStringList files;
    for (const QString& extension : Extensions) {
        files += beside + extension;
        files += besideStem(beside) + extension;  // which a new table is written to
    }
    files += sideFileOf(beside);
    return files;
}

// A copy is for whoever may work with the original, but not in a folder to which others may write.
QString rightsOfCopy(const QString& from, const QString& to) {
    const auto writers = [](const QString& path) {
        const QFileInfo folder(QFileInfo(path).path());
        const bool isGroups = folder.permission(QFile::WriteGroup);
        return std::tuple(isGroups, isGroups ? folder.groupId() : 0,
                          folder.permission(QFile::WriteOther));
    };
    return writers(from) == writers(to) ? from : QString();
}

// Automatic archiving tells by it whether a table has changed, and lists show it.
void keepTime(const QString& from, const QString& to) {
    QFile copy(to);
    if (copy.open(QIODevice::ReadWrite | QIODevice::ExistingOnly))
        copy.setFileTime(QFileInfo(from).lastModified(), QFile::FileModificationTime);
}

void copyFile(const File& from, const QString& to) {
    constexpr std::int64_t SmallestBlock = 1 << 12, LargestBlock = 1 << 20;
    std::unique_ptr<File> made = File::create(to, rightsOfCopy(from.path(), to));
    std::string block(std::size_t(std::clamp(from.size(), SmallestBlock, LargestBlock)), '\0');
    for (std::int64_t at = 0;;) {
        const std::size_t length = from.readSome(at, block.data(), block.size());
        if (length == 0) break;
        made->write(at, block.data(), length);
        at += std::int64_t(length);
    }
    made.reset();
    keepTime(from.path(), to);
}

TableError isThere(const QString& path) {
    return TableError(Trouble::Failed, path, "there is such a file already");
}

// An older release has packed closed years there. Nothing reads them any more, but their names tell the accountant
// whose they are.
void renameOlderArchives(const QString& oldName, const QString& newName) {
    constexpr qsizetype Year = 9;  // "_2019.ZIP"
    const QDir folder(settings().gcDataDir + "UNRESETS");
    makeFolder(folder.path());
    for (const QString& name : folder.entryList({"*_[0-9][0-9][0-9][0-9].ZIP"}, QDir::Files))
        if (name.chopped(Year).compare(oldName, Qt::CaseInsensitive) == 0)
            QFile::rename(folder.filePath(name),  // replaces nothing
                          folder.filePath(newName + name.last(Year)));
}

FileState stateOf(const QString& path) {
    const QFileInfo file(path);
    return {path, file.size(), file.lastModified()};
}

std::vector<FileState> statesOf(const QString& stem) {
    std::vector<FileState> states;
    for (const Found& member : membersOf(stem))
        states.push_back(stateOf(member.path));
    return states;
}

HeldClientFile::Part hold(const Found& member) {
    using enum File::Access;
    try {
        return {member.extension, File::open(member.path, ReadWrite, File::Sharing::Exclusive), {}};
    } catch (const TableError& error) {
        if (error.trouble != Trouble::Denied) throw;
    }
    HeldClientFile::Part part{member.extension, File::open(member.path, Read), {}};
    part.lock = part.file->lock(File::FirstLockByte, File::LastLockByte - File::FirstLockByte + 1,
                                File::LockKind::Shared);
    return part;
}

// Whoever has it for himself cannot open it a second time.
tables::Record profileAmong(const std::vector<tables::Table>& held, const QString& stem) {
    for (const tables::Table& table : held)
        if (table.path().endsWith(memberTable(Member::COPRO).extension, Qt::CaseInsensitive))
            if (tables::Cursor company(table); company.first()) return company.record();
    return profileOf(stem);
}

bool tryToLoadProfile(const QString& stem) {
    try {
        const tables::NoQuestions meanwhile;
        const tables::Record profile = profileOf(stem);
        if (profile.layout().recordLength() != memberTable(Member::COPRO).recordLength)
            return false;
        COPRO2MEM(profile);
        return true;
    } catch (const TableError&) {
        return false;  // what is wrong is said when it is selected
    }
}

}  // namespace

const QStringList& memberExtensions() { return Extensions; }

bool loadProfileOf(const QString& stem) {
    if (!isSelected(stem)) return false;
    if (!tryToLoadProfile(stem)) {
        SelectedClient& client = selectedClient();
        client.glFileSelected = false;
        client.gcFileSelected.clear();
    }
    return true;
}

QString ownStem(const QString& stem) {
    const auto placeOf = [&](Member member) {
        return stemOf(tables::withoutLinks(tables::actualPath(memberPath(stem, member))));
    };
    const QString place = placeOf(Member::COA);
    const bool isLink = place.compare(stem, Qt::CaseInsensitive) != 0;
    // Links that are being renamed or erased have a side file of their own.
    if (!isLink || placeOf(Member::COPRO) != place || exists(sideFileOf(stem))) return stem;
    return place;
}

QStringList filesOf(const QString& stem) {
    tables::recover(memberPath(stem, Member::COPRO));
    return pathsOf(membersOf(stem));
}

QStringList unresetArchivesOf(const QString& stem) {
    const QDir folder(folderOf(stem));
    QStringList paths;
    for (const QString& name :
         folder.entryList({"*.ZRX"}, QDir::Files, QDir::Name | QDir::IgnoreCase))
        if (clientOfUnresetArchive(name).compare(QFileInfo(stem).fileName(), Qt::CaseInsensitive) ==
            0)
            paths += folder.filePath(name);
    return paths;
}

QString clientOfUnresetArchive(const QString& file) {
    static const QRegularExpression behindName(R"(_\d\d?-[a-z]{3}-\d{4}__\.ZRX\z)",
                                               QRegularExpression::CaseInsensitiveOption);
    const qsizetype name = file.indexOf(behindName);
    return name < 0 ? QString() : file.first(name);
}

void refuseClientFile(const QString& stem) {
    if (hasProfile(stem)) throw isThere(memberPath(stem, Member::COPRO));
}

bool isSameClientFile(const QString& a, const QString& b) {
    return platform::isSameFile(memberPath(a, Member::COPRO), memberPath(b, Member::COPRO));
}

bool isSelected(const QString& stem) {
    const SelectedClient& client = selectedClient();
    return client.glFileSelected &&
           (stem == client.gcFileSelected || isSameClientFile(stem, client.gcFileSelected));
}

AskedClientFile::AskedClientFile(const QString& stem) : stem_(stem) {
    try {
        const tables::NoQuestions meanwhile;
        tables::recover(memberPath(stem, Member::COPRO));  // which writes, too
    } catch (const TableError&) {  // whoever writes to it next meets the same
    }
    states_ = states();
}

std::vector<FileState> AskedClientFile::states() const {
    if (stem_.isEmpty()) return {};
    std::vector<FileState> states = statesOf(stem_);
    std::erase_if(
        states, [](const FileState& file) { return file.path.endsWith('X', Qt::CaseInsensitive); });
    return states;
}

void AskedClientFile::requireUnchanged() const {
    if (isUnchanged()) return;
    throw TableError(Trouble::Outdated, memberPath(stem_, Member::COPRO),
                     "Another user has changed " + stem_ + " meanwhile.");
}

HeldClientFile::HeldClientFile(const QString& stem) {
    const tables::TableSet set = setOf(stem);
    const auto end = std::chrono::steady_clock::now() + Patience;
    for (;;) {
        tables::recover(memberPath(stem, Member::COPRO));
        for (const Found& member : membersOf(ownStem(stem)))
            files_.push_back(hold(member));
        // Somebody may be in the middle of an entry, or have died there.
        if (!tables::hasSideFile(set)) return;
        files_.clear();
        if (std::chrono::steady_clock::now() >= end)
            throw TableError(Trouble::InUse, set.owner, "somebody else is writing");
        std::this_thread::sleep_for(Pause);
    }
}

NewClientFile::NewClientFile(const QString& target, std::vector<tables::Table> held)
    : target_(stemOf(tables::withoutLinks(tables::actualPath(memberPath(target, Member::COPRO))))),
      stem_(besideStem(target_)) {
    const bool isNew = !hasProfile(target_);
    if (!held.empty()) requireProfile(target_, GoesBy::all(), profileAmong(held, target_));
    exchange_.emplace(std::vector{setOf(target_)}, filesBeside(target_));
    if (isNew) refuseClientFile(target_);  // which somebody made while we waited for our turn
    exchange_->hold(pathsOf(membersOf(target_)), std::move(held));
}

void NewClientFile::copyFrom(const QString& from) {
    const HeldClientFile held(from);
    if (held.files().empty() || held.files().front().extension != Extensions.front())
        throw TableError(Trouble::NotFound, memberPath(from, Member::COPRO), "no client file");
    for (const HeldClientFile::Part& part : held.files()) {
        if (part.extension != ArchiveMarkExtension) copyFile(*part.file, stem_ + part.extension);
    }
}

void NewClientFile::copyFromShared(const QString& named, const QStringList& leftOut) {
    const QString from = ownStem(named);
    std::optional<tables::SetLock> lock;
    if (!tables::SetLock::isHeldHere(setOf(from))) lock.emplace(tables::lockSet(setOf(from)));
    // Older releases write without that lock; what they change meanwhile is copied once more.
    for (int i = 0; i < AttemptsToCopy; ++i) {
        const std::vector<FileState> before = statesOf(from);
        for (const Found& made : membersOf(stem_))
            tables::removeFile(made.path);
        for (const Found& member : membersOf(from)) {
            if (leftOut.contains(member.extension)) continue;
            copyFile(*File::open(member.path, File::Access::Read), stem_ + member.extension);
        }
        if (statesOf(from) == before) return;
    }
    throw TableError(Trouble::InUse, memberPath(from, Member::COA), "others keep writing to it");
}

void NewClientFile::putInPlace(Others others) {
    const std::vector<Found> made = membersOf(stem_), old = membersOf(target_);
    const auto isMade = [&](const QString& extension) {
        return std::ranges::find(made, extension, &Found::extension) != made.end();
    };
    std::vector<Replacement> files;
    // These first: are they there again later, then somebody has put the old files back.
    for (const Found& member : old) {
        const bool isIndexOfReplaced =
            member.extension.endsWith('X') && isMade(member.extension.chopped(1));
        if (!isMade(member.extension) && (others != Others::Stay || isIndexOfReplaced))
            files.push_back({member.path, {}});
    }
    for (const Found& member : made) {
        QString target = target_ + member.extension;
        if (const auto replaced = std::ranges::find(old, member.extension, &Found::extension);
            replaced != old.end())
            target = replaced->path;
        else if (!old.empty())
            tables::takeOverRights(member.path, old.front().path);
        files.push_back({target, member.path});
    }
    if (others == Others::GoWithClosedYears)
        for (const QString& archive : unresetArchivesOf(target_))
            files.push_back({archive, {}});
    exchange_->finish(files);
}

void Make_ZRV_Files(const QString& stem, const std::function<void(const QString& aside)>& fill) {
    const auto done = qScopeGuard([] { asking().clearNotice(); });
    asking().notice(" STEP 1 - CREATING DATA FILES ");
    NewClientFile made(stem);
    for (const MemberTable& table : memberTables())
        Make_B(table.member, made.stem());
    asking().notice(" STEP 2 - CREATING INDEX FILES ");
    {
        const tables::Table journals = openMember(made.stem(), Member::JRLS);
        const struct {
            const char *code, *description;
            int type;
        } rows[] = {{"01", "JOURNAL ENTRIES", 3},
                    {"02", "CASH RECEIPTS", 1},
                    {"03", "CASH DISBURSEMENTS", 2}};
        for (const auto& row : rows) {
            tables::Record journal = journals.newRecord();
            journal.set(journals.field("SETUP"), today());
            journal.set(journals.field("JCODE"), row.code);
            journal.set(journals.field("TYPE"), row.type);
            journal.set(journals.field("DESC"), row.description);
            tables::append(journals, journal);
        }
    }
    if (fill) fill(made.stem());
    made.putInPlace(NewClientFile::Others::GoWithClosedYears);
    loadProfileOf(stem);
}

bool takesClosedYearsAway(const QString& from, const QString& to) {
    const QString name = QFileInfo(from).fileName();
    return name.compare(QFileInfo(to).fileName(), Qt::CaseInsensitive) != 0 &&
           !unresetArchivesOf(to).isEmpty();
}

void copyClientFile(const QString& from, const QString& to, const AskedClientFile& replaced) {
    if (isSameClientFile(from, to))
        throw TableError(Trouble::Failed, memberPath(to, Member::COPRO),
                         "a client file cannot be copied over itself");
    const bool isNew = !hasProfile(to);
    tables::retrying([&] {
        if (isNew) refuseClientFile(to);  // which somebody made while the question stood
        NewClientFile made(to);
        replaced.requireUnchanged();
        made.copyFrom(from);
        if (!isNew) requireWholeClientFile(made.stem(), memberPath(from, Member::COPRO));
        made.putInPlace(takesClosedYearsAway(from, to) ? NewClientFile::Others::GoWithClosedYears
                                                       : NewClientFile::Others::Go);
    });
    loadProfileOf(to);
}

void renameClientFile(const QString& stem, const QString& newName) {
    const QString to = platform::withSeparator(QFileInfo(stem).path()) + newName;
    const QString oldName = QFileInfo(stem).fileName();
    const auto check = [&] {
        if (!hasProfile(stem))
            throw TableError(Trouble::NotFound, memberPath(stem, Member::COPRO), "no client file");
        refuseClientFile(to);
    };
    for (const QString& either : {stem, to})
        tables::recover(memberPath(either, Member::COPRO));
    check();

    tables::retrying([&] {
        tables::Exchange exchange({setOfNames(stem), setOfNames(to)});
        check();  // somebody else may have been first
        const std::vector<Found> members = membersOf(stem), leftOver = membersOf(to);
        const QStringList closedYears = unresetArchivesOf(stem);
        exchange.hold(pathsOf(members) + pathsOf(leftOver) + closedYears);
        std::vector<Replacement> files;
        for (const Found& member : members)
            files.push_back({to + member.extension, member.path});
        for (const Found& member : leftOver)
            if (std::ranges::find(members, member.extension, &Found::extension) == members.end())
                files.push_back({member.path, {}});
        for (const QString& archive : closedYears) {
            const QString year = QFileInfo(archive).fileName().sliced(oldName.size());
            const QString target = tables::actualPath(to + year);
            if (QFileInfo::exists(target)) throw isThere(target);
            files.push_back({target, archive});
        }
        exchange.finish(files);
    });
    renameOlderArchives(oldName, newName);
}

void eraseClientFile(const QString& stem, const AskedClientFile& agreed) {
    tables::retrying([&] {
        tables::Exchange exchange({setOfNames(stem)});
        const QStringList files = pathsOf(membersOf(stem)) + unresetArchivesOf(stem);
        exchange.hold(files);
        agreed.requireUnchanged();
        std::vector<Replacement> removals;
        for (const QString& file : files)
            removals.push_back({file, {}});
        // The profile goes last, and the chart first: every backup that is put back has one.
        if (!files.isEmpty()) std::ranges::rotate(removals, removals.begin() + 1);
        exchange.finish(removals);
    });
}

}  // namespace core
