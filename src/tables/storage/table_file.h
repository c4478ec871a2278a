// The shared heart of all Table objects on one file: reads and writes records at their numbers, holds
// the locks that other programs know, and keeps the indexes in step. Everything above it (cursors,
// units of work) goes through here.
#pragma once

#include <QStringList>
#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "tables/file.h"
#include "tables/index/index_file.h"
#include "tables/layout.h"
#include "tables/storage/buffer.h"
#include "tables/storage/memo_file.h"
#include "tables/table.h"

namespace tables {

// The index that a table's header announces.
QString structuralIndexOf(const QString& table);

class TableFile {
   public:
    // The one already open in this process, or a new one. `recoverFirst` is false only for the
    // undoing of a broken-off unit, which may also use what this process has open exclusively.
    static std::shared_ptr<TableFile> open(const QString& path, const OpenOptions& options,
                                           bool recoverFirst = true);
    // The one that this process has open for writing, also exclusively; null when there is none.
    static std::shared_ptr<TableFile> openHere(const QString& path);
    // Of the open table whose records have this layout; empty when there is none.
    static QString pathOf(const Layout& layout);
    static QStringList openPaths();
    ~TableFile();
    // For tests alone: a process that was split off has nothing open of its own.
    static void forgetOpenFiles();

    const QString& path() const { return file_->path(); }
    const std::shared_ptr<const Layout>& layout() const { return layout_; }
    File& file() { return *file_; }
    const std::shared_ptr<MemoFile>& memos() const { return memos_; }  // null without memo fields
    const std::vector<std::unique_ptr<IndexFile>>& indexes() const { return indexes_; }
    // By name, in any letter case. Damaged when there is no such tag, UnknownKind when its key is not
    // understood.
    struct UsedTag {
        IndexFile& index;
        int place;
    };
    UsedTag useTag(QByteArrayView name);
    // Has somebody changed this record who does not know of the index? One who does brings the index in
    // step at once.
    bool isBehind(IndexFile& index, int tag, RecordNumber number) const;
    // No rights, a missing memo file, or an index that cannot be kept current.
    bool isReadOnly() const { return !file_->isWritable() || memosMissing_ || !indexesUsable_; }
    bool areMemosMissing() const { return memosMissing_; }

    // Records on disk now: the smaller of the header's count and what the file has room for.
    RecordNumber count() const;
    // Has room for all that the header counts, and holds no more than a few records behind them.
    bool isWhole();
    // Damaged when there are more, which an append or a new file would destroy. Not under a lock.
    void refuseUncounted();
    // Are there more now, beside so many that are known?
    bool hasUncounted(RecordNumber known = 0) const;
    std::int64_t offsetOf(RecordNumber number) const;
    // The bytes of `many` records from `first`. Damaged when they are not all there.
    void read(RecordNumber first, RecordNumber many, char* bytes) const;
    // One record, into an object whose buffer is used again.
    void read(RecordNumber number, Record& record) const;
    // The one that was just written from this object. When it cannot be read, the object stays as it is and
    // gets the number: nobody may think that it was not saved.
    void readBack(RecordNumber number, Record& record) const;
    // The same from bytes that were read before. What is lent must stay until the record is used for
    // another one, or has been made to have its own.
    void fill(Record& record, RecordNumber number, const char* bytes) const;
    void lend(Record& record, RecordNumber number, const char* bytes) const;

    // The locks that all programs on these tables know: of neighbouring records, and of the header for
    // appending. Each is held for one write. Throws InUse when it is not to be had in time. Nothing to
    // take in a table that is open exclusively.
    struct Locks {
        File::Lock high, low;
    };
    Locks lockRecords(RecordNumber first, RecordNumber many);
    std::optional<Locks> tryLockRecords(RecordNumber first, RecordNumber many);  // does not wait
    Locks lockHeader();

