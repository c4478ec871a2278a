// Values held back until they are written or dropped: of one record or of a whole table. The screen
// that begins an edit hands it to the screens that share it; everybody else sees the disk.
#pragma once

#include <map>

#include "tables/table.h"
#include "tables/unit.h"

namespace tables {

class Edit {
   public:
    explicit Edit(Table table);

    const Table& table() const { return table_; }

    // The record as the edit will leave it; taken from the disk when it is asked for first, or again
    // while nothing in it is changed. Set its fields freely. The reference holds until the record is
    // dropped, also when it has been saved.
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
    // the edit; `over` writes all the same, and brings back a record that was deleted.
    enum class Against { Check, Over };
    Written save(Against others = Against::Check);
    Written save(RecordNumber number, Against others = Against::Check);  // one, while others wait
    void drop() { held_.clear(); }
    void drop(RecordNumber number) { held_.erase(number); }

    // What a cursor on the edit sees. Null: the disk's values hold.
    const Record* pending(RecordNumber number) const;
    bool isMarkedDeleted(RecordNumber number) const;
    // The next record (from `number` on, or down) that differs from the disk; 0 when there is none.
    RecordNumber heldFrom(RecordNumber number) const;
    RecordNumber heldDownFrom(RecordNumber number) const;

   private:
    struct Held {
        Record before;
        Record after;
        bool deleted = false;
    };
    using Records = std::map<RecordNumber, Held>;
    static bool isNew(RecordNumber number) { return number >= FirstPending; }
    static bool differs(const Records::value_type& held);
    Written save(const std::vector<RecordNumber>& numbers, Against others);
    void settle(RecordNumber number, RecordNumber writtenAs);

    Table table_;
    Records held_;
    RecordNumber nextNew_ = FirstPending;
};

}  // namespace tables
