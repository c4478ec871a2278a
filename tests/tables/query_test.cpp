// Queries as reports and grids write them. The tests named after a report are made to be copied.
#include "tables/query.h"

#include <gmock/gmock.h>

#include <QTemporaryDir>

#include "tables/text_table.h"

namespace tables {
namespace {

using testing::ElementsAre;

Money units(int units) { return Money::fromUnits(units); }

// A row as text, for comparing at a glance: missing values are "-".
QString shown(const RowList::Row& row, int columns) {
    QStringList values;
    for (int column = 0; column < columns; ++column) {
        const Value& value = row.value(column);
        if (const auto* text = std::get_if<QString>(&value))
            values.append(*text);
        else if (const auto* number = std::get_if<Decimal>(&value))
            values.append(number->toString());
        else if (const auto* date = std::get_if<QDate>(&value))
            values.append(date->toString("yyyy-MM-dd"));
        else if (const auto* flag = std::get_if<bool>(&value))
            values.append(*flag ? "yes" : "no");
        else
            values.append("-");
    }
    return values.join(" | ");
}

std::vector<QString> shown(const RowList& rows) {
    std::vector<QString> lines;
    for (const RowList::Row& row : rows)
        lines.push_back(shown(row, int(rows.columns().size())));
    return lines;
}

class QueryTest : public testing::Test {
   protected:
    Table table(const QString& name, const QByteArray& text) const {
        const QString path = folder_.filePath(name);
        TextTable::parse(text, name).write(path);
        return Table(path);
    }

    QTemporaryDir folder_;

