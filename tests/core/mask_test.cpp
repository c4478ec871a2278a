#include "core/mask.h"

#include <gtest/gtest.h>

#include "core/account_map.h"
#include "core/ledger/repost.h"
#include "small_books.h"
#include "tables/cursor.h"

namespace core {
namespace {

using tables::Cursor;
using tables::Money;
using tables::Record;
using tables::Table;

TEST(Mask, GivesANumberItsSeparators) {
    struct {
        const char *mask, *text, *typed, *bare;
    } const cases[] = {
        {"9999-99", "1000", "1000-", "1000"},
        {"9999-99", "1000-", "1000-", "1000"},
        {"9999-99", "120010", "1200-10", "120010"},
        {"9999-99", "1200-10", "1200-10", "120010"},
        {"9999-99", "12", "12  -", "12"},
        {"9999-99", "12  -", "12  -", "12"},
        {"99-99-99", "1234-", "12-34-", "1234"},
        {"9999-99", "1000001", "?", "1000001"},
        {"9999-99", "1000-001", "?", "1000001"},
        {"9999-99", "10-100", "?", "10-100"},
        {"9999-99", "12 0010", "?", "12 0010"},
        {"9999-99", "A100", "?", "A100"},
        {"9999-99", "    -", "", ""},
        {"X99-99999", "D8663510", "D86-63510", "D8663510"},
        {"999-999-99", "100", "100-   -", "100"},
        {"999-999-99", "100--", "100-   -", "100"},
        {"999-999-99", "100-200-", "100-200-", "100200"},
        {"999-999-99", "100--20", "?", "100-20"},
        // What stands where the mask has an X is the number's own.
        {"999-XXX-99", "100--", "100--  -", "100-"},
        {"XXXX-XX", "10-20", "10-2-0", "10-20"},
        {"XXXX-XX", "1000--5", "1000--5", "1000-5"},
        {"XXXXXXX", "1000-", "1000-", "1000-"},
        {"9999", "1000-01", "1000-01", "1000-01"},
        {"", "1-2 ", "1-2 ", "1-2 "},
    };
    for (const auto& [mask, text, typed, bare] : cases) {
        EXPECT_EQ(Mask(mask).typed(text).value_or("?"), typed) << mask << ' ' << text;
        EXPECT_EQ(Mask(mask).bare(text), bare) << mask << ' ' << text;
        for (const QString& spelling : Mask(mask).spellings(text))
            EXPECT_EQ(Mask(mask).bare(spelling), bare) << mask << ' ' << spelling.toStdString();
    }
    EXPECT_EQ(Mask("99-99-99").spellings("121"), QStringList({"12-1 -", "12-1", "121 -", "121"}));
    EXPECT_EQ(Mask("999-999-99").spellings("100"),
              QStringList({"100-   -", "100--", "100-", "100"}));
    EXPECT_EQ(Mask("99-99-99").spellings("12-13", Mask::As::Beginning),
              QStringList({"12-13", "1213"}));
}

// The chart of a client with 9999-99 as older releases leave it: typed, imported, and a number both ways.
struct SeparatedNumbers : SmallBooks {
    const Table chart = openMember(stem, Member::COA);

    SeparatedNumbers() : SmallBooks(1) {
        setField(stem, Member::COPRO, 1, "ACPIC", "9999-99");
        setField(stem, Member::COPRO, 1, "ACLEN", 7);
        const char* const numbers[] = {"1000-", "1500", "2000-", "2000", "4000-10", "600010"};
        for (tables::RecordNumber account = 1; account <= std::size(numbers); ++account)
            setField(stem, Member::COA, account, "ACNO", numbers[account - 1]);
    }
    QString posted(tables::RecordNumber account) const {
        const Record record = chart.record(account);
        return record.money(chart.field("TR1")).toString() + " " +
               record.money(chart.field("JE1")).toString();
    }
    QStringList numbersIn(Member member) const {
        QStringList numbers;
        for (Cursor row(openMember(stem, member)); row.next();)
            numbers += row.text(row.table().field("ACNO"));
        return numbers;
    }
};

TEST_F(SeparatedNumbers, LeadToTheirAccountWithAndWithoutSeparators) {
    const std::pair<const char*, tables::RecordNumber> meant[] = {
        {"1000", 1},   {"1000-", 1},   {"1500-", 2}, {"2000-", 3},  {"2000", 4},
        {"400010", 5}, {"6000-10", 6}, {"a100", 7},  {"4000-1", 0}, {"40-0010", 0}};
    AccountMap<tables::RecordNumber> map(maskOf(chart));
    for (Cursor account(chart); account.next();)
        map[account.text(chart.field("ACNO"))] = account.number();
    for (const auto& [number, record] : meant) {
        const auto account = findAccount(chart, number);
        EXPECT_EQ(account ? account->number() : 0, record) << number;
        EXPECT_EQ(map.value(number), record) << number;
    }
}

TEST_F(SeparatedNumbers, ArePostedAsTheChartHasThem) {
    Ledger ledger(stem);
    Entry sale = receipt("R1", "9.00", {{"400010", money("9.00")}});
    Entry accrual = journalEntry("AJE1", {{"6000-10", money("5.00")}, {"1500-", money("-5.00")}});
    EXPECT_TRUE(ledger.check(sale).empty());
    ASSERT_FALSE(ledger.add(sale) || ledger.add(accrual));
    EXPECT_EQ(numbersIn(Member::CTD), QStringList({"1000-", "4000-10"}));
    EXPECT_EQ(numbersIn(Member::JTD), QStringList({"600010", "1500"}));

    // An older release has imported the chart without separators, and typed the entries with them.
    setField(stem, Member::CTD, 2, "ACNO", "400010");
    setField(stem, Member::JTD, 1, "ACNO", "6000-10");
    for (const EntryKind kind : {EntryKind::Receipt, EntryKind::JournalEntry})
        EXPECT_TRUE(repost(stem, kind).empty());
    EXPECT_EQ(posted(1) + " " + posted(5), "9.00 0.00 -9.00 0.00");
    EXPECT_EQ(posted(6) + " " + posted(2), "0.00 5.00 0.00 -5.00");
    EXPECT_EQ(numbersIn(Member::JTD),
              QStringList({"6000-10", "1500"}));  // looking rewrites nothing

    const StoredEntry stored = ledger.read(EntryKind::JournalEntry, accrual.header);
    EXPECT_EQ(ledger.balancesWith("600010", {}, "100", &stored)[1], Money());
    ASSERT_FALSE(ledger.replace(stored, stored.entry()));
    EXPECT_EQ(numbersIn(Member::JTD), QStringList({"1500", "600010"}));
    EXPECT_EQ(posted(6), "0.00 5.00");
}

}  // namespace
}  // namespace core
