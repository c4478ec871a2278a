#include "report_writer/scopes.h"

#include <algorithm>

namespace report_writer {

using tables::Money;

Walk::Walk(const tables::RowList& all) : rows(all), blank_(all.columns()) { blank_.add(); }

Money Walk::sum(QByteArrayView column, std::size_t begin, std::size_t end) const {
    std::vector<Money>& before = sumsBefore_[column.toByteArray()];
    if (before.empty()) {
        // By its name a column that isn't there says so.
        const int known = rows.column(column);
        const auto which = known < 0 ? tables::RowList::Which(column) : known;
        before.reserve(rows.size() + 1);
        before.emplace_back();
        for (const Row& row : rows)
            before.push_back(before.back() + row.money(which));
    }
    return before[end] - before[begin];
}

Money Stretch::sum(QByteArrayView column, const tables::RowList::Condition& only) const {
    if (!only) return walk_.sum(column, begin, end);
    Money total;
    for (std::size_t row = begin; row < end; ++row)
        if (only(walk_.rows[row])) total += walk_.rows[row].money(column);
    return total;
}

Money Stretch::running(QByteArrayView column) const {
    return walk_.sum(column, begin, std::min(walk_.place + 1, end));
}

Money Stretch::once(const std::shared_ptr<const Work>& work) const {
    const auto known = answers_.find(work);
    return known != answers_.end() ? known->second : answers_[work] = (*work)(*this);
}

}  // namespace report_writer
