#include "tables/index/index_tree.h"

#include <algorithm>

#include "tables/index/key_bytes.h"

namespace tables {

namespace {

// So many added keys are squeezed into a leaf one by one before unpacking it is quicker.
constexpr std::size_t FewChanges = 8;

int compareEntries(const char* a, RecordNumber recordOfA, const char* b, RecordNumber recordOfB,
                   std::size_t length) {
    const int order = std::memcmp(a, b, length);
    return order != 0 ? order : recordOfA < recordOfB ? -1 : recordOfA > recordOfB;
}

}  // namespace

PageOffset findLeaf(PageCache& pages, const Tree& tree, const Sought& sought) {
    PageOffset offset = tree.root;
    for (int depth = 0; depth < DeepestTree; ++depth) {
        const char* page = pages.page(offset);
        if (PageHead::isLeaf(page)) return offset;
        const InteriorPage interior(tree.shape, page);
        offset = interior.child(std::min(interior.find(sought), interior.count() - 1));
    }
    tree.shape.damaged("a tree of keys has no end");
}

bool holdsEntry(PageCache& pages, const Tree& tree, const Sought& entry) {
    const PageOffset leaf = findLeaf(pages, tree, entry);
    return LeafPage(tree.shape, pages.page(leaf)).find(entry).isFound;
}

void visitEntries(PageCache& pages, const Tree& tree, const Sought& from,
                  const std::function<bool(std::string_view, RecordNumber)>& visit) {
    const std::size_t length = std::size_t(tree.shape.keyLength);
    PageOffset offset = findLeaf(pages, tree, from);
    std::vector<char> keys;
    std::vector<RecordNumber> records;
    std::string last;
    RecordNumber lastRecord = 0;
    for (int entry = -1; offset != NoPage; entry = 0) {
        const char* page = pages.page(offset);
        const LeafPage leaf(tree.shape, page);
        leaf.unpack(keys, records);
        if (entry < 0) {
            entry = leaf.find(from).entry;
        } else if (records.empty() ||
                   compareEntries(last.data(), lastRecord, keys.data(), records[0], length) >= 0) {
            tree.shape.damaged("leaves are out of order");
        }
        for (; entry < leaf.count(); ++entry)
            if (!visit({keys.data() + std::size_t(entry) * length, length},
                       records[std::size_t(entry)]))
                return;
        if (records.empty()) return;
        last.assign(keys.end() - std::ptrdiff_t(length), keys.end());
        lastRecord = records.back();
        offset = PageHead::right(page);
    }
}

std::pair<std::string, std::string> aroundTime(std::string_view key) {
    std::string early(key), late(key);
    const std::size_t at = key.size() - NumberKeyLength;  // behind the mark of a nullable field
    const double time = numberOfKey(key.data() + at);
    putNumberKey(time - HalfSecond, early.data() + at);
    putNumberKey(time + HalfSecond, late.data() + at);
    return {early, late};
}

std::optional<std::string> storedTimeKey(PageCache& pages, const Tree& tree, const Sought& entry) {
    if (holdsEntry(pages, tree, entry)) return std::string(entry.key);
    const std::pair<std::string, std::string> range = aroundTime(entry.key);
    std::optional<std::string> found;
    visitEntries(pages, tree, {range.first, 0}, [&](std::string_view key, RecordNumber record) {
        if (key > range.second) return false;
        if (record == entry.record) found = key;
        return !found;
    });
    return found;
}

TreeChanger::TreeChanger(PageCache& pages, const Tree& tree)
    : pages_(pages),
      tree_(tree),
      keyLength_(std::size_t(tree.shape.keyLength)),
      writer_(tree.shape) {}

void TreeChanger::apply(std::span<const KeyChange> changes) {
    Children unused(tree_.shape.keyLength);
    if (!changes.empty()) change(tree_.root, 0, changes, unused);
}

bool TreeChanger::change(PageOffset offset, int depth, Changes changes, Children& now) {
    if (depth >= DeepestTree) tree_.shape.damaged("a tree of keys has no end");
    return PageHead::isLeaf(pages_.page(offset)) ? changeLeaf(offset, depth, changes, now)
                                                 : changeInterior(offset, depth, changes, now);
}

bool TreeChanger::changeLeaf(PageOffset offset, int depth, Changes changes, Children& now) {
    char* page = pages_.change(offset);
    bool hasNewLast = false;
    const Changes rest = squeezeIn(page, changes, hasNewLast);
    if (rest.empty()) {
        if (hasNewLast) now.add({changes.back().key, keyLength_}, changes.back().record, offset);
        return hasNewLast;
    }

    merge(page, rest);
    if (merged_.empty()) {
        if (depth == 0)
            clearRoot();
        else
            removePage(offset);
        return true;
    }
    // Where keys come in rising order, full pages are left behind.
    const bool isAppended =
        PageHead::right(page) == NoPage && merged_.back().key == rest.back().key &&
        (records_.empty() ||
         compareEntries(keys_.data() + keys_.size() - keyLength_, records_.back(), rest.front().key,
                        rest.front().record, keyLength_) < 0);
    packLeaves(offset, depth, isAppended, now);
    return true;
}

TreeChanger::Changes TreeChanger::squeezeIn(char* page, Changes changes, bool& hasNewLast) const {
    if (changes.size() > FewChanges) return changes;
    for (; !changes.empty() && !changes.front().isRemoved; changes = changes.subspan(1)) {
        const std::string_view key(changes.front().key, keyLength_);
        const RecordNumber record = changes.front().record;
        const LeafPage leaf(tree_.shape, page);
        const LeafPage::Place place = leaf.find({key, record});
        if (place.isFound) continue;
        if (!LeafPage::insert(tree_.shape, page, place, key, record)) break;
        hasNewLast |= place.entry == leaf.count();
    }
    return changes;
}

void TreeChanger::merge(const char* page, Changes changes) {
    LeafPage(tree_.shape, page).unpack(keys_, records_);
    merged_.clear();
    std::size_t next = 0;
    const auto key = [this](std::size_t entry) { return keys_.data() + entry * keyLength_; };
    const auto takeTo = [&](std::size_t end) {
        for (; next < end; ++next)
            merged_.push_back({key(next), records_[next]});
    };
    for (const KeyChange& change : changes) {
        std::size_t low = next, high = records_.size();
        while (low < high) {
            const std::size_t middle = (low + high) / 2;
            if (compareEntries(key(middle), records_[middle], change.key, change.record,
                               keyLength_) < 0)
                low = middle + 1;
            else
                high = middle;
        }
        takeTo(low);
        const bool isThere = low < records_.size() && records_[low] == change.record &&
                             std::memcmp(key(low), change.key, keyLength_) == 0;
        if (change.isRemoved) {
            if (!isThere) tree_.shape.damaged("the key of a record is not where it should be");
            ++next;
        } else if (!isThere) {
            merged_.push_back({change.key, change.record});
        }
    }
    takeTo(records_.size());
}

// Where each page ends, when the merged entries do not fit into one.
std::vector<int> TreeChanger::divide(bool isAppended) {
    std::vector<int> ends;
    const auto fill = [&](int enough) {
        int total = 0;
        ends.clear();
        writer_.clear();
        for (std::size_t i = 0; i < merged_.size(); ++i) {
            if (writer_.size() >= enough || !writer_.add(merged_[i].key, merged_[i].record)) {
                total += writer_.size();
                ends.push_back(int(i));
                writer_.clear();
                writer_.add(merged_[i].key, merged_[i].record);
            }
        }
        total += writer_.size();
        ends.push_back(int(merged_.size()));
        return total;
    };
    const int total = fill(LeafPage::Room + 1);
    if (!isAppended && ends.size() > 1) fill(total / int(ends.size()));
    return ends;
}

void TreeChanger::packLeaves(PageOffset offset, int depth, bool isAppended, Children& now) {
    const std::vector<int> ends = divide(isAppended);
    const std::vector<PageOffset> places = spread(offset, depth, int(ends.size()));
    std::size_t next = 0;
    for (std::size_t i = 0; i < places.size(); ++i) {
        writer_.clear();
        for (; int(next) < ends[i]; ++next)
            writer_.add(merged_[next].key, merged_[next].record);
        writer_.write(pages_.change(places[i]));
        now.add({writer_.lastKey(), keyLength_}, writer_.lastRecord(), places[i]);
    }
    if (depth == 0 && places.size() > 1) raise(now);
}

bool TreeChanger::changeInterior(PageOffset offset, int depth, Changes changes, Children& now) {
    const InteriorPage page(tree_.shape, pages_.page(offset));
    const int last = page.count() - 1;
    struct Replaced {
        int entry;
        Children children;
    };
    std::vector<Replaced> replaced;
    bool areSingle = true;
    while (!changes.empty()) {
        const auto sought = [this](const KeyChange& change) {
            return Sought{{change.key, keyLength_}, change.record};
        };
        const int entry = std::min(page.find(sought(changes.front())), last);
        std::size_t many = changes.size();
        if (entry != last)
            many = std::size_t(
                std::partition_point(changes.begin(), changes.end(),
                                     [&](const KeyChange& change) {
                                         return compareEntries(change.key, change.record,
                                                               page.key(entry).data(),
                                                               page.record(entry), keyLength_) <= 0;
                                     }) -
                changes.begin());
        if (many == 0) tree_.shape.damaged("an interior page is out of order");
        Children children(tree_.shape.keyLength);
        const bool isReplaced = change(page.child(entry), depth + 1, changes.first(many), children);
        const bool isSame = children.count() == 1 && children.page(0) == page.child(entry) &&
                            children.record(0) == page.record(entry) &&
                            children.key(0) == page.key(entry);
        if (isReplaced && !isSame) {
            areSingle &= children.count() == 1;
            replaced.push_back({entry, std::move(children)});
        }
        changes = changes.subspan(many);
    }
    if (replaced.empty()) return false;

    if (areSingle) {
        char* bytes = pages_.change(offset);
        for (const auto& [entry, children] : replaced)
            InteriorPage::put(bytes, entry, children.key(0), children.record(0), children.page(0));
        if (replaced.back().entry != last) return false;
        const Children& end = replaced.back().children;
        now.add(end.key(0), end.record(0), offset);
        return true;
    }

    Children entries(tree_.shape.keyLength);
    auto next = replaced.begin();
    for (int entry = 0; entry <= last; ++entry) {
        if (next == replaced.end() || next->entry != entry) {
            entries.add(page.key(entry), page.record(entry), page.child(entry));
            continue;
        }
        const Children& children = next++->children;
        for (int i = 0; i < children.count(); ++i)
            entries.add(children.key(i), children.record(i), children.page(i));
    }
    if (entries.count() > 0)
        packInterior(offset, depth, entries, now);
    else if (depth == 0)
        clearRoot();
    else
        removePage(offset);
    return true;
}

void TreeChanger::packInterior(PageOffset offset, int depth, const Children& entries,
                               Children& now) {
    const int capacity = InteriorPage::capacity(tree_.shape.keyLength);
    const int many = (entries.count() + capacity - 1) / capacity;
    const std::vector<PageOffset> places = spread(offset, depth, many);
    for (int i = 0; i < many; ++i) {
        const int end = entries.count() * (i + 1) / many;
        writeInterior(places[std::size_t(i)], entries, entries.count() * i / many, end);
        now.add(entries.key(end - 1), entries.record(end - 1), places[std::size_t(i)]);
    }
    if (depth == 0 && many > 1) raise(now);
}

void TreeChanger::writeInterior(PageOffset offset, const Children& entries, int from, int to) {
    char* page = pages_.change(offset);
    std::memset(page + 12, 0, PageSize - 12);
    PageHead::setCount(page, to - from);
    for (int i = from; i < to; ++i)
        InteriorPage::put(page, i - from, entries.key(i), entries.record(i), entries.page(i));
}

void TreeChanger::raise(const Children& children) {
    char* root = pages_.change(tree_.root);
    PageHead::setKind(root, PageHead::kind(root) & ~PageHead::Leaf);
    Children unused(tree_.shape.keyLength);
    packInterior(tree_.root, 0, children, unused);
}

void TreeChanger::clearRoot() {
    char* root = pages_.change(tree_.root);
    PageHead::setKind(root, PageHead::kind(root) | PageHead::Leaf);
    writer_.clear();
    writer_.write(root);
}

// Makes `count` pages of one, from left to right. All are new when it is the root, which stays where
// it is; else it is the last of them, so that what leads to it stays right.
std::vector<PageOffset> TreeChanger::spread(PageOffset offset, int depth, int count) {
    if (count == 1) return {offset};
    const bool isRoot = depth == 0;
    const int kind = PageHead::isLeaf(pages_.page(offset)) ? PageHead::Leaf : 0;
    std::vector<PageOffset> places;
    while (int(places.size()) < count - !isRoot)
        places.push_back(pages_.take());
    if (!isRoot) places.push_back(offset);

    PageOffset left = isRoot ? NoPage : PageHead::left(pages_.page(offset));
    if (left != NoPage) PageHead::setRight(leftOf(offset), places.front());
    for (std::size_t i = 0; i < places.size(); ++i) {
        char* page = pages_.change(places[i]);
        if (places[i] != offset) {
            PageHead::setKind(page, kind);
            PageHead::setRight(page, i + 1 < places.size() ? places[i + 1] : NoPage);
        }
        PageHead::setLeft(page, left);
        left = places[i];
    }
    return places;
}

void TreeChanger::removePage(PageOffset offset) {
    const PageOffset left = PageHead::left(pages_.page(offset));
    const PageOffset right = PageHead::right(pages_.page(offset));
    if (left != NoPage) PageHead::setRight(leftOf(offset), right);
    if (right != NoPage) PageHead::setLeft(rightOf(offset), left);
    pages_.release(offset);
}

// The neighbours must know the page: a damaged link would make us write into anything.
char* TreeChanger::leftOf(PageOffset offset) {
    char* page = pages_.change(PageHead::left(pages_.page(offset)));
    if (PageHead::right(page) != offset) tree_.shape.damaged("neighbouring pages disagree");
    return page;
}

char* TreeChanger::rightOf(PageOffset offset) {
    char* page = pages_.change(PageHead::right(pages_.page(offset)));
    if (PageHead::left(page) != offset) tree_.shape.damaged("neighbouring pages disagree");
    return page;
}

}  // namespace tables
