// A place in a table, with an order and a filter of its own. Any number of cursors stand on one
// table without knowing of each other.
//
//     Cursor accounts(table, "ACNO");
//     const Field& name = table.field("ACNA");
//     for (bool more = accounts.first(); more; more = accounts.next()) use(accounts.text(name));
//
// Records may be changed on the way, their keys too: the walk goes on from where the current record
// was found, and meets no record twice. One that moves to a place already passed, before the cursor
// came to it, is not met. A change of direction, first(), last(), goTo() and a search begin a new
// walk.
#pragma once

#include <memory>

#include "tables/order.h"
#include "tables/table.h"

namespace tables {

class Cursor {
   public:
    // In the order of entry, or in that of a tag (Damaged if the table has none of that name). There
    // is no current record yet: next() comes to the first, previous() to the last.
    explicit Cursor(const Table& table, QByteArrayView tag = {});
    ~Cursor();
    Cursor(Cursor&&) noexcept;
    Cursor& operator=(Cursor&&) noexcept;

    // The current record stays when the order or the filter changes.
    void setOrder(QByteArrayView tag);  // empty: order of entry
    void setFilter(Filter filter);      // null: none
    void showDeleted(bool show = true);

    // False when there is no such record; the current one then stays.
    bool first();
    bool last();
    bool next();
    bool previous();
    bool goTo(RecordNumber number);  // also a record that the filter hides

    // By the current order's key. A text finds the first record whose key it begins; pass it in the
    // full width for a whole key. False: nothing found, the current record stays.
    bool seek(const Value& key);
    bool seek(const QString& key) { return seek(Value(key)); }
    bool seek(const char* key) { return seek(Value(QString::fromUtf8(key))); }
    bool seekWhole(const QString& key);  // the key is this text, trailing blanks aside

    bool hasRecord() const;
    // As it stood when the cursor came to it; an empty one while there is none.
    const Record& record() const;
    bool refresh();  // reads it again; false: deleted meanwhile
    RecordNumber number() const { return record().number(); }

    QString text(const Field& field) const { return record().text(field); }
    Money money(const Field& field) const { return record().money(field); }
    std::int64_t integer(const Field& field) const { return record().integer(field); }
    QDate date(const Field& field) const { return record().date(field); }
    bool flag(const Field& field) const { return record().flag(field); }

    const Table& table() const;

   private:
    struct Place;
    std::unique_ptr<Place> place_;
};

}  // namespace tables
