#include "tables/index/index_leaf.h"

#include <algorithm>
#include <bit>

namespace tables {

namespace {
// Shorter ones are read. But Harbour writes a wrong parent key when it splits such a leaf.
constexpr int ShortestEntry = 3;
}  // namespace

int trailingFill(const char* key, int length, char fill) {
    const std::uint64_t filled = 0x0101010101010101u * std::uint8_t(fill);
    int left = length;
    for (; left >= 8; left -= 8) {
        const std::uint64_t other = qFromLittleEndian<quint64>(key + left - 8) ^ filled;
        if (other != 0) return length - left + std::countl_zero(other) / 8;
    }
    while (left > 0 && key[left - 1] == fill)
        --left;
    return length - left;
}

int sharedBytes(const char* a, const char* b, int length) {
    int shared = 0;
    for (; shared + 8 <= length; shared += 8) {
        const std::uint64_t other =
            qFromLittleEndian<quint64>(a + shared) ^ qFromLittleEndian<quint64>(b + shared);
        if (other != 0) return shared + std::countr_zero(other) / 8;
    }
    while (shared < length && a[shared] == b[shared])
        ++shared;
    return shared;
}

LeafPage::LeafPage(const TreeShape& tree, const char* page)
    : tree_(tree), page_(page), count_(PageHead::count(page)) {
    if (!PageHead::isLeaf(page)) tree.damaged("an interior page stands among the leaves");
    const auto at = [page](int offset) { return int(std::uint8_t(page[offset])); };
    recordBits_ = at(20);
    duplicateBits_ = at(21);
    const int trailingBits = at(22);
    entryBytes_ = at(23);
    if (count_ == 0) {  // nothing else need be there
        recordBits_ = duplicateBits_ = entryBytes_ = 0;
        recordMask_ = duplicateMask_ = trailingMask_ = 0;
        return;
    }
    if (recordBits_ < 1 || recordBits_ > 32 || duplicateBits_ > 8 || trailingBits > 8 ||
        entryBytes_ > 8 || recordBits_ + duplicateBits_ + trailingBits > entryBytes_ * 8)
        tree.damaged("a leaf has impossible widths");
    if (count_ * entryBytes_ > Room) tree.damaged("a leaf miscounts");
    recordMask_ = (std::uint64_t(1) << recordBits_) - 1;
    duplicateMask_ = (1u << duplicateBits_) - 1;
    trailingMask_ = (1u << trailingBits) - 1;
}

template <class Visit>
void LeafPage::each(Visit&& visit) const {
    const int lowest = Entries + count_ * entryBytes_;
    int end = PageSize;
    for (int entry = 0; entry < count_; ++entry) {
        const std::uint64_t bits = raw(entry);
        const int same = duplicate(bits), cut = trailing(bits);
        const int length = tree_.keyLength - same - cut;
        const int start = end - length;
        if (length < 0 || start < lowest || (entry == 0 && same != 0))
            tree_.damaged("keys of a leaf have impossible lengths");
        if (!visit(entry, same, cut, start, length)) return;
        end = start;
    }
}

LeafPage::Place LeafPage::find(const Sought& sought) const {
    Place place;
    place.entry = count_;
    const char* key = sought.key.data();
    const int whole = int(sought.key.size());
    each([&](int entry, int same, int, int start, int length) {
        // One that repeats the byte by which the entry before it was below is below as well.
        if (same > place.sharedBefore && place.sharedBefore < whole) {
            place.bytesEnd = start;
            return true;
        }
        const char* bytes = page_ + start;
        const int stored = std::min(whole, same + length);
        int at = std::min(same, whole);
        while (at < stored && bytes[at - same] == key[at])
            ++at;
        if (at == stored)
            while (at < whole && key[at] == tree_.fill)
                ++at;

        bool isBelow;
        if (at == whole) {
            isBelow = record(entry) < sought.record;
            place.isFound = record(entry) == sought.record;
        } else {
            const char here = at < same + length ? bytes[at - same] : tree_.fill;
            isBelow = std::uint8_t(here) < std::uint8_t(key[at]);
        }
        if (!isBelow) {
            place.entry = entry;
            place.sharedHere = at;
            return false;
        }
        place.sharedBefore = at;
        place.bytesEnd = start;
        return true;
    });
    return place;
}

int LeafPage::size() const {
    int size = count_ * entryBytes_;
    each([&](int, int, int, int, int length) {
        size += length;
        return true;
    });
    return size;
}

void LeafPage::copyKey(int wanted, char* key) const {
    each([&](int entry, int same, int cut, int start, int length) {
        std::memcpy(key + same, page_ + start, std::size_t(length));
        std::memset(key + same + length, tree_.fill, std::size_t(cut));
        return entry < wanted;
    });
}

void LeafPage::unpack(std::vector<char>& keys, std::vector<RecordNumber>& records) const {
    const std::size_t keyLength = std::size_t(tree_.keyLength);
    keys.resize(std::size_t(count_) * keyLength);
    records.resize(std::size_t(count_));
    char* key = keys.data();
    each([&](int entry, int same, int cut, int start, int length) {
        if (same > 0) std::memcpy(key, key - keyLength, std::size_t(same));
        std::memcpy(key + same, page_ + start, std::size_t(length));
        std::memset(key + same + length, tree_.fill, std::size_t(cut));
        records[std::size_t(entry)] = record(entry);
        key += keyLength;
        return true;
    });
}

bool LeafPage::insert(const TreeShape& tree, char* page, const Place& place, std::string_view key,
                      RecordNumber record) {
    const LeafPage leaf(tree, page);
    if (leaf.count_ == 0 || record > leaf.recordMask_ || leaf.entryBytes_ < ShortestEntry)
        return false;
    const int keyLength = tree.keyLength;
    const int cut = trailingFill(key.data(), keyLength, tree.fill);
    int same = 0;
    if (place.entry > 0) {
        const int cutBefore = leaf.trailing(leaf.raw(place.entry - 1));
        same = std::min(place.sharedBefore, keyLength - std::max(cut, cutBefore));
    }
    const int length = keyLength - same - cut;
    if (std::uint64_t(same) > leaf.duplicateMask_ || std::uint64_t(cut) > leaf.trailingMask_)
        return false;

    // The entry behind it may now share more with its neighbour than before. Less is possible only
    // where its neighbour's end was cut off by another rule.
    const bool isLast = place.entry == leaf.count_;
    std::uint64_t next = 0;
    int nextLength = 0, dropped = 0;
    if (!isLast) {
        next = leaf.raw(place.entry);
        const int nextSame = leaf.duplicate(next), nextCut = leaf.trailing(next);
        nextLength = keyLength - nextSame - nextCut;
        dropped = std::min(place.sharedHere, keyLength - std::max(cut, nextCut)) - nextSame;
        if (dropped < 0 || std::uint64_t(nextSame + dropped) > leaf.duplicateMask_) return false;
    }

    const int free = qFromLittleEndian<quint16>(page + 12);
    const int grown = length - dropped;
    if (free > Room || leaf.entryBytes_ + grown > free) return false;
    const int entriesEnd = Entries + leaf.count_ * leaf.entryBytes_;
    const int lowest = entriesEnd + free;
    const int nextStart = place.bytesEnd - nextLength;
    if (lowest > nextStart) tree.damaged("a leaf miscounts its free bytes");

    std::memmove(page + lowest - grown, page + lowest, std::size_t(nextStart - lowest));
    char* end = page + place.bytesEnd;
    std::memmove(end - length - (nextLength - dropped), end - (nextLength - dropped),
                 std::size_t(nextLength - dropped));
    std::memcpy(end - length, key.data() + same, std::size_t(length));

    const auto put = [&](int entry, std::uint64_t bits) {
        char* at = page + Entries + entry * leaf.entryBytes_;
        for (int i = 0; i < leaf.entryBytes_; ++i, bits >>= 8)
            at[i] = char(bits);
    };
    char* entries = page + Entries + place.entry * leaf.entryBytes_;
    std::memmove(entries + leaf.entryBytes_, entries, std::size_t(page + entriesEnd - entries));
    if (!isLast) put(place.entry + 1, next + (std::uint64_t(dropped) << leaf.recordBits_));
    put(place.entry, record | std::uint64_t(same) << leaf.recordBits_ |
                         std::uint64_t(cut) << (leaf.recordBits_ + leaf.duplicateBits_));
    PageHead::setCount(page, leaf.count_ + 1);
    qToLittleEndian(quint16(free - leaf.entryBytes_ - grown), page + 12);
    return true;
}

LeafWriter::LeafWriter(const TreeShape& tree)
    : tree_(tree), countBits_(std::bit_width(unsigned(tree.keyLength))) {
    clear();
}

void LeafWriter::clear() {
    count_ = 0;
    entryBytes_ = entryBytesFor(0);
    keyBytes_ = 0;
    highest_ = 0;
    last_ = nullptr;
}

int LeafWriter::entryBytesFor(RecordNumber highest) const {
    return std::max(ShortestEntry, (int(std::bit_width(highest)) + 2 * countBits_ + 7) / 8);
}

bool LeafWriter::add(const char* key, RecordNumber record, int limit) {
    const int cut = trailingFill(key, tree_.keyLength, tree_.fill);
    // What both keys have in front of the longer one of their cut-off ends.
    const int same =
        last_ ? sharedBytes(last_, key, tree_.keyLength - std::max(cut, lastTrailing_)) : 0;
    const int length = tree_.keyLength - same - cut;
    const RecordNumber highest = std::max(highest_, record);
    const int entryBytes = highest == highest_ ? entryBytes_ : entryBytesFor(highest);
    if ((count_ + 1) * entryBytes + keyBytes_ + length > limit) return false;

    highest_ = highest;
    entryBytes_ = entryBytes;
    keyBytes_ += length;
    std::memcpy(bytes_ + LeafPage::Room - keyBytes_, key + same, std::size_t(length));
    entries_[count_++] = {record, std::uint8_t(same), std::uint8_t(cut)};
    last_ = key;
    lastTrailing_ = cut;
    return true;
}

void LeafWriter::write(char* page) const {
    // An empty page has widths with room for record numbers, for the program that fills it next.
    const int entryBytes = count_ > 0 ? entryBytes_ : entryBytesFor(0xFFFF);
    const int recordBits = std::min(32, entryBytes * 8 - 2 * countBits_);
    const int countMask = (1 << countBits_) - 1;
    PageHead::setCount(page, count_);
    qToLittleEndian(quint16(LeafPage::Room - size()), page + 12);
    qToLittleEndian(quint32((std::uint64_t(1) << recordBits) - 1), page + 14);
    page[18] = page[19] = char(countMask);
    page[20] = char(recordBits);
    page[21] = page[22] = char(countBits_);
    page[23] = char(entryBytes);

    char* at = page + LeafPage::Entries;
    for (const Entry& entry : std::span(entries_, std::size_t(count_))) {
        std::uint64_t bits = entry.record | std::uint64_t(entry.duplicate) << recordBits |
                             std::uint64_t(entry.trailing) << (recordBits + countBits_);
        for (int i = 0; i < entryBytes_; ++i, bits >>= 8)
            *at++ = char(bits);
    }
    std::memset(at, 0, std::size_t(LeafPage::Room - size()));
    std::memcpy(page + PageSize - keyBytes_, bytes_ + LeafPage::Room - keyBytes_,
                std::size_t(keyBytes_));
}

}  // namespace tables
