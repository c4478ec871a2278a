#include "core/ledger/remove_entries.h"

#include <gtest/gtest.h>

#include "small_books.h"
#include "support/answers.h"
#include "support/processes.h"
#include "tables/file.h"

namespace core {

using tables::Money;
using tables::Table;

namespace {

struct RemoveEntries : SmallBooks {
    RemoveEntries() {
        add(receipt("R1", "100.00", {{"4000", money("100.00")}}, "110"));
        add(journalEntry("AJE1", {{"6000", money("5.00")}, {"1000", money("-5.00")}}, "010"));
    }
    // TR, JE and EB of the bank in the second book.
    std::string bank() const {
        const Table accounts = openMember(stem, Member::COA);
        std::string balances;
        for (const char* field : {"TR2", "JE2", "EB2"})
            balances +=
                accounts.record(1).money(accounts.field(field)).toString().toStdString() + " ";
        return balances;
    }
    void choose(const QString& file) {
        answers.expect("DELETE CASH TRANSACTIONS?", Button::Yes);
        answers.expect("Select ZRV File", file);
    }

    Answers answers;
};

}  // namespace

TEST_F(RemoveEntries, OfCashLeavesTheJournalEntries) {
    EXPECT_EQ(bank(), "100.00 -5.00 595.00 ");
    choose(stem + ".B5");
    answers.expect("ALL TRANSACTIONS DELETED!");
    del_ct();
    EXPECT_EQ(bank(), "0.00 -5.00 495.00 ");
    for (const Member member : {Member::CTH, Member::CTD})
        EXPECT_EQ(openMember(stem, member).recordCount(), 0u);
    removeAllEntries(stem, EntryKind::JournalEntry);
    EXPECT_EQ(bank(), "0.00 0.00 500.00 ");
}

TEST_F(RemoveEntries, TogetherWithWhatElseHasToGo) {
    const QDate nextYear(2026, 12, 31);
    const auto closeYear = [&] {
        const Table profile = openMember(stem, Member::COPRO);
        removeEntries(stem, {Member::CTH, Member::CTD, Member::JTH, Member::JTD},
                      [&](tables::Unit& unit, const std::vector<Table>& entries) {
                          if (entries[3].liveCount() == 2)  // they can still be read
                              unit.put(profile, 1, profile.field("YR_END"), nextYear);
                      });
    };
    int broken = 0;
    for (int change = 1; tables::isKilledAt(change, closeYear); ++change) {
        const tables::Record profile = profileOf(stem);
        const bool isDone = profile.date(profile.layout().field("YR_END")) == nextYear;
        for (const Member member : {Member::CTH, Member::CTD, Member::JTH, Member::JTD})
            ASSERT_EQ(openMember(stem, member).liveCount() == 0, isDone) << "change " << change;
        broken += !isDone;
    }
    EXPECT_GT(broken, 3);
    EXPECT_EQ(openMember(stem, Member::JTD).recordCount(), 0u);
}

TEST_F(RemoveEntries, ChangesNothingWhenATableIsMissingOrInUse) {
    {
        const Ledger elsewhere(stem);
        choose(stem + ".B5");
        EXPECT_THROW(del_ct(), tables::TableError);
    }
    EXPECT_EQ(bank(), "100.00 -5.00 595.00 ");
    tables::removeFile(stem + ".B4");
    choose(stem + ".B5");
    answers.expect("NO TRANSACTIONS DELETED!");
    del_ct();
    EXPECT_EQ(bank(), "100.00 -5.00 595.00 ");
    EXPECT_EQ(openMember(stem, Member::CTD).liveCount(), 2u);
}

}  // namespace core
