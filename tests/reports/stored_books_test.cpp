// What the reports read, against what other programs make of the same files.
#include <gmock/gmock.h>

#include "core/ledger/stored_entries.h"
#include "support/hledger.h"
#include "support/random_client.h"
#include "support/worked_year.h"

namespace {

using core::EntryKind;
using tables::Money;

TEST(StoredBooks, TheWorkedYearHasItsProfit) {
    const NewUser user;
    const QString stem = selectWorkedYear();
    EXPECT_EQ(Hledger(stem, 1).total({"^revenues", "^expenses"}), Money::fromCents(-773030));
    EXPECT_EQ(Hledger(stem, 2).total({"^revenues", "^expenses"}), Money::fromCents(-611990));
    const Hledger all(stem, 0);
    EXPECT_EQ(all.byMonth({"tag:kind=receipt", "tag:bank"})["2024-12"], Money::fromCents(547790));
    EXPECT_EQ(all.byPayee({":5001$"})["Northfield Wheel Supply"], Money::fromCents(1382060));
}

TEST(StoredBooks, TheLinesOfABookComeToWhatIsPosted) {
    NewUser user;
    const QString stem = selectRandomClient(user, {.seed = 7, .withBothSpellings = true});
    for (int book = 1; book <= 3; ++book) {
        const Hledger theirs(stem, book);
        const QByteArray n = QByteArray::number(book);
        EXPECT_EQ(theirs.balances(), balancesIn(stem, "EB" + n));
        for (const EntryKind kind : {EntryKind::Receipt, EntryKind::JournalEntry}) {
            const core::StoredEntries entries(stem, kind);
            Sums ours;
            for (const auto& [entry, line] : entries.linesOfBook(book))
                ours[line->ACNO.toStdString()] += line->AMT;
            EXPECT_THAT(ours, testing::SizeIs(testing::Gt(10)));
            EXPECT_EQ(withoutZeros(ours), balancesIn(stem, (isCash(kind) ? "TR" : "JE") + n));
            EXPECT_EQ(withoutZeros(ours), theirs.balances({isCash(kind) ? "tag:kind=receipt|disb"
                                                                        : "tag:kind=journal"}));
        }
    }
}

}  // namespace
