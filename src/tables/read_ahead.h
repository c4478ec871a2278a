// Fetches records for a cursor: together with the one that it wants now, those that it will want
// next, as far as they stand near each other.
#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "tables/buffer.h"
#include "tables/record.h"

namespace tables {

class TableFile;
class Way;

class ReadAhead {
   public:
    explicit ReadAhead(TableFile& table);

    bool exists(RecordNumber number);
    // The record's bytes if they came along with an earlier one and are still good, else null.
    const char* known(RecordNumber number) const;
    // Reads them; what was handed out before is gone. The way stands on this record, and will be
    // followed in this direction (1 or -1; 0 is unknown).
    const char* read(RecordNumber number, const Way& way, int direction);

   private:
    // Bytes read at one time, while nobody is likely to have written since.
    struct Block {
        Buffer bytes;
        std::uint64_t changes = 0;
        std::chrono::milliseconds readAt{};
    };
    // A part of the table, kept as a whole once the walk has come back to it often enough: accounts
    // added later stand together at the end, while their numbers lie among the others.
    struct Part {
        int visits = 0;
        Block block;
    };
    void read(Block& block, RecordNumber first, RecordNumber many);
    bool isFresh(const Block& block) const;
    bool readBlock(RecordNumber number, const Way& way, int direction);
    const char* readPart(RecordNumber number);

    TableFile& table_;
    const std::size_t length_;
    RecordNumber known_ = 0;  // so many records are there; none vanishes while the table is open

    std::string single_;
    Block block_;
    RecordNumber first_ = 0, many_ = 0;
    RecordNumber room_;  // grows while the walk goes on

    const RecordNumber partRoom_;
    std::vector<Part> parts_;
    int partsKept_ = 0;
};

}  // namespace tables
