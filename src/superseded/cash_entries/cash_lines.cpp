#include "superseded/cash_entries/cash_lines.h"

#include "transactions/account_names.h"

namespace superseded {

using core::EntryLine;
using tables::Money;
using tables::RowList;

void CashLines::load(const core::Entry& entry, std::size_t bankLine, const QString& cash_account) {
    CT_CURSOR.clear();
    taken_.reset();
    cash_account_ = cash_account;
    prior_amt = entry.AMT;
    for (EntryLine line : entry.lines) {
        const bool isBanks = CT_CURSOR.size() == bankLine;
        if (isBanks) line.ACNO = cash_account;
        CT_CURSOR[write(line)].set("BANK", isBanks);
    }
}

EntryLine CashLines::line(std::size_t row) const {
    const RowList::Row& line = CT_CURSOR[row];
    return {line.text("ACNO"), line.money("DEBIT") - line.money("CREDIT"), line.text("DESC")};
}

std::vector<EntryLine> CashLines::lines() const {
    std::vector<EntryLine> lines;
    for (std::size_t row = 0; row < CT_CURSOR.size(); ++row)
        lines.insert(isBank(row) ? lines.begin() : lines.end(), line(row));
    return lines;
}

// The name is read first: when that fails, nothing has changed.
void CashLines::put(std::size_t row, const EntryLine& line) {
    const QString ACNA = transactions::shownAccountName(COA, line.ACNO);
    RowList::Row& place = row < CT_CURSOR.size() ? CT_CURSOR[row] : CT_CURSOR.add();
    place.set("ACNO", line.ACNO);
    place.set("ACNA", ACNA);
    place.set("DESC", line.DESC);
    place.set("DEBIT", std::max(line.AMT, Money()));
    place.set("CREDIT", std::max(-line.AMT, Money()));
}

// --- The bank's line

std::size_t CashLines::bankRow() const {
    std::size_t row = 0;
    while (row < CT_CURSOR.size() && !isBank(row))
        ++row;
    return row;
}

bool CashLines::isBankBehind(Money AMT) const {
    return bankRow() == CT_CURSOR.size() || AMT != prior_amt;
}

std::size_t CashLines::update_cash(Money AMT, const QString& DESC, const QString& firstMemo) {
    const std::size_t row = bankRow();
    const Money banked = kind_ == core::EntryKind::Receipt ? AMT : -AMT;
    put(row, {cash_account_, isBankBehind(AMT) ? banked : line(row).AMT,
              row < CT_CURSOR.size() ? DESC : firstMemo});
    CT_CURSOR[row].set("BANK", true);
    prior_amt = AMT;
    return row;
}

void CashLines::takeBank(const QString& cash_account) {
    if (const std::size_t row = bankRow(); row < CT_CURSOR.size())
        put(row, {cash_account, line(row).AMT, line(row).DESC});
    cash_account_ = cash_account;
}

// --- The others

std::size_t CashLines::write(const EntryLine& line) {
    const std::size_t row = taken_.value_or(CT_CURSOR.size());
    put(row, line);
    taken_.reset();
    return row;
}

void CashLines::remove(std::size_t row) {
    putBack();
    CT_CURSOR.remove(row);
}

Money CashLines::total(const char* side) const {
    return CT_CURSOR.sum(side) - (taken_ ? CT_CURSOR[*taken_].money(side) : Money());
}

}  // namespace superseded
