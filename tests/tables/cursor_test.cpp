#include "tables/cursor.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QTemporaryDir>
#include <set>

#include "elsewhere.h"
#include "small_table.h"
#include "support/refusal.h"
#include "tables/storage/rough_time.h"

namespace tables {

namespace {

using testing::ElementsAre;

const std::vector<TagSpec> Tags{{"ACNO", "UPPER(ACNO)"},
                                {"BB1", "BB1"},
                                {"DATE_D", "DTOS(DATE)", "", true},
                                {"DATE", "DATE"},
                                {"PAID", "ACNO", "BB1>0"}};

class CursorTest : public testing::Test {
   protected:
    CursorTest()
        : table_(makeTable(folder_.filePath("a.dbf"), "ACNO C(6), BB1 N(12,2), DATE D",
                           {row("1000", 5, QDate(2026, 3, 1)), row("10", 0, QDate(2026, 1, 1)),
                            row("200A", 7, QDate(2026, 3, 1)), row("100", -3, QDate(2025, 12, 31)),
                            row("30", 9, QDate())},
                           Tags)),
          account_(table_.field("ACNO")),
          balance_(table_.field("BB1")) {}

    void mark(RecordNumber number, char deletion = '*') {
        std::string bytes = table_.record(number).bytes();
        bytes[0] = deletion;
        table_.file().write(number, 1, bytes.data());
    }
    void setAccount(RecordNumber number, const char* account) {
        Record record = table_.record(number);
        record.set(account_, account);
        change(table_.file(), record);
    }
    std::vector<RecordNumber> walk(Cursor& cursor, bool forward = true) {
        std::vector<RecordNumber> numbers;
        for (bool more = forward ? cursor.first() : cursor.last(); more;
             more = forward ? cursor.next() : cursor.previous())
            numbers.push_back(cursor.number());
        return numbers;
    }

