// Fetches records for a cursor: together with the one that it wants now, those that it will want
// next, as far as they stand near each other.
#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "tables/record.h"
#include "tables/storage/buffer.h"

namespace tables {

class TableFile;
class Way;

class ReadAhead {
   public:
    explicit ReadAhead(TableFile& table);

    bool exists(RecordNumber number);
    // The record's bytes if they came along with an earlier one and are still good, else null.
    const char* known(RecordNumber number) const;
    void forget();  // somebody has written
    // Reads them together with others, and sees to it that the record in use, which may have been lent
    // what is overwritten, has its own. The way stands on this record, and will be followed in this
    // direction (1 or -1). Null when nothing speaks for reading more than this one.
    const char* read(RecordNumber number, const Way& way, int direction, Record& inUse);

   private:
    // Records read at one time.
    struct Block {
        Buffer bytes;
        RecordNumber first = 0, many = 0;
        std::uint64_t changes = 0;
        std::chrono::milliseconds readAt{};
    };
    // A part of the table, kept as a whole once the walk has come back to it often enough: accounts
    // added later stand together at the end, while their numbers lie among the others.
    struct Part {
        int visits = 0;
        Block block;
    };
    const char* read(Block& block, RecordNumber first, RecordNumber many, RecordNumber wanted);
    const char* find(const Block& block, RecordNumber number) const;
    const char* readBlock(RecordNumber number, const Way& way, int direction, Record& inUse);
    const char* readPart(RecordNumber number, Record& inUse);

    TableFile& table_;
    const std::size_t length_;
    RecordNumber known_ = 0;  // so many records are there; none vanishes while the table is open

    Block block_;
    RecordNumber room_;  // grows while the walk goes on

    const RecordNumber partRoom_;
    std::vector<Part> parts_;
    int partsKept_ = 0;
};

}  // namespace tables
