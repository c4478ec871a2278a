#include "updater/package/installation.h"

#include <QDir>
#include <QSet>
#include <filesystem>

#include "core/transfer/update_lock.h"
#include "platform/copy_file.h"
#include "platform/folders.h"
#include "tables/error.h"
#include "updater/package/package.h"

namespace updater {

using platform::ZipArchive;
using tables::File;
using tables::TableError;
using tables::Trouble;

namespace {

class FileExchange {
   public:
    explicit FileExchange(const QString& programFolder) : folder_(programFolder) {}
    // Without a note, nothing in the sub-folder is of use.
    ~FileExchange() { clear(); }

    bool unpack(const std::vector<ZipArchive::Member>& members, const ZipArchive& archive,
                const platform::Progress& progress) {
        clear();
        makeFolderFor(folder_ + core::NoteToFinish);
        std::vector<ZipArchive::Extraction> wanted;
        for (const ZipArchive::Member& member : members) {
            const QString path = asOnDisk(member.path);
            files_.push_back({int(files_.size()), path, QFile::exists(folder_ + path)});
            wanted.push_back({member, waiting(files_.back())});
        }
        if (!archive.extract(wanted, progress)) return false;
        for (const auto& [member, file] : wanted) {
            if (member.isRunnable) letRun(file);
            File::open(file)->flush();
        }
        return true;
    }

    // The time of the program's file is its version. With a wrong one it would be updated again and again, or
    // never.
    void setTimeOfLast(const QDateTime& time) const {
        QFile program(waiting(files_.back()));
        if (program.open(QFile::ReadWrite | QFile::ExistingOnly))
            program.setFileTime(time, QFile::FileModificationTime);
        program.close();
        const qint64 later = time.secsTo(QFileInfo(program).lastModified());
        if (later < 0 || later > 2)
            throw TableError(Trouble::Failed, target(files_.back()), "its time could not be set");
    }

    void keepOldFiles() const {
        for (const Listed& file : files_) {
            if (!file.hasOld) continue;
            std::error_code noLinksHere;
            std::filesystem::create_hard_link(target(file).toStdU16String(),
                                              kept(file).toStdU16String(), noLinksHere);
            if (!noLinksHere) continue;
            if (!platform::copyFile(target(file), kept(file)))
                throw TableError(Trouble::Failed, target(file), "it could not be copied");
        }
    }

    // A line for each file: '=' where it replaces one and '+' where it is new, and its path.
    void writeNote() const {
        QByteArray lines;
        for (const Listed& file : files_)
            lines += (file.hasOld ? '=' : '+') + file.path.toUtf8() + '\n';
        const QString note = folder_ + core::NoteToFinish, unfinished = note + ".part";
        auto file = File::create(unfinished);
        file->write(0, lines.constData(), std::size_t(lines.size()));
        file->flush();
        file.reset();
        tables::flushFolderOf(note);
        tables::renameOver(unfinished, note);
    }

    void readNote() {
        const auto note = File::open(folder_ + (isToUndo() ? core::NoteToUndo : core::NoteToFinish),
                                     File::Access::Read);
        QByteArray lines(note->size(), '\0');
        note->read(0, lines.data(), std::size_t(lines.size()));
        for (const QString& line : QString::fromUtf8(lines).split('\n', Qt::SkipEmptyParts)) {
            files_.push_back({int(files_.size()), platform::pathBelowFolder(line.mid(1)),
                              !line.startsWith('+')});
            if (files_.back().path.isEmpty())
                throw TableError(Trouble::Damaged, note->path(), "it names no file of the program");
        }
    }

    void finish() const {
        tables::flushFolderOf(folder_ + core::NoteToFinish);
        tables::flushFolderOf(folder_ + core::UpdateFolder);
        for (const Listed& file : files_) {
            if (!QFile::exists(waiting(file))) continue;
            makeFolderFor(target(file));
            tables::renameOver(waiting(file), target(file));
        }
        dropNote(core::NoteToFinish);
    }

    bool isToUndo() const { return QFile::exists(folder_ + core::NoteToUndo); }
    void undo() const {
        if (!isToUndo())
            tables::renameOver(folder_ + core::NoteToFinish, folder_ + core::NoteToUndo);
        tables::flushFolderOf(folder_ + core::NoteToUndo);
        for (std::size_t left = files_.size(); left > 0; --left) {
            const Listed& file = files_[left - 1];
            if (QFile::exists(waiting(file))) continue;
            if (!file.hasOld) {
                tables::removeFile(target(file));
                if (file.path.contains('/')) QDir(folder_).rmpath(file.path.section('/', 0, -2));
            } else if (QFile::exists(kept(file))) {
                tables::renameOver(kept(file), target(file));
            }
        }
        dropNote(core::NoteToUndo);
    }

