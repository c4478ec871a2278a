#include "reports/general_ledger/ledger_rows.h"

#include <map>

#include "core/account_rows.h"
#include "core/client/at_one_moment.h"
#include "core/ledger/stored_entries.h"

namespace reports {

using core::StoredEntries;
using tables::RowList;

namespace {

struct LedgerAccount {
    struct Opening {
        QString ACNA;
        tables::Money AMT;
    };
    QString ACNO;  // in one spelling, so that its rows stay together
    std::vector<Opening>
        openings;  // several where the number stands twice; entries go to the first
    std::vector<StoredEntries::Line> lines;
};

void addLedgerRows(RowList& rows, LedgerAccount& account, const QDate& start) {
    for (const auto& [ACNA, AMT] : account.openings)
        rows.add(QString("A"), AMT, account.ACNO, start, QString(), QString(), QString(), QString(),
                 ACNA);
    std::ranges::stable_sort(account.lines, {}, [](const StoredEntries::Line& posted) {
        return std::tie(posted.entry->DATE, posted.entry->REFNO);
    });
    const QString ACNA = account.openings.empty() ? QString() : account.openings.front().ACNA;
    const QString RECTYPE = "B";
    for (const auto& [entry, line] : account.lines)
        rows.add(RECTYPE, line->AMT, account.ACNO, entry->DATE, entry->JCODE, entry->REFNO,
                 entry->PAYEE, line->DESC.isEmpty() ? entry->DESC : line->DESC, ACNA);
}

}  // namespace

RowList generalLedgerRows(const QString& stem, int book, const lookups::AccountRange& range,
                          const core::Period& period) {
    RowList rows(
        "RECTYPE C(1), AMT N(17,2), ACNO C(20), DATE D, JCODE C(2), REFNO C(15), PAYEE C(40), "
        "DESC C(60), ACNA C(40)");
    if (period.endsBefore(period.first)) return rows;
    const auto [chart, cash, adjustments] = core::atOneMoment(stem, [&] {
        return std::tuple(
            tables::select(openMember(stem, core::Member::COA),
                           {"ACNO, ACNA, " + core::balanceField(book, 0, "BB") + " AS BB"}),
            StoredEntries(stem, core::EntryKind::Receipt),
            StoredEntries(stem, core::EntryKind::JournalEntry));
    });

    std::map<QString, LedgerAccount> accounts;  // by core::accountKey()
    const auto accountOf = [&](const QString& ACNO) -> LedgerAccount& {
        const auto [account, isNew] = accounts.try_emplace(core::accountKey(ACNO));
        if (isNew) account->second.ACNO = ACNO;
        return account->second;
    };
    for (const RowList::Row& row : chart)
        accountOf(row.text("ACNO")).openings.push_back({row.text("ACNA"), row.money("BB")});
    for (const StoredEntries* entries : {&cash, &adjustments})
        for (const StoredEntries::Line& posted : entries->linesOfBook(book)) {
            if (period.endsBefore(posted.entry->DATE)) continue;
            LedgerAccount& account = accountOf(posted.line->ACNO);
            if (!period.beginsAfter(posted.entry->DATE))
                account.lines.push_back(posted);
            else if (!account.openings.empty())
                account.openings.front().AMT += posted.line->AMT;
        }
    for (auto& [key, account] : accounts)
        if (range.holds(key)) addLedgerRows(rows, account, period.first);
    return rows;
}

}  // namespace reports
