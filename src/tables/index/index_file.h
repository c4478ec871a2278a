// A compound index (.cdx, .B2X, ...): one sorted tree of (key, record number) for each tag.
//
// Pages of 512 bytes. Offset 0: file header (root of the tag directory, first free page, change
// counter). The directory is a tree of tag names that leads to the tag headers (1,024 bytes each),
// these lead to their roots. Leaves hold keys packed against their neighbours; interior pages repeat
// the last key of each child.
//
// The file is shared with other programs: its lock byte is held for one operation, and what was read
// before counts only while the change counter stands where it stood.
#pragma once

#include <QByteArray>
#include <QtEndian>
#include <array>
#include <chrono>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "tables/file.h"
#include "tables/index/key_expression.h"
#include "tables/record.h"

namespace tables {

class KeyCollector;

struct TagSpec {
    QByteArray name;
    QByteArray key;
    QByteArray filter = {};
    bool descending = false;
    bool unique = false;
};

class IndexFile {
   public:
    struct Tag {
        TagSpec spec;
        int keyLength = 0;
        std::optional<KeyExpression>
            key;  // empty: a text, or an order, that is not understood here
        std::optional<KeyExpression> filter;
        std::uint32_t header = 0;  // offset of the tag header

        // Can keys be computed, so that the tag can be kept current and built anew?
        bool isUnderstood() const { return key && (spec.filter.isEmpty() || filter); }
    };

    // Reads the directory. Throws Damaged when it, or a tag header, makes no sense.
    static std::unique_ptr<IndexFile> open(std::unique_ptr<File> file,
                                           std::shared_ptr<const Layout> layout);

    // Supplies every record of the table in the order of entry: sets number and bytes, false at the
    // end. Deleted records too.
    class Source {
       public:
        virtual ~Source() = default;
        virtual bool next(RecordNumber& number, const char*& bytes) = 0;
    };
    // Writes a complete index into the new, empty file in one pass over the table. UnknownKind when
    // a tag's texts are not understood.
    static void build(File& file, const std::shared_ptr<const Layout>& layout,
                      const std::vector<TagSpec>& tags, Source& records);
    // The same in place, while others have the file open: new pages first, roots last and at their
    // old offsets, then the counter. Tags that are missing are added, others than `tags` dropped. A
    // file whose directory is damaged is written anew from the start. The caller keeps others from
    // writing to the table meanwhile.
    void rebuild(const std::vector<TagSpec>& tags, Source& records);
    // The same for a file that open() found damaged.
    static std::unique_ptr<IndexFile> renew(std::unique_ptr<File> file,
                                            std::shared_ptr<const Layout> layout,
                                            const std::vector<TagSpec>& tags, Source& records);

    // In the order in which they were made. Any operation may find that another program has built
    // the file anew with other tags: keep no references.
    const std::vector<Tag>& tags() const { return tags_; }
    int find(QByteArrayView name) const;  // -1 if missing; any letter case

    // What became of a record: null before for an appended one, null after never occurs, since
    // records marked deleted keep their keys.
    struct Change {
        RecordNumber number;
        const char* before;
        const char* after;
    };
    // Brings every tag in step with the changes, under the exclusive lock. Keys that did not change
    // cost no lock and no write. Throws Damaged, and has written nothing, when the old key of a
    // record is missing: the index is out of step and must be built anew.
    void update(std::span<const Change> changes);

    // Is (key of these bytes, number) in every tag that should hold it, or in this one? The cheap test
    // whether an index was left behind. Says nothing of tags that are not understood, and of unique
    // ones.
    bool holds(RecordNumber number, const char* bytes);
    bool holds(int tag, RecordNumber number, const char* bytes);
    // The same for the first `many` records, at one go.
    bool holdsFirst(RecordNumber many, Source& records);
    // How many entries a tag has. Reads its leaves in few large blocks, and no keys.
    RecordNumber entries(int tag);
    // Reads every page; throws Damaged when links, orders, counts or free pages contradict. Answers
    // how many pages are lost: in no tree and not free, as a killed program may leave them.
    int check();

