#include "core/ledger/account_numbers.h"

#include <gtest/gtest.h>

#include "core/accounts.h"
#include "core/ledger/repost.h"
#include "small_books.h"
#include "support/hledger.h"
#include "support/random_client.h"
#include "tables/cursor.h"

namespace core {
namespace {

using tables::Cursor;
using tables::Record;
using tables::RecordNumber;
using tables::Table;

struct AccountNumbersTest : SmallBooks {
    AccountNumbersTest() : SmallBooks(1) {
        add(receipt("R1", "9.00", {{"4000", money("9.00")}}));
        add(journalEntry("AJE1", {{"A100", money("5.00")}, {"4000", money("-5.00")}}));
        const Table closing = openMember(stem, Member::ACCLOSE);
        Record account = closing.newRecord();
        account.set(closing.field("ACNO"), "3000");
        tables::append(closing, account);
        setField(stem, Member::COPRO, 1, "ACCLOSE", "3000");
    }
    // All account numbers in the order of entry; the last one is what older releases close into.
    std::string numbers() const {
        QStringList numbers;
        for (const Member member :
             {Member::COA, Member::CTD, Member::JTD, Member::JRLS, Member::ACCLOSE})
            for (Cursor row(openMember(stem, member)); row.next();)
                numbers += row.text(row.table().field("ACNO"));
        const Record profile = profileOf(stem);
        numbers += profile.text(profile.layout().field("ACCLOSE"));
        return numbers.join(' ').toStdString();
    }
};

TEST_F(AccountNumbersTest, AreFoundInLines) {
    EXPECT_TRUE(isNamedInLines(stem, "4000"));
    EXPECT_TRUE(isNamedInLines(stem, "a100"));
    EXPECT_FALSE(isNamedInLines(stem, "a100", {Member::CTD}));
    EXPECT_FALSE(isNamedInLines(stem, "400"));
    EXPECT_FALSE(isNamedInLines(stem, "3000"));
}

TEST_F(AccountNumbersTest, ChangeWhereverTheyStand) {
    EXPECT_EQ(numbers(),
              "1000 1500 2000 3000 4000 6000 A100 1000 4000 A100 4000  1000 1000 3000 3000");
    EXPECT_TRUE(AccountNumbers(stem).change(1, "100"));
    EXPECT_TRUE(AccountNumbers(stem).change(4, "3001"));
    EXPECT_TRUE(AccountNumbers(stem).change(7, "a100"));
    const char* const changed =
        "100 1500 2000 3001 4000 6000 a100 100 4000 a100 4000  100 100 3001 3001";
    EXPECT_EQ(numbers(), changed);
    EXPECT_FALSE(AccountNumbers(stem).change(5, "A100"));
    EXPECT_EQ(numbers(), changed);
    EXPECT_TRUE(findAccount(openMember(stem, Member::COA), "A100"));
}

// Two accounts with one number: entries are posted to the first.
TEST_F(AccountNumbersTest, LinesStayWithTheAccountThatHasTheirBalances) {
    {
        AccountNumbers accountNumbers(stem);
        Record second = accountNumbers.accounts().record(5);
        tables::append(accountNumbers.accounts(), second);
        EXPECT_TRUE(accountNumbers.change(second.number(), "4001"));
    }
    EXPECT_EQ(numbers(),
              "1000 1500 2000 3000 4000 6000 A100 4001 1000 4000 A100 4000  1000 1000 3000 3000");
}

TEST_F(AccountNumbersTest, AreCutToANewLength) {
    const std::string before = numbers();
    const auto mask = [&] {
        const Record profile = profileOf(stem);
        return profile.text(profile.layout().field("ACLEN")) + " " +
               profile.text(profile.layout().field("ACPIC"));
    };
    EXPECT_EQ(AccountNumbers(stem).changeLength(1, "9"), QStringList({"1000", "1500"}));
    EXPECT_EQ(numbers(), before);
    EXPECT_EQ(mask(), "4 9999");
    // Numbers that are longer than either length stay when it goes up.
    setField(stem, Member::COPRO, 1, "ACLEN", 1);
    EXPECT_EQ(AccountNumbers(stem).changeLength(3, "999"), QStringList());
    EXPECT_EQ(numbers(), before);
    EXPECT_EQ(AccountNumbers(stem).changeLength(2, "X9"), QStringList());
    EXPECT_EQ(numbers(), "10 15 20 30 40 60 A1 10 40 A1 40  10 10 30 30");
    EXPECT_EQ(mask(), "2 X9");
    EXPECT_EQ(AccountNumbers(stem).changeLength(8, "X9999999"), QStringList());
    EXPECT_EQ(numbers(), "10 15 20 30 40 60 A1 10 40 A1 40  10 10 30 30");
}

TEST_F(AccountNumbersTest, NoneIsCutToBlanks) {
    {
        const Table chart = openMember(stem, Member::COA),
                    journals = openMember(stem, Member::JRLS);
        Record account = chart.newRecord();
        account.set(chart.field("ACNO"), "    77");
        tables::append(chart, account);
        for (Cursor journal(journals); journal.next();)
            if (journal.text(journals.field("ACNO")).isEmpty())
                tables::erase(journals, journal.number());
    }
    const std::string before = numbers();
    EXPECT_EQ(AccountNumbers(stem).changeLength(3, "XXX"), QStringList("    77"));
    EXPECT_EQ(numbers(), before);
}

TEST(AccountNumbers, LinesFollowThemWithAndWithoutTheirSeparators) {
    const Quickly quickly;
    NewUser user;
    const QString stem = selectRandomClient(user, {.seed = 5, .withBothSpellings = true});
    Sums before = balancesIn(stem, "EB1"), expected;
    std::vector<QString> numbers;
    for (Cursor account(openMember(stem, Member::COA)); account.next();)
        numbers.push_back(account.text(account.table().field("ACNO")));
    for (RecordNumber n = 1; n <= numbers.size(); ++n) {
        const QString newACNO = QString("%1-00").arg(1000 + n);
        EXPECT_TRUE(AccountNumbers(stem).change(n, newACNO));
        expected[newACNO.toStdString()] = before[numbers[n - 1].toStdString()];
    }
    for (const EntryKind kind : {EntryKind::JournalEntry, EntryKind::Receipt})
        EXPECT_TRUE(repost(stem, kind).empty());
    EXPECT_EQ(balancesIn(stem, "EB1"), withoutZeros(expected));
}

}  // namespace
}  // namespace core
