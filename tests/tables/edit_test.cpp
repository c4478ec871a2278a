#include "tables/edit.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "elsewhere.h"
#include "small_table.h"
#include "tables/cursor.h"

namespace tables {

namespace {

using testing::ElementsAre;

class EditTest : public testing::Test {
   protected:
    EditTest()
        : table_(makeTable(folder_.filePath("a.dbf"), "ACNO C(6), ACNA C(20), BB1 N(12,2), NOTE M",
                           {row("100", "Cash", 1), row("200", "Stock", 2), row("300", "Rent", 3)},
                           {{"ACNO", "ACNO"}})),
          number_(table_.field("ACNO")),
          name_(table_.field("ACNA")),
          balance_(table_.field("BB1")),
          edit_(table_) {}

    QStringList numbers(Cursor cursor) {
        QStringList all;
        while (cursor.next())
            all += cursor.text(number_);
        return all;
    }
    QString onDisk(RecordNumber number, const Field& field) {
        return table_.record(number).text(field);
    }
    // What a program does that has its own copy of the table open.
    template <class Change>
    void otherProgram(RecordNumber number, Change&& change) {
        ASSERT_TRUE(elsewhere([&] {
            const Table table(table_.path());
            const Record before = table.record(number);
            Record after = before;
            change(after);
            return after.isDeleted() ? erase(table, number) == Written::Done
                                     : tables::change(table, before, after) == Written::Done;
        }));
    }

