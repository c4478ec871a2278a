// One sorted tree in a compound index: finding a leaf, and taking in changes.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "tables/index/index_leaf.h"
#include "tables/index/page_cache.h"

namespace tables {

struct Tree {
    TreeShape shape;
    PageOffset root = 0;    // stays where it is, whatever the tree's height
    std::uint64_t age = 0;  // of the pages when the root was looked up
};

// Trees of 240-byte keys branch in two; deeper than this leads only a link in a circle.
constexpr int DeepestTree = 64;

// The leaf with the first entry that is not below; the last leaf when all are. An empty key with
// number 0 leads to the first leaf, with LastRecord to the last.
PageOffset findLeaf(PageCache& pages, const Tree& tree, const Sought& sought);
bool holdsEntry(PageCache& pages, const Tree& tree, const Sought& entry);
// Goes through the entries from the first that is not below, until `visit` answers false.
void visitEntries(PageCache& pages, const Tree& tree, const Sought& from,
                  const std::function<bool(std::string_view key, RecordNumber record)>& visit);
// The stored key of a record whose time may differ from `key` in its last bits; nothing if there is
// none within half a second.
std::optional<std::string> storedTimeKey(PageCache& pages, const Tree& tree, const Sought& entry);
// The keys half a second before and after a time's.
std::pair<std::string, std::string> aroundTime(std::string_view key);

struct KeyChange {
    const char* key;
    RecordNumber record;
    bool isRemoved;  // else added
};

// Takes changes into a tree, leaf by leaf: each is unpacked and packed once, however many changes
// belong into it. Everything happens in the page cache.
class TreeChanger {
   public:
    TreeChanger(PageCache& pages, const Tree& tree);

    // In order of key and record, each entry once. An added entry may be there already; a removed
    // one that is missing throws Damaged: the index is not in step with its table.
    void apply(std::span<const KeyChange> changes);

   private:
    // Pages of one level with their last entries, as the level above repeats them.
    class Children {
       public:
        explicit Children(int keyLength) : keyLength_(std::size_t(keyLength)) {}
        void add(std::string_view key, RecordNumber record, PageOffset page) {
            keys_.append(key);
            links_.push_back({record, page});
        }
        int count() const { return int(links_.size()); }
        std::string_view key(int i) const {
            return {keys_.data() + std::size_t(i) * keyLength_, keyLength_};
        }
        RecordNumber record(int i) const { return links_[std::size_t(i)].record; }
        PageOffset page(int i) const { return links_[std::size_t(i)].page; }

       private:
        struct Link {
            RecordNumber record;
            PageOffset page;
        };
        std::size_t keyLength_;
        std::string keys_;
        std::vector<Link> links_;
    };
    using Changes = std::span<const KeyChange>;
    struct Entry {
        const char* key;
        RecordNumber record;
    };

    // Each answers whether the entry of a page in the level above gives way to those of `now`; there
    // are none when the page has gone.
    bool change(PageOffset offset, int depth, Changes changes, Children& now);
    bool changeLeaf(PageOffset offset, int depth, Changes changes, Children& now);
    bool changeInterior(PageOffset offset, int depth, Changes changes, Children& now);

    Changes squeezeIn(char* page, Changes changes, bool& hasNewLast) const;
    void merge(const char* page, Changes changes);
    std::vector<int> divide(bool isAppended);
    void packLeaves(PageOffset offset, int depth, bool isAppended, Children& now);
    void packInterior(PageOffset offset, int depth, const Children& entries, Children& now);
    void writeInterior(PageOffset offset, const Children& entries, int from, int to);
    // The root page keeps its place: all that it held has moved to `children`.
    void raise(const Children& children);
    void clearRoot();

    std::vector<PageOffset> spread(PageOffset offset, int depth, int count);
    void removePage(PageOffset offset);
    char* leftOf(PageOffset offset);
    char* rightOf(PageOffset offset);

    PageCache& pages_;
    const Tree& tree_;
    std::size_t keyLength_;
    LeafWriter writer_;
    std::vector<char> keys_;
    std::vector<RecordNumber> records_;
    std::vector<Entry> merged_;
};

}  // namespace tables
