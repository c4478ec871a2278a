// An open table: its records, its memo file and its indexes.
//
// All Table objects on one file in this process share one open file with its locks; it closes with
// the last of them. The engine is used from one thread.
#pragma once

#include <QDateTime>
#include <QStringList>
#include <memory>
#include <vector>

#include "tables/error.h"
#include "tables/index/index_file.h"
#include "tables/layout.h"
#include "tables/record.h"

namespace tables {

class TableFile;

struct OpenOptions {
    bool exclusive = false;  // nobody else, in this program or another, has the table open
    bool readOnly = false;   // works without the right to write
    bool ask = true;         // a busy file brings up the question whether to try again
    bool withIndex = true;   // false: natural order only, and no writing
};

class Table {
   public:
    Table() = default;
    // First undoes or finishes what a broken-off unit of work left (see unit.h). Throws TableError.
    explicit Table(const QString& path, const OpenOptions& options = {});
    // All of them or none.
    static std::vector<Table> openAll(const QStringList& paths, const OpenOptions& options = {});
    // Opens the table exclusively for a moment; keeps and asks nothing.
    static bool isFree(const QString& path);
    static QStringList openPaths();  // of all that this program has open

    explicit operator bool() const { return file_ != nullptr; }
    void close() { file_.reset(); }

    const QString& path() const;
    const Layout& layout() const;
    const Field& field(QByteArrayView name) const { return layout().field(name); }
    const Field* findField(QByteArrayView name) const { return layout().find(name); }
    std::vector<TagSpec> tags() const;
    bool isReadOnly() const;  // asked for, no rights, or a missing memo file
    bool isMemoFileMissing() const;

    RecordNumber recordCount() const;  // as it stands on disk now, deleted ones included
    RecordNumber liveCount() const;    // without deleted ones
    // False: the file ends before its last record, as a copy does that broke off.
    bool isWhole() const;
    QDateTime lastWrite() const;  // to the second

    Record newRecord() const;
    // The record as it stands on disk now. Throws NotFound past the end.
    Record record(RecordNumber number) const;

    // Builds all indexes from the records, in shared use too.
    void rebuildIndexes();
    // Does this tag lack records, because a program without the index has appended them, and others
    // followed with it? Then it is built anew: what was not found may be there now.
    bool mendIndex(QByteArrayView tag) const;

    TableFile& file() const { return *file_; }  // for the engine's own parts

   private:
    std::shared_ptr<TableFile> file_;
    bool readOnly_ = false;
};

}  // namespace tables
