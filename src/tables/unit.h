// Units of work: what must hold together is written whole or not at all, also when the program is
// killed or the machine stops in the middle.
//
// A unit collects what is to be written; nothing reaches the tables before its work has ended. Then a
// side file notes every record with its values before and after and is flushed, the tables are
// written and flushed, and the side file is removed. Whoever gets the set's lock and finds a side
// file undoes that unit first: see recover().
//
// Locks that other programs know are held for one write, never for the unit. Where one of them wrote
// in between, what the unit has written so far is undone and its work runs again: it must be able to.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "tables/file.h"
#include "tables/table.h"
#include "tables/table_rules.h"

namespace tables {

enum class Written {
    Done,
    ChangedMeanwhile,  // another program has changed a field that was to be written
    DeletedMeanwhile,  // another program has deleted the record
};

class Unit {
   public:
    // Runs `work` and writes what it asked for, in the set of tables to which `table` belongs.
    // Anything but Done: nothing was written. Throws TableError, or what `work` throws: nothing was
    // written either, unless the error says that it may be (doubt.h). A busy table is asked about
    // (error.h) when nothing is held any more.
    //
    // `Later` is for what nobody would miss, such as the files selected last: it does not wait for the
    // disk. When the machine stops soon after, any part of it may be missing.
    static Written run(const Table& table, const std::function<void(Unit&)>& work,
                       Flush flush = Flush::Now);

    // The record as this unit will leave it. If the unit writes to it, the work runs again when
    // another program has changed anything in it meanwhile.
    Record record(const Table& table, RecordNumber number);
    // The same for all records that the table holds, deleted ones aside.
    void each(const Table& table, const std::function<void(const Record&)>& work);

    // Answers the number that the record will have.
    RecordNumber append(const Table& table, const Record& record);
    // Writes the fields in which the two differ. The unit ends with ChangedMeanwhile or
    // DeletedMeanwhile when the disk holds other values than `before` in them.
    void change(const Table& table, const Record& before, const Record& after);
    // Whatever the disk holds.
    void put(const Table& table, RecordNumber number, const Field& field, const Value& value);
    // Adds to what the disk holds at the moment of writing. DoesNotFit when the sum has no room.
    void add(const Table& table, RecordNumber number, const Field& field, Money amount);
    // Marks it deleted; DeletedMeanwhile when another program has done so.
    void erase(const Table& table, RecordNumber number);
    void recall(const Table& table, RecordNumber number);

    // Numbers drawn for records of this unit; what it appends and erases counts. Nobody else can
    // draw the same.
    enum class Deleted { Count, Ignore };
    std::int64_t highest(const Table& table, const Field& field, Deleted deleted);
    // The lowest number from 1 to `limit` that no record has, deleted ones aside; 0 when there is none.
    std::int64_t lowestFree(const Table& table, const Field& field, std::int64_t limit);

    struct Work;  // what was asked for, and how it is written

   private:
    explicit Unit(Work& work) : work_(work) {}
    Work& work_;
};

// A unit of one record.
Written append(const Table& table, Record& record);  // sets its number
Written change(const Table& table, const Record& before, const Record& after);
Written erase(const Table& table, RecordNumber number);
// What a unit has appended or changed, as it stands in the table now. A read that fails does not make it a failure.
Record appended(const Table& table, RecordNumber number, const Record& record);

// Undoes a broken-off unit in the set of this table, or finishes a broken-off exchange of files;
// nothing when there is none, or when its owner is still at work. Opening a table and beginning a
// unit call it. Appended records are marked deleted, fields go back while they hold the unit's
// value, indexes are built anew. Only a unit that is there as a whole stays.
void recover(const QString& table);

// Direct writes for TableRules::settle.
class Repair {
   public:
    virtual ~Repair() = default;
    virtual Table open(const QString& path) = 0;  // without looking for a side file
    virtual void put(const Table& table, RecordNumber number, const Field& field,
                     const Value& value) = 0;
};

}  // namespace tables
