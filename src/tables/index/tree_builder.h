// Builds trees of an index from sorted keys, page by page.
#pragma once

#include <deque>

#include "tables/index/index_leaf.h"

namespace tables {

// Hands out places in an index file and writes pages there, neighbouring ones together.
class PageWriter {
   public:
    // Pages in `free` are used first, then those from `end` on.
    PageWriter(File& file, PageOffset end, std::deque<PageOffset> free = {})
        : file_(file), end_(end), free_(std::move(free)) {}

    PageOffset next();
    PageOffset nextHeader();  // two pages side by side, always at the end
    void put(PageOffset offset, const char* page);
    void setRight(PageOffset offset, PageOffset right);  // of a page that was put
    void flush();

    PageOffset end() const { return end_; }
    const std::vector<PageOffset>& used() const { return used_; }

   private:
    PageOffset append(PageOffset size);

    File& file_;
    PageOffset end_;
    std::deque<PageOffset> free_;
    std::vector<PageOffset> used_;
    PageOffset start_ = 0;  // of what waits to be written
    std::vector<char> waiting_;
};

// Interior pages stand behind the pages they lead to, so that the way down to one leaf lies together:
// keys that come in rising order change the last page of every level.
class TreeBuilder {
   public:
    // Full leaves are small, but the next key that comes splits them.
    static constexpr int UsualRoom = LeafPage::Room * 9 / 10;

    TreeBuilder(const TreeShape& tree, PageWriter& pages, int room = UsualRoom);

    // In order. The key's bytes must stay until the next one has been added.
    void add(const char* key, RecordNumber record);
    // Writes all but the root, whose place is the caller's business.
    void finish(char* root);

   private:
    // The interior page of one level that is being filled.
    struct Level {
        std::vector<char> entries;
        int count = 0;
        PageOffset left = NoPage;
    };
    void endLeaf();
    void endInterior(std::size_t level);
    void addChild(std::size_t level, std::string_view key, RecordNumber record, PageOffset page);
    PageOffset put(char* page, PageOffset& left);

    const TreeShape& tree_;
    PageWriter& pages_;
    int room_;
    int most_;  // children of an interior page
    LeafWriter leaf_;
    PageOffset lastLeaf_ = NoPage;
    std::vector<Level> levels_;  // from the lowest up
};

}  // namespace tables
