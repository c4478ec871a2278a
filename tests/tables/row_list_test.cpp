#include "tables/row_list.h"

#include <gmock/gmock.h>

#include <stdexcept>

namespace tables {
namespace {

using testing::ElementsAre;

Money units(int units) { return Money::fromUnits(units); }

QStringList texts(const RowList& rows, RowList::Which column) {
    QStringList texts;
    for (const RowList::Row& row : rows)
        texts.append(row.text(column));
    return texts;
}

RowList accounts() {
    RowList rows("ACNO C(20), ACTNO N(3), EB1 N(17,2), SETUP D");
    rows.add("4001", 130, units(-900), QDate(2024, 5, 1));
    rows.add("1001", 10, units(500), QDate(2023, 1, 31));
    rows.add("2001", 50, units(-100));
    rows.add("1002", 10, units(500), QDate());
    return rows;
}

TEST(RowListTest, HoldsTypedValuesByPlaceAndByName) {
    const QByteArray balance = "PY31";
    RowList rows("ACNO C(20), " + balance + " N(17,2), PCT N(8,4), POSTED L, AT T, DAY D");
    EXPECT_EQ(rows.columns()[1].name, "PY31");
    EXPECT_EQ(rows.columns()[1].width, 17);
    EXPECT_EQ(rows.columns()[2].decimals, 4);
    EXPECT_EQ(rows.column("py31"), 1);
    EXPECT_EQ(rows.column("PY3"), -1);

    RowList::Row& row = rows.add("1001", Money::fromCents(-5), Decimal(3333335, 5));
    EXPECT_EQ(row.text("acno"), "1001");
    EXPECT_EQ(row.money(1), Money::fromCents(-5));
    EXPECT_EQ(row.number("PCT").toString(), "33.3334");
    EXPECT_TRUE(row.isMissing("DAY"));
    row.set(balance, 12.345);
    EXPECT_EQ(row.money(balance), Money::fromCents(1235));

    EXPECT_THROW(row.set("ACNO", 5), std::invalid_argument);
    EXPECT_THROW(row.text("ABSENT"), std::invalid_argument);
    EXPECT_THROW(RowList("ACNO C(20), acno C(5)"), std::invalid_argument);
}

TEST(RowListTest, TellsAMissingValueFromNothing) {
    RowList rows("ACNO C(20), JE N(17,2), REFNO C(15)");
    rows.add("1", Money(), "");
    rows.add("2");
    EXPECT_FALSE(rows[0].isMissing("JE") || rows[0].isMissing("REFNO"));
    EXPECT_TRUE(rows[1].isMissing("JE") && rows[1].isMissing("REFNO"));
    EXPECT_EQ(rows[1].money("JE"), Money());
    EXPECT_EQ(rows[1].text("REFNO"), "");
    EXPECT_EQ(rows.distinct("JE").size(), 2u);
    rows[0].clear("JE");
    EXPECT_EQ(rows.distinct("JE").size(), 1u);
}

TEST(RowListTest, SortsBySeveralColumnsAndKeepsTheOrderOfEqualRows) {
    RowList rows = accounts();
    EXPECT_THAT(texts(rows.sort("EB1 DESC"), "ACNO"), ElementsAre("1001", "1002", "2001", "4001"));
    EXPECT_THAT(texts(rows.sort("actno desc, ACNO"), 0),
                ElementsAre("4001", "2001", "1001", "1002"));
    EXPECT_THAT(texts(rows.sort("ACTNO, ACNO DESC"), 0),
                ElementsAre("1002", "1001", "2001", "4001"));
    EXPECT_THROW(rows.sort("ACNO DOWN"), std::invalid_argument);

    RowList described("DESC C(5)");  // a column of that name is no direction
    described.add("a");
    described.add("b");
    EXPECT_THAT(texts(described.sort("DESC DESC"), 0), ElementsAre("b", "a"));
}

TEST(RowListTest, TheCurrentRowStaysTheSameRow) {
    RowList rows = accounts();
    const auto current = [&] { return rows[rows.current()].text("ACNO"); };
    EXPECT_EQ(current(), "4001");
    rows.setCurrent(2);
    rows.sort("ACNO");
    EXPECT_EQ(current(), "2001");
    rows.insert(0, "0500");
    rows.add("9000");
    EXPECT_EQ(current(), "2001");
    rows.removeIf([](const RowList::Row& row) { return row.text("ACNO") < "2001"; });
    EXPECT_EQ(current(), "2001");
    rows.remove(0);
    EXPECT_EQ(current(), "4001");
    rows.setCurrent(100);
    EXPECT_EQ(current(), "9000");
    rows.remove(1);
    EXPECT_EQ(current(), "4001");
    rows.remove(0);
    EXPECT_EQ(rows.current(), rows.size());
}

TEST(RowListTest, GivesDistinctValuesTotalsAndDates) {
    RowList rows = accounts();
    RowList types = rows.distinct("ACTNO");
    types.insert(0, 0);
    EXPECT_THAT(texts(rows.distinct("EB1, ACTNO"), 0).size(), 3);
    ASSERT_EQ(types.size(), 4u);
    EXPECT_EQ(types[1].integer("ACTNO"), 10);

    const RowList totals = rows.totals("ACTNO", "EB1");
    ASSERT_EQ(totals.size(), 3u);
    EXPECT_EQ(totals[0].money("EB1"), units(1000));
    EXPECT_EQ(totals[0].integer("COUNT"), 2);
    EXPECT_EQ(totals[2].money("EB1"), units(-900));

    const auto isIncome = [](const RowList::Row& row) { return row.integer("ACTNO") >= 130; };
    EXPECT_EQ(rows.sum("EB1"), Money());
    EXPECT_EQ(rows.sum("EB1", isIncome), units(-900));
    EXPECT_EQ(rows.where(isIncome).size(), 1u);

    RowList computed("TYPE C(1), RATE B");
    computed.add("A", 5);
    computed.add("A", 2.5);
    EXPECT_EQ(computed.totals("TYPE", "RATE")[0].number("RATE"), Decimal(75, 1));
}

TEST(RowListTest, GroupsRowsWithTheSameValues) {
    RowList rows("ACNO C(25)");
    for (const char* ACNO : {"4001", "1001", "1001  ", "2001"})
        rows.add(ACNO);
    std::vector<std::size_t> sizes;
    for (const std::span<RowList::Row> account : rows.groups("ACNO"))
        sizes.push_back(account.size());
    EXPECT_THAT(sizes, ElementsAre(1u, 2u, 1u));
}

}  // namespace
}  // namespace tables
