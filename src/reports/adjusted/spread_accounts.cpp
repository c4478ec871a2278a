#include "reports/adjusted/spread_accounts.h"

#include "core/account_rows.h"
#include "core/accounts.h"
#include "core/client/at_one_moment.h"
#include "core/ledger/stored_entries.h"

namespace reports {

using tables::Money;
using tables::RowList;

namespace {

// By core::accountKey(): the record that entries are posted to, the first one with that number.
QHash<QString, std::int64_t> recordsOfNumbers(const RowList& accounts) {
    QHash<QString, std::int64_t> records;
    const int RECORD = accounts.column("RECORD");
    for (const RowList::Row& account : accounts) {
        std::int64_t& first = records[core::accountKey(account.text("ACNO"))];
        if (first == 0 || account.integer(RECORD) < first) first = account.integer(RECORD);
    }
    return records;
}

}  // namespace

AdjustedAccounts::AdjustedAccounts(const QString& stem, int book, int year, Adjustments adjustments,
                                   std::vector<tables::Selected> more)
    : isPriorYear_(year > 0) {
    const QByteArray n = QByteArray::number(book);
    const auto [lcBalance, lcMemoBal] = core::yearColumns(book, year, "BB");
    more.insert(more.end(),
                {"PK, ACTYPE, WPREF" + n + " AS WPREF, TR" + n + " AS TR",
                 lcMemoBal + " AS MEMOBAL, " + lcBalance + " AS TB",
                 core::balanceField(book, year) + " AS ATB",
                 {"RECORD N(10)", [](const tables::Record& account) { return account.number(); }}});
    std::optional<core::StoredEntries> entries;
    std::tie(accounts, entries) = core::atOneMoment(stem, [&] {
        std::pair read(core::accountRows(stem, more), std::optional<core::StoredEntries>());
        if (adjustments == Adjustments::Enumerated && !isPriorYear_)
            read.second.emplace(stem, core::EntryKind::JournalEntry);
        return read;
    });
    if (isPriorYear_) return;
    const int TB = accounts.column("TB"), TR = accounts.column("TR");
    for (RowList::Row& account : accounts)
        account.set(TB, account.money(TB) + account.money(TR));
    if (!entries) return;

    const QHash<QString, std::int64_t> records = recordsOfNumbers(accounts);
    for (const auto& [entry, line] : entries->linesOfBook(book))
        adjustments_[records.value(core::accountKey(line->ACNO))].push_back(
            {entry->REFNO, line->AMT});
    for (std::vector<Adjustment>& ofAccount : adjustments_)
        std::ranges::stable_sort(ofAccount, {}, &Adjustment::REFNO);
}

RowList AdjustedAccounts::spread(const RowList& chosen, const QByteArray& totals) const {
    // What layouts ask for in every row stands first, where they find it soonest.
    std::vector<RowList::Column> columns =
        RowList("JE N(17,2), REFNO C(15), nCount N(6)").columns();
    const int JE = 0, REFNO = 1, nCount = 2, own = 3;
    std::ranges::copy(chosen.columns(), std::back_inserter(columns));
    std::ranges::copy(RowList(totals).columns(), std::back_inserter(columns));
    RowList rows(std::move(columns));
    const int MEMOBAL = rows.column("MEMOBAL"), TB = rows.column("TB"), ATB = rows.column("ATB");

    const std::vector<Adjustment> ofNone(isPriorYear_ ? 1 : 0);
    for (const RowList::Row& account : chosen) {
        const auto found = adjustments_.constFind(account.integer("RECORD"));
        const std::vector<Adjustment>& lines = found == adjustments_.constEnd() ? ofNone : *found;
        for (std::size_t line = 0; line < std::max<std::size_t>(lines.size(), 1); ++line) {
            RowList::Row& row = rows.add();
            for (int place = 0; place < int(chosen.columns().size()); ++place)
                row.set(own + place, account.value(place));
            row.set(nCount, line + 1);
            if (line < lines.size()) row.set(JE, lines[line].JE), row.set(REFNO, lines[line].REFNO);
            if (line > 0) row.set(MEMOBAL, Money()), row.set(TB, Money());
            if (line + 1 < lines.size()) row.set(ATB, Money());
        }
    }
    return rows;
}

}  // namespace reports