    // Under the lock of these records. Says nothing to the indexes.
    void write(RecordNumber first, RecordNumber many, const char* bytes);
    // Under the header's lock: the records and the end mark in one call, then the new count. Full
    // when the file would reach its lock bytes.
    void append(RecordNumber many, const char* bytes);
    // Brings the indexes in step with what was written, under the same lock, and writes today's date
    // into the header. An index that proves damaged is built anew.
    void updateIndexes(std::span<const IndexFile::Change> changes);
    // From all records; the caller holds no lock on the table. A table that may not be written gets
    // others for this process alone, in the place of those that it has.
    void rebuildIndexes();
    void rebuildIndex(IndexFile& index);
    // Table, memos, indexes: those that this process has written to.
    void beginFlush();
    void flush();

    // How many records this process has written, for cursors and orders that want to take them in.
    std::uint64_t changes() const { return changes_->made; }
    // False when the list no longer reaches back that far.
    bool changedSince(std::uint64_t change, std::vector<RecordNumber>& records) const;
    // Another number when others have added records, or changed what a tag sorts them by.
    std::uint64_t othersChanges() const;

   private:
    struct Changes {  // one for all that is open on the same file
        std::uint64_t made = 0;
        std::deque<RecordNumber> recent;
    };

    TableFile() = default;
    struct Counts {
        RecordNumber told;
        std::int64_t room;
    };
    Counts counts() const;
    bool keepsUncounted();
    static std::shared_ptr<TableFile> findOpen(const QString& path, const OpenOptions& options,
                                               std::shared_ptr<Changes>& changes);
    std::unique_ptr<File> openCompanion(const QString& path) const;
    void openMemos();
    void openIndexes();
    void openIndex(const QString& path, const std::vector<TagSpec>* wanted);
    std::unique_ptr<IndexFile> buildIndex(const QString& path, const std::vector<TagSpec>& tags);
    std::unique_ptr<IndexFile> buildAside(const std::vector<TagSpec>& tags);
    bool isStale(IndexFile& index);
    bool isCurrent(IndexFile& index, int tag);
    bool isComplete(IndexFile& index, int tag) const;
    void noteTested(const IndexFile& index);
    void prepare(Record& record, RecordNumber number) const;
    struct LockBytes {
        std::int64_t high, highLength, low, lowLength;
    };
    LockBytes lockBytesOf(RecordNumber first, RecordNumber many) const;
    std::optional<Locks> tryLock(const LockBytes& bytes);
    Locks lock(const LockBytes& bytes);
    File::Lock lockTable();
    void buildAgain(IndexFile& index);
    void noteChanges(RecordNumber first, RecordNumber many);
    void writeHead(std::optional<RecordNumber> count = {});

    std::unique_ptr<File> file_;
    std::shared_ptr<const Layout> layout_;
    std::shared_ptr<MemoFile> memos_;
    std::vector<std::unique_ptr<IndexFile>> indexes_, replaced_;
    QByteArrayList testedTags_;       // known to hold...
    RecordNumber lastAtOpening_ = 0;  // ...this record
    RecordNumber lastIndexed_ = 0;    // the last one that the indexes are known to have
    QStringList aside_;               // indexes made for this process alone
    bool memosMissing_ = false;
    bool withIndexes_ = false;
    bool indexesUsable_ = true;
    QDate dated_;  // the date that this process has written into the header
    std::shared_ptr<Changes> changes_;
};

// Every record in the order of entry, deleted ones too, read in blocks.
class AllRecords : public IndexFile::Source {
   public:
    explicit AllRecords(const TableFile& table);
    bool next(RecordNumber& number, const char*& bytes) override;

   private:
    const TableFile& table_;
    const std::size_t length_;
    const RecordNumber room_;            // records in a block
    std::optional<RecordNumber> count_;  // when the reading begins
    Buffer block_;
    RecordNumber next_ = 1, first_ = 1, many_ = 0;
};

}  // namespace tables