    const Table accounts_ = table("ABC.B2", R"(
fields: ACNO C(20), ACNA C(40), ACTNO N(3), PY11 N(17,2), BB1 N(17,2), TR1 N(17,2), JE1 N(17,2),
        EB1 N(17,2), PK N(5), G1 C(25)
tag: ACNO = UPPER(ACNO)
4001 | Sales         | 130 | -800 | 0   | -900 | 0   | -900 | 3 |
1001 | Cash          | 10  | 500  | 500 | 150  | -50 | 600  | 1 | CASH
1002 | Petty Cash    | 10  | 0    | 0   | 0    | 0   | 0    | 2 | CASH
5001 | Rent, "Main"  | 170 | 300  | 0   | 750  | 50  | 800  | 4 | RENT
)");
};

// Every account with its four balances of one book, by type and number.
TEST_F(QueryTest, WorkingTrialBalance) {
    const QByteArray book = "1";
    const Field &type = accounts_.field("ACTNO"), &begin = accounts_.field("BB" + book),
                &posted = accounts_.field("TR" + book);

    RowList rows =
        select(accounts_,
               {"ACNO, ACNA, ACTNO",
                {"ACCOUNT_TYPE C(2)",
                 [&](const Record& r) { return r.integer(type) < 130 ? "BS" : "IS"; }},
                "BB" + book + " AS BB",
                {"TB N(17,2)", [&](const Record& r) { return r.money(begin) + r.money(posted); }},
                "JE" + book + " AS JE, EB" + book + " AS ATB"});
    rows.sort("ACTNO, ACNO");
    rows.removeIf([](const RowList::Row& row) {
        return row.money("JE").isZero() && row.money("TB").isZero();
    });

    EXPECT_THAT(shown(rows),
                ElementsAre("1001 | Cash | 10 | BS | 500.00 | 650.00 | -50.00 | 600.00",
                            "4001 | Sales | 130 | IS | 0.00 | -900.00 | 0.00 | -900.00",
                            "5001 | Rent, \"Main\" | 170 | IS | 0.00 | 750.00 | 50.00 | 800.00"));
    EXPECT_EQ(rows.sum("ATB", [](const auto& row) { return row.text("ACCOUNT_TYPE") == "IS"; }),
              units(-100));
}

// The distribution lines of all receipts with their header, without the bank lines; what its screen
// offers to choose from.
TEST_F(QueryTest, CashReceiptsListing) {
    const Table journals = table("ABC.B8", R"(
fields: JCODE C(2), TYPE N(1), ACNO C(20)
tag: JCODE
01 | 1 | 1001
02 | 2 | 1001
03 | 1 | 1002
)");
    const Table receipts = table("ABC.B4", R"(
fields: HTNO C(5), JCODE C(2), DATE D, REFNO C(15), PAYEE C(40), DESC C(60), POST2BOOK C(3)
tag: HTNO
00001 | 01 | 2024-03-01 | R2 | Miller    | Invoice 7 | 100
00002 | 02 | 2024-01-01 | D1 | Landlord  | Rent      | 100
00003 | 03 | 2024-02-01 | R1 | ALL Autos | Invoice 8 | 110
00004 | 01 | 2024-12-31 | R3 | Miller    | Invoice 9 | 000
)");
    const Table lines = table("ABC.B5", R"(
fields: HTNO C(5), ACNO C(20), AMT N(17,2), DESC C(60)
00001 | 1001 | 100 |
00001 | 4001 | -60 | Wheels
00003 | 1002 | 50  |
00002 | 5001 | 70  |
00003 | 4001 | -50 |
00001 | 4001 | -40 |
00004 | 4001 | -10 |
)");

    Cursor receipt(receipts);
    const Link journalOfReceipt(receipt, "JCODE", journals);
    const RowList all = select(receipt, {"PAYEE, REFNO, DATE"}, [&](const Record&) {
        return journalOfReceipt->integer(journals.field("TYPE")) == 1;
    });
    RowList payees = all.distinct("PAYEE");
    payees.insert(0, "ALL");
    EXPECT_THAT(shown(payees), ElementsAre("ALL", "ALL Autos", "Miller"));

    Cursor line(lines);
    const Link header(line, "HTNO", receipts), journal(header, "JCODE", journals);
    const Field &date = receipts.field("DATE"), &account = lines.field("ACNO"),
                &type = journals.field("TYPE"), &bank = journals.field("ACNO");
    const QDate end(2024, 6, 30);
    RowList rows = select(line,
                          {{"HTNO AS HTNO_A, REFNO, DATE, DESC AS DESC_A", header},
                           "ACNO, AMT AS AMT_B, DESC AS DESC_B",
                           {"HEADER L", [](const Record&) { return true; }}},
                          [&](const Record& r) {
                              return header->date(date) <= end && journal->integer(type) == 1 &&
                                     !sameText(r.text(account), journal->text(bank));
                          });
    rows.sort("REFNO, DATE");
    for (const std::span<RowList::Row> one : rows.groups("HTNO_A"))
        for (RowList::Row& row : one.subspan(1))
            row.set("HEADER", false);

    EXPECT_THAT(shown(rows),
                ElementsAre("00003 | R1 | 2024-02-01 | Invoice 8 | 4001 | -50.00 |  | yes",
                            "00001 | R2 | 2024-03-01 | Invoice 7 | 4001 | -60.00 | Wheels | yes",
                            "00001 | R2 | 2024-03-01 | Invoice 7 | 4001 | -40.00 |  | no"));
}

TEST_F(QueryTest, LinksFindWholeTextsAndTellWhatIsMissing) {
    const Table closing = table("ABC.B11", R"(
fields: ACNO C(20), PCT N(8,4)
1001 | 33.3334
100  | 33.3333
9999 | 33.3333
| 0
4001 | 50
)");
    for (const bool withIndex : {true, false}) {
        const Table accounts(accounts_.path(), {.withIndex = withIndex});
        Cursor row(closing);
        const Link account(row, "ACNO", accounts);
        EXPECT_THAT(
            shown(select(row,
                         {"ACNO, PCT", {"ACNA", account, "ACCOUNT NOT FOUND!"}, {"ACTNO", account}})
                      .sort("PCT DESC")),
            ElementsAre("4001 | 50.0000 | Sales | 130", "1001 | 33.3334 | Cash | 10",
                        "100 | 33.3333 | ACCOUNT NOT FOUND! | -",
                        "9999 | 33.3333 | ACCOUNT NOT FOUND! | -",
                        " | 0.0000 | ACCOUNT NOT FOUND! | -"))
            << withIndex;
    }
}

TEST_F(QueryTest, TellsAccountsApartThatDifferInUpperAndLowerCaseOnly) {
    const Table accounts = table("CASE.B2", R"(
fields: ACNO C(20), ACNA C(40)
tag: ACNO = UPPER(ACNO)
a1 | small
A1 | capital
)");
    const Table lines = table("CASE.B7", "fields: ACNO C(20)\nA1\na1\nA\n");
    Cursor line(lines);
    const Link account(line, "ACNO", accounts);
    EXPECT_THAT(shown(select(line, {{"ACNA", account}})), ElementsAre("capital", "small", "-"));
}

}  // namespace
}  // namespace tables
