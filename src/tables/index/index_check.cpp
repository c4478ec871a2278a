// Reads a whole index and compares everything in it that is said twice.
#include <algorithm>

#include "tables/error.h"
#include "tables/index/index_trees.h"

namespace tables {

namespace {

class Checker {
   public:
    Checker(PageCache& pages, const File& file)
        : pages_(pages), used_(std::size_t((file.size() + PageSize - 1) / PageSize)), file_(file) {}

    void use(PageOffset offset) {
        const std::size_t page = offset / PageSize;
        if (offset % PageSize != 0 || page >= used_.size()) damaged("a link leads out of the file");
        if (used_[page]) damaged("a page is used twice");
        used_[page] = true;
    }

    void checkTree(const Tree& tree) {
        tree_ = &tree;
        height_ = 0;
        leafDepth_ = -1;
        lastKey_.clear();
        use(tree.root);
        if (!PageHead::isRoot(pages_.page(tree.root))) damaged("a root is none");
        checkPage(tree.root, 0);
        for (std::size_t level = 0; level < height_; ++level)
            if (PageHead::right(pages_.page(levels_[level])) != NoPage)
                damaged("a level does not end");
    }

    void checkFreePages() {
        for (PageOffset page = pages_.firstFree(); page != 0 && page != NoPage;
             page = qFromLittleEndian<quint32>(pages_.page(page)))
            use(page);
    }

    int lostPages() const { return int(std::count(used_.begin(), used_.end(), false)); }

   private:
    [[noreturn]] void damaged(const char* what) const {
        throw TableError(Trouble::Damaged, file_.path(), QString::fromLatin1(what));
    }

    void checkPage(PageOffset offset, int depth) {
        if (depth >= DeepestTree) damaged("a tree of keys has no end");
        pages_.trim();
        char page[PageSize + PageMargin] = {};  // of its own: the cache may give pages back
        std::copy_n(pages_.page(offset), PageSize, page);
        checkNeighbours(offset, page, depth);
        if (PageHead::isLeaf(page)) {
            checkLeaf(page, depth);
            return;
        }
        const InteriorPage interior(tree_->shape, page);
        for (int i = 0; i < interior.count(); ++i) {
            use(interior.child(i));
            if (PageHead::isRoot(pages_.page(interior.child(i)))) damaged("a root has a parent");
            checkPage(interior.child(i), depth + 1);
            if (interior.key(i) != lastKey_ || interior.record(i) != lastRecord_)
                damaged("a page does not repeat the last key of its child");
        }
    }

    void checkNeighbours(PageOffset offset, const char* page, int depth) {
        if (std::size_t(depth) == height_) {
            if (PageHead::left(page) != NoPage) damaged("a level does not begin");
            levels_[height_++] = offset;
            return;
        }
        PageOffset& left = levels_[std::size_t(depth)];
        if (PageHead::left(page) != left || PageHead::right(pages_.page(left)) != offset)
            damaged("neighbouring pages disagree");
        left = offset;
    }

    void checkLeaf(const char* page, int depth) {
        if (leafDepth_ < 0) leafDepth_ = depth;
        if (depth != leafDepth_) damaged("leaves lie on different levels");
        const LeafPage leaf(tree_->shape, page);
        if (leaf.count() == 0 && depth > 0) damaged("an empty leaf was left in a tree");
        if (leaf.count() > 0 &&
            leaf.size() + int(qFromLittleEndian<quint16>(page + 12)) != LeafPage::Room)
            damaged("a leaf miscounts its free bytes");
        leaf.unpack(keys_, records_);
        const std::size_t length = std::size_t(tree_->shape.keyLength);
        for (std::size_t i = 0; i < records_.size(); ++i) {
            const std::string_view key(keys_.data() + i * length, length);
            if (!lastKey_.empty() &&
                (key < lastKey_ || (key == lastKey_ && records_[i] <= lastRecord_)))
                damaged("keys are out of order");
            lastKey_ = key;
            lastRecord_ = records_[i];
        }
    }

    PageCache& pages_;
    std::vector<bool> used_;
    const File& file_;
    const Tree* tree_ = nullptr;
    std::array<PageOffset, DeepestTree> levels_;  // the page seen last on each
    std::size_t height_ = 0;
    int leafDepth_ = -1;
    std::string lastKey_;
    RecordNumber lastRecord_ = 0;
    std::vector<char> keys_;
    std::vector<RecordNumber> records_;
};

}  // namespace

int IndexFile::check() {
    const File::Lock lock = this->lock(File::LockKind::Shared);
    Checker checker(trees_->pages, *file_);
    checker.use(0);
    checker.use(PageSize);
    checker.checkTree(trees_->directory);
    for (std::size_t i = 0; i < tags_.size(); ++i) {
        checker.use(tags_[i].header);
        checker.use(tags_[i].header + PageSize);
        checker.checkTree(trees_->of(tags_[i], i));
    }
    checker.checkFreePages();
    return checker.lostPages();
}

}  // namespace tables
