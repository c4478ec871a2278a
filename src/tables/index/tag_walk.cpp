// Walking through a tag, with a copy of one leaf.
#include <QScopeGuard>
#include <algorithm>

#include "tables/error.h"
#include "tables/index/index_trees.h"
#include "tables/storage/rough_time.h"

namespace tables {

// An entry in a page of the cache, or the place behind the last one.
struct TagWalk::Found {
    PageOffset leaf;
    int entry;
    int count;
    int sharedHere = 0;    // leading bytes that the sought key has in common with this entry,
    int sharedBefore = 0;  // and with the one before it in the leaf
    bool isEnd() const { return entry == count; }
};

TagWalk::TagWalk(IndexFile& index, int tag) : index_(&index), tag_(tag) {
    const IndexFile::Tag& found = index.tags().at(std::size_t(tag));
    if (!found.key)
        throw TableError(
            Trouble::UnknownKind, index.file().path(),
            "the key of tag " + QString::fromLatin1(found.spec.name) + " is not understood");
    name_ = found.spec.name;
    header_ = found.header;
    keyLength_ = found.keyLength;
    fill_ = found.key->fill();
}

// Reads in the index: without its lock where all that is needed is in memory and still holds.
template <class Work>
bool TagWalk::read(Work&& work) {
    PageCache& pages = index_->trees_->pages;
    const auto& tags = index_->tags();
    const bool isKnown = std::size_t(tag_) < tags.size() && isMine(tags[std::size_t(tag_)]);
    if (isKnown && index_->trees_->age == pages.age() && pages.glance()) {
        const auto end = qScopeGuard([&pages] { pages.close(); });
        try {
            return work();
        } catch (const PageCache::ChangedMeanwhile&) {
        }
    }
    const File::Lock lock = this->lock();
    return work();
}

File::Lock TagWalk::lock() {
    File::Lock lock = index_->lock(File::LockKind::Shared);
    // Another program may have built the file anew with other tags.
    const auto& tags = index_->tags();
    if (std::size_t(tag_) >= tags.size() || !isMine(tags[std::size_t(tag_)])) {
        const auto found =
            std::ranges::find_if(tags, [this](const IndexFile::Tag& tag) { return isMine(tag); });
        if (found == tags.end())
            throw TableError(Trouble::Damaged, index_->file().path(), "a tag is no longer there");
        tag_ = int(found - tags.begin());
    }
    return lock;
}

bool TagWalk::isFresh() const {
    return ownChanges_ == index_->ownChanges_ && roughTime() - copied_ < Trust;
}

// While reading: does the copy still stand in the file?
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
        const LeafPage::Place place = leaf.find(sought);
        const PageOffset right = PageHead::right(page);
        if (place.entry < leaf.count() || right == NoPage)
            return {offset, place.entry, leaf.count(), place.sharedHere, place.sharedBefore};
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
    return read([this] {
        const Found found = locate("", 0);
        if (!found.isEnd()) place(found);
        return !found.isEnd();
    });
}

bool TagWalk::last() {
    return read([this] {
        Found found = locate("", LastRecord);
        if (!stepBack(found)) return false;
        place(found);
        return true;
    });
}

bool TagWalk::next() {
    if (entry_ < 0) return first();
    if (entry_ + 1 < count_ && isFresh()) return ++entry_, true;
    if (entry_ + 1 == count_ && enterKnown(true)) return true;
    return read([this] {
        if (entry_ + 1 < count_ && isCurrent()) {
            copied_ = roughTime();
            return ++entry_, true;
        }
        if (record() == LastRecord) return false;
        const Found found = locate(key(), record() + 1);
        if (found.isEnd()) return false;
        enter(found, true);
        return true;
    });
}

bool TagWalk::previous() {
    if (entry_ < 0) return last();
    if (entry_ > 0 && isFresh()) return --entry_, true;
    if (entry_ == 0 && enterKnown(false)) return true;
    return read([this] {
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
    });
}

bool TagWalk::findFirst(std::string_view key) {
    if (key.size() > std::size_t(keyLength_)) return false;
    return read([=, this] {
        Found found;
        if (isWholeTime(key)) {
            const auto [early, late] = aroundTime(key);
            found = locate(early, 0);
            if (found.isEnd() || entryAt(found).first > late) return false;
        } else {
            found = locate(key, 0);
            if (found.isEnd() || found.sharedHere < int(key.size())) return false;
        }
        place(found);
        return true;
    });
}

bool TagWalk::findLast(std::string_view key) {
    if (key.size() > std::size_t(keyLength_)) return false;
    return read([=, this] {
        const std::string last = isWholeTime(key) ? aroundTime(key).second : std::string(key);
        Found found = locate(last, LastRecord);
        const bool isKnown = found.entry > 0 && found.sharedBefore == int(key.size());
        if (!stepBack(found)) return false;
        if (!isKnown) {
            const std::string first = isWholeTime(key) ? aroundTime(key).first : last;
            if (entryAt(found).first.compare(0, first.size(), first) < 0) return false;
        }
        place(found);
        return true;
    });
}

bool TagWalk::findFrom(std::string_view key, RecordNumber number) {
    return read([=, this] {
        const Found found = locate(key.substr(0, std::size_t(keyLength_)), number);
        if (!found.isEnd()) place(found);
        return !found.isEnd();
    });
}

// Times are the same within half a second; the beginning of one means nothing.
bool TagWalk::isWholeTime(std::string_view key) const {
    return key.size() == std::size_t(keyLength_) &&
           index_->tags()[std::size_t(tag_)].key->type() == KeyType::Time;
}

}  // namespace tables
