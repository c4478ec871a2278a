#include "accounts/trial_balance/grid_rows.h"

#include "core/account_rows.h"
#include "core/ledger/balances.h"
#include "core/ledger/stored_entries.h"

namespace accounts {

using tables::RowList;

RowList gridAccounts(const tables::Table& COA, int book, const std::optional<GridFilter>& filter) {
    const core::BookFields fields(COA, book);
    const auto unadjusted = [&](const tables::Record& account) {
        return account.money(fields.BB) + account.money(fields.TR);
    };
    return listAccounts(
        COA,
        {QByteArray(referenceOf(book) + " AS WPREF, " + core::balanceField(book, 1) + " AS PY"),
         {"TB N(17,2)", unadjusted},
         QByteArray(fields.JE.name + " AS JE, " + fields.EB.name + " AS EB, ACTNO, ACTYPE")},
        filter ? filter->on(COA) : tables::Filter());
}

tables::Money summaryOf(const RowList& ACCOUNTS, const char* column, bool isFiltered) {
    return ACCOUNTS.sum(column, [&, ACTNO = ACCOUNTS.column("ACTNO")](const RowList::Row& row) {
        return isFiltered || row.integer(ACTNO) < core::FirstIncomeType;
    });
}

std::size_t rowOfAccount(const RowList& ACCOUNTS, const QString& ACNO,
                         tables::RecordNumber record) {
    const int number = ACCOUNTS.column("ACNO");
    const auto hasNumber = [&](const RowList::Row& row) {
        return row.text(number).compare(ACNO, Qt::CaseInsensitive) == 0;
    };
    const auto first = std::ranges::find_if(ACCOUNTS, hasNumber);
    for (auto row = first; row != ACCOUNTS.end() && hasNumber(*row); ++row)
        if (ListedAccount::of(*row).RECNO == record) return std::size_t(row - ACCOUNTS.begin());
    return first == ACCOUNTS.end() ? 0 : std::size_t(first - ACCOUNTS.begin());
}

RowList adjustmentsOf(const QString& stem, const QString& ACNO, int book) {
    RowList rows("REFNO C(15), DESC C(60), AMT N(17,2), JCODE C(2), HTNO C(5)");
    const core::StoredEntries stored(stem, core::EntryKind::JournalEntry);
    const QString key =
        core::accountKey(core::numberInChart(openMember(stem, core::Member::COA), ACNO));
    for (const core::Entry& entry : stored.entries()) {
        if (!core::isPostedTo(entry.POST2BOOK, book)) continue;
        for (const core::EntryLine& line : entry.lines)
            if (core::accountKey(line.ACNO) == key)
                rows.add(entry.REFNO, entry.DESC, line.AMT, entry.JCODE, entry.HTNO);
    }
    rows.sort("REFNO");
    return rows;
}

}  // namespace accounts
