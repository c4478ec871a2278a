#include "core/client/auto_archive.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QFileInfo>
#include <QHash>
#include <QThread>
#include <functional>
#include <optional>

#include "core/asking.h"
#include "core/client/client_files.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/clock.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/cursor.h"
#include "tables/file.h"
#include "tables/memory_file.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {

using tables::Record;
using tables::Table;
using tables::TableError;

namespace {

const QString DateInName = "_MM_dd_yyyy";

QString markOf(const QString& stem) { return tables::actualPath(stem + ".BA"); }

// When the selected file's tables were written last, as it was when they were selected.
QString timesPath() { return settings().gcSysFiles + "AUTOARC.DBF"; }

Table openTimes() {
    if (!QFileInfo::exists(timesPath())) {
        const Table shipped(platform::programFolder() + "autoarchive.dbf", {.readOnly = true});
        tables::Cursor empty(shipped);
        tables::copyRecords(empty, timesPath(), shipped.layout());
    }
    return Table(timesPath());
}

// The tables that count have a field there; B4 has none.
template <class Use>
void forEachTime(const QString& stem, const Table& times, Use use) {
    for (const MemberTable& member : memberTables())
        if (const tables::Field* field = times.findField(member.extension + 1)) {
            const QFileInfo file(tables::actualPath(memberPath(stem, member.member)));
            QDateTime written;
            if (file.exists()) {
                written = file.lastModified();
                written = written.addMSecs(-written.time().msec());
            }
            use(*field, written);
        }
}

// Client files of which a copy failed or was put off, since the program's start: their times are overwritten when
// another one is selected, but they are still to be archived.
QStringList& notArchived() {
    static QStringList stems;
    return stems;
}

// Empty when there is no copy of that name yet.
QString originalOf(const QString& copy) {
    if (!IS_DATA_FILE(memberPath(copy, Member::COPRO))) return {};
    if (!isArchiveCopy(copy)) return copy;
    const QString original = lcUnArcFile(copy);
    return original.isEmpty() ? copy : original;
}

// In the place of an earlier one. It gets its mark together with the rest.
void makeCopy(const QString& client, const QString& copy) {
    for (const MemberTable& member : memberTables()) {
        const QString table = memberPath(client, member.member);
        if (!exists(table))
            throw TableError(tables::Trouble::NotFound, table, "the client file lacks this table");
    }
    tables::MemoryFile mark;
    mark.set("lcUnArcFile", storedPath(client));
    NewClientFile made(copy);
    made.copyFromShared(client);
    mark.write(made.stem() + ".BA");
    made.putInPlace();
}

// Colleagues who leave the same client at the same time make the same copy, one after the other.
void inTurn(const QString& copy, const std::function<void()>& archive) {
    const QDeadlineTimer patience(5000);
    for (;;) {
        try {
            return archive();
        } catch (const TableError& error) {
            const bool isTaken =
                error.trouble == tables::Trouble::InUse || error.trouble == tables::Trouble::Failed;
            if (!isTaken || !isSameClientFile(stemOf(error.file), copy) || patience.hasExpired())
                throw;
        }
        QThread::msleep(20);
    }
}

}  // namespace

void AUTO_ARCHIVE(const QString& next) {
    const QString client = selectedClient().gcFileSelected;
    const QString folder = settings().gcArcDir;
    if (isArchiveCopy(client) || folder.isEmpty()) return;

    asking().notice(" ARCHIVING FILE ... PLEASE WAIT", Asking::Notice::Staying);
    const QString copy = folder + QFileInfo(client).fileName() + today().toString(DateInName);
    QString problem;
    bool isPutOff = false;
    const auto archive = [&] {
        const QString original = originalOf(copy);
        // The name says nothing of the folder: another client file may have the same.
        if (!original.isEmpty() && !isSameClientFile(original, client))
            problem = "the file " + client +
                      " was NOT archived.  The archive folder already holds a file " + copy +
                      " that was made from another client file:\n\n" + original;
        else if (!original.isEmpty() && isArchiveCopy(next) &&
                 isSameClientFile(originalOf(next), client))
            isPutOff = true;
        else if (IS_DATA_FILE(memberPath(client, Member::COPRO)))
            makeCopy(client, copy);
        else if (!QFileInfo(QFileInfo(client).path()).isDir())  // not erased, but out of reach
            problem = "the file " + client + " was NOT archived.";
    };
    try {
        const tables::NoQuestions meanwhile;
        inTurn(copy, archive);
    } catch (const TableError& error) {
        // An earlier copy may be its maker's alone, in a folder that is everybody's.
        const bool isOthers = error.trouble == tables::Trouble::Denied && WRITE_OK(folder);
        if (isSameClientFile(stemOf(error.file), client) || isOthers)
            problem = "the file " + client + " was NOT archived.";
        else
            problem = "the archive folder " + folder.toUpper() +
                      " can NOT be accessed at this time.  You should verify that the archive "
                      "folder exists and is accessible if you want auto archiving to work "
                      "properly!";
        problem += "\n\n( " + error.file + ":  " + error.detail + " )";
    }
    asking().clearNotice();
    notArchived().removeAll(client);
    if (isPutOff || !problem.isEmpty()) notArchived().append(client);
    if (problem.isEmpty()) return;
    asking().tell("UNABLE TO AUTO ARCHIVE FILE!",
                  "NOTE - Auto archiving is turned ON; however, " + problem, Icon::Stop);
}

