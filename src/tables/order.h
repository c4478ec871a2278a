// Filters, and orders made for one screen or report.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "tables/record.h"
#include "tables/table.h"

namespace tables {

// Filters are made of values, never of text that is run.
using Filter = std::function<bool(const Record&)>;

Filter isEqual(const Field& field, Value value);
Filter isLess(const Field& field, Value value);
Filter isGreater(const Field& field, Value value);
Filter textBegins(const Field& field, QString beginning, Qt::CaseSensitivity = Qt::CaseSensitive);
Filter textContains(const Field& field, QString part, Qt::CaseSensitivity = Qt::CaseSensitive);
Filter hasCharacter(const Field& field, int position, char character);  // position from 1
Filter both(Filter a, Filter b);
Filter either(Filter a, Filter b);
Filter isNot(Filter a);

// An order by computed keys, kept in memory: stable (equal keys in the order of entry), optionally
// of some records only. What this process writes to the table is taken in before the next step;
// what others write, when it is made anew.
class Order {
   public:
    using Key = std::function<Value(const Record&)>;
    Order(const Table& table, Key key, Filter only = {}, bool descending = false);
    ~Order();

    // UPPER(ALLTRIM(field)), the usual one of lists.
    static Key upperText(const Field& field);
    static Key valueOf(const Field& field);

    void refresh();  // takes in what this process has written
    // In order. Positions are valid until the next refresh().
    std::size_t size() const;
    RecordNumber at(std::size_t position) const;
    std::size_t positionOf(RecordNumber number) const;      // size() if it is not in the order
    std::size_t lowerBound(const Value& key) const;         // in the order's own direction
    const Value& keyAt(std::size_t position) const;

   private:
    struct Entries;
    std::unique_ptr<Entries> entries_;
};

}  // namespace tables