   private:
    struct Listed {
        int number;
        QString path;
        bool hasOld;
    };
    QString target(const Listed& file) const { return folder_ + file.path; }
    QString waiting(const Listed& file) const { return aside(file) + ".new"; }
    QString kept(const Listed& file) const { return aside(file) + ".old"; }
    QString aside(const Listed& file) const {
        return folder_ + core::UpdateFolder + '/' + QString::number(file.number);
    }

    // In the letters that its folders and the file have already.
    QString asOnDisk(const QString& path) const {
        QString found;
        for (QString part : path.split('/')) {
            if (!QFileInfo::exists(folder_ + found + part))
                for (const QString& name :
                     QDir(folder_ + found).entryList(QDir::AllEntries | QDir::Hidden))
                    if (name.compare(part, Qt::CaseInsensitive) == 0) part = name;
            found += part + '/';
        }
        return found.chopped(1);
    }

    static void makeFolderFor(const QString& file) {
        if (!QDir().mkpath(QFileInfo(file).path()))
            throw TableError(Trouble::Failed, file, "its folder could not be made");
    }

    // Where a share knows no such right, it lets all files run or none.
    static void letRun(const QString& file) {
        QFile::setPermissions(
            file, QFile::permissions(file) | QFile::ExeOwner | QFile::ExeGroup | QFile::ExeOther);
    }

    // All files are in their places by now: a note that stays leaves nothing to do to its finder.
    void dropNote(const QString& note) const {
        try {
            QSet<QString> flushed;
            for (const Listed& file : files_) {
                const QString folder = QFileInfo(target(file)).path();
                if (!flushed.contains(folder) && QFile::exists(folder))
                    tables::flushFolderOf(target(file));
                flushed.insert(folder);
            }
            tables::removeFile(folder_ + note);
            tables::flushFolderOf(folder_ + note);
        } catch (const TableError&) {
        }
    }

    void clear() const {
        if (!core::isUpdateCutShort(folder_))
            QDir(folder_ + core::UpdateFolder).removeRecursively();
    }

    const QString folder_;
    std::vector<Listed> files_;
};

void requireRoom(const ZipArchive& archive, const QString& programFolder) {
    double needed = 0;
    for (const ZipArchive::Member& member : archive.members())
        needed += double(member.size);
    const auto all = double(platform::driveSize(programFolder));
    if (all == 0) return;  // the drive does not say
    if (needed > all) throw Refused{"The update file unpacks to more than the disk holds."};
    if (needed > double(platform::freeSpace(programFolder)))
        throw TableError(Trouble::Full, programFolder, "there is not enough room on the disk");
}

}  // namespace

bool installFiles(const ZipArchive& archive, const QString& programFolder,
                  const QString& programName, const platform::Progress& progress) {
    requireRoom(archive, programFolder);
    const ZipArchive::Member* program = memberNamed(archive, programName);
    std::vector<ZipArchive::Member> members;
    for (const ZipArchive::Member& member : archive.members())
        if (&member != program) members.push_back(member);
    if (program) members.push_back(*program);

    FileExchange exchange(programFolder);
    try {
        if (!exchange.unpack(members, archive, progress)) return false;
    } catch (const TableError& error) {
        if (error.file != archive.path()) throw;
        throw Refused{"The update file is damaged."};
    }
    if (program) exchange.setTimeOfLast(readAsUniversal(program->time));
    exchange.keepOldFiles();
    exchange.writeNote();
    try {
        exchange.finish();
    } catch (const TableError&) {
        exchange.undo();
        throw;
    }
    return true;
}

bool finishOrUndo(const QString& programFolder) {
    FileExchange exchange(programFolder);
    if (!core::isUpdateCutShort(programFolder)) return false;
    exchange.readNote();
    bool isFinished = !exchange.isToUndo();
    try {
        if (isFinished) exchange.finish();
    } catch (const TableError&) {
        isFinished = false;
    }
    if (!isFinished) exchange.undo();
    if (core::isUpdateCutShort(programFolder))
        throw TableError(Trouble::Failed, programFolder + core::UpdateFolder,
                         "it could not be removed");
    return isFinished;
}

}  // namespace updater