void SAVE_BA_TIMES() {
    try {
        const tables::NoQuestions meanwhile;
        const Table times = openTimes();
        const Record before = times.record(1);
        Record after = before;
        forEachTime(selectedClient().gcFileSelected, times,
                    [&](const tables::Field& field, const QDateTime& written) {
                        after.set(field, written);
                    });
        tables::Unit::run(
            times, [&](tables::Unit& unit) { unit.change(times, before, after); },
            tables::Flush::Later);
    } catch (const TableError&) {
        // Without times a file counts as changed: it is archived once too often, never too seldom.
        QFile::remove(timesPath());
    }
}

bool NEED_TO_ARCHIVE(const QString& stem) {
    bool isChanged = notArchived().contains(stem);
    try {
        const tables::NoQuestions meanwhile;
        const Table times = openTimes();
        const Record known = times.record(1);
        forEachTime(stem, times, [&](const tables::Field& field, const QDateTime& written) {
            isChanged |= known.time(field) != written;
        });
    } catch (const TableError&) {
        return true;
    }
    return isChanged;
}

bool IS_BA() { return IS_BA(selectedClient().gcFileSelected); }
bool IS_BA(const QString& stem) { return !isArchiveCopy(stem) || asking().FILE_ARCHIVE_TEMP_MSG(); }

bool isArchiveCopy(const QString& stem) {
    // Under another name somebody has made a client file of it.
    return dateOfCopy(stem).isValid() && QFileInfo::exists(markOf(stem));
}

QString lcUnArcFile(const QString& copy) {
    return pathFromStored(tables::MemoryFile::read(markOf(copy)).text("lcUnArcFile"));
}

QDate dateOfCopy(const QString& copy) {
    return QDate::fromString(copy.right(DateInName.size()), DateInName);
}

QStringList archiveCopiesOf(const QString& client) {
    const tables::NoQuestions meanwhile;
    const QString folder = settings().gcArcDir, name = QFileInfo(client).fileName();
    // Is he the client that marks name? Nothing where that one has gone. Many copies name the same.
    QHash<QString, std::optional<bool>> known;
    const auto isMarkedAsHis = [&](const QString& copy) {
        QString original;
        try {
            original = lcUnArcFile(folder + copy);
        } catch (const TableError&) {  // it has no mark, or none that can be read now
        }
        if (!known.contains(original) && exists(memberPath(original, Member::COPRO)))
            known[original] = isSameClientFile(original, client);
        return known[original];
    };
    QStringList copies;
    for (const QString& profile :
         QDir(folder).entryList({"*.B1"}, QDir::Files, QDir::Name | QDir::IgnoreCase)) {
        const QString copy = stemOf(profile);
        if (!dateOfCopy(copy).isValid()) continue;
        const QString named = copy.chopped(DateInName.size());
        if (isMarkedAsHis(copy).value_or(named.compare(name, Qt::CaseInsensitive) == 0))
            copies += copy;
    }
    return copies;
}

void markArchiveCopies(const QStringList& copies, const QString& client) {
    tables::MemoryFile mark;
    mark.set("lcUnArcFile", storedPath(client));
    for (const QString& copy : copies) {
        try {
            mark.write(markOf(settings().gcArcDir + copy));
        } catch (const TableError&) {  // it stays with the path that has gone
        }
    }
}

}  // namespace core
