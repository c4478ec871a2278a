#include "tables/tree_builder.h"

#include "tables/error.h"

namespace tables {

namespace {
constexpr std::size_t LongestWrite = 256 * 1024;
constexpr PageOffset LargestFile = 0x7FFFF000;  // stays in front of its lock bytes
}  // namespace

PageOffset PageWriter::append(PageOffset size) {
    if (end_ >= LargestFile - size)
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

TreeBuilder::TreeBuilder(const TreeShape& tree, PageWriter& pages, int room)
    : tree_(tree), pages_(pages), room_(room), leaf_(tree) {}

void TreeBuilder::add(const char* key, RecordNumber record) {
    if (leaf_.add(key, record, room_)) return;
    if (place_ == NoPage) place_ = pages_.next();
    const PageOffset right = pages_.next();
    endLeaf(right);
    place_ = right;
    leaf_.clear();
    leaf_.add(key, record);
}

void TreeBuilder::endLeaf(PageOffset right) {
    char page[PageSize] = {};
    PageHead::setKind(page, PageHead::Leaf);
    PageHead::setLeft(page, left_);
    PageHead::setRight(page, right);
    leaf_.write(page);
    pages_.put(place_, page);
    keys_.insert(keys_.end(), leaf_.lastKey(), leaf_.lastKey() + tree_.keyLength);
    children_.push_back({leaf_.lastRecord(), place_});
    left_ = place_;
}

void TreeBuilder::finish(char* root) {
    std::memset(root, 0, PageSize);
    PageHead::setLeft(root, NoPage);
    PageHead::setRight(root, NoPage);
    if (place_ == NoPage) {
        PageHead::setKind(root, PageHead::Root | PageHead::Leaf);
        leaf_.write(root);
        return;
    }
    endLeaf(NoPage);
    const std::size_t length = std::size_t(tree_.keyLength);
    const std::size_t capacity = std::size_t(InteriorPage::capacity(tree_.keyLength));
    const auto put = [&](char* page, std::size_t from, std::size_t to) {
        PageHead::setCount(page, int(to - from));
        for (std::size_t i = from; i < to; ++i)
            InteriorPage::put(page, int(i - from), {keys_.data() + i * length, length},
                              children_[i].record, children_[i].page);
    };
    while (children_.size() > capacity) {
        const std::size_t many = (children_.size() + capacity - 1) / capacity;
        std::vector<char> keys;
        std::vector<Child> level;
        PageOffset left = NoPage, here = pages_.next();
        for (std::size_t i = 0; i < many; ++i) {
            const std::size_t from = children_.size() * i / many;
            const std::size_t to = children_.size() * (i + 1) / many;
            const PageOffset right = i + 1 < many ? pages_.next() : NoPage;
            char page[PageSize] = {};
            PageHead::setLeft(page, left);
            PageHead::setRight(page, right);
            put(page, from, to);
            pages_.put(here, page);
            const char* last = keys_.data() + (to - 1) * length;
            keys.insert(keys.end(), last, last + length);
            level.push_back({children_[to - 1].record, here});
            left = std::exchange(here, right);
        }
        keys_ = std::move(keys);
        children_ = std::move(level);
    }
    PageHead::setKind(root, PageHead::Root);
    put(root, 0, children_.size());
}

}  // namespace tables
