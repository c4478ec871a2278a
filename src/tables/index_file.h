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
#include <chrono>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "tables/file.h"
#include "tables/key_expression.h"
#include "tables/record.h"

namespace tables {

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
        std::optional<KeyExpression> key;  // empty: a text that is not understood here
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
    // Writes a complete index into the new, empty file in one pass over the table.
    static void build(File& file, const std::shared_ptr<const Layout>& layout,
                      const std::vector<TagSpec>& tags, Source& records);
    // The same in place, while others have the file open: new pages first, roots last and at their
    // old offsets, then the counter. Tags that are missing are added, others than `tags` dropped. A
    // file whose directory is damaged is written anew from the start.
    void rebuild(const std::vector<TagSpec>& tags, Source& records);

    const std::vector<Tag>& tags() const { return tags_; }  // in the order in which they were made
    int find(QByteArrayView name) const;                    // -1 if missing; any letter case

    // What became of a record: null before for an appended one, null after never occurs, since
    // records marked deleted keep their keys.
    struct Change {
        RecordNumber number;
        const char* before;
        const char* after;
    };
    // Brings every tag in step with the changes, under the exclusive lock. Keys that did not change
    // cost no lock and no write.
    void update(std::span<const Change> changes);

    // Is (key of these bytes, number) in every tag that should hold it? The cheap test on opening.
    bool holds(RecordNumber number, const char* bytes);
    // Reads every page; throws Damaged when links, orders, counts or free pages contradict.
    void check();

    void flush();
    File& file() { return *file_; }
    ~IndexFile();

   private:
    friend class TagWalk;
    IndexFile();
    struct Pages;  // page cache and tree operations
    std::unique_ptr<File> file_;
    std::shared_ptr<const Layout> layout_;
    std::vector<Tag> tags_;
    std::unique_ptr<Pages> pages_;
    std::uint64_t ownChanges_ = 0;  // raised by each update from this process
};

// A place in a tag, in stored order (ascending keys, equal keys by record number; descending tags
// are walked backwards by whoever reads them). It keeps a copy of one leaf: steps inside it cost no
// lock while the copy is young and this process has written nothing; otherwise the place is looked
// up again, so entries written meanwhile, here or elsewhere, are met.
class TagWalk {
   public:
    TagWalk(IndexFile& index, int tag);

    bool first();
    bool last();
    bool next();      // false at the end; the place stays on the last entry
    bool previous();  // false at the beginning; the place stays on the first entry

    // To the first / last entry whose key begins with `key`. False: there is none, the place is
    // unchanged.
    bool findFirst(std::string_view key);
    bool findLast(std::string_view key);
    // To the first entry not below (key, number); false when all are below.
    bool findFrom(std::string_view key, RecordNumber number);

    bool isPlaced() const { return entry_ >= 0; }
    RecordNumber record() const { return records_[entry_]; }
    std::string_view key() const { return {keys_.data() + std::size_t(entry_) * keyLength_,
                                           std::size_t(keyLength_)}; }

   private:
    IndexFile* index_;
    int tag_;
    int keyLength_;
    int entry_ = -1;
    std::string keys_;
    std::vector<RecordNumber> records_;
    std::uint32_t left_ = 0, right_ = 0;
    std::uint32_t counter_ = 0;
    std::uint64_t ownChanges_ = 0;
    std::chrono::steady_clock::time_point copied_;
};

}  // namespace tables
