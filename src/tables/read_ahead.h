// Fetches records for a cursor: together with the one that it wants now, those that it will want
// next, as far as they stand near each other.
#pragma once

#include <chrono>
#include <string>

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
    bool readBlock(RecordNumber number, const Way& way, int direction);

    TableFile& table_;
    const std::size_t length_;
    RecordNumber known_ = 0;  // so many records are there; none vanishes while the table is open

    std::string single_, block_;
    RecordNumber first_ = 0, many_ = 0;
    RecordNumber room_;  // grows while the walk goes on
    std::uint64_t changes_ = 0;
    std::chrono::milliseconds readAt_{};
};

}  // namespace tables
