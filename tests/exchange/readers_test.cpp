#include "at_exchange.h"
#include "exchange/import/worksheets.h"
#include "exchange/readers/amounts.h"
#include "exchange/readers/lotus_reader.h"
#include "exchange/readers/text_reader.h"
#include "exchange/readers/unreadable.h"
#include "exchange/readers/xls_reader.h"
#include "folders.h"
#include "report_writer/little_endian.h"
#include "support/refusal.h"

namespace exchange {
namespace {

using testing::HasSubstr;

std::string cellsOf(const Sheet& sheet) {
    QStringList lines;
    for (int row = 0; row < sheet.rowCount(); ++row) {
        QStringList cells;
        for (int column = 0; column < sheet.columnCount(); ++column)
            cells += sheet.row(row)[column].text();
        lines += cells.join('|');
    }
    return lines.join('/').toStdString();
}

std::string reasonOf(const std::function<void()>& read) {
    try {
        return read(), "(it was read)";
    } catch (const Unreadable& why) {
        return why.what();
    }
}

// A column, and what becomes of each amount; "?" is told.
TEST(Amounts, MeanWhatTheRestOfTheirColumnSays) {
    const std::pair<QStringList, QStringList> columns[] = {
        {{"1,234.50", "7.25", "1,234", "1.234", "12,50", "", " $ -   ", "----"},
         {"1234.50", "7.25", "1234.00", "1.23", "?", "0.00", "0.00", "0.00"}},
        {{"1,234", "(12,000)", "500"}, {"1234.00", "-12000.00", "500.00"}},
        {{"1.234", "500"}, {"?", "500.00"}},
        {{"1.234", "2,50", "98.906.104,87"}, {"1234.00", "2.50", "98906104.87"}},
        {{"12/31/2024", "5.82077E-11", "£5", "98.906.104,87", "7.25", "8.25"},
         {"?", "0.00", "5.00", "?", "7.25", "8.25"}}};
    for (const auto& [column, amounts] : columns) {
        Amounts all;
        for (const QString& text : column)
            all.note(text);
        QStringList read;
        for (const QString& text : column) {
            const auto amount = all.read(text);
            read += amount ? amount->toString() : "?";
        }
        EXPECT_EQ(read.join(' ').toStdString(), amounts.join(' ').toStdString());
    }
}

TEST(Amounts, NumbersCountWithTheirFirstFifteenDigits) {
    const std::tuple<double, const char*, qint64> cases[] = {
        {537.41999999999996, "537.42", 53742},
        {1.005, "1.005", 101},
        {-0.005, "-0.005", -1},
        {1000, "1000", 100000},
        {0, "0", 0},
        {1e-7, "0.0000001", 0},
        {1234567890123.45, "1234567890123.45", 123456789012345}};
    for (const auto& [number, text, cents] : cases) {
        EXPECT_EQ(Cell(number).text(), text);
        EXPECT_EQ(Cell(number).amount().cents(), cents) << text;
    }
    EXPECT_EQ(Cell(1e19).text(), "10000000000000000000");
}

TEST(TextFiles, HaveAnyLineEndAndOneOfThreeEncodings) {
    const std::pair<QByteArray, const char*> cases[] = {
        {"a,b\r\nc\n\rd,", "a|b/c|/|/d|"},
        {"=\"0100\",x", "0100|x"},
        {"\"a,\"\"b\"\"\", \"c\r\nd\"e,5\" nail", "a,\"b\"|c\nde|5\" nail"},
        {"Caf\xE9\x80", "Café€"},
        {"Caf\xC3\xA9\x1A\xFF,more", "Café"},
        {"\xEF\xBB\xBF\"x\"", "x"},
        {QByteArray("\xFF\xFEx\0,\0\xE9\0", 8), "x|é"},
        {"", ""}};
    for (const auto& [bytes, cells] : cases)
        EXPECT_EQ(cellsOf(readCommaSeparated(bytes)), cells);
    EXPECT_EQ(cellsOf(readLines("a,\"b\r\rc")), "a,\"b//c");
    EXPECT_THAT(reasonOf([] { readCommaSeparated("a\n\"b,c\nd"); }), HasSubstr("row 2"));
    EXPECT_THAT(reasonOf([] { readCommaSeparated("No;Name;BB\n2900;KAPITAL;-1.234,50"); }),
                HasSubstr("separated by semicolons"));
    EXPECT_THAT(reasonOf([] { readCommaSeparated("\"1\"\t\"A, B, C\"\t1,234,567.50\n2\tB\t1"); }),
                HasSubstr("separated by tabs"));
    EXPECT_THAT(reasonOf([] { readCommaSeparated("1|Cash|1,234.50"); }),
                HasSubstr("separated by |"));
    EXPECT_EQ(cellsOf(readCommaSeparated("1,A; B; C,5\n2,\"D;;;\",6")), "1|A; B; C|5/2|D;;;|6");
    EXPECT_THAT(reasonOf([] { readLines(QByteArray("PK\3\4\0\0x", 7)); }), HasSubstr("not a text"));
}

TEST(SampleFiles, GiveTheirFiguresOrTheirRefusal) {
    const QString folder = SHARED_SAMPLES "/import/";
    if (!QFileInfo::exists(folder)) GTEST_SKIP() << "no samples";
    const auto read = [&](const QString& name) {
        const QByteArray bytes = bytesOfFile(folder + name);
        return name.endsWith("xls") ? readWorkbook(bytes) : readLotus(bytes);
    };
    const std::tuple<const char*, int, const char*> figures[] = {
        {"excel2.xls", 0, "0.00"},
        {"excel3.xls", 144, "42274.24"},
        {"excel4.xls", 0, "0.00"},
        {"excel95.xls", 7, "12471652976.08"},
        {"packed-numbers.xls", 4, "11212459.56"},
        {"stream-in-capitals.xls", 1, "39302.00"},
        {"short-last-sector.xls", 88, "2095.37"},
        {"readings.wk3", 1029, "86210.73"},
        {"small.wk4", 7, "41696.30"}};
    for (const auto& [name, count, sum] : figures) {
        const Sheet sheet = read(name);
        int numbers = 0;
        tables::Money total;
        for (const Sheet::Row& row : sheet.filledRows())
            for (int column = 0; column < sheet.columnCount(); ++column)
                if (row[column].isNumber()) ++numbers, total += row[column].amount();
        EXPECT_EQ(numbers, count) << name;
        EXPECT_EQ(total.toString(), sum) << name;
    }
    EXPECT_EQ(read("excel2.xls").row(0)[0].text(), "Normal");
    EXPECT_TRUE(read("excel2.xls").row(1)[1].text().contains('\n'));
    EXPECT_EQ(read("excel4.xls").row(1)[1].text(), "DOG & CAT PRODUCTS");
    EXPECT_THAT(reasonOf([&] { read("password.xls"); }), HasSubstr("password"));
    EXPECT_THAT(reasonOf([&] { read("newer-format.xls"); }), HasSubstr("Excel 97-2003"));
    EXPECT_THAT(reasonOf([&] { read("older-format.wk4"); }), HasSubstr("WK3 or WK4"));
    EXPECT_EQ(readCommaSeparated(bytesOfFile(folder + "quotes_and_newlines.csv")).rowCount(), 3);
}

TEST(Workbooks, SharedTextsGoOnInFurtherRecords) {
    const QTemporaryDir folder;
    QStringList texts;
    for (int i = 0; i < 300; ++i)
        texts += QString::number(i) + QString(90, i % 3 ? u'é' : u'Ł');
    writeWorkbook(folder.filePath("long.xls"), texts.join('\n'));
    const QByteArray bytes = readFile(folder.filePath("long.xls"));
    EXPECT_EQ(cellsOf(readWorkbook(bytes)), texts.join('/').toStdString());
    EXPECT_THAT(reasonOf([&] { readWorkbook(bytes.first(bytes.size() / 2)); }),
                HasSubstr("cut off"));
}

TEST(Workbooks, FormulasCountWithTheirResultsAndChartsNotAtAll) {
    report_writer::Bytes file;
    file.u16(0x809, 4, 0x600, 0x10);
    file.u16(6, 14, 0, 0, 15).f64(-2.5);
    file.u16(6, 14, 0, 1, 15, 0, 0, 0, 0xFFFF).u16(0x207, 4, 2).u8(0, 'a');
    file.u16(0x3C, 3).u8(1).utf16(u"Ł");  // goes on in wide characters
    file.u16(0xBD, 18, 1, 0, 15).u32(1234 << 2 | 3).u16(15).u32(7 << 2 | 2).u16(1);  // two packed
    file.u16(6, 14, 1, 3, 15, 3, 0, 0, 0xFFFF).u16(6, 16, 1, 4, 15).f64(0).u16(2);   // "", 0
    file.u16(0x809, 4, 0x600, 0x20).u16(0x203, 14, 0, 0, 15).f64(99).u16(0x0A, 0);
    file.u16(6, 14, 2, 0, 15, 2, 0x17, 0, 0xFFFF).u16(0x205, 8, 2, 1, 15).u8(0x2A, 1);  // errors
    EXPECT_THAT(reasonOf([&] { readWorkbook(file); }), HasSubstr("cut off"));
    const Sheet sheet = readWorkbook(file.u16(0x0A, 0));
    EXPECT_EQ(cellsOf(sheet), "-2.5|aŁ|||/12.34|7|||0/||||");
    EXPECT_EQ(sheet.row(2)[0].shown() + sheet.row(2)[1].shown(), "#REF!#N/A");
    EXPECT_FALSE(Amounts().read(sheet.row(2)[0]));
}

TEST(Workbooks, ANumbersFormatMaySayThatItIsACredit) {
    const std::pair<const char*, const char*> cells[] = {
        {"#1.234", "1.23"},
        {"#500@#,##0.00_);[Red](#,##0.00)", "500.00"},
        {"#500@\"\"0.00\" Cr\"", "-500.00"},
        {"#500@0.00\\ \\D\\r", "500.00"},
        {"#-500@#,##0.00 \"Dr\";#,##0.00 \"Cr\"", "-500.00"},
        {"#-500@#,##0.00 \"Cr\";#,##0.00 \"Dr\"", "500.00"},
        {"#700000@[>=100000]##\\,##\\,##0.00\" Cr\";##,##0.00\" Dr\"", "-700000.00"},
        {"#500@\"Crate\" 0", "500.00"},
        {"#5@[$kr-41D] #,##0.00;[Red]-[$kr-41D] #,##0.00", "5.00"},
        {"#45657@m/d/yy", "?"},
        {"#45657@yyyy\\-mm\\-dd", "?"},
        {"#0.453@0.0%", "?"}};
    const QTemporaryDir folder;
    QStringList rows;
    for (const auto& [cell, amount] : cells)
        rows += cell;
    writeWorkbook(folder.filePath("f.xls"), rows.join('\n'));
    const Sheet sheet = readWorkbook(readFile(folder.filePath("f.xls")));
    for (int row = 0; row < rows.size(); ++row) {
        const auto amount = Amounts().read(sheet.row(row)[0]);
        EXPECT_EQ(amount ? amount->toString() : "?", cells[row].second) << cells[row].first;
    }
    EXPECT_EQ(sheet.row(9)[0].shown(), "12/31/2024");
    EXPECT_EQ(sheet.row(9)[0].text(), "45657");
    EXPECT_EQ(sheet.row(11)[0].shown(), "45.3%");
}

TEST(LotusFiles, FailedFormulasAreNoTexts) {
    const QTemporaryDir folder;
    writeLotus(folder.filePath("e.wk4"), "#nan|#5");
    const Sheet sheet = readLotus(readFile(folder.filePath("e.wk4")));
    EXPECT_EQ(cellsOf(sheet), "|5");
    EXPECT_FALSE(Amounts().read(sheet.row(0)[0]));
}

TEST(Workbooks, AnySheetIsAppendedToATable) {
    const QTemporaryDir folder;
    const QString file = folder.filePath("two.xls"), path = folder.filePath("T.DBF");
    writeWorkbook(file, "first", {"NO|AMT|DAY\n#100|#1.005|#45657\nlong text|2\nout|#3\nlarge|#9"});
    writeTable(path, "NO C(4), AMT N(8,2), DAY D", "");
    const tables::Table table(path);
    EXPECT_THAT(worksheetTexts(file, 2), testing::ElementsAre(QStringList{"first", ""}));
    EXPECT_EQ(tables::refusal([&] { worksheetTexts(path, 2); }), tables::Trouble::Failed);
    EXPECT_EQ(
        appendfromexcel(file, table,
                        {.sheet = "Sheet2$",
                         .condition = [](const Sheet::Row& row) { return row[0].text() != "out"; },
                         .filter = tables::isLess(table.field("AMT"), tables::valueOf(9))}),
        2);
    EXPECT_EQ(rowsOf(path, "NO AMT"), "100|1.01\nlong|2");
    EXPECT_EQ(table.record(1).date(table.field("DAY")), QDate(2024, 12, 31));
    EXPECT_EQ(appendfromexcel(file, table, {.sheet = "None"}), 0);
    EXPECT_EQ(tables::refusal([&] { appendfromexcel(file + "x", table); }),
              tables::Trouble::NotFound);
}

}  // namespace
}  // namespace exchange
