#include "tables/text_table.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include "folders.h"
#include "tables/cursor.h"

namespace tables {
namespace {

using testing::EndsWith;
using testing::StartsWith;

constexpr char Example[] = R"(# A chart for the test.
fields: ACNO C(20), ACNA C(40), ACTYPE C(35), ACTNO N(3),
        BB1 N(17,2), SETUP D, USED T, OPEN L, NOTES M
tag: ACNO = UPPER(ACNO)
tag: ACNA

columns: ACNO, ACNA, BB1, SETUP, USED, OPEN, NOTES
ACTYPE: Assets - Current
ACTNO: 10
102 | Café \| Bar "1" | -1234.5 | 2024-12-31 | 2024-12-31 14:30:00 | yes | One line.
101 | Petty Cash      |         |            |                     | no  |
    Indented lines
      keep their indent,

    and blank lines too.

ACTYPE:
ACTNO: 130
columns: ACNO, ACNA
401 | Sales: a name
    that goes on
)";

QByteArray bytesOf(const QString& path) {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

TEST(TextTableTest, BecomesATableWithMemosAndIndex) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("CHART.B2");
    TextTable::parse(Example, "CHART").write(path);

    const Table table(path);
    EXPECT_EQ(table.recordCount(), 3u);
    Cursor row(table, "ACNO");
    const auto text = [&](const char* name) { return row.text(table.field(name)); };

    ASSERT_TRUE(row.first());
    EXPECT_EQ(row.number(), 2u);
    EXPECT_EQ(text("NOTES"), "Indented lines\n  keep their indent,\n\nand blank lines too.");
    EXPECT_TRUE(row.record().isBlank(table.field("BB1")));
    EXPECT_FALSE(row.record().isBlank(table.field("OPEN")));

    ASSERT_TRUE(row.next());
    EXPECT_EQ(text("ACNA"), "Café | Bar \"1\"");
    EXPECT_EQ(text("ACTYPE"), "Assets - Current");
    EXPECT_EQ(row.money(table.field("BB1")), Money::fromCents(-123450));
    EXPECT_EQ(row.date(table.field("SETUP")), QDate(2024, 12, 31));
    EXPECT_EQ(row.record().time(table.field("USED")),
              QDateTime(QDate(2024, 12, 31), QTime(14, 30)));
    EXPECT_TRUE(row.flag(table.field("OPEN")));

    ASSERT_TRUE(row.next());
    EXPECT_EQ(text("ACNA"), "Sales: a name that goes on");
    EXPECT_EQ(text("ACTYPE"), "");
    EXPECT_EQ(row.integer(table.field("ACTNO")), 130);
}

TEST(TextTableTest, KnowsOtherTablesAndFillsSeveralFieldsFromOneColumn) {
    const TextTable table = TextTable::parse("fields: COA\ncolumns: BB1 BB2, ACNO\n12.5 | 1001\n",
                                             "T", {{"COA", "ACNO C(4), BB1 N(9,2), BB2 N(9,2)"}});
    const Record& row = table.records.at(0);
    EXPECT_EQ(row.text(table.layout->field("ACNO")), "1001");
    for (const char* book : {"BB1", "BB2"})
        EXPECT_EQ(row.money(table.layout->field(book)), Money::fromCents(1250));
}

TEST(TextTableTest, TheSameTextGivesTheSameBytes) {
    const QTemporaryDir folder;
    const auto filesOf = [&](const QString& name) {
        QList<QByteArray> files;
        for (const QString& file :
             QDir(folder.path()).entryList({name + ".*"}, QDir::Files, QDir::Name))
            files.append(bytesOf(folder.filePath(file)));
        return files;
    };
    TextTable::parse(Example, "A").write(folder.filePath("A.DBF"));
    TextTable::parse(Example, "B").write(folder.filePath("B.DBF"));
    EXPECT_EQ(filesOf("A").size(), 3);
    EXPECT_EQ(filesOf("A"), filesOf("B"));

    const auto before = filesOf("A");
    TextTable::parse(Example, "A").write(folder.filePath("A.DBF"));
    EXPECT_EQ(filesOf("A"), before);
}

TEST(TextTableTest, SaysWhereTheTextIsWrong) {
    const QByteArray fields = "fields: ACNO C(5), ACTNO N(3), DAY D, ON L\n";
    const struct {
        QByteArray text;
        const char* beginning;
        const char* end;
    } cases[] = {
        {"", "T:1: ", "fields:\""},
        {"1 | 2\n", "T:1: ", "fields:\""},
        {"fields: ACNO C(5), ACNO C(5)\n", "T:1: ", "two fields have this name"},
        {fields + "\n# remark\n1 | 10 | \n", "T:4: ", "3 values for 4 columns"},
        {fields + "1 | x | | \n", "T:2: ", "ACTNO holds no number: x"},
        {fields + "1 | 1.5 | | \n", "T:2: ", "ACTNO holds no so many decimals: 1.5"},
        {fields + "1 | 1000 | | \n", "T:2: ", "1000 does not fit"},
        {fields + "123456 | | | \n", "T:2: ", "6 characters do not fit"},
        {fields + "1 | | 12/31/2024 | \n", "T:2: ", "12/31/2024"},
        {fields + "1 | | | T\n", "T:2: ", "ON holds no yes or no: T"},
        {fields + "columns: ACNO, NAME\n", "T:2: ", "no field NAME"},
        {fields + "Łódź | | | \n", "T:2: ", "lacks a character of \"Łódź\""},
        {fields + "\xFF | | | \n", "T:2: ", "not written in UTF-8"},
        {fields + "1 | | | \n  | 10 | | \n", "T:3: ", "if need be with a bar"},
        {"  1\n" + fields, "T:1: ", "without one above it"},
    };
    for (const auto& test : cases) {
        try {
            TextTable::parse(test.text, "T");
            ADD_FAILURE() << "accepted: " << test.text.toStdString();
        } catch (const TextTableError& error) {
            EXPECT_THAT(error.what(), StartsWith(test.beginning)) << test.text.toStdString();
            EXPECT_THAT(error.what(), EndsWith(test.end)) << test.text.toStdString();
        }
    }
}

TEST(ShippedTables, HoldTheAccountTypes) {
    const Table types(SHIPPED_DATA "/account_types.dbf", {.readOnly = true});
    const Field &name = types.field("ACTYPE"), &number = types.field("ACTNO");
    QStringList names;
    Cursor type(types);
    for (bool more = type.first(); more; more = type.next()) {
        EXPECT_EQ(type.integer(number), 10 * type.number());
        for (const QString& other : names)
            EXPECT_FALSE(type.text(name).startsWith(other) || other.startsWith(type.text(name)))
                << other.toStdString();
        EXPECT_EQ(type.text(name).contains("Equity"),
                  type.integer(number) >= 80 && type.integer(number) <= 120);
        names.append(type.text(name));
    }
    ASSERT_EQ(names.size(), 20);
    EXPECT_EQ(names[12], "Income - Sales");
}

TEST(ShippedTables, HoldOneEmptyRecordForAutomaticArchives) {
    const Table times(SHIPPED_DATA "/autoarchive.dbf", {.readOnly = true});
    ASSERT_EQ(times.recordCount(), 1u);
    std::string names;
    for (const Field& field : times.layout().fields()) {
        EXPECT_EQ(field.type, 'T');
        EXPECT_TRUE(times.record(1).isBlank(field));
        names += field.name.toStdString() + ' ';
    }
    EXPECT_EQ(names, "B1 B2 B3 B5 B6 B7 B8 ");
}

}  // namespace
}  // namespace tables
