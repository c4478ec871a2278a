// The file types other than PDF, as programs of their kind read them.
#include <gmock/gmock.h>

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>
#include <QXmlStreamReader>

#include "core/clock.h"
#include "folders.h"
#include "report_writer/workbook.h"
#include "samples.h"
#include "support/files.h"

namespace report_writer {
namespace {

using namespace samples;
using tables::Money;
using testing::Contains;
using testing::HasSubstr;

// What would be a formula, a tag or a command if it were written as it is.
const QString Mischief = "=1+1 <script>&amp; ]]> \\par {é€\U0001F600}";

struct ReadTable {
    QString name;
    std::vector<QJsonArray> rows;

    bool has(const QJsonArray& row) const { return std::ranges::find(rows, row) != rows.end(); }
};

std::vector<ReadTable> readBack(const QString& path) {
    const QString json = outputOf("python3", {TEST_DATA "/../report_writer/read_back.py", path});
    std::vector<ReadTable> tables;
    for (const QJsonValue table : QJsonDocument::fromJson(json.toUtf8()).array()) {
        tables.push_back({table["name"].toString(), {}});
        for (const QJsonValue row : table["rows"].toArray())
            tables.back().rows.push_back(row.toArray());
    }
    return tables;
}

struct FileTypes : WithFiles {
    // The second part lies across; the third has dates.
    std::vector<Pages> parts() const {
        RowList rows = accounts(4);
        rows[0].set("ACNO", QString("0010"));
        rows[0].set("ACNA", Mischief + '\x02');
        Layout across = worksheet();
        across.title = Mischief;
        Layout named = ledger();
        named.name = "POSTINGS";
        return {Pages(trialBalance(), rows), Pages(across, accounts(4)),
                Pages(named, postings(1, 2))};
    }
};

TEST_F(FileTypes, AreKnownByTheirStoredCodes) {
    EXPECT_EQ(fileTypeOf(u"FDOC  "), FileType::Doc);
    EXPECT_EQ(fileTypeOf(u"PLAIN"), FileType::Txt);
    EXPECT_EQ(fileTypeOf(u"X"), std::nullopt);
}

TEST_F(FileTypes, ASpreadsheetHasNumbersDatesAndTextsThatStayTexts) {
    const std::vector<ReadTable> sheets = readBack(written("parts.xls", FileType::Xls, parts()));
    ASSERT_EQ(sheets.size(), 3);
    EXPECT_EQ(sheets[0].name, "TRIAL BALANCE");
    EXPECT_EQ(sheets[1].name, "=1+1 <script>&amp; > par {é€}");
    EXPECT_EQ(sheets[2].name, "POSTINGS");
    EXPECT_TRUE(sheets[0].has(
        {"Account", "Name", "Beginning\nBalance", "Adjustments", "Adjusted\nBalance", "Ref."}));
    EXPECT_TRUE(sheets[0].has({"0010", Mischief, -88571.60, -450.0, -89021.60, "W-0"}));
    EXPECT_TRUE(sheets[0].has({"Total Balance Sheet", "", -84355.72, -450.0, -84805.72, ""}));
    EXPECT_TRUE(
        sheets[1].has({"", "", "Unadjusted", "", "Adjustments", "", "Adjusted Trial Balance", ""}));
    EXPECT_TRUE(sheets[2].has({QJsonObject{{"date", "2012-01-02"}}, "Check 1", -100.25, 2499.75}));
}

TEST_F(FileTypes, ASpreadsheetKeepsEveryWordOfALongNote) {
    const QString note = QString("wörd€ ").repeated(8000);
    const std::vector<ReadTable> sheets =
        readBack(written("note.xls", FileType::Xls, {Pages(record(), profile(note))}));
    ASSERT_EQ(sheets.size(), 1);
    qsizetype words = 0;
    for (const QJsonArray& row : sheets[0].rows)
        words += row[1].toString().count("wörd€");
    EXPECT_EQ(words, 8000);
}

// A cell wraps its text only within its own column.
TEST_F(FileTypes, ANoteBelowSeveralColumnsOfASpreadsheetGoesOnInTheNextRows) {
    const QString note = QString("as agreed with Mr. Miller ").repeated(7).trimmed();
    RowList rows = postings(1, 1);
    rows[0].set("NOTES", note);
    const std::vector<ReadTable> sheets =
        readBack(written("notes.xls", FileType::Xls, {Pages(ledger(), rows)}));
    ASSERT_EQ(sheets.size(), 1);
    QStringList pieces;
    for (const QJsonArray& row : sheets[0].rows)
        if (row[1].toString().contains("Mr.")) pieces += row[1].toString().trimmed();
    EXPECT_GE(pieces.size(), 2);
    EXPECT_LE(pieces.size(), 6);
    EXPECT_EQ(pieces.join(' '), note);
}

TEST_F(FileTypes, ASheetWhoseTitleIsTooLongHasTheNameOfTheReport) {
    const std::pair<const char*, const char*> titles[] = {
        {"GENERAL LEDGER .. 07/01/2025 TO 06/30/2026", "GENERAL LEDGER"},
        {"CHART OF ACCOUNTS - WITH ADJUSTED TRIAL BALANCE", "CHART OF ACCOUNTS"},
        {"CASH RECEIPTS LISTING FOR JOURNAL:  02 - CASH", "CASH RECEIPTS LISTING FOR"}};
    std::vector<Pages> parts;
    for (const auto& [title, name] : titles) {
        Layout layout = trialBalance();
        layout.title = title;
        parts.emplace_back(layout, accounts(1));
    }
    const std::vector<ReadTable> sheets = readBack(written("titles.xls", FileType::Xls, parts));
    ASSERT_EQ(sheets.size(), parts.size());
    for (std::size_t i = 0; i < sheets.size(); ++i)
        EXPECT_EQ(sheets[i].name, titles[i].second);
}

TEST_F(FileTypes, RowsThatASheetHasNoRoomForGoOnOnTheNext) {
    constexpr std::int64_t Count = 66'000;
    RowList rows("NAME C(10), AMT N(17,2)");
    for (int n = 1; n <= Count; ++n)
        rows.add(QString::number(n), Money::fromCents(n));
    Layout layout;
    layout.title = "A TITLE THAT IS TOO LONG FOR A SHEET";
    layout.columns = {{"NAME", "Name"}, {"AMT", "Amount", Kind::Amount}};
    const std::vector<ReadTable> sheets =
        readBack(written("long.xls", FileType::Xls, {Pages(layout, rows)}));
    ASSERT_EQ(sheets.size(), 2);
    EXPECT_EQ(sheets[1].name, "A TITLE THAT IS TOO LONG (2)");
    std::int64_t cents = 0;
    for (const ReadTable& sheet : sheets) {
        EXPECT_TRUE(sheet.has({"Name", "Amount"}));
        for (const QJsonArray& row : sheet.rows)
            cents += qRound64(row[1].toDouble() * 100);
    }
    EXPECT_EQ(cents, Count * (Count + 1) / 2);
}

// The header of the container lists the sectors of 7 MB, and each further list those of 8 MB.
TEST_F(FileTypes, AWorkbookMayBeLargerThanTheHeaderOfItsContainerTells) {
    Workbook book;
    book.addSheet({"Large", {10}});
    const auto textOf = [](int row) {
        return QString::number(row).leftJustified(Workbook::LongestText, 'x');
    };
    for (int row = 0; row < 4200; ++row)
        book.putText(row, 0, {}, textOf(row));
    QFile file(folder.filePath("large.xls"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    book.write(file);
    file.close();
    EXPECT_GT(file.size(), 16'000'000);
    const std::vector<ReadTable> sheets = readBack(file.fileName());
    ASSERT_EQ(sheets.size(), 1);
    EXPECT_EQ(sheets[0].rows.size(), 4200);
    EXPECT_TRUE(sheets[0].rows.back() == QJsonArray{textOf(4199)});
}

TEST_F(FileTypes, APageForBrowsersHasATableForEachPart) {
    const std::vector<ReadTable> tables = readBack(written("parts.html", FileType::Html, parts()));
    ASSERT_EQ(tables.size(), 3);
    EXPECT_EQ(tables[1].name, Mischief);
    EXPECT_TRUE(tables[0].has({"0010", Mischief, "(88,571.60)", "(450.00)", "(89,021.60)", "W-0"}));
    EXPECT_TRUE(
        tables[0].has({"Total Balance Sheet", "", "(84,355.72)", "(450.00)", "(84,805.72)", ""}));
    EXPECT_TRUE(
        tables[1].has({"", "", "Unadjusted", "", "Adjustments", "", "Adjusted Trial Balance", ""}));
}

TEST_F(FileTypes, XmlHasPlainValuesUnderTheNamesOfTheirColumns) {
    QXmlStreamReader xml(readFile(written("parts.xml", FileType::Xml, parts())));
    std::vector<std::string> found;
    while (!xml.atEnd()) {
        if (xml.readNext() != QXmlStreamReader::StartElement) continue;
        QString element = xml.name().toString();
        if (const QString column = xml.attributes().value("column").toString(); !column.isEmpty())
            element += ' ' + column + ' ' + xml.readElementText();
        found.push_back(element.toStdString());
    }
    EXPECT_FALSE(xml.hasError()) << qPrintable(xml.errorString());
    EXPECT_THAT(found, Contains("report").Times(3));
    EXPECT_THAT(found, Contains("text ACNA " + Mischief.toStdString()));
    EXPECT_THAT(found, testing::IsSupersetOf(
                           {"text ACNO 0010", "number BB -84355.72", "date DATE 2012-01-02"}));
}

TEST_F(FileTypes, PlainTextIsLinedUp) {
    core::stopClockAt({QDate(2013, 2, 11), QTime(9, 5)});
    const std::vector<Pages> both = {Pages(ledger(), postings(1, 2)),
                                     Pages(statement(), statementRows())};
    core::stopClockAt({});
    const QByteArrayList parts = readFile(written("parts.txt", FileType::Txt, both)).split('\f');
    ASSERT_EQ(parts.size(), 2);
    EXPECT_EQ(parts[0].toStdString(),
              "LEDGER\n"
              "Harbor Light Marine Supply, Inc. - Dec. 31, 2012\n"
              "Book:  FS - Financial\n"
              "\n"
              "Date        Description     Amount   Balance\n"
              "--------------------------------------------\n"
              "A1000       Bank account              100.00\n"
              "01/01/2012  Check 0       2,500.00  2,600.00\n"
              "01/02/2012  Check 1        (100.25) 2,499.75\n"
              "                          --------  --------\n"
              "            Total         2,399.75  2,499.75\n"
              "\n"
              "                          --------\n"
              "            Total of all  2,399.75\n"
              "                          ========\n"
              "\n"
              "--------------------------------------------\n"
              "02/11/2013 9:05 AM\n");
    EXPECT_THAT(parts[1].toStdString(), HasSubstr("\n  Accumulated depreciation    (21,500.50)\n"));
}

TEST_F(FileTypes, RichTextHasWholeTablesAndNoCommandsFromTexts) {
    for (const FileType type : {FileType::Rtf, FileType::Doc}) {
        const QByteArray bytes =
            readFile(written(type == FileType::Rtf ? "parts.rtf" : "parts.doc", type, parts()));
        EXPECT_TRUE(
            std::ranges::all_of(bytes, [](char byte) { return byte == '\n' || byte >= ' '; }));
        EXPECT_THAT(
            bytes.toStdString(),
            HasSubstr(
                R"( =1+1 <script>&amp; ]]> \\par \{\'e9\u8364\'3f\u-10179\'3f\u-8704\'3f\}\cell)"));
        EXPECT_THAT(bytes.toStdString(), HasSubstr(" (84,355.72)\\cell"));

        const QString rtf = QString(bytes).remove(QRegularExpression(R"(\\[\\{}])"));
        EXPECT_EQ(rtf.count('{'), rtf.count('}'));
        for (const QString& row : rtf.split("\\trowd").mid(1))
            EXPECT_EQ(row.count("\\cellx"), row.count("\\cell\n"));
        EXPECT_EQ(rtf.count("\\sectd"), 3);
        EXPECT_EQ(rtf.count("\\lndscpsxn"), 1);
        EXPECT_EQ(rtf.count("\\trhdr"), 4);
        EXPECT_EQ(rtf.count("\\fldinst NUMPAGES"), 3);
    }
}

// Some word processors begin each section with page 1, whatever it says.
TEST_F(FileTypes, AStatementInRichTextHasItsPageNumbersInWords) {
    Layout bound = statement();
    bound.firstPage = 3;
    bound.groups[0].newPage = true;
    const QString rtf =
        readFile(written("statement.rtf", FileType::Rtf, {Pages(bound, statementRows(), true)}));
    QStringList numbers;
    for (const QString& section : rtf.split("\\sectd").mid(1))
        numbers += QRegularExpression("Page \\d+").match(section).captured();
    EXPECT_EQ(numbers.join(", "), "Page 3, Page 4");
}

}  // namespace
}  // namespace report_writer
