// Walking through a tag, with a copy of one leaf.
#include <algorithm>

#include "tables/error.h"
#include "tables/index_trees.h"
#include "tables/rough_time.h"

namespace tables {

// An entry in a page of the cache, or the place behind the last one.
struct TagWalk::Found {
    PageOffset leaf;
    int entry;
    int count;
    bool isEnd() const { return entry == count; }
};

TagWalk::TagWalk(IndexFile& index, int tag) : index_(&index), tag_(tag) {
    const IndexFile::Tag& found = index.tags().at(std::size_t(tag));
    if (!found.key)
        throw TableError(
            Trouble::UnknownKind, index.file().path(),
            "the key of tag " + QString::fromLatin1(found.spec.name) + " is not understood");
    header_ = found.header;
    keyLength_ = found.keyLength;
    fill_ = found.key->fill();
}

File::Lock TagWalk::lock() {
    File::Lock lock = index_->lock(File::LockKind::Shared);
    // Another program may have built the file anew with other tags.
    const auto& tags = index_->tags();
    const auto isMine = [this](const IndexFile::Tag& tag) {
        return tag.header == header_ && tag.keyLength == keyLength_ && tag.key;
    };
    if (std::size_t(tag_) >= tags.size() || !isMine(tags[std::size_t(tag_)])) {
        const auto found = std::find_if(tags.begin(), tags.end(), isMine);
        if (found == tags.end())
            throw TableError(Trouble::Damaged, index_->file().path(), "a tag is no longer there");
        tag_ = int(found - tags.begin());
    }
    return lock;
}

bool TagWalk::isFresh() const {
    return ownChanges_ == index_->ownChanges_ && roughTime() - copied_ < Trust;
}

// Under the lock: does the copy still stand in the file?
bool TagWalk::isCurrent() const {
    return ownChanges_ == index_->ownChanges_ && age_ == index_->trees_->pages.age();
}

TagWalk::Found TagWalk::locate(std::string_view key, RecordNumber number) const {
    PageCache& pages = index_->trees_->pages;
    const Tree& tree = index_->trees_->of(index_->tags()[std::size_t(tag_)], std::size_t(tag_));
    const Sought sought{key, number};
    PageOffset offset = findLeaf(pages, tree, sought);
    for (int hops = 0; hops < 2; ++hops) {
        const char* page = pages.page(offset);
        const LeafPage leaf(tree.shape, page);
        const int entry = leaf.find(sought).entry;
        const PageOffset right = PageHead::right(page);
        if (entry < leaf.count() || right == NoPage) return {offset, entry, leaf.count()};
        offset = right;  // the last key of this leaf went without the level above being told
    }
    tree.shape.damaged("leaves are out of order");
}

bool TagWalk::stepBack(Found& found) const {
    if (found.entry == 0) {
        PageCache& pages = index_->trees_->pages;
        found.leaf = PageHead::left(pages.page(found.leaf));
        if (found.leaf == NoPage) return false;
        const Tree& tree = index_->trees_->ofTags[std::size_t(tag_)];
        found.entry = found.count = LeafPage(tree.shape, pages.page(found.leaf)).count();
        if (found.count == 0) tree.shape.damaged("an empty leaf was left in a tree");
    }
    --found.entry;
    return true;
}

std::pair<std::string, RecordNumber> TagWalk::entryAt(const Found& found) const {
    std::string key(std::size_t(keyLength_), '\0');
    const Tree& tree = index_->trees_->ofTags[std::size_t(tag_)];
    const LeafPage leaf(tree.shape, index_->trees_->pages.page(found.leaf));
    leaf.copyKey(found.entry, key.data());
    return {std::move(key), leaf.record(found.entry)};
}

void TagWalk::place(const Found& found) {
    const char* page = index_->trees_->pages.page(found.leaf);
    std::copy_n(page, PageSize, leaf_.data());
    std::fill(leaf_.begin() + PageSize, leaf_.end(), '\0');
    entry_ = found.entry;
    count_ = found.count;
    entryBytes_ = std::uint8_t(page[23]);
    recordMask_ = (std::uint64_t(1) << page[20]) - 1;
    age_ = index_->trees_->pages.age();
    ownChanges_ = index_->ownChanges_;
    copied_ = roughTime();
    keyEntry_ = -1;
    keys_.clear();
}

std::string_view TagWalk::key() const {
    const std::size_t length = std::size_t(keyLength_);
    if (keys_.empty() && keyEntry_ != entry_) {
        const TreeShape shape{keyLength_, fill_, &index_->file()};
        const LeafPage leaf(shape, leaf_.data());
        if (keyEntry_ < 0) {
            key_.resize(length);
            leaf.copyKey(entry_, key_.data());
            keyEntry_ = entry_;
        } else {
            std::vector<RecordNumber> unused;
            leaf.unpack(keys_, unused);
        }
    }
    return keys_.empty() ? std::string_view(key_)
                         : std::string_view(keys_.data() + std::size_t(entry_) * length, length);
}

// Comes to a leaf while walking. Whatever a damaged file holds, the walk must come to an end: where
// it will leave the leaf must lie beyond where it came in.
void TagWalk::enter(const Found& found, bool forward) {
    const auto first = entryAt(found);
    const auto edge = entryAt({found.leaf, forward ? found.count - 1 : 0, found.count});
    if (forward ? edge < first : edge > first)
        throw TableError(Trouble::Damaged, index_->file().path(), "a leaf is out of order");
    place(found);
}

// To the next leaf without a lock, when it came into memory together with this one.
bool TagWalk::enterKnown(bool forward) {
    if (!isFresh() || !isCurrent()) return false;
    const PageOffset leaf = forward ? PageHead::right(leaf_.data()) : PageHead::left(leaf_.data());
    const char* page = index_->trees_->pages.known(leaf);
    if (!page) return false;
    const int count = LeafPage(index_->trees_->ofTags[std::size_t(tag_)].shape, page).count();
    const Found found{leaf, forward ? 0 : count - 1, count};
    const std::pair here(std::string(key()), record());
    if (count == 0 || (forward ? entryAt(found) <= here : entryAt(found) >= here)) return false;
    const auto copied = copied_;
    enter(found, forward);
    copied_ = copied;
    return true;
}

bool TagWalk::first() {
    const File::Lock lock = this->lock();
    const Found found = locate("", 0);
    if (found.isEnd()) return false;
    place(found);
    return true;
}

bool TagWalk::last() {
    const File::Lock lock = this->lock();
    Found found = locate("", LastRecord);
    if (!stepBack(found)) return false;
    place(found);
    return true;
}

bool TagWalk::next() {
    if (entry_ < 0) return first();
    if (entry_ + 1 < count_ && isFresh()) return ++entry_, true;
    if (entry_ + 1 == count_ && enterKnown(true)) return true;
    const File::Lock lock = this->lock();
    if (entry_ + 1 < count_ && isCurrent()) {
        copied_ = roughTime();
        return ++entry_, true;
    }
    if (record() == LastRecord) return false;
    const Found found = locate(key(), record() + 1);
    if (found.isEnd()) return false;
    enter(found, true);
    return true;
}

bool TagWalk::previous() {
    if (entry_ < 0) return last();
    if (entry_ > 0 && isFresh()) return --entry_, true;
    if (entry_ == 0 && enterKnown(false)) return true;
    const File::Lock lock = this->lock();
    if (entry_ > 0 && isCurrent()) {
        copied_ = roughTime();
        return --entry_, true;
    }
    Found found = locate(key(), record());
    if (!stepBack(found)) return false;
    if (entryAt(found) > std::pair(std::string(key()), record()))
        throw TableError(Trouble::Damaged, index_->file().path(), "leaves are out of order");
    enter(found, false);
    return true;
}

bool TagWalk::findFirst(std::string_view key) {
    if (key.size() > std::size_t(keyLength_)) return false;
    const File::Lock lock = this->lock();
    const auto [early, late] = rangeOf(key);
    const Found found = locate(early, 0);
    if (found.isEnd() || entryAt(found).first.compare(0, late.size(), late) > 0) return false;
    place(found);
    return true;
}

bool TagWalk::findLast(std::string_view key) {
    if (key.size() > std::size_t(keyLength_)) return false;
    const File::Lock lock = this->lock();
    const auto [early, late] = rangeOf(key);
    Found found = locate(late, LastRecord);
    if (!stepBack(found) || entryAt(found).first.compare(0, early.size(), early) < 0) return false;
    place(found);
    return true;
}

bool TagWalk::findFrom(std::string_view key, RecordNumber number) {
    const File::Lock lock = this->lock();
    const Found found = locate(key.substr(0, std::size_t(keyLength_)), number);
    if (found.isEnd()) return false;
    place(found);
    return true;
}

// All keys that a sought one stands for: times are the same within half a second.
std::pair<std::string, std::string> TagWalk::rangeOf(std::string_view key) const {
    const bool isTime = index_->tags()[std::size_t(tag_)].key->type() == KeyType::Time;
    if (isTime && key.size() == std::size_t(keyLength_)) return aroundTime(key);
    return {std::string(key), std::string(key)};
}

}  // namespace tables
