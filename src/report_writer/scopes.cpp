#include "report_writer/scopes.h"

#include <algorithm>

namespace report_writer {

using tables::Money;

Walk::Walk(const tables::RowList& all, const std::vector<Column>& columns)
    : rows(all), columns_(columns), blank_(all.columns()) {
    blank_.add();
}

std::function<Money(const Row&)> Walk::amountIn(QByteArrayView name) const {
    for (const Column& column : columns_)
        if (column.computed && column.name.compare(name, Qt::CaseInsensitive) == 0)
            return column.computed;
    // By its name a column that isn't there says so.
    const int known = rows.column(name);
    const auto which = known < 0 ? tables::RowList::Which(name) : known;
    return [which](const Row& row) { return row.money(which); };
}

Money Walk::sum(QByteArrayView column, std::size_t begin, std::size_t end) const {
    std::vector<Money>& before = sumsBefore_[column.toByteArray()];
    if (before.empty()) {
        const auto amountOf = amountIn(column);
        before.reserve(rows.size() + 1);
        before.emplace_back();
        for (const Row& row : rows)
            before.push_back(before.back() + amountOf(row));
    }
    return before[end] - before[begin];
}

Money Stretch::sum(QByteArrayView column, const tables::RowList::Condition& only) const {
    if (!only) return walk_.sum(column, begin, end);
    const auto amountOf = walk_.amountIn(column);
    Money total;
    for (std::size_t row = begin; row < end; ++row)
        if (only(walk_.rows[row])) total += amountOf(walk_.rows[row]);
    return total;
}

bool Stretch::any(const tables::RowList::Condition& condition) const {
    return std::any_of(walk_.rows.begin() + begin, walk_.rows.begin() + end, condition);
}

Money Stretch::running(QByteArrayView column) const {
    return walk_.sum(column, begin, std::min(walk_.place + 1, end));
}

Money Stretch::once(const std::shared_ptr<const Work>& work) const {
    const auto known = answers_.find(work);
    return known != answers_.end() ? known->second : answers_[work] = (*work)(*this);
}

}  // namespace report_writer
