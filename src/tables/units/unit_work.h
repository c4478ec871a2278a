// What a unit of work was asked for, table by table, and how it gets to the disk.
#pragma once

#include <deque>
#include <map>
#include <memory_resource>
#include <span>
#include <variant>

#include "tables/set_lock.h"
#include "tables/unit.h"
#include "tables/units/side_file.h"

namespace tables {

// What is to be done to one table. Nothing is written before write().
class TableWork {
   public:
    explicit TableWork(const Table& table);

    const Table& table() const { return table_; }

    RecordNumber append(const Record& record);
    void change(const Record& before, const Record& after);
    void put(RecordNumber number, const Field& field, const Value& value);
    void add(RecordNumber number, const Field& field, Money amount);
    void mark(RecordNumber number, char deletion);  // blank or '*'

    // The record as the unit will leave it.
    Record record(RecordNumber number) const;
    void each(const std::function<void(const Record&)>& work) const;
    std::int64_t highest(const Field& field, Unit::Deleted deleted);
    std::int64_t lowestFree(const Field& field, std::int64_t limit);

    // Reads what is to be changed and works out the new values; nothing but memos is written, into
    // blocks that nobody uses. Nothing: the disk holds something else than what the work has seen.
    std::optional<Written> prepare();
    bool hasChanges() const { return !note_.values.empty() || !note_.appended.empty(); }
    const Note::Table& note() const { return note_; }  // it points into this object
    Planned planned() const;
    // Writes records and keys, and marks in the side file how far it came; `place` is that of the
    // table there. False: the disk no longer holds what prepare() read.
    bool write(SideFile& side, std::size_t place);
    // The note with only what write() has begun to write; nothing when that is nothing.
    std::optional<Note::Table> written() const;
    bool hasBegunLastWrite() const;

   private:
    // One thing to do to a stored record. Fields stand here by their place in the layout.
    struct Put {
        int field;
        Value value;
    };
    struct Add {
        int field;
        Money amount;
    };
    struct Replace {
        int field;
        std::string before, after;  // as stored
        bool wasDeleted;
        bool isNotFull;  // of a text with a length of its own
        std::optional<QByteArray> memo;
    };
    struct Mark {
        char deletion;
    };
    using Step = std::variant<Put, Add, Replace, Mark>;

    // A number that was drawn, so that the next one needs no search.
    struct Drawn {
        int field;
        Unit::Deleted deleted;
        std::int64_t highest;
        std::size_t appendedSeen;
    };
    struct Free {
        int field;
        std::vector<bool> taken;
        std::int64_t lowest;
        std::size_t appendedSeen;
    };

    std::size_t placeOfAppended(RecordNumber number) const;  // throws NotFound
    const char* stored(RecordNumber number) const;           // throws NotFound
    void fill(Record& record, RecordNumber number, const char* seen) const;
    void plan(RecordNumber number, Step step);
    Written apply(const std::vector<Step>& steps, Record& record) const;
    // Null when the work has not seen it. `from` goes on to it: a walk up the numbers needs no search.
    using Seen = std::map<RecordNumber, const char*>;
    const char* seenOf(RecordNumber number, Seen::const_iterator& from) const;
    void writeMemos(Record& record);
    // False: nothing changes in it.
    bool noteRecord(RecordNumber number, std::string_view before, std::string_view after);
    void awaitNumber(const Field& field) const;
    std::int64_t highestStored(const Field& field, Unit::Deleted deleted) const;
    // The values from there on whose records are written at one time: `room` records at most, and no more
    // than so many between two that change.
    using Run = std::span<const Note::Value>;
    Run runFrom(std::size_t from, RecordNumber room, RecordNumber between) const;
    bool writeRun(Run values);  // under the lock of its records
    bool writeAppended(SideFile& side, std::size_t place);

    const Table table_;
    const std::size_t length_;  // of a record
    const RecordNumber count_;  // before the unit
    std::map<RecordNumber, std::vector<Step>> steps_;
    std::vector<Record> appended_;
    mutable Seen seen_;                                      // what the work knows of the disk
    mutable std::pmr::monotonic_buffer_resource seenBytes_;  // where that stands
    struct Part {                                            // of the table
        int visits = 0;
        const char* bytes = nullptr;  // once it was read as a whole
    };
    mutable std::vector<Part> parts_;
    std::vector<Drawn> drawn_;
    std::vector<Free> free_;

    Note::Table note_;
    std::vector<int> owner_;   // for each byte of a record its field in the note
    std::vector<int> naming_;  // fields that are noted for every record
    std::pmr::monotonic_buffer_resource values_;
    std::string appendedBytes_;
    std::string before_, after_;  // the records that are being written
    std::size_t valuesBegun_ = 0;
    bool isAppended_ = false;
    bool indexesAreCurrent_ = true;
};

struct Unit::Work {
    explicit Work(const TableSet& set) : set(set) {}

    TableWork& of(const Table& table);
    // Done: everything is written, and on the disk unless that is for later. Nothing: the disk changed
    // meanwhile; nothing remains written, and the work is to run again.
    std::optional<Written> write(Flush flush);

    const TableSet& set;
    std::deque<TableWork> tables;  // stay where they are
};

}  // namespace tables
