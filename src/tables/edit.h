// Values held back until they are written or dropped: of one record or of a whole table. The screen
// that begins an edit hands it to the screens that share it; everybody else sees the disk.
#pragma once

#include <deque>
#include <map>

#include "tables/table.h"
#include "tables/unit.h"

namespace tables {

class Edit {
   public:
    explicit Edit(Table table);

    const Table& table() const { return table_; }

    // The record as the edit will leave it; taken from the disk when it is asked for first. Set its
    // fields freely.
    Record& record(RecordNumber number);
    // A new record. Until it is saved its number is FirstPending, FirstPending + 1, ...
    static constexpr RecordNumber FirstPending = 0x80000000;
    Record& append();
    const Record& before(RecordNumber number) const;  // as it was when the edit took it
    void markDeleted(RecordNumber number);

    bool isChanged() const;
    bool isChanged(RecordNumber number) const;

    // Writes changed fields only, onto the records as they stand on disk, as one unit. When another
    // program has changed or deleted a record meanwhile, nothing is written and everything stays in
    // the edit; `over` writes all the same.
    enum class Against { Check, Over };
    Written save(Against others = Against::Check);
    Written save(RecordNumber number, Against others = Against::Check);  // one, while others wait
    void drop();
    void drop(RecordNumber number);

    const std::deque<Record>& appended() const { return appended_; }
    const Record* pending(RecordNumber number) const;  // null: the disk's values hold

   private:
    struct Changed {
        Record before;
        Record after;
        bool deleted = false;
    };
    Table table_;
    std::map<RecordNumber, Changed> changed_;
    std::deque<Record> appended_;  // references stay valid while more are appended
};

}  // namespace tables
