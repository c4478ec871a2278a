#include "tables/set_lock.h"

#include <QFileInfo>
#include <algorithm>

#include "tables/place.h"

namespace tables {

namespace {

constexpr std::int64_t OwnerByte = 0x80000000;
// Held while waiting for the owner's byte: whoever has just released that one comes after those who
// wait for it.
constexpr std::int64_t QueueByte = 0x80000001;

std::vector<const QString*>& heldHere() {
    static std::vector<const QString*> sideFiles;
    return sideFiles;
}

}  // namespace

TableSet setOf(const QString& table) {
    if (std::optional<TableSet> set = tableRules().setOf(table)) return *std::move(set);
    // Copies of "NAME.*" must not take it along.
    const QString actual = withoutLinks(actualPath(table));
    const QFileInfo info(actual);
    return {actual, info.path() + "/." + info.fileName() + ".unit"};
}

QString rightsFrom(const QString& path) {
    const std::optional<TableSet> set = tableRules().setOfCompanion(path);
    const QString owner = (set ? *set : setOf(path)).owner;
    return QFileInfo::exists(owner) ? owner : path;
}

bool hasSideFile(const TableSet& set) { return QFileInfo::exists(set.sideFile); }

SetLock::Owner::Owner(const TableSet& set) : table(TableFile::openHere(set.owner)) {
    if (table) return;
    try {
        file = File::open(set.owner);
    } catch (const TableError& error) {
        // Without the right to write, one can still tell whether somebody is at work.
        if (error.trouble != Trouble::Denied) throw;
        file = File::open(set.owner, File::Access::Read);
    }
}

SetLock::SetLock(const TableSet& set, std::optional<Owner> owner, File::Lock lock)
    : owner_(std::move(owner)),
      lock_(std::move(lock)),
      sideFile_(std::make_unique<QString>(set.sideFile)) {
    heldHere().push_back(sideFile_.get());
}

SetLock::~SetLock() {
    if (sideFile_) std::erase(heldHere(), sideFile_.get());
}

SetLock SetLock::take(const TableSet& set) {
    Owner owner(set);
    const File::Lock queue = owner->lock(QueueByte, 1, File::LockKind::Exclusive);
    File::Lock lock = owner->lock(OwnerByte, 1, File::LockKind::Exclusive);
    return SetLock(set, std::move(owner), std::move(lock));
}

std::optional<SetLock> SetLock::tryTake(const TableSet& set) {
    try {
        Owner owner(set);
        File::Lock lock = owner->tryLock(OwnerByte, 1, File::LockKind::Exclusive);
        if (!lock) return {};
        return SetLock(set, std::move(owner), std::move(lock));
    } catch (const TableError& error) {
        if (error.trouble != Trouble::NotFound) throw;
        return SetLock(set, {}, {});
    }
}

bool SetLock::isHeldHere(const TableSet& set) {
    return std::ranges::any_of(heldHere(),
                               [&](const QString* sideFile) { return *sideFile == set.sideFile; });
}

}  // namespace tables
