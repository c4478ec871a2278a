// The shared heart of all Table objects on one file: reads and writes records at their numbers, holds
// the locks that other programs know, and keeps the indexes in step. Everything above it (cursors,
// edits, units of work) goes through here.
#pragma once

#include <deque>
#include <memory>
#include <span>
#include <vector>

#include "tables/file.h"
#include "tables/index_file.h"
#include "tables/layout.h"
#include "tables/memo_file.h"
#include "tables/table.h"

namespace tables {

class TableFile {
   public:
    // The one already open in this process, or a new one. `recoverFirst` is false only for the
    // undoing of a broken-off unit.
    static std::shared_ptr<TableFile> open(const QString& path, const OpenOptions& options,
                                           bool recoverFirst = true);
    ~TableFile();

    const QString& path() const { return file_->path(); }
    const std::shared_ptr<const Layout>& layout() const { return layout_; }
    File& file() { return *file_; }
    const std::shared_ptr<MemoFile>& memos() const { return memos_; }  // null without memo fields
    const std::vector<std::unique_ptr<IndexFile>>& indexes() const { return indexes_; }
    bool isReadOnly() const { return readOnly_; }

    // Records on disk now: the smaller of the header's count and what the file has room for.
    RecordNumber count() const;
    // The bytes of `many` records from `first`. Damaged when they are not all there.
    void read(RecordNumber first, RecordNumber many, char* bytes) const;
    // One record, into an object whose buffer is used again.
    void read(RecordNumber number, Record& record) const;

    // The locks of section "record", "header" and "whole table" as other programs take them; each is
    // held for one write. Throws InUse when it is not to be had in time. Nothing to take in a table
    // that is open exclusively.
    struct Locks {
        File::Lock low, high;
    };
    Locks lockRecords(RecordNumber first, RecordNumber many);
    Locks lockHeader();

    // Under the lock of these records. Says nothing to the indexes.
    void write(RecordNumber first, RecordNumber many, const char* bytes);
    // Under the header's lock: the records and the end mark in one call, then the new count. Full
    // when the file would reach its lock bytes.
    void append(RecordNumber many, const char* bytes);
    // Brings the indexes in step with what was written, under the same lock, and takes note of the
    // changes for orders and cursors. Writes today's date into the header.
    void updateIndexes(std::span<const IndexFile::Change> changes);
    void rebuildIndexes();
    void flush();  // table, memos, indexes

    // Records written by this process, for cursors and orders that want to take them in.
    std::uint64_t changes() const { return changes_; }
    // False when the list no longer reaches back that far.
    bool changedSince(std::uint64_t change, std::vector<RecordNumber>& records) const;

   private:
    TableFile() = default;
    std::unique_ptr<File> file_;
    std::shared_ptr<const Layout> layout_;
    std::shared_ptr<MemoFile> memos_;
    std::vector<std::unique_ptr<IndexFile>> indexes_;
    bool readOnly_ = false;
    std::uint64_t changes_ = 0;
    std::deque<RecordNumber> recentChanges_;
};

}  // namespace tables