    void flush() { file_->flush(); }
    File& file() { return *file_; }
    // Another number whenever anybody has changed it.
    std::uint32_t changeCounter() const;
    // Another number whenever somebody else has. Takes no lock as long as nobody has.
    std::uint64_t othersChanges();
    ~IndexFile();

   private:
    friend class TagWalk;
    struct Trees;  // page cache, and the tree of each tag
    IndexFile(std::unique_ptr<File> file, std::shared_ptr<const Layout> layout);
    File::Lock lock(File::LockKind kind);
    void readTags();
    bool holdsLocked(std::size_t tag, RecordNumber number, const char* bytes);
    bool noteKeys(const Change& change, std::size_t room);
    void rebuildLocked(const std::vector<TagSpec>& tags, KeyCollector& keys, Source& records);
    void rebuildInPlace(const std::vector<TagSpec>& tags, KeyCollector& keys);

    std::unique_ptr<File> file_;
    std::shared_ptr<const Layout> layout_;
    std::vector<Tag> tags_;
    std::unique_ptr<Trees> trees_;
    std::uint64_t ownChanges_ = 0;  // raised by each update from this process
};

// A place in a tag, in stored order (ascending keys, equal keys by record number; descending tags
// are walked backwards by whoever reads them). It keeps a copy of one leaf: steps inside it cost no
// lock while the copy is young and this process has written nothing; otherwise the place is looked
// up again, so entries written meanwhile, here or elsewhere, are met.
class TagWalk {
   public:
    // Throws UnknownKind when the tag's order is not understood, and has to be built anew.
    TagWalk(IndexFile& index, int tag);

    bool first();
    bool last();
    bool next();      // false at the end; the place stays on the last entry
    bool previous();  // false at the beginning; the place stays on the first entry

    // To the first / last entry whose key begins with `key`. Times are the same within half a
    // second. False: there is none, the place is unchanged.
    bool findFirst(std::string_view key);
    bool findLast(std::string_view key);
    // To the first entry not below (key, number); false when all are below.
    bool findFrom(std::string_view key, RecordNumber number);

    bool isPlaced() const { return entry_ >= 0; }
    RecordNumber record() const { return recordAt(entry_); }
    // The record so many entries away, as far as the copy reaches; else 0.
    RecordNumber near(int entries) const {
        const int entry = entry_ + entries;
        return entry >= 0 && entry < count_ ? recordAt(entry) : 0;
    }
    std::string_view key() const;  // valid until the next step

   private:
    struct Found;
    static constexpr int FirstEntry = 24;

    RecordNumber recordAt(int entry) const {
        const char* at = leaf_.data() + FirstEntry + entry * entryBytes_;
        return RecordNumber(qFromLittleEndian<quint64>(at) & recordMask_);
    }
    template <class Work>
    bool read(Work&& work);
    bool isMine(const IndexFile::Tag& tag) const {
        return tag.header == header_ && tag.keyLength == keyLength_ && tag.key &&
               tag.spec.name == name_;
    }
    File::Lock lock();
    bool isFresh() const;
    bool isCurrent() const;
    Found locate(std::string_view key, RecordNumber number) const;
    bool stepBack(Found& found) const;
    std::pair<std::string, RecordNumber> entryAt(const Found& found) const;
    bool isWholeTime(std::string_view key) const;
    void place(const Found& found);
    void enter(const Found& found, bool forward);
    bool enterKnown(bool forward);

    IndexFile* index_;
    int tag_;
    QByteArray name_;  // finds the tag again, should another program add or drop some
    std::uint32_t header_;
    int keyLength_;
    char fill_;

    int entry_ = -1;
    int count_ = 0;
    int entryBytes_ = 0;
    std::uint64_t recordMask_ = 0;
    std::array<char, 520> leaf_;  // a page and its margin
    std::uint64_t age_ = 0;
    std::uint64_t ownChanges_ = 0;
    std::chrono::milliseconds copied_{};

    // Keys are made when they are asked for: of one entry first, then of all.
    mutable std::string key_;
    mutable int keyEntry_ = -1;
    mutable std::vector<char> keys_;
};

}  // namespace tables
