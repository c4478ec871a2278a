#include "tables/index/tree_builder.h"

#include <algorithm>

#include "tables/error.h"

namespace tables {

namespace {
constexpr std::size_t LongestWrite = 256 * 1024;
constexpr PageOffset LargestTreeFile = 0x7FFFF000;  // stays in front of its lock bytes
}  // namespace

PageOffset PageWriter::append(PageOffset size) {
    if (end_ >= LargestTreeFile - size)
        throw TableError(Trouble::Full, file_.path(), "the index is full");
    return std::exchange(end_, end_ + size);
}

PageOffset PageWriter::next() {
    PageOffset offset;
    if (free_.empty()) {
        offset = append(PageSize);
    } else {
        offset = free_.front();
        free_.pop_front();
    }
    used_.push_back(offset);
    return offset;
}

PageOffset PageWriter::nextHeader() { return append(2 * PageSize); }

void PageWriter::put(PageOffset offset, const char* page) {
    if (offset != start_ + waiting_.size() || waiting_.size() >= LongestWrite) {
        flush();
        start_ = offset;
    }
    waiting_.insert(waiting_.end(), page, page + PageSize);
}

void PageWriter::flush() {
    if (!waiting_.empty()) file_.write(start_, waiting_.data(), waiting_.size());
    waiting_.clear();
}

void PageWriter::setRight(PageOffset offset, PageOffset right) {
    char bytes[4];
    qToLittleEndian(right, bytes);
    if (offset >= start_ && offset < start_ + waiting_.size())
        std::copy_n(bytes, 4, waiting_.begin() + (offset - start_ + 8));
    else
        file_.write(offset + 8, bytes, 4);
}

TreeBuilder::TreeBuilder(const TreeShape& tree, PageWriter& pages, int room)
    : tree_(tree),
      pages_(pages),
      room_(room),
      most_(std::max(2, InteriorPage::capacity(tree.keyLength) * 9 / 10)),
      leaf_(tree) {}

void TreeBuilder::add(const char* key, RecordNumber record) {
    if (leaf_.add(key, record, room_)) return;
    endLeaf();
    leaf_.clear();
    leaf_.add(key, record);
}

// Finds a place for a finished page and links it to the one on its left.
PageOffset TreeBuilder::put(char* page, PageOffset& left) {
    const PageOffset offset = pages_.next();
    PageHead::setLeft(page, left);
    PageHead::setRight(page, NoPage);
    pages_.put(offset, page);
    if (left != NoPage) pages_.setRight(left, offset);
    left = offset;
    return offset;
}

void TreeBuilder::endLeaf() {
    char page[PageSize] = {};
    PageHead::setKind(page, PageHead::Leaf);
    leaf_.write(page);
    const PageOffset offset = put(page, lastLeaf_);
    addChild(0, {leaf_.lastKey(), std::size_t(tree_.keyLength)}, leaf_.lastRecord(), offset);
}

void TreeBuilder::endInterior(std::size_t level) {
    char page[PageSize] = {};
    PageHead::setCount(page, levels_[level].count);
    std::copy(levels_[level].entries.begin(), levels_[level].entries.end(),
              page + InteriorPage::Entries);
    const PageOffset offset = put(page, levels_[level].left);
    levels_[level].count = 0;
    levels_[level].entries.clear();
    const InteriorPage written(tree_, page);
    const int last = written.count() - 1;
    addChild(level + 1, written.key(last), written.record(last), offset);
}

void TreeBuilder::addChild(std::size_t level, std::string_view key, RecordNumber record,
                           PageOffset page) {
    if (level == levels_.size()) levels_.emplace_back();
    if (levels_[level].count == most_) endInterior(level);
    Level& here = levels_[level];
    here.entries.resize(here.entries.size() + key.size() + 8);
    InteriorPage::putEntry(here.entries.data() + here.entries.size() - key.size() - 8, key, record,
                           page);
    ++here.count;
}

void TreeBuilder::finish(char* root) {
    std::memset(root, 0, PageSize);
    PageHead::setLeft(root, NoPage);
    PageHead::setRight(root, NoPage);
    if (lastLeaf_ == NoPage) {
        PageHead::setKind(root, PageHead::Root | PageHead::Leaf);
        leaf_.write(root);
        return;
    }
    endLeaf();
    for (std::size_t level = 0; level + 1 < levels_.size(); ++level)
        endInterior(level);
    PageHead::setKind(root, PageHead::Root);
    PageHead::setCount(root, levels_.back().count);
    std::copy(levels_.back().entries.begin(), levels_.back().entries.end(),
              root + InteriorPage::Entries);
}

}  // namespace tables
