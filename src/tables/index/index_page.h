// The 512-byte pages of a compound index.
//
// All begin with their kind (bit 0 root, bit 1 leaf), the number of entries, and the pages to the
// left and right on the same level. Leaves: see index_leaf.h. Interior pages repeat, for each child,
// its last key and record number; numbers in these entries have their high byte first.
#pragma once

#include <QtEndian>
#include <cstdint>
#include <cstring>
#include <string_view>

#include "tables/file.h"
#include "tables/record.h"

namespace tables {

using PageOffset = std::uint32_t;  // in the file
constexpr int PageSize = 512;
constexpr PageOffset NoPage = 0xFFFFFFFF;

// Readers may look at up to 8 bytes at once: buffers that hold pages go on for so many behind them.
constexpr int PageMargin = 8;

// What all pages of one tree have in common.
struct TreeShape {
    int keyLength = 0;
    char fill = ' ';  // the byte that ends of keys are cut off by
    const File* file = nullptr;

    [[noreturn]] void damaged(const char* what) const;
};

// A place in the order of a tree: by key, equal keys by record number. A shorter key stands for all
// that begin with it; number 0 is then in front of them, LastRecord behind them.
struct Sought {
    std::string_view key = "";
    RecordNumber record = 0;
};
constexpr RecordNumber LastRecord = 0xFFFFFFFF;

struct PageHead {
    static constexpr int Root = 1, Leaf = 2;

    static int kind(const char* page) { return qFromLittleEndian<quint16>(page); }
    static bool isRoot(const char* page) { return kind(page) & Root; }
    static bool isLeaf(const char* page) { return kind(page) & Leaf; }
    static int count(const char* page) { return qFromLittleEndian<quint16>(page + 2); }
    static PageOffset left(const char* page) { return qFromLittleEndian<quint32>(page + 4); }
    static PageOffset right(const char* page) { return qFromLittleEndian<quint32>(page + 8); }

    static void setKind(char* page, int kind) { qToLittleEndian(quint16(kind), page); }
    static void setCount(char* page, int count) { qToLittleEndian(quint16(count), page + 2); }
    static void setLeft(char* page, PageOffset left) { qToLittleEndian(left, page + 4); }
    static void setRight(char* page, PageOffset right) { qToLittleEndian(right, page + 8); }
};

class InteriorPage {
   public:
    static constexpr int Entries = 12;  // where they begin
    static int capacity(int keyLength) { return (PageSize - Entries) / (keyLength + 8); }

    // Damaged when it is a leaf, or its count is impossible.
    InteriorPage(const TreeShape& tree, const char* page);

    int count() const { return count_; }
    std::string_view key(int entry) const { return {at(entry), std::size_t(keyLength_)}; }
    RecordNumber record(int entry) const { return qFromBigEndian<quint32>(at(entry) + keyLength_); }
    PageOffset child(int entry) const {
        return qFromBigEndian<quint32>(at(entry) + keyLength_ + 4);
    }
    // The first entry that is not below; count() when all are.
    int find(const Sought& sought) const;

    static void putEntry(char* at, std::string_view key, RecordNumber record, PageOffset child);
    static void put(char* page, int entry, std::string_view key, RecordNumber record,
                    PageOffset child) {
        putEntry(page + Entries + entry * (int(key.size()) + 8), key, record, child);
    }

   private:
    const char* at(int entry) const { return page_ + Entries + entry * (keyLength_ + 8); }

    const char* page_;
    int keyLength_;
    int count_;
};

}  // namespace tables
