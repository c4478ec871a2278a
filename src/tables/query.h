// Queries: row lists filled from tables.
//
//     // Posted entry lines with their entry, journal and account, by reference and account.
//     Cursor line(lines);
//     Link entry(line, "HTNO", entries), journal(entry, "JCODE", journals),
//         account(line, "ACNO", accounts);
//     RowList rows = select(line,
//                           {"HTNO, ACNO, AMT",
//                            {"REFNO, DATE, JCODE", entry},
//                            {"DESC AS JDESC", journal},
//                            {"ACNA", account},
//                            {"DEBIT L", [&](const Record& r) { return r.money(amount) > Money(); }}},
//                           [&](const Record&) { return entry->flag(status); });
//     rows.sort("REFNO, ACNO");
//
// They see what is stored.
#pragma once

#include <QByteArray>
#include <functional>
#include <memory>
#include <vector>

#include "tables/cursor.h"
#include "tables/row_list.h"

namespace tables {

// The record of another table that belongs to the current record of a cursor, or of another link: the
// one that holds the same text in the field of that name. Found through the tag of that name, or in
// one pass when the table has none; each record is read once.
class Link {
   public:
    Link(const Cursor& from, const QByteArray& field, const Table& to);
    Link(const Link& from, const QByteArray& field, const Table& to);
    ~Link();
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;

    explicit operator bool() const { return (*this)->number() != 0; }  // is there one?
    // Where there is none: an empty record.
    const Record& operator*() const;
    const Record* operator->() const { return &**this; }
    const Table& table() const;

   private:
    struct Found;
    std::unique_ptr<Found> found_;
};

// Some columns of a query: copied from the fields of a table, or one that is computed.
class Selected {
   public:
    using Compute = std::function<Value(const Record&)>;

    // "ACNO, EB1 AS BALANCE": from the cursor's own records, or from those that a link leads to. Where
    // the link leads nowhere the values are missing, or `otherwise`.
    Selected(const char* fields) : text_(fields) {}
    Selected(const QByteArray& fields) : text_(fields) {}
    Selected(const QByteArray& fields, const Link& link, const Value& otherwise = {})
        : text_(fields), link_(&link), otherwise_(otherwise) {}
    // "TB N(17,2)": what `compute` makes of each record of the cursor.
    template <class Function>
    requires std::is_invocable_v<Function, const Record&> Selected(const QByteArray& column,
                                                                   Function compute)
        : text_(column), compute_([compute = std::move(compute)](const Record& record) {
              return valueOf(compute(record));
          }) {}

   private:
    friend class Selection;
    QByteArray text_;
    const Link* link_ = nullptr;
    Value otherwise_;
    Compute compute_;
};

// A row for each record of the cursor, in its order, that `only` accepts.
RowList select(Cursor& from, const std::vector<Selected>& columns, const Filter& only = {});
// The same over a whole table in the order of entry.
RowList select(const Table& from, const std::vector<Selected>& columns, const Filter& only = {});

}  // namespace tables
