// The rows as the lines of a layout see them. Sums come from running totals that are made once for each
// column, so that asking for one in every row costs no more than printing the row.
#pragma once

#include <map>
#include <vector>

#include "report_writer/layout.h"

namespace report_writer {

// All rows of a report, and the one that is being printed.
class Walk {
   public:
    Walk(const tables::RowList& rows, const std::vector<Column>& columns);

    const tables::RowList& rows;
    std::size_t place = 0;

    const Row& row() const { return rows.isEmpty() ? blank_[0] : rows[place]; }
    tables::Money sum(QByteArrayView column, std::size_t begin, std::size_t end) const;
    std::function<tables::Money(const Row&)> amountIn(QByteArrayView column) const;

   private:
    const std::vector<Column>& columns_;
    tables::RowList blank_;  // a report without rows has a head and a foot all the same
    mutable std::map<QByteArray, std::vector<tables::Money>> sumsBefore_;
};

// The rows from `begin` to before `end`: a group, or without `outer` the whole report.
class Stretch : public Scope {
   public:
    Stretch(const Walk& walk, std::size_t first, std::size_t behindLast, const Stretch* outer)
        : begin(first), end(behindLast), walk_(walk), outer_(outer) {}

    const std::size_t begin, end;

    const Row& row() const override { return walk_.row(); }
    tables::Money sum(QByteArrayView column, const tables::RowList::Condition& only) const override;
    int count() const override { return int(end - begin); }
    bool any(const tables::RowList::Condition& condition) const override;
    tables::Money running(QByteArrayView column) const override;
    bool isFirst() const override { return walk_.place == begin; }
    const Scope& report() const override { return outer_ ? outer_->report() : *this; }
    tables::Money once(const std::shared_ptr<const Work>& work) const override;

   private:
    const Walk& walk_;
    const Stretch* const outer_;
    mutable std::map<std::shared_ptr<const Work>, tables::Money> answers_;
};

}  // namespace report_writer
