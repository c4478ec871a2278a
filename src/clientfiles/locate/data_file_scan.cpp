#include "clientfiles/locate/data_file_scan.h"

#include <QDir>
#include <QFileInfo>

#include "core/clock.h"
#include "platform/folder_listing.h"
#include "platform/folders.h"

namespace clientfiles {

DataFileScan::DataFileScan(const QString& start, bool withSubFolders)
    : start(start),
      withSubFolders(withSubFolders),
      begun_(core::now()),
      progress_{.folders = withSubFolders ? 0 : 1},
      worker_([this](const std::stop_token& stop) {
          isComplete_ = search_folder(QDir::toNativeSeparators(QDir::cleanPath(this->start)), stop);
          hasEnded_ = true;
      }) {}

bool DataFileScan::search_folder(const QString& folder, const std::stop_token& stop) {
    using enum platform::FolderListing::Outcome;
    const platform::FolderListing listing = platform::listFolder(folder);
    if (listing.outcome == NotAccessible)
        found_.push_back({"FOLDER NOT ACCESSIBLE!", folder, begun_});

    const QString inside = platform::withSeparator(folder);
    qint64 files = 0, dataFiles = 0;
    for (const auto& [name, isFolder] : listing.entries) {
        if (isFolder) continue;
        ++files;
        // One that is still being written, or was broken off, begins with a full stop.
        if (name.startsWith('.') || !name.endsWith(QLatin1String(".B1"), Qt::CaseInsensitive))
            continue;
        ++dataFiles;
        found_.push_back(
            {name.chopped(3).toLower(), folder, QFileInfo(inside + name).lastModified()});
    }
    {
        const std::lock_guard held(guard_);
        // The starting folder is the one before which it has been in none.
        if (!progress_.folder.isEmpty() && listing.outcome != Virtual) ++progress_.folders;
        progress_.files += files;
        progress_.dataFiles += dataFiles;
        progress_.folder = folder;
    }
    if (!withSubFolders) return true;
    for (const auto& [name, isFolder] : listing.entries)
        if (isFolder && (stop.stop_requested() || !search_folder(inside + name, stop)))
            return false;
    return true;
}

DataFileScan::Progress DataFileScan::progress() const {
    const std::lock_guard held(guard_);
    return progress_;
}

tables::RowList DataFileScan::found() const {
    Q_ASSERT(hasEnded_);
    tables::RowList rows("FNAME C(50), FPATH C(100), LASTMOD T");
    for (const Found& one : found_)
        rows.add(one.FNAME, one.FPATH, one.LASTMOD);
    return rows;
}

}  // namespace clientfiles
