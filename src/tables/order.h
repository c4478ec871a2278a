// Filters, and orders made for one screen or report.
#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "tables/record.h"
#include "tables/table.h"

namespace tables {

// Filters are made of values, never of text that is run. As everywhere, a blank number counts as 0
// and a blank flag as false.
using Filter = std::function<bool(const Record&)>;

Filter isEqual(const Field& field, Value value);
Filter isLess(const Field& field, Value value);
Filter isGreater(const Field& field, Value value);
Filter textBegins(const Field& field, QString beginning, Qt::CaseSensitivity = Qt::CaseSensitive);
Filter textContains(const Field& field, QString part, Qt::CaseSensitivity = Qt::CaseSensitive);
Filter both(Filter a, Filter b);
Filter either(Filter a, Filter b);
Filter isNot(Filter a);

// An order by computed keys, kept in memory: stable (equal keys in the order of entry), optionally of
// some records only, without deleted ones. What this process writes to the
// table is taken in before the next step; what others write, when it is made anew or catches up.
class Order {
   public:
    struct Key {
        template <class Compute>
        requires std::is_invocable_r_v<Value, Compute, const Record&> Key(Compute compute,
                                                                          bool upper = false)
            : compute(std::move(compute)), isUpper(upper) {}

        std::function<Value(const Record&)> compute;
        bool isUpper;  // its texts are in upper case; what is sought is put so, too
    };
    Order(const Table& table, Key key, Filter only = {});
    ~Order();
    Order(const Order&) = delete;
    Order& operator=(const Order&) = delete;

    // UPPER(ALLTRIM(field)), the usual one of lists.
    static Key upperText(const Field& field);
    static Key valueOf(const Field& field);

    // Takes in what this process has written. Positions stay valid while the answer is the same; it
    // is never 0.
    std::uint64_t refresh();
    // The same with what others have added, or sorted differently. Reads all records again, but only then.
    std::uint64_t catchUp();
    std::size_t size() const;
    RecordNumber at(std::size_t position) const;
    const Value& keyAt(std::size_t position) const;
    std::size_t positionOf(RecordNumber number) const;  // size() if it is not in the order
    // The place of (key, number), or where it would be.
    std::size_t placeOf(const Value& key, RecordNumber number) const;
    Value keyOf(const Record& record) const;
    Value sought(const Value& key) const;
    // The first position with this key, or with a text that begins like it; size() if none.
    std::size_t find(const Value& sought) const;
    static bool matches(const Value& key, const Value& sought);

   private:
    struct Entries;
    std::unique_ptr<Entries> entries_;
};

}  // namespace tables
