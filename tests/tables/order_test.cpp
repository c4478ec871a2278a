// Filters, and orders made for one screen.
#include "tables/order.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "elsewhere.h"
#include "small_table.h"
#include "tables/cursor.h"
#include "tables/storage/on_read.h"
#include "tables/unit.h"

namespace tables {

namespace {

using testing::ElementsAre;

class OrderTest : public testing::Test {
   protected:
    OrderTest()
        : table_(makeTable(folder_.filePath("a.dbf"), "NAME C(10), AMT N(8,2), DATE D, OK L",
                           {row("rent", 5, QDate(2026, 3, 1), true), row("Cash", 0, QDate(), false),
                            row("  Cash", -7, QDate(2026, 3, 1), true), [](Record& record) {
                                record.set(record.layout().field("NAME"), "CASH BOX");
                            }})) {}

    std::vector<RecordNumber> numbers(const Order& order) {
        std::vector<RecordNumber> all;
        for (std::size_t i = 0; i < order.size(); ++i)
            all.push_back(order.at(i));
        return all;
    }
    std::vector<RecordNumber> filtered(Filter filter) {
        Cursor cursor(table_);
        cursor.setFilter(std::move(filter));
        std::vector<RecordNumber> all;
        while (cursor.next())
            all.push_back(cursor.number());
        return all;
    }
    void setName(RecordNumber number, const char* name) {
        Record record = table_.record(number);
        record.set(name_(), name);
        change(table_.file(), record);
    }
    const Field& name_() { return table_.field("NAME"); }

    QTemporaryDir folder_;
    Table table_;
};

}  // namespace

TEST_F(OrderTest, Filters) {
    const Field &name = table_.field("NAME"), &amount = table_.field("AMT"),
                &date = table_.field("DATE"), &flag = table_.field("OK");
    EXPECT_THAT(filtered(isEqual(name, QString("Cash  "))), ElementsAre(2));
    EXPECT_THAT(filtered(isEqual(amount, Decimal(0, 0))), ElementsAre(2, 4)) << "blank counts as 0";
    EXPECT_THAT(filtered(isLess(amount, Decimal(0, 2))), ElementsAre(3));
    EXPECT_THAT(filtered(isGreater(amount, Decimal(499, 2))), ElementsAre(1));
    EXPECT_THAT(filtered(isEqual(date, QDate(2026, 3, 1))), ElementsAre(1, 3));
    EXPECT_THAT(filtered(isLess(date, QDate(2026, 3, 1))), ElementsAre(2, 4));
    EXPECT_THAT(filtered(isEqual(flag, false)), ElementsAre(2, 4));
    EXPECT_THAT(filtered(textBegins(name, "cash", Qt::CaseInsensitive)), ElementsAre(2, 4));
    EXPECT_THAT(filtered(textBegins(name, "Ca ")), ElementsAre(2));
    EXPECT_THAT(filtered(textContains(name, "ash")), ElementsAre(2, 3));
    EXPECT_THAT(filtered(both(isEqual(flag, true), isNot(isEqual(amount, Decimal(5, 0))))),
                ElementsAre(3));
    EXPECT_THAT(filtered(either(isEqual(amount, Decimal(5, 0)), isEqual(flag, false))),
                ElementsAre(1, 2, 4));
}

TEST_F(OrderTest, IsStable) {
    EXPECT_THAT(numbers(Order(table_, Order::upperText(name_()))), ElementsAre(2, 3, 4, 1));
    EXPECT_THAT(numbers(Order(table_, Order::valueOf(table_.field("AMT")))),
                ElementsAre(4, 3, 2, 1));
    EXPECT_THAT(numbers(Order(table_, Order::valueOf(table_.field("DATE")),
                              isEqual(table_.field("OK"), true))),
                ElementsAre(1, 3));
}

TEST_F(OrderTest, TakesInWhatThisProcessWrites) {
    Order order(table_, Order::upperText(name_()), isNot(isEqual(name_(), QString("-"))));
    const std::uint64_t version = order.refresh();
    Record record = table_.record(4);
    record.set(table_.field("AMT"), 3);
    change(table_.file(), record);
    EXPECT_EQ(order.refresh(), version) << "no key has changed";

    setName(2, "Z");
    record = table_.newRecord();
    record.set(name_(), "D");
    append(table_.file(), record);
    setName(1, "-");
    EXPECT_NE(order.refresh(), version);
    EXPECT_THAT(numbers(order), ElementsAre(3, 4, 5, 2));
    EXPECT_EQ(order.positionOf(5), 2u);
    EXPECT_EQ(order.positionOf(1), order.size());

    setName(1, "E");  // back again, between two others
    std::string deleted = table_.record(3).bytes();
    deleted[0] = '*';
    table_.file().write(3, 1, deleted.data());
    order.refresh();
    EXPECT_THAT(numbers(order), ElementsAre(4, 5, 1, 2));
}

TEST_F(OrderTest, CatchesUpWithOthersAndReadsNothingAgainUnlessTheyHaveWritten) {
    const QString path =
        makeTable(folder_.filePath("b.dbf"), "NAME C(10)", {row("C")}, {{"NAME", "NAME"}});
    const auto write = [&](const char* name, RecordNumber number = 0) {
        const Table open(path);
        Record record = number ? open.record(number) : open.newRecord();
        record.set(open.field("NAME"), name);
        number ? change(open.file(), record) : void(append(open.file(), record));
        return true;
    };
    const Table table(path);
    Order order(table, Order::upperText(table.field("NAME")));
    const auto caughtUp = [&] {
        order.catchUp();
        return numbers(order);
    };
    ASSERT_TRUE(elsewhere([&] { return write("B"); }));
    EXPECT_THAT(caughtUp(), ElementsAre(2, 1));
    ASSERT_TRUE(elsewhere([&] { return write("D", 2); }));
    EXPECT_THAT(caughtUp(), ElementsAre(1, 2));
    write("A");
    int reads = 0;
    onRead = [&](const QString& read) { reads += read == table.path(); };
    EXPECT_THAT(caughtUp(), ElementsAre(3, 1, 2));
    EXPECT_EQ(reads, 1) << "its own record";
    caughtUp();
    onRead = nullptr;
    EXPECT_EQ(reads, 1);
}

TEST_F(OrderTest, KnowsNothingOfARecordThatAFullDiskRefused) {
    Order order(table_, Order::valueOf(table_.field("AMT")));
    File::onChange = [&](const File::Change& change) {
        if (change.path == table_.path()) throw TableError(Trouble::Full, change.path, "no room");
    };
    Record record = table_.newRecord();
    EXPECT_THROW(append(table_, record), TableError);
    File::onChange = nullptr;
    order.refresh();
    EXPECT_THAT(numbers(order), ElementsAre(4, 3, 2, 1));
}

TEST_F(OrderTest, FindsKeysAndTheirBeginnings) {
    const Order order(table_, Order::upperText(name_()));
    const auto found = [&](const char* text) { return order.find(order.sought(QString(text))); };
    EXPECT_EQ(found("cash b"), 2u);
    EXPECT_EQ(found("cash"), 0u);
    EXPECT_EQ(found("cast"), order.size());
}

}  // namespace tables