    QTemporaryDir folder_;
    Table table_;
    const Field& account_;
    const Field& balance_;
};

}  // namespace

TEST_F(CursorTest, WalksEveryOrderBothWays) {
    struct {
        const char* tag;
        std::vector<RecordNumber> order;
    } const cases[] = {{"", {1, 2, 3, 4, 5}},
                       {"acno", {2, 4, 1, 3, 5}},
                       {"BB1", {4, 2, 1, 3, 5}},
                       {"DATE_D", {3, 1, 2, 4, 5}},  // equal keys the other way round, too
                       {"PAID", {1, 3, 5}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.tag);
        Cursor cursor(table_, one.tag);
        EXPECT_FALSE(cursor.hasRecord());
        EXPECT_EQ(walk(cursor), one.order);
        EXPECT_EQ(cursor.number(), one.order.back()) << "stays on the last one";
        EXPECT_TRUE(cursor.previous());
        EXPECT_EQ(cursor.number(), one.order[one.order.size() - 2]);
        EXPECT_EQ(walk(cursor, false),
                  std::vector<RecordNumber>(one.order.rbegin(), one.order.rend()));
    }
    EXPECT_EQ(refusal([&] { Cursor(table_, "NONE"); }), Trouble::Damaged);
}

TEST_F(CursorTest, HidesDeletedAndFilteredRecords) {
    mark(1);
    mark(5);
    Cursor cursor(table_, "ACNO");
    EXPECT_THAT(walk(cursor), ElementsAre(2, 4, 3));
    EXPECT_FALSE(cursor.goTo(1));
    EXPECT_FALSE(cursor.seek("1000"));
    cursor.setFilter(isLess(balance_, Decimal(5, 0)));
    EXPECT_EQ(cursor.number(), 3u) << "the current record stays";
    EXPECT_FALSE(cursor.next());
    EXPECT_TRUE(cursor.previous()) << "after a move that found nothing";
    EXPECT_EQ(cursor.number(), 4u);
    EXPECT_TRUE(cursor.goTo(3)) << "though the filter hides it";
    cursor.setFilter({});
    cursor.showDeleted();
    EXPECT_THAT(walk(cursor), ElementsAre(2, 4, 1, 3, 5));
}

TEST_F(CursorTest, SeeksKeysAndTheirBeginnings) {
    Cursor cursor(table_, "ACNO");
    EXPECT_TRUE(cursor.seek("10"));
    EXPECT_EQ(cursor.number(), 2u);
    EXPECT_TRUE(cursor.seek("100"));
    EXPECT_EQ(cursor.number(), 4u);
    EXPECT_TRUE(cursor.seek("200a")) << "the key is in upper case";
    EXPECT_EQ(cursor.number(), 3u);
    EXPECT_TRUE(cursor.next());
    EXPECT_EQ(cursor.number(), 5u);
    for (const char* missing : {"9", "10000", "1000000000"}) {
        EXPECT_FALSE(cursor.seek(missing));
        EXPECT_EQ(cursor.number(), 5u);
    }
    EXPECT_TRUE(cursor.seekWhole("10"));
    EXPECT_EQ(cursor.number(), 2u);
    EXPECT_TRUE(cursor.seekWhole("100   "));
    EXPECT_EQ(cursor.number(), 4u);
    EXPECT_FALSE(cursor.seekWhole("200")) << "account 200 is not 200A";
    EXPECT_TRUE(cursor.previous()) << "goes on from the current record";
    EXPECT_EQ(cursor.number(), 2u);

    cursor.setOrder("BB1");
    EXPECT_TRUE(cursor.seek(Decimal(-300, 2)));
    EXPECT_EQ(cursor.number(), 4u);
    EXPECT_FALSE(cursor.seek(Decimal(1, 0)));
    cursor.setOrder("DATE");
    EXPECT_TRUE(cursor.seek(QDate(2026, 3, 1)));
    EXPECT_EQ(cursor.number(), 1u);
    cursor.setOrder("DATE_D");
    EXPECT_TRUE(cursor.seek("202603"));
    EXPECT_EQ(cursor.number(), 3u) << "the first in this order";
}

TEST_F(CursorTest, KeepsTheRecordWhenTheOrderChanges) {
    Cursor cursor(table_, "ACNO");
    ASSERT_TRUE(cursor.seek("1000"));
    cursor.setOrder("BB1");
    EXPECT_EQ(cursor.number(), 1u);
    EXPECT_TRUE(cursor.next());
    EXPECT_EQ(cursor.number(), 3u);
    cursor.setOrder("");
    EXPECT_TRUE(cursor.next());
    EXPECT_EQ(cursor.number(), 4u);
    // A record that the tag does not hold still has a place in it.
    cursor.setOrder("PAID");
    EXPECT_EQ(cursor.number(), 4u);
    EXPECT_TRUE(cursor.next());
    EXPECT_EQ(cursor.number(), 1u);
    EXPECT_FALSE(cursor.previous());
}

TEST_F(CursorTest, ChangingKeysOnTheWayMeetsEachRecordOnce) {
    for (const char* order : {"", "ACNO"}) {
        for (const bool forward : {true, false}) {
            Cursor cursor(table_, order);
            std::multiset<RecordNumber> met;
            for (bool more = forward ? cursor.first() : cursor.last(); more && met.size() < 100;
                 more = forward ? cursor.next() : cursor.previous()) {
                met.insert(cursor.number());
                // Always further on.
                setAccount(cursor.number(),
                           ((forward ? "Z" : "0") + std::to_string(met.size())).c_str());
            }
            EXPECT_THAT(met, ElementsAre(1, 2, 3, 4, 5)) << order << forward;
        }
    }
}

TEST_F(CursorTest, GoesOnFromWhereTheRecordWasUnlessSentToItAgain) {
    Cursor cursor(table_, "ACNO");
    ASSERT_TRUE(cursor.seekWhole("10"));
    setAccount(2, "2500");
    EXPECT_TRUE(cursor.next());
    EXPECT_EQ(cursor.text(account_), "100");
    ASSERT_TRUE(cursor.goTo(2));
    EXPECT_TRUE(cursor.next());
    EXPECT_EQ(cursor.text(account_), "30");
}

TEST_F(CursorTest, SeesOwnWritesAtOnceAndOthersSoon) {
    Cursor byEntry(table_), byAccount(table_, "ACNO");
    ASSERT_TRUE(byEntry.first());
    ASSERT_TRUE(byAccount.first());

    const Table again(table_.path());
    Record added = again.newRecord();
    added.set(account_, "1");
    added.set(balance_, 1);
    append(again.file(), added);
    setAccount(2, "11");
    EXPECT_TRUE(byEntry.next());
    EXPECT_EQ(byEntry.text(account_), "11");
    EXPECT_TRUE(byAccount.previous()) << "the new one is in front";
    EXPECT_EQ(byAccount.text(account_), "1");

    const auto otherAdds = [&](const char* account) {
        return elsewhere([&] {
            const Table table(table_.path());
            Record record = table.newRecord();
            record.set(table.field("ACNO"), account);
            append(table.file(), record);
            return true;
        });
    };
    ASSERT_TRUE(byEntry.last());
    ASSERT_TRUE(otherAdds("0"));
    EXPECT_TRUE(byEntry.next());
    EXPECT_EQ(byEntry.text(account_), "0");
    clockIsAhead += Trust;
    EXPECT_TRUE(byAccount.previous());
    EXPECT_EQ(byAccount.text(account_), "0");
}

TEST_F(CursorTest, ADamagedIndexIsMendedOnTheWay) {
    for (const bool readOnly : {true, false}) {
        const Table table(table_.path(), {.readOnly = readOnly});
        Cursor cursor(table, "ACNO");
        ASSERT_TRUE(cursor.first());
        File& index = table_.file().indexes()[0]->file();
        const std::string rubbish(std::size_t(index.size()) - 1024, '\x55');
        index.write(1024, rubbish.data(), rubbish.size());
        const char counter[] = "\1\2\3\4";
        index.write(8, counter, 4);
        clockIsAhead += Trust;
        EXPECT_TRUE(cursor.next());
        EXPECT_EQ(cursor.number(), 4u);
        EXPECT_THAT(walk(cursor), ElementsAre(2, 4, 1, 3, 5));
    }
}

TEST_F(CursorTest, AnUnreadableAmountIsNoReasonToBuildAnIndex) {
    std::string bytes = table_.record(3).bytes();
    bytes.replace(std::size_t(balance_.offset), 12, 12, '*');
    table_.file().write(3, 1, bytes.data());
    Cursor cursor(table_, "ACNO");
    cursor.setFilter([&](const Record& record) { return !record.money(balance_).isZero(); });
    ASSERT_TRUE(cursor.seek("1000"));
    bool isWritten = false;
    File::onChange = [&](const auto&) { isWritten = true; };
    EXPECT_EQ(refusal([&] { cursor.next(); }), Trouble::Damaged);
    File::onChange = nullptr;
    EXPECT_FALSE(isWritten);
    EXPECT_EQ(cursor.number(), 1u);
}

TEST_F(CursorTest, AnEmptyTableHasNoRecord) {
    const Table empty(
        makeTable(folder_.filePath("empty.dbf"), "ACNO C(6)", {}, {{"ACNO", "ACNO"}}));
    for (const char* order : {"", "ACNO"}) {
        Cursor cursor(empty, order);
        EXPECT_FALSE(cursor.first() || cursor.last() || cursor.next() || cursor.previous() ||
                     cursor.goTo(0) || cursor.goTo(1));
        EXPECT_FALSE(cursor.hasRecord());
        EXPECT_EQ(cursor.text(empty.field("ACNO")), "");
        EXPECT_FALSE(cursor.refresh());
    }
}

TEST_F(CursorTest, ReadsARecordAgain) {
    Cursor cursor(table_);
    ASSERT_TRUE(cursor.first());
    setAccount(1, "7");
    EXPECT_EQ(cursor.text(account_), "1000");
    EXPECT_TRUE(cursor.refresh());
    EXPECT_EQ(cursor.text(account_), "7");
    mark(1);
    EXPECT_FALSE(cursor.refresh());
}

// Long enough for blocks and several pages.
TEST_F(CursorTest, LongTables) {
    constexpr int Many = 3000;
    Rows rows;
    for (int i = 0; i < Many; ++i)
        rows.push_back([number = i * 7919 % Many](Record& record) {
            record.set(record.layout().field("ACNO"), QString::number(10'000 + number));
        });
    const Table table(makeTable(folder_.filePath("long.dbf"), "ACNO C(6), TEXT C(200)", rows,
                                {{"ACNO", "ACNO"}}));
    for (const char* order : {"", "ACNO"}) {
        Cursor cursor(table, order);
        std::vector<RecordNumber> numbers = walk(cursor);
        ASSERT_EQ(numbers.size(), std::size_t(Many));
        int place = 0;
        for (bool more = cursor.first(); more; more = cursor.next(), ++place) {
            const int expected = *order ? place : place * 7919 % Many;
            ASSERT_EQ(cursor.number(), numbers[std::size_t(place)]);
            ASSERT_EQ(cursor.text(table.field("ACNO")), QString::number(10'000 + expected));
        }
        std::ranges::reverse(numbers);
        EXPECT_EQ(walk(cursor, false), numbers);
    }
}

// The other program moves half of the accounts about and adds new ones between the rest.
TEST_F(CursorTest, WalksWhileAnotherProgramWrites) {
    constexpr int Many = 600;
    Rows rows;
    for (int i = 0; i < Many; ++i)
        rows.push_back(row(QString::number(100'000 + 7919 * i % Many * 10)));
    const QString name =
        makeTable(folder_.filePath("busy.dbf"), "ACNO C(6), TEXT C(90)", rows, {{"ACNO", "ACNO"}});
    const Table table(name);
    const Field& account = table.field("ACNO");
    const auto stays = [&](const Record& record) {
        return record.number() <= Many && record.number() % 2 == 1;
    };

    Elsewhere other([&] {
        const Table table(name);
        const Field& account = table.field("ACNO");
        for (unsigned n = 1; n <= 3000; ++n) {
            const QString number = QString::number(100'000 + n * 7727 % (Many * 10));
            Record record = n % 10 ? table.record(n * 2 % Many + (n * 2 % Many == 0 ? 2 : 0))
                                   : table.newRecord();
            record.set(account, number);
            n % 10 ? change(table.file(), record) : append(table.file(), record);
        }
        return true;
    });
    int walks = 0;
    for (bool isLast = false; !isLast; ++walks) {
        isLast = !other.isAtWork();
        if (walks % 3 == 1) table.file().rebuildIndexes();
        for (const char* order : {"ACNO", ""}) {
            for (const bool forward : {true, false}) {
                Cursor cursor(table, order);
                QStringList fixed;
                std::set<RecordNumber> met;
                for (bool more = forward ? cursor.first() : cursor.last(); more;
                     more = forward ? cursor.next() : cursor.previous()) {
                    ASSERT_TRUE(met.insert(cursor.number()).second);
                    ASSERT_EQ(cursor.text(account).left(2), "10") << cursor.number();
                    if (stays(cursor.record())) fixed += cursor.text(account);
                }
                ASSERT_EQ(fixed.size(), Many / 2);
                if (!forward) std::ranges::reverse(fixed);
                ASSERT_TRUE(!*order || std::ranges::is_sorted(fixed));
            }
        }
    }
    EXPECT_TRUE(other.answer());
    EXPECT_GT(walks, 1);
    EXPECT_EQ(table.recordCount(), Many + 300u);
    table.file().indexes()[0]->check();
    QStringList all;
    for (Cursor cursor(table, "ACNO"); cursor.next();)
        all += cursor.text(account);
    EXPECT_EQ(all.size(), Many + 300);
    EXPECT_TRUE(std::ranges::is_sorted(all));
}

}  // namespace tables
