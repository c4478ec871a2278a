#include "tables/exchange.h"

#include <QFileInfo>
#include <algorithm>

#include "tables/exchange_steps.h"
#include "tables/set_lock.h"
#include "tables/side_file.h"
#include "tables/undo.h"

namespace tables {

namespace {

bool isPartOf(const Table& table, const QString& path) {
    if (!table) return false;
    TableFile& file = table.file();
    const auto identity = File::identify(path);
    const auto isIt = [&](const File& part) { return part.identity() == identity; };
    return isIt(file.file()) || (file.memos() && isIt(file.memos()->file())) ||
           std::ranges::any_of(file.indexes(), [&](auto& index) { return isIt(index->file()); });
}

}  // namespace

Targets::Targets(const std::vector<Replacement>& files, Table held) : held_(std::move(held)) {
    for (const Replacement& file : files) {
        const QString target = actualPath(file.target);
        if (QFileInfo::exists(target) && !isPartOf(held_, target))
            open_.push_back(File::open(target, File::Access::ReadWrite, File::Sharing::Exclusive));
    }
}

void Targets::exchange(const std::vector<Replacement>& files) {
#ifdef Q_OS_WIN
    // An open file cannot be replaced there; whoever comes in now stops the exchange.
    held_.close();
    open_.clear();
#endif
    for (const Replacement& file : files) {
        const QString target = actualPath(file.target);
        if (file.source.isEmpty())
            removeFile(target);
        else if (QFileInfo::exists(file.source))  // else it stands in its place already
            renameOver(file.source, target);
    }
    if (!files.empty()) flushFolderOf(files.front().target);
}

void exchangeFiles(const TableSet& set, const std::vector<Replacement>& files, Table held) {
    for (const Replacement& file : files)
        if (!file.source.isEmpty()) File::open(file.source)->flush();

    std::optional<SetLock> lock;
    if (QFileInfo::exists(actualPath(set.owner))) lock.emplace(lockSet(set));
    Note note;
    note.exchange = files;
    // From here on whoever wants to open one of the tables waits until the side file is gone.
    SideFile side = SideFile::create(set.sideFile, note);
    lock.reset();

    std::optional<Targets> targets;
    try {
        targets.emplace(files, std::move(held));
    } catch (...) {
        side.remove();
        throw;
    }
    try {
        targets->exchange(files);
    } catch (...) {
        // Nothing was exchanged yet: what others write from now on must not be replaced later.
        const QString& first = files.front().source;
        if (!first.isEmpty() && QFileInfo::exists(first)) side.remove();
        throw;
    }
    side.remove();
    flushFolderOf(set.sideFile);
}

}  // namespace tables