    QTemporaryDir folder_;
    const Table table_;
    const Field &number_, &name_, &balance_;
    Edit edit_;
};

}  // namespace

TEST_F(EditTest, OnlyItsOwnCursorsSeeWhatIsHeldBack) {
    edit_.record(2).set(name_, "Goods");
    edit_.record(2).set(table_.field("NOTE"), "count again");
    edit_.append().set(number_, "150");
    edit_.markDeleted(3);
    EXPECT_TRUE(edit_.isChanged());
    EXPECT_FALSE(edit_.isChanged(1));

    for (const char* order : {"", "ACNO"}) {
        EXPECT_EQ(numbers(Cursor(edit_, order)), QStringList({"100", "200", "150"}));
        EXPECT_EQ(numbers(Cursor(table_, order)), QStringList({"100", "200", "300"}));
    }
    Cursor cursor(edit_, "ACNO");
    EXPECT_TRUE(cursor.last());
    EXPECT_EQ(cursor.number(), Edit::FirstPending);
    EXPECT_TRUE(cursor.previous());
    EXPECT_EQ(cursor.text(name_), "Goods");
    EXPECT_EQ(cursor.text(table_.field("NOTE")), "count again");
    EXPECT_TRUE(cursor.next());
    EXPECT_FALSE(cursor.next());

    edit_.drop();
    EXPECT_FALSE(edit_.isChanged());
    EXPECT_EQ(numbers(Cursor(edit_)), QStringList({"100", "200", "300"}));
}

TEST_F(EditTest, ItsCursorsFindTheKeysThatItHolds) {
    edit_.record(1).set(number_, "400");
    edit_.append().set(number_, "500");
    Cursor cursor(edit_, "ACNO");
    EXPECT_FALSE(cursor.seek("100"));
    EXPECT_TRUE(cursor.seek("400"));
    EXPECT_EQ(cursor.number(), 1u);
    EXPECT_TRUE(cursor.seekWhole("500"));
    EXPECT_EQ(cursor.number(), Edit::FirstPending);
    EXPECT_TRUE(cursor.seek("2"));
    EXPECT_EQ(cursor.number(), 2u);
}

TEST_F(EditTest, WalksGoOnFromThePlaceThatARecordHasOnTheDisk) {
    edit_.record(1).set(number_, "400");
    Cursor cursor(edit_, "ACNO");
    ASSERT_TRUE(cursor.goTo(1) && cursor.next());
    EXPECT_EQ(cursor.number(), 2u);
}

// Such texts have their length in a bit of the hidden null flags and in their last byte.
TEST_F(EditTest, TextsWithALengthOfTheirOwnKeepIt) {
    const QString path =
        makeTable(folder_.filePath("v.dbf"), "TEXT C(8), _NULLFLAGS C(1)", {row("abcdefgh", "")});
    {
        const auto file = File::open(path);
        const auto put = [&](std::int64_t offset, char byte) { file->write(offset, &byte, 1); };
        put(32 + 11, 'V');
        put(64 + 11, '0');
        put(64 + 18, 5);
        put(Table(path).layout().headerLength() + 9, 0);
    }
    const Table table(path);
    Edit edit(table);
    edit.record(1).set(table.field("TEXT"), "abc");
    EXPECT_EQ(edit.save(), Written::Done);
    EXPECT_EQ(table.record(1).text(table.field("TEXT")), "abc");
}

TEST_F(EditTest, SavesAllOfItAsOneUnit) {
    edit_.record(2).set(balance_, 20);
    Record& added = edit_.append();
    added.set(number_, "050");
    added.set(table_.field("NOTE"), "new");
    edit_.append();  // left out again
    edit_.markDeleted(Edit::FirstPending + 1);
    edit_.markDeleted(3);
    EXPECT_EQ(edit_.save(), Written::Done);
    EXPECT_FALSE(edit_.isChanged());
    EXPECT_EQ(added.number(), 4u) << "the reference follows the record";
    EXPECT_EQ(onDisk(4, table_.field("NOTE")), "new");
    EXPECT_EQ(numbers(Cursor(table_, "ACNO")), QStringList({"050", "100", "200"}));
    EXPECT_EQ(table_.record(2).money(balance_), Money::fromUnits(20));
}

TEST_F(EditTest, SavesOneRecordWhileOthersWait) {
    edit_.record(1).set(name_, "Bank");
    edit_.record(2).set(name_, "Goods");
    EXPECT_EQ(edit_.save(2), Written::Done);
    EXPECT_EQ(onDisk(2, name_), "Goods");
    EXPECT_EQ(onDisk(1, name_), "Cash");
    EXPECT_TRUE(edit_.isChanged(1));
    EXPECT_EQ(edit_.before(1).text(name_), "Cash");
}

TEST_F(EditTest, OtherProgramsChangesSurvive) {
    edit_.record(1).set(name_, "Bank");
    otherProgram(1, [&](Record& record) { record.set(record.layout().field("BB1"), 77); });
    EXPECT_EQ(edit_.save(), Written::Done);
    EXPECT_EQ(table_.record(1).money(balance_), Money::fromUnits(77));
    EXPECT_EQ(onDisk(1, name_), "Bank");

    edit_.record(1).set(name_, "Mine");
    edit_.record(2).set(name_, "Mine, too");
    otherProgram(1, [&](Record& record) { record.set(record.layout().field("ACNA"), "Theirs"); });
    EXPECT_EQ(edit_.save(), Written::ChangedMeanwhile);
    EXPECT_EQ(onDisk(1, name_), "Theirs");
    EXPECT_EQ(onDisk(2, name_), "Stock") << "all or nothing";
    EXPECT_EQ(edit_.record(1).text(name_), "Mine") << "the input is kept";
    EXPECT_EQ(edit_.save(Edit::Against::Over), Written::Done);
    EXPECT_EQ(onDisk(1, name_), "Mine");

    edit_.markDeleted(2);
    otherProgram(2, [&](Record& record) { record.set(record.layout().field("BB1"), 5); });
    EXPECT_EQ(edit_.save(), Written::ChangedMeanwhile);
    edit_.drop();

    edit_.record(3).set(name_, "Leases");
    otherProgram(3, [](Record& record) { record.markDeleted(); });
    EXPECT_EQ(edit_.save(), Written::DeletedMeanwhile);
    EXPECT_EQ(edit_.save(Edit::Against::Over), Written::Done);
    EXPECT_FALSE(table_.record(3).isDeleted()) << "nobody's input vanishes";
    EXPECT_EQ(onDisk(3, name_), "Leases");
}

}  // namespace tables
