// What happens to a side file that somebody left.
#include <QFileInfo>
#include <algorithm>
#include <chrono>
#include <thread>

#include "tables/set_lock.h"
#include "tables/unit.h"
#include "tables/units/exchange_steps.h"
#include "tables/units/own_files.h"
#include "tables/units/side_file.h"
#include "tables/units/undo.h"

namespace tables {

namespace {
constexpr auto Patience = std::chrono::seconds(5);
constexpr auto Pause = std::chrono::milliseconds(5);

// By its maker, or by a virus scanner, which has finished with it in a moment.
struct SideFileInUse : TableError {
    using TableError::TableError;
};
constexpr int Looks = 20;
constexpr auto BetweenLooks = std::chrono::milliseconds(100);

// A unit is written within seconds. Whoever writes later is somebody else.
constexpr qint64 LongestUnit = 10;

// The side file tells how far the unit came with a table. Only that is taken back: the rest is another
// program's, even where it looks the same because somebody has entered it once more. A stopped machine
// may have lost those marks; but where nobody has written since, all is the unit's.
void completeMarks(SideFile& side) {
    const std::vector<Note::Table>& tables = side.note()->tables;
    if (std::ranges::any_of(tables, &Note::Table::isDecided)) return;  // undone before, in part
    std::vector<bool> isAppended;
    for (const Note::Table& noted : tables) {
        isAppended.push_back(noted.isAppended);
        if (noted.isAppended) continue;
        try {
            const auto table = File::open(noted.path, File::Access::Read);
            isAppended.back() = side.file().lastWrite().secsTo(table->lastWrite()) <= LongestUnit;
        } catch (const TableError& error) {
            if (error.trouble != Trouble::NotFound) throw;
        }
    }
    side.decide(isAppended);
}

// Written beside its place, it is nobody's file before it stands there.
bool isMade(const QString& path) { return QFileInfo(path).fileName().startsWith(".~"); }

// An exchange is finished when its first step was taken, else forgotten: a note that has outlived its
// exchange does no harm to files that came back under the old names since.
void finishOrForget(const std::vector<Replacement>& files, const QString& sideFile) {
    const Replacement& first = files.front();
    const bool isBegun = !QFileInfo::exists(first.source.isEmpty() ? first.target : first.source);
    if (isBegun || isMade(first.target)) return Targets(files).exchange(files, sideFile);
    for (const Replacement& file : files)
        if (isMade(file.source)) removeFile(file.source);
}

void clearSideFile(const TableSet& set, std::optional<SetLock> lock) {
    std::optional<SideFile> side;
    try {
        side = SideFile::open(set.sideFile);
    } catch (const TableError& error) {
        if (error.trouble != Trouble::InUse) throw;
        throw SideFileInUse(Trouble::InUse, set.owner, "somebody else is exchanging these files");
    }
    if (!side) return;
    if (const std::optional<Note>& note = side->note(); note && keepsToItsSet(*side, set)) {
        completeMarks(*side);
        undo(*note, WrittenBy::Unknown);
        if (!note->exchange.empty()) {
            lock.reset();  // it keeps a table open; others wait for the side file as well
            finishOrForget(note->exchange, set.sideFile);
        }
    }
    side->remove();
    flushFolderOf(set.sideFile);
}

}  // namespace

SetLock lockSet(const TableSet& set) {
    for (int looks = 0;;) {
        SetLock lock = SetLock::take(set);
        if (!hasSideFile(set)) return lock;
        try {
            clearSideFile(set, std::move(lock));
        } catch (const SideFileInUse&) {
            if (++looks == Looks) throw;
            std::this_thread::sleep_for(BetweenLooks);
        }
    }
}

void recover(const QString& table) {
    const TableSet set = setOf(table);
    if (!hasSideFile(set) || SetLock::isHeldHere(set)) return;
    const auto end = std::chrono::steady_clock::now() + Patience;
    for (;;) {
        try {
            std::optional<SetLock> lock = SetLock::tryTake(set);
            if (lock) clearSideFile(set, std::move(lock));
            return;  // without the lock: its owner is at work, and the tables can be read
        } catch (const TableError& error) {
            // Somebody has the tables to himself, or exchanges them. That does not take long.
            if (error.trouble != Trouble::InUse || std::chrono::steady_clock::now() >= end) throw;
        }
        std::this_thread::sleep_for(Pause);
        if (!hasSideFile(set)) return;
    }
}

}  // namespace tables
