#include "classification/assign/marked_accounts.h"

namespace classification {

using accounts::ListedAccount;
using tables::RowList;

RowList accountsToMark(const tables::Table& COA, const QByteArray& codeField,
                       const tables::Filter& only) {
    return accounts::listAccounts(COA,
                                  {QByteArray("ACTYPE, " + codeField + " AS CODE"),
                                   {"SEL_AC L", [](const tables::Record&) { return false; }}},
                                  only);
}

void MarkedAccounts::refill(RowList rows) {
    SUBSET = std::move(rows);
    SUBSET.setCurrent(last_click = 0);
}

void MarkedAccounts::append(const RowList& rows) {
    for (const RowList::Row& row : rows)
        SUBSET.add() = row;
    SUBSET.setCurrent(last_click = 0);
}

void MarkedAccounts::shift_click(bool withShift) {
    if (SUBSET.isEmpty()) return;
    const std::size_t clicked = SUBSET.current();
    if (!withShift) {
        last_click = clicked;
        return;
    }
    const bool mark = isMarked(last_click);
    for (std::size_t row = std::min(last_click, clicked); row <= std::max(last_click, clicked);
         ++row)
        SUBSET[row].set(SEL_AC, mark);
}

void MarkedAccounts::markAll(bool isMarked) {
    for (RowList::Row& row : SUBSET)
        row.set(SEL_AC, isMarked);
    shift_click(false);
}

bool MarkedAccounts::isAnyMarked() const {
    return std::ranges::any_of(SUBSET, [](const RowList::Row& row) { return row.flag(SEL_AC); });
}

std::vector<ListedAccount> MarkedAccounts::marked(const QByteArray& column,
                                                  const QByteArray& field) const {
    std::vector<ListedAccount> accounts;
    for (const RowList::Row& row : SUBSET) {
        if (!row.flag(SEL_AC)) continue;
        accounts.push_back(ListedAccount::of(row));
        if (!field.isEmpty()) accounts.back().shown = {field, row.text(column)};
    }
    return accounts;
}

void MarkedAccounts::show(const char* column, const QString& value,
                          const std::vector<bool>& isWritten) {
    const int shown = SUBSET.column(column), RECNO = SUBSET.column("RECNO");
    std::vector<bool> written;  // by their record numbers
    for (std::size_t next = 0; const RowList::Row& row : SUBSET) {
        if (!row.flag(SEL_AC) || !isWritten[next++]) continue;
        const auto number = std::size_t(row.integer(RECNO));
        if (number >= written.size()) written.resize(2 * number + 1);
        written[number] = true;
    }
    for (RowList::Row& row : SUBSET) {
        const auto number = std::size_t(row.integer(RECNO));
        if (number < written.size() && written[number]) row.set(shown, value);
    }
}

}  // namespace classification
