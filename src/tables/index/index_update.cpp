// Keeps the tags in step with changed records.
#include <algorithm>
#include <deque>

#include "tables/error.h"
#include "tables/index/index_trees.h"

namespace tables {

namespace {

bool isBefore(const KeyChange& a, const KeyChange& b, std::size_t keyLength) {
    const int order = std::memcmp(a.key, b.key, keyLength);
    return order != 0 ? order < 0 : a.record < b.record;
}

// In order, and what was added and removed again left out.
void settle(std::vector<KeyChange>& changes, std::size_t keyLength) {
    if (changes.size() < 2) return;
    const auto isLess = [=](const KeyChange& a, const KeyChange& b) {
        return isBefore(a, b, keyLength);
    };
    std::sort(changes.begin(), changes.end(), isLess);
    auto kept = changes.begin();
    for (auto next = changes.begin(); next != changes.end();) {
        int sum = 0;
        const KeyChange first = *next;
        for (; next != changes.end() && !isLess(first, *next); ++next)
            sum += next->isRemoved ? -1 : 1;
        if (sum != 0) *kept++ = {first.key, first.record, sum < 0};
    }
    changes.erase(kept, changes.end());
}

// A tag that holds the first record of each key only.
void applyUnique(PageCache& pages, const Tree& tree, std::span<const KeyChange> changes) {
    const std::size_t keyLength = std::size_t(tree.shape.keyLength);
    TreeChanger changer(pages, tree);
    for (const bool removing : {true, false}) {
        for (const KeyChange& change : changes) {
            if (change.isRemoved != removing) continue;
            const std::string_view key(change.key, keyLength);
            bool isThere = false;
            visitEntries(pages, tree, {key, removing ? change.record : 0},
                         [&](std::string_view found, RecordNumber record) {
                             isThere = found == key && (!removing || record == change.record);
                             return false;
                         });
            if (isThere == removing) changer.apply({&change, 1});
        }
    }
}

}  // namespace

// The keys that a record takes out of each tag and puts into it; false: none.
bool IndexFile::noteKeys(const Change& change, std::size_t room) {
    bool hasAny = false;
    for (std::size_t i = 0; i < tags_.size(); ++i) {
        const Tag& tag = tags_[i];
        if (!tag.isUnderstood())
            throw TableError(
                Trouble::UnknownKind, file_->path(),
                "the key of tag " + QString::fromLatin1(tag.spec.name) + " is not understood");
        const char* before = change.before;
        const char* after = change.after;
        if (before && tag.key->readsSame(before, after) &&
            (!tag.filter || tag.filter->readsSame(before, after)))
            continue;
        if (tag.filter && before && !tag.filter->isTrue(before)) before = nullptr;
        if (tag.filter && !tag.filter->isTrue(after)) after = nullptr;

        const std::size_t keyLength = std::size_t(tag.keyLength);
        Trees::Keys& keys = trees_->changed[i];
        if (keys.changes.empty()) {
            keys.bytes.clear();
            keys.bytes.reserve(room * 2 * keyLength);  // they do not move any more
        }
        const auto keyOf = [&](const char* record) -> char* {
            if (!record) return nullptr;
            keys.bytes.resize(keys.bytes.size() + keyLength);
            char* key = keys.bytes.data() + keys.bytes.size() - keyLength;
            tag.key->evaluate(record, key);
            return key;
        };
        const char* old = keyOf(before);
        const char* now = keyOf(after);
        if (old && now && std::memcmp(old, now, keyLength) == 0) continue;
        if (old) keys.changes.push_back({old, change.number, true});
        if (now) keys.changes.push_back({now, change.number, false});
        hasAny |= old || now;
    }
    return hasAny;
}

void IndexFile::update(std::span<const Change> changes) {
    Trees& trees = *trees_;
    File::Lock lock;
    for (std::uint64_t seen = ~std::uint64_t(0); seen != trees.tagsRead;) {
        // Keys are computed before the lock is taken; only another program's new tags make it vain.
        lock.release();
        seen = trees.tagsRead;
        trees.changed.resize(tags_.size());
        for (Trees::Keys& keys : trees.changed)
            keys.changes.clear();
        bool hasAny = false;
        for (const Change& change : changes)
            hasAny |= noteKeys(change, changes.size());
        if (!hasAny) return;
        lock = this->lock(File::LockKind::Exclusive);
    }

    ++ownChanges_;
    try {
        for (std::size_t i = 0; i < tags_.size(); ++i) {
            std::vector<KeyChange>& keys = trees.changed[i].changes;
            const std::size_t keyLength = std::size_t(tags_[i].keyLength);
            settle(keys, keyLength);
            if (keys.empty()) continue;
            const Tree& tree = trees.of(tags_[i], i);

            std::deque<std::string> times;
            if (tags_[i].key->type() == KeyType::Time) {
                for (KeyChange& change : keys) {
                    if (!change.isRemoved) continue;
                    const Sought entry{{change.key, keyLength}, change.record};
                    if (auto stored = storedTimeKey(trees.pages, tree, entry))
                        change.key = times.emplace_back(std::move(*stored)).data();
                }
                settle(keys, keyLength);
            }
            if (tags_[i].spec.unique)
                applyUnique(trees.pages, tree, keys);
            else
                TreeChanger(trees.pages, tree).apply(keys);
            trees.pages.trim();
        }
        trees.pages.write();
    } catch (...) {
        trees.pages.abandon();
        throw;
    }
}

}  // namespace tables
