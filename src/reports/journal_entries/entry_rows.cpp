#include "reports/journal_entries/entry_rows.h"

#include <QHash>

#include "core/accounts.h"
#include "core/client/at_one_moment.h"
#include "core/ledger/closing_shares.h"
#include "core/ledger/stored_entries.h"
#include "tables/query.h"

namespace reports {

using core::accountKey;
using core::Entry;
using core::Member;
using tables::Money;
using tables::RowList;

namespace {

// By the key of their first column; of several with one key the first.
QHash<QString, const RowList::Row*> rowsByKey(const RowList& rows, QString (*key)(const QString&)) {
    QHash<QString, const RowList::Row*> found;
    for (std::size_t row = rows.size(); row-- > 0;)
        found.insert(key(rows[row].text(0)), &rows[row]);
    return found;
}

std::vector<const Entry*> chosenEntries(const core::StoredEntries& stored,
                                        const EntryChoice& choice) {
    std::vector<const Entry*> entries;
    for (const Entry& entry : stored.entries())
        if (entry.JCODE == choice.JCODE.value_or(entry.JCODE) &&
            entry.JCODE == choice.listed.JCODE.value_or(entry.JCODE) &&
            (choice.withUnposted || countsFor(entry, choice.book)))
            entries.push_back(&entry);
    if (choice.listed.order == ListedEntries::Order::REFNO)
        std::ranges::stable_sort(entries, {}, &Entry::REFNO);
    if (choice.listed.order == ListedEntries::Order::DESC)
        std::ranges::stable_sort(
            entries, {}, [](const Entry* entry) { return entry->DESC.trimmed().toUpper(); });
    return entries;
}

}  // namespace

RowList journalEntryLines(const QString& stem, const EntryChoice& choice) {
    const auto [stored, chart, journals] = core::atOneMoment(stem, [&] {
        return std::tuple(core::StoredEntries(stem, core::EntryKind::JournalEntry),
                          tables::select(openMember(stem, Member::COA), {"ACNO, ACNA, ACTNO"}),
                          tables::select(openMember(stem, Member::JRLS), {"JCODE, DESC"}));
    });
    const auto accountOf = rowsByKey(chart, accountKey);
    const auto journalOf = rowsByKey(journals, [](const QString& JCODE) { return JCODE; });

    RowList rows(
        "HTNO C(5), REFNO C(15), DESC C(150), DATE D, JCODE C(2), JDESC C(40), ACNO C(20), "
        "ACNA C(40), ACTNO N(3), AMT N(17,2), POST L, NOTES C(250), STATUS L");
    for (const Entry* entry : chosenEntries(stored, choice)) {
        const RowList::Row* journal = journalOf.value(entry->JCODE);
        std::vector<core::EntryLine> lines = entry->lines;
        std::ranges::stable_sort(lines, {}, &core::EntryLine::ACNO);
        for (const core::EntryLine& line : lines) {
            const RowList::Row* account = accountOf.value(accountKey(line.ACNO));
            rows.add(entry->HTNO, entry->REFNO, entry->DESC, entry->DATE, entry->JCODE,
                     journal ? journal->text("DESC") : QString(), line.ACNO,
                     account ? account->text("ACNA") : QString(),
                     account ? account->integer("ACTNO") : 0, line.AMT,
                     core::isPostedTo(entry->POST2BOOK, choice.book), entry->NOTES, entry->STATUS);
        }
    }
    return rows;
}

RowList summaryEntry(const QString& stem, const RowList& lines, RowList ALLOCATIONS) {
    RowList SUMREPORT(lines.columns());
    const auto firstRowOf = [&](const QString& ACNO) {
        return std::ranges::find_if(SUMREPORT, [&](const RowList::Row& row) {
            return core::isSameAccount(row.text("ACNO"), ACNO);
        });
    };
    // The closing accounts stand in the place of the first line of the income statement.
    const auto addClosingRows = [&](const RowList::Row& line) {
        for (const RowList::Row& closing : ALLOCATIONS.sort("PCT DESC")) {
            if (firstRowOf(closing.text("ACNO")) != SUMREPORT.end()) continue;
            RowList::Row& row = SUMREPORT.add() = line;
            row.set("ACNO", closing.text("ACNO"));
            row.set("ACNA", closing.text("ACNA"));
            row.set("AMT", Money());
        }
    };
    std::optional<Money> result;
    for (const RowList::Row& line : lines) {
        if (!line.flag("POST")) continue;
        if (line.integer("ACTNO") < core::FirstIncomeType) {
            SUMREPORT.add() = line;
            continue;
        }
        if (!result) addClosingRows(line);
        result = result.value_or(Money()) + line.money("AMT");
    }
    if (!result) return SUMREPORT;

    std::vector<core::ClosingAccount> closing;
    for (const RowList::Row& row : ALLOCATIONS)
        closing.push_back({row.text("ACNO"), row.number("PCT")});
    for (const auto& share :
         core::ClosingShares(openMember(stem, Member::COA), closing).of(*result)) {
        RowList::Row& row = *firstRowOf(share.ACNO);
        row.set("AMT", row.money("AMT") + share.AMT);
    }
    return SUMREPORT;
}

}  // namespace reports
