#include "tables/exchange.h"

#include <QFileInfo>
#include <algorithm>
#include <chrono>
#include <thread>
#include <utility>

#include "tables/doubt.h"
#include "tables/place.h"
#include "tables/set_lock.h"
#include "tables/unit.h"
#include "tables/units/exchange_steps.h"
#include "tables/units/side_file.h"
#include "tables/units/undo.h"

namespace tables {

namespace {

constexpr auto Patience = std::chrono::seconds(5);
constexpr auto Pause = std::chrono::milliseconds(20);

const File* partOf(const Table& table, const File::Identity& identity) {
    TableFile& file = table.file();
    if (file.file().identity() == identity) return &file.file();
    if (file.memos() && file.memos()->file().identity() == identity) return &file.memos()->file();
    for (const auto& index : file.indexes())
        if (index->file().identity() == identity) return &index->file();
    return nullptr;
}

// Where an open file can be neither replaced nor removed, somebody who looks at it for a moment, such
// as a virus scanner, must not stop the exchange halfway.
template <class Step>
void patiently(Step&& step) {
    const auto end = std::chrono::steady_clock::now() + Patience;
    for (;;) {
        try {
            return step();
        } catch (const TableError& error) {
            const bool isBusy = error.trouble == Trouble::InUse || error.trouble == Trouble::Denied;
            if (!isBusy || std::chrono::steady_clock::now() >= end) throw;
        }
        std::this_thread::sleep_for(Pause);
    }
}

}  // namespace

Targets::Targets(const QStringList& files, std::vector<Table> held) : held_(std::move(held)) {
    for (const QString& file : files)
        open(file);
}

Targets::Targets(const std::vector<Replacement>& files) {
    for (const Replacement& file : files) {
        open(file.target);
        if (!file.source.isEmpty()) open(file.source);
    }
}

void Targets::open(const QString& path) {
    const auto identity = File::identify(path);
    if (!identity) return;
    const auto isIt = [&](const Table& table) { return table && partOf(table, *identity); };
    if (std::ranges::any_of(held_, isIt)) return;
    try {
        open_.push_back(File::open(path, File::Access::ReadWrite, File::Sharing::Exclusive));
    } catch (const TableError& error) {
        if (error.trouble != Trouble::NotFound) throw;  // somebody else has finished the exchange
    }
}

const File* Targets::find(const QString& path) const {
    const auto identity = File::identify(path);
    if (!identity) return nullptr;
    for (const Table& table : held_)
        if (const File* part = table ? partOf(table, *identity) : nullptr) return part;
    for (const auto& file : open_)
        if (identity == file->identity()) return file.get();
    return nullptr;
}

void Targets::flush(const QString& path) {
    const auto identity = File::identify(path);
    for (const auto& file : open_)
        if (identity == file->identity()) return file->flush();
    File::open(path)->flush();
}

void Targets::exchange(const std::vector<Replacement>& files, const QString& sideFile) {
#ifdef Q_OS_WIN
    // An open file cannot be replaced there; whoever comes in now stops the exchange.
    held_.clear();
    open_.clear();
#endif
    for (const Replacement& file : files) {
        patiently([&] {
            if (file.source.isEmpty())
                removeFile(file.target);
            else if (QFileInfo::exists(file.source))
                return renameOver(file.source, file.target);
            // It is gone, or stands in its place already, or a share has gone away.
            if (!QFileInfo::exists(sideFile))
                throw TableError(Trouble::NotFound, file.target, "the folder can not be reached");
        });
        // The first step tells whoever comes next that there is something to finish.
        if (!std::exchange(isBegun_, true)) flushFolderOf(file.target);
    }
    if (!files.empty()) flushFolderOf(files.front().target);
}

Exchange::Exchange(const std::vector<TableSet>& sets, const QStringList& made) : made_(made) {
    try {
        for (const TableSet& set : sets)
            claim(set);
        throwAwayMade();  // what somebody left who was killed
    } catch (...) {
        for (const auto& side : sides_)
            side->remove();
        throw;
    }
}

void Exchange::hold(const QStringList& files, std::vector<Table> held) {
    targets_ = std::make_unique<Targets>(files, std::move(held));
}

const File* Exchange::held(const QString& path) const { return targets_->find(path); }

// From here on whoever wants to open one of the tables waits until the side file is gone.
void Exchange::claim(const TableSet& set) {
    std::optional<SetLock> lock;
    if (QFileInfo::exists(actualPath(set.owner)))
        lock.emplace(lockSet(set));
    else
        recover(set.owner);
    Doubt::forget(set.sideFile);
    // Files that are made beside their place begin anew each time.
    for (const QString& file : made_)
        Doubt::forget(file);
    Note brokenOff;
    for (const QString& file : made_)
        brokenOff.exchange.push_back({file, {}});
    try {
        sides_.push_back(std::make_unique<SideFile>(SideFile::create(set, brokenOff)));
    } catch (const TableError& error) {
        // People know the table, not its side file.
        const bool isTaken = error.trouble == Trouble::Failed && hasSideFile(set);
        throw TableError(isTaken ? Trouble::InUse : error.trouble, set.owner, error.detail);
    }
}

void Exchange::throwAwayMade() {
    for (const QString& file : made_)
        if (QFileInfo::exists(file)) removeFile(file);
}

void Exchange::finish(const std::vector<Replacement>& files) {
    if (files.empty()) return;
    for (const Replacement& file : files) {
        if (file.source.isEmpty()) continue;
        // While it is still ours: somebody else may have to finish this.
        if (QFileInfo::exists(file.target)) takeOverRights(file.source, rightsFrom(file.target));
        targets_->flush(file.source);
    }
    flushFolderOf(
        files.front().target);  // a source without a name would count as exchanged already
    Note note;
    note.exchange = files;
    for (const auto& side : sides_)
        side->renew(note);
    try {
        targets_->exchange(files, sides_.front()->file().path());
    } catch (const TableError& error) {
        if (!targets_->isBegun()) throw;
        throw TableError(Trouble::InDoubt, error.file,
                         "the files were changed in part, which is completed when they are next "
                         "opened: " +
                             error.detail);
    }
    targets_.reset();
    try {
        close();
    } catch (const TableError&) {  // all is in its place; whoever comes next finds nothing to do
    }
}

void Exchange::close() {
    throwAwayMade();
    QString sideFile;
    while (!sides_.empty()) {
        const std::unique_ptr<SideFile> side = std::move(sides_.back());
        sides_.pop_back();  // closed from now on, also when it cannot be removed
        sideFile = side->file().path();
        side->remove();
    }
    flushFolderOf(sideFile);
}

Exchange::~Exchange() {
    // Once it has begun to change files, whoever opens a table next finishes it.
    if (sides_.empty() || (targets_ && targets_->isBegun())) return;
    try {
        for (const auto& side : sides_)
            side->clear();
        close();
    } catch (const TableError&) {  // what was made stays, and does no harm
    }
}

void exchangeFiles(const TableSet& set, std::vector<Replacement> files, Table held) {
    QStringList targets;
    for (Replacement& file : files)
        targets += file.target = actualPath(file.target);
    std::vector<Table> tables;
    if (held) tables.push_back(std::move(held));
    Exchange exchange({set});
    exchange.hold(targets, std::move(tables));
    exchange.finish(files);
}

}  // namespace tables
