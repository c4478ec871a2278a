// Brings files back from a backup into a folder. Each client file comes as a whole or not at all, and
// whatever keeps one from coming does not keep the others. Nothing is asked.
#pragma once

#include <QStringList>
#include <map>
#include <optional>
#include <vector>

#include "core/client/client_files.h"
#include "platform/transfer/zip.h"
#include "tables/error.h"

namespace housekeeping {

class Restore {
   public:
    // All files, or those of one name (ABC.*) in any folder, letter case aside. Throws TableError for an archive that
    // cannot be read.
    Restore(const QString& archive, const QString& folder, const QString& onlyName = {});

    bool isEmpty() const { return chosen_.empty() && outcome_.unsafe.isEmpty(); }
    // The client files that are in the folder now. No other is replaced, should one come meanwhile.
    const QStringList& replaced() const { return replaced_; }
    QString stemOf(const QString& client) const;  // ABC, or DATA/ABC in a sub-folder

    struct Refusal {
        QString client;  // empty: the files that belong to none
        tables::TableError error;
    };
    struct Outcome {
        QStringList restored;                           // client files
        std::optional<core::AskedClientFile> selected;  // as he was put back, if he was
        std::vector<Refusal> refused;
        QStringList notReached;  // because it was stopped
        bool isStopped = false;
        int othersWritten = 0, othersLeft = 0;  // left: there is a file of that name
        QStringList unsafe;  // members whose names or sub-folders lead out of the folder

        bool isComplete() const { return !isStopped && refused.empty() && unsafe.isEmpty(); }
        bool hasWritten() const { return !restored.isEmpty() || othersWritten > 0; }
    };
    Outcome run(const platform::Progress& progress = {});  // once

   private:
    struct Chosen {
        QString path;  // below the folder
        qint64 size = 0;
        QString client = {};    // whose name it has; empty: nobody's
        bool isMember = false;  // of the client file, not one of the accountant's own
    };
    QStringList filesThere() const;  // in the folders that something is restored to
    void findClients();
    void putBack(const QString& client, const platform::Progress& progress);
    double sizeOf(const QString& client) const;
    QStringList othersNotInFolder() const;

    const platform::ZipArchive archive_;
    const QString folder_;
    std::map<quint64, Chosen> chosen_;  // by their places in the archive
    QStringList clients_, replaced_;
    std::map<QString, core::AskedClientFile> asked_;  // of those that are replaced
    Outcome outcome_;
};

}  // namespace housekeeping
