// Leaves of a compound index: keys without what they share with the key before them, and without the
// blanks (in number keys: the zeros) at their end.
//
// Behind the head stand the free bytes, masks and widths of the entries; then the entries from the
// front (record number, duplicate count, trailing count, packed into a few bytes), and from the back
// of the page the bytes that are left of each key.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "tables/index/index_page.h"

namespace tables {

class LeafPage {
   public:
    static constexpr int Entries = 24;  // where they begin
    static constexpr int Room = PageSize - Entries;

    // Damaged when it is no leaf, or its widths and counts are impossible. The page must be followed
    // by PageMargin readable bytes.
    LeafPage(const TreeShape& tree, const char* page);

    int count() const { return count_; }
    int size() const;  // of entries and key bytes
    RecordNumber record(int entry) const { return RecordNumber(raw(entry) & recordMask_); }

    struct Place {
        int entry = 0;         // the first that is not below the sought one; count() when all are
        bool isFound = false;  // all bytes sought are there, and the record
        int sharedBefore = 0;  // bytes that the sought key shares with the entry before,
        int sharedHere = 0;    // and with this one
        int bytesEnd = PageSize;  // where the bytes of this entry end
    };
    Place find(const Sought& sought) const;

    // Writes the key of an entry, from the front of the page on.
    void copyKey(int entry, char* key) const;
    // All keys side by side, and their records.
    void unpack(std::vector<char>& keys, std::vector<RecordNumber>& records) const;

    // Squeezes an entry in at the place that find() gave. False when there is no room, or when the
    // page's widths do not allow it: nothing is changed then.
    static bool insert(const TreeShape& tree, char* page, const Place& place, std::string_view key,
                       RecordNumber record);

   private:
    std::uint64_t raw(int entry) const {
        return qFromLittleEndian<quint64>(page_ + Entries + entry * entryBytes_);
    }
    int duplicate(std::uint64_t raw) const { return int(raw >> recordBits_ & duplicateMask_); }
    int trailing(std::uint64_t raw) const {
        return int(raw >> (recordBits_ + duplicateBits_) & trailingMask_);
    }
    // Goes through the keys from the front. visit(entry, duplicate, trailing, first byte, length)
    // answers whether to go on.
    template <class Visit>
    void each(Visit&& visit) const;

    const TreeShape& tree_;
    const char* page_;
    int count_;
    int recordBits_, duplicateBits_, entryBytes_;
    std::uint64_t recordMask_, duplicateMask_, trailingMask_;
};

// Packs keys, given in order, into a leaf.
class LeafWriter {
   public:
    explicit LeafWriter(const TreeShape& tree);

    // False when the leaf would take more than `limit` bytes; nothing is added then. The key's bytes
    // must stay until the next one.
    bool add(const char* key, RecordNumber record, int limit = LeafPage::Room);
    int count() const { return count_; }
    int size() const { return count_ * entryBytes_ + keyBytes_; }
    const char* lastKey() const { return last_; }
    RecordNumber lastRecord() const { return entries_[count_ - 1].record; }

    // Count, widths, entries and keys; kind and neighbours are the caller's.
    void write(char* page) const;
    void clear();

   private:
    struct Entry {
        RecordNumber record;
        std::uint8_t duplicate;
        std::uint8_t trailing;
    };
    int entryBytesFor(RecordNumber highest) const;

    const TreeShape& tree_;
    int countBits_;  // of the duplicate and of the trailing count
    int entryBytes_ = 1;
    int keyBytes_ = 0;
    RecordNumber highest_ = 0;
    const char* last_ = nullptr;
    int lastTrailing_ = 0;
    int count_ = 0;
    Entry entries_[LeafPage::Room];
    char bytes_[LeafPage::Room];  // filled from the back
};

// How many of the last bytes are `fill`; how many leading bytes two keys share.
int trailingFill(const char* key, int length, char fill);
int sharedBytes(const char* a, const char* b, int length);

}  // namespace tables
