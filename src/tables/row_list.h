// Rows in memory: what a grid shows, what a report prints, what a screen has collected but not yet
// stored. Columns are named when the list is made; query.h fills lists from tables.
//
//     RowList rows("ACNO C(20), ACNA C(40), " + column + " N(17,2)");
//     rows.add("1001", "Cash in Bank", amount);
//     rows.sort("ACNA, " + column + " DESC");
//     for (RowList::Row& row : rows) total += row.money(column);
//
// Lists of columns are texts, separated by commas, in any letter case.
#pragma once

#include <QByteArray>
#include <algorithm>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "tables/value.h"

namespace tables {

class RowList {
   public:
    struct Column {
        QByteArray name;
        char type = 'C';  // C N D T L, and the other types of fields
        int width = 0;    // what a grid or an export makes room for; texts may be longer
        int decimals = 0;
    };

    // Which column of a row: its place is the quick way, its name the other.
    class Which {
       public:
        Which(int place) : place_(place) {}
        Which(QByteArrayView name) : name_(name) {}
        Which(const QByteArray& name) : name_(name) {}
        Which(const char* name) : name_(name) {}

       private:
        friend class RowList;
        int place_ = -1;
        QByteArrayView name_;
    };

    // A value may be missing, which differs from 0 and from an empty text; read as a text or an amount
    // it counts as these.
    class Row {
       public:
        QString text(Which column) const;
        Money money(Which column) const;
        Decimal number(Which column) const;
        std::int64_t integer(Which column) const;
        QDate date(Which column) const;
        bool flag(Which column) const;
        const Value& value(Which column) const { return values_[place(column)]; }
        bool isMissing(Which column) const { return tables::isMissing(value(column)); }

        // Numbers get the column's decimals, halves away from zero.
        template <class T>
        void set(Which column, const T& value) {
            put(place(column), valueOf(value));
        }
        void clear(Which column) { values_[place(column)] = {}; }

       private:
        friend class RowList;
        explicit Row(std::shared_ptr<const std::vector<Column>> columns)
            : columns_(std::move(columns)), values_(columns_->size()) {}
        std::size_t place(Which column) const;
        void put(std::size_t place, Value value);

        std::shared_ptr<const std::vector<Column>> columns_;
        std::vector<Value> values_;
    };
    using Condition = std::function<bool(const Row&)>;

    explicit RowList(const QByteArray& columns = {});  // "ACNO C(20), JE N(17,2), DATE D, HEADER L"
    explicit RowList(std::vector<Column> columns);

    const std::vector<Column>& columns() const { return *columns_; }
    int column(QByteArrayView name) const;  // its place; -1 when there is none

    std::size_t size() const { return rows_.size(); }
    bool isEmpty() const { return rows_.empty(); }
    Row& operator[](std::size_t row) { return rows_[row]; }
    const Row& operator[](std::size_t row) const { return rows_[row]; }
    auto begin() { return rows_.begin(); }
    auto end() { return rows_.end(); }
    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }

    // A row with these values in the order of the columns; the others are missing.
    template <class... Values>
    Row& add(const Values&... values) {
        return insert(size(), values...);
    }
    template <class... Values>
    Row& insert(std::size_t before, const Values&... values) {
        return insertValues(before, {valueOf(values)...});
    }
    void remove(std::size_t row);
    void removeIf(const Condition& condition);
    void reserve(std::size_t rows) { rows_.reserve(rows); }
    void clear();

    // The row a person stands on; the first one to begin with, size() in an empty list. It stays the
    // same row when others come, go or are sorted; when it goes itself, the next one follows, or the
    // last.
    std::size_t current() const { return current_; }
    void setCurrent(std::size_t row) { current_ = isEmpty() ? 0 : std::min(row, size() - 1); }

    // By several columns, each ascending or, with DESC behind its name, descending: "ACTNO, PCT DESC".
    // Rows with equal values keep their order.
    RowList& sort(const QByteArray& columns);

    RowList where(const Condition& condition) const;
    // Each combination of values once, ascending.
    RowList distinct(const QByteArray& columns) const;
    // For each combination of values in the columns `by`, ascending: the sums of the columns `sums` and
    // the number of rows as COUNT.
    RowList totals(const QByteArray& by, const QByteArray& sums = {}) const;

    Money sum(Which column, const Condition& condition = {}) const;

    // Runs of rows that have the same values in these columns. Valid until rows come or go.
    std::vector<std::span<Row>> groups(const QByteArray& columns);

   private:
    Row& insertValues(std::size_t before, std::initializer_list<Value> values);
    RowList withColumns(const std::vector<std::size_t>& places) const;

    std::shared_ptr<const std::vector<Column>> columns_;
    std::vector<Row> rows_;
    std::size_t current_ = 0;
};

}  // namespace tables
