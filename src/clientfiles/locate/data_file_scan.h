// A search for client files in a folder and below it. It works in a thread of its own, from its making
// until it is through or stopped, and opens no file.
#pragma once

#include <QDateTime>
#include <atomic>
#include <mutex>
#include <thread>

#include "tables/row_list.h"

namespace clientfiles {

class DataFileScan {
   public:
    DataFileScan(const QString& start, bool withSubFolders);

    const QString start;
    const bool withSubFolders;

    struct Progress {
        qint64 folders = 0, files = 0, dataFiles = 0;
        QString folder = {};  // in which it is
    };
    Progress progress() const;
    void stop() { worker_.request_stop(); }
    bool hasEnded() const { return hasEnded_; }

    // Once it has ended. FNAME, FPATH and LASTMOD of each client file, and of each folder that refused.
    tables::RowList found() const;
    bool isComplete() const { return isComplete_; }

   private:
    struct Found {
        QString FNAME, FPATH;
        QDateTime LASTMOD;
    };
    bool search_folder(const QString& folder, const std::stop_token& stop);  // false: stopped

    const QDateTime begun_;
    mutable std::mutex guard_;  // of progress_
    Progress progress_;
    std::vector<Found> found_;
    bool isComplete_ = false;
    std::atomic<bool> hasEnded_ = false;
    std::jthread worker_;  // last: it begins when all else is there, and ends before that goes
};

}  // namespace clientfiles
