// One way through the records of a table: in the order of entry, or of a tag. A cursor walks it and
// passes over the records that it does not show.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "tables/index/index_file.h"
#include "tables/record.h"

namespace tables {

class TableFile;

// Moves answer the number of the record they came to, or 0 when there is none. The place that was
// kept last is where next() and previous() go on after goBack(), also when its record has been given
// another key since.
class Way {
   public:
    virtual ~Way() = default;

    virtual RecordNumber first() = 0;
    virtual RecordNumber last() = 0;
    virtual RecordNumber next() = 0;
    virtual RecordNumber previous() = 0;
    // The number of the record so many steps further on (back when negative), as far as it is known
    // without reading anything; else 0.
    virtual RecordNumber ahead(int) const { return 0; }

    virtual void keep() = 0;
    virtual void goBack() = 0;
    virtual void placeAt(const Record& record) = 0;  // where this record belongs

    enum class Match { Beginning, Whole };
    // Notes what is looked for; false when no key can be like that.
    virtual bool setSought(const Value& key, Match match) = 0;
    virtual RecordNumber findFirst() = 0;
    virtual bool isAtSought() const = 0;  // has the record that was come to last such a key?
    virtual bool isSought(const Record& record) const = 0;
    // Does a record that was found by its key have that key, unless somebody has just changed it, or
    // the index was left behind? Then isBehind() tells which.
    virtual bool isExact() const { return false; }
    virtual bool isBehind(RecordNumber) { return false; }

    // Can a record come twice in one walk, because its key changes on the way?
    virtual bool canRepeat() const { return true; }
    // The index that the way is taken from, if it is. When it proves damaged it can be built anew;
    // false: not here.
    virtual QString index() const { return {}; }
    virtual bool repair() { return false; }
};

std::unique_ptr<Way> wayOfEntry(TableFile& table);
std::unique_ptr<Way> wayOfTag(TableFile& table, QByteArrayView tag);

}  // namespace tables
