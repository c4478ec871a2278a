#include "at_exchange.h"
#include "core/clock.h"
#include "core/configuration/settings.h"
#include "exchange/export/export_file.h"
#include "exchange/export/export_formats.h"
#include "exchange/export/file_accounts_export.h"
#include "exchange/readers/text_reader.h"
#include "support/every_write.h"
#include "support/other_programs.h"
#include "support/refusal.h"
#include "support/sizes.h"
#include "support/worked_year.h"

namespace exchange {
namespace {

using testing::HasSubstr;

struct Export : AtExchange {
    ExportChoices choicesFor(ExportType type, const QString& first = {}, const QString& last = {}) {
        QDir().mkpath(folder);
        ExportChoices choices = ExportChoices::proposed();
        choices.lnExportType = type;
        choices.lcExportFolder = folder;
        choices.lcFilename = "OUT";
        if (!first.isEmpty()) choices.first = {first}, choices.last = {last};
        return choices;
    }
    QString exported(const ExportChoices& choices) {
        return writeExportFile(choices), choices.path();
    }
    static QStringList readByOthers(const QString& path) {
        return python("read_export.py", {path}).split('\n', Qt::SkipEmptyParts);
    }
    // Number and amount of each line of a text for ProSeries.
    static std::string linesOf(const QString& path) {
        QStringList lines;
        for (const QString& line : QString(readFile(path)).split("\r\n", Qt::SkipEmptyParts)) {
            EXPECT_EQ(line.size(), 90);
            lines +=
                line.left(1) + " " + line.mid(1, 12).trimmed() + " " + line.right(13).trimmed();
        }
        return lines.join(", ").toStdString();
    }
    ExportChoices withAnAwkwardAccount(ExportType type) {
        addAccounts("SETUP ACNO ACNA BB1 PY103 DOCNOTES1",
                    "2024-12-31|0100|Café \"A\", Ltd|-1234.5|0.07|end");
        setField(stem, Member::COA, 1, "NOTES", "one\r\ntwo");
        ExportChoices choices = choicesFor(type);
        choices.llBT = {{true, true, true}};
        return choices;
    }
    void growChartTo(int count) {
        ImportTarget target(stem);
        for (int n = 2; n <= count; ++n)
            target.chart().add(QString::number(100000 + n));
        target.write();
    }

    const QString folder = user.path("out/");
};

struct ExportedWorkbook : Export, testing::WithParamInterface<int> {};

TEST_P(ExportedWorkbook, IsReadByOtherPrograms) {
    ExportChoices choices = withAnAwkwardAccount(ExportType::Xls);
    growChartTo(GetParam());
    choices.last = {"9"};
    const QString path = exported(choices);
    EXPECT_EQ(readFile(path).startsWith('\x09'), GetParam() < 16384);

    const QStringList rows = readByOthers(path);
    ASSERT_EQ(rows.size(), GetParam() + 1);
    const QStringList headings = rows[0].split('|'), cells = rows[1].split('|');
    ASSERT_EQ(headings.size(), 75);
    EXPECT_EQ(headings[70], "'py103'");
    EXPECT_EQ(cells.first(4).join('|').toStdString(), "1.0|2024-12-31|'0100'|'Café \"A\", Ltd'");
    EXPECT_EQ((cells[27] + cells[70] + cells[74]).toStdString(), "-1234.50.07'end'");
}

TEST_P(ExportedWorkbook, IsReadByLibreOffice) {
    const QString office = QStandardPaths::findExecutable("soffice");
    if (office.isEmpty() || !qEnvironmentVariableIsSet("ZRV_OFFICE"))
        GTEST_SKIP() << "LibreOffice takes its time, so it reads them only with ZRV_OFFICE=1";
    ExportChoices choices = withAnAwkwardAccount(ExportType::Xls);
    growChartTo(GetParam());
    choices.last = {"9"};
    const QString path = exported(choices);
    other_programs::run(
        office,
        {"-env:UserInstallation=file://" + user.path("office"), "--headless", "--convert-to",
         "csv:Text - txt - csv (StarCalc):44,34,76,1,,0,true", "--outdir", folder, path});
    const QByteArray seen = readFile(folder + "OUT.csv");
    EXPECT_EQ(readCommaSeparated(seen).rowCount(), GetParam() + 1);
    EXPECT_THAT(
        seen.left(2000).toStdString(),
        testing::AllOf(HasSubstr("\n1,12/31/2024,\"0100\",\"Café"), HasSubstr(",-1234.50,")));
}

INSTANTIATE_TEST_SUITE_P(Accounts, ExportedWorkbook, testing::Values(2, 20000));

TEST_F(Export, NoAccountIsDroppedFromAWorksheet) {
    EXPECT_EQ(tables::refusal([] { worksheetFormat({}, 65536); }), tables::Trouble::Full);
}

TEST_F(Export, CommaSeparatedTextsKeepTheirQuotesAndLineBreaks) {
    const QStringList rows = readByOthers(exported(withAnAwkwardAccount(ExportType::Csv)));
    ASSERT_EQ(rows.size(), 2);
    EXPECT_TRUE(rows[0].startsWith("pk|setup|acno|acna|"));
    EXPECT_EQ(rows[1].count('|'), 74);
    EXPECT_THAT(rows[1].toStdString(),
                testing::StartsWith("1|12/31/2024|0100|Café \"A\", Ltd||0|"));
    EXPECT_THAT(rows[1].toStdString(), HasSubstr("|one<CRLF>two|-1234.50|0.00|"));
}

TEST_F(Export, FixedWidthsAreWhereTheImportLooks) {
    ExportChoices choices = withAnAwkwardAccount(ExportType::Txt);
    choices.llBT = {{true}};
    const QByteArray line = readFile(exported(choices));
    EXPECT_EQ(line.left(17), "    1202412310100");
    EXPECT_EQ(line.mid(611, 8) + line.mid(851, 17), "one  two         -1234.50");
    EXPECT_EQ(line.indexOf("\r\n"), line.size() - 2);
    EXPECT_EQ(line.size(), 851 + 248 + 375 + 2);
}

TEST_F(Export, FieldsAndRangeAreAsChosen) {
    addAccounts("ACNO EB1 EB3", "30|1|3\n 9\na1\n301\n1\nB2\n10");
    const auto csv = [&](const QString& first, const QString& last) {
        ExportChoices choices = choicesFor(ExportType::Csv, first, last);
        choices.llAllFields = false;
        choices.llBT = {{true, false, true}};
        return readFile(exported(choices));
    };
    EXPECT_EQ(csv("10", "30"),
              "acno,acna,eb1,eb3\r\n\"30\",\"\",1.00,3.00\r\n\"301\",\"\",0.00,0.00\r\n"
              "\"10\",\"\",0.00,0.00\r\n");
    EXPECT_EQ(csv("30", "10").count('\n'), 1);
    EXPECT_EQ(csv({}, {}).count('\n'), 8);
}

TEST_F(Export, ProSeriesGetsTheSampleInTwoParts) {
    selectSample();
    const ExportChoices balanceSheet = choicesFor(ExportType::ProSeriesTxt, "1001", "3005");
    const std::string nine = linesOf(exported(balanceSheet));
    EXPECT_EQ(
        nine,
        "N 1003 2000, N 1021 15000, N 2001 -9000, N 2051 -20000, N 3001 -10000, N 3002 -5000, "
        "N 3003 -28000, N CASH 29000, N FIXED 26000");

    for (const ExportType type : {ExportType::ProSeriesTxt, ExportType::ProSeriesDbf}) {
        const QString path = exported(choicesFor(type, "4001", "9002"));
        if (type == ExportType::ProSeriesTxt) writeFile(path, readFile(path) + '\x1A');
        for (const Button answer : {Button::Cancel, Button::No})
            answers.expect("FILE EXISTS, OVERWRITE (YES) OR APPEND (NO)?", answer);
        answers.expect("EXPORT FILE SUCCESSFULLY CREATED!");
        for (int twice = 0; twice < 2; ++twice)
            create_export_file(choicesFor(type, "1001", "3005"));
    }
    EXPECT_THAT(linesOf(folder + "OUT.TXT"),
                testing::MatchesRegex("Y 4001 -50000, (Y [^,]*, ){4}" + nine));
    const QStringList table = readByOthers(folder + "OUT.DBF");
    ASSERT_EQ(table.size(), 14);
    EXPECT_EQ(table[0], "Y|4001|Sales|-50000|-50000|-50000|-50000");
    EXPECT_EQ(table[13], "N|FIXED|FIXED|26000|26000|26000|26000");
    EXPECT_EQ(readFile(folder + "OUT.DBF")[0], 3);
}

TEST_F(Export, TheClosingAccountsTakeTheResult) {
    addAccounts("ACNO ACTNO G1 EB1",
                "10|10|A|0.4\n11|10|A|100.4\n29|110|EQ|-1\n30|110||-9\n31|110||0\n40|130||-91");
    const auto closedInto = [&](const char* older, const char* accounts, const char* last = "31") {
        setField(stem, Member::COPRO, 1, "ACCLOSE", "");
        core::Make_B(Member::ACCLOSE, stem);
        setField(stem, Member::COPRO, 1, "ACCLOSE", older);
        if (*accounts) addRows(stem, Member::ACCLOSE, "ACNO PCT", accounts);
        return linesOf(exported(choicesFor(ExportType::ProSeriesTxt, "10", last)));
    };
    EXPECT_EQ(closedInto("", ""), "N 30 -9, N A 101, N EQ -1");
    EXPECT_EQ(closedInto("30", ""), "N 30 -100, N A 101, N EQ -1");
    EXPECT_EQ(closedInto("30", "29|100"), "N 30 -9, N A 101, N EQ -92");
    // Halves of 91; a profit leaves the odd unit to the smallest share, as the year-end reset does.
    EXPECT_EQ(closedInto("30", "30|50\n31|50"), "N 30 -54, N 31 -46, N A 101, N EQ -1");
    EXPECT_EQ(closedInto("", "30|50\n31|50", "30"), "N 30 -100, N A 101, N EQ -1");
    EXPECT_EQ(closedInto("", "30|50\n77|50", "40"), "N 30 -9, Y 40 -91, N A 101, N EQ -1");
}

TEST_F(Export, AGroupInBothSectionsHasALineInEach) {
    addAccounts("ACNO ACTNO G1 EB1",
                "10|10|EAST|4000\n20|50|WEST|-2930.35\n30|130|EAST|-5000\n40|170|WEST|3930.35");
    const auto lines = [&](const QString& last) {
        return linesOf(exported(choicesFor(ExportType::ProSeriesTxt, "10", last)));
    };
    EXPECT_EQ(lines("40"), "N EAST 4000, Y EAST -5000, N WEST -2930, Y WEST 3930");
}

TEST_F(Export, TheOldFileStaysWhenTheNewOneCannotBeWritten) {
    addAccounts("ACNO EB1", "10|5");
    const ExportChoices choices = choicesFor(ExportType::ProSeriesDbf);
    writeTable(choices.path(), "PLCODE C(1), ACCTNO C(12)", "N|1");
    const Content before = contentOf(folder);
    for (const Button answer : {Button::No, Button::Yes}) {
        const FailingWrites fullDisk(2);
        answers.expect("FILE EXISTS, OVERWRITE (YES) OR APPEND (NO)?", answer);
        answers.expect("EXPORT FILE COULD NOT BE CREATED!");
        create_export_file(choices);
        EXPECT_TRUE(contentOf(folder) == before);
    }
    EXPECT_THAT(answers.messages[1].text.toStdString(), HasSubstr("ACCTDESC"));
}

TEST_F(Export, AppendingStoppedAtAnyWriteIsWholeOrNothing) {
    addAccounts("ACNO EB1", "10|5");
    for (const ExportType type : {ExportType::ProSeriesTxt, ExportType::ProSeriesDbf}) {
        const ExportChoices choices = choicesFor(type);
        const QString path = exported(choices);
        expectAllOrNothing(
            folder, [&] { return toldBy([&] { writeExportFile(choices, Existing::AppendedTo); }); },
            [&] { return readFile(path).toStdString(); });
    }
    EXPECT_EQ(linesOf(folder + "OUT.TXT"), "N 10 5, N 10 5");
}

TEST_F(Export, TheWizardChecksTheNameAndKeepsWhatWasChosen) {
    addAccounts("ACNO ACNA EB2 G2", "1000|Cash|5|X\n2000|Loan|-5|Y");
    const QString data = core::settings().gcDataDir;
    onScreens({[&] {
                   EXPECT_EQ(text("txtFilename"),
                             "ABC_EXPORT_COA_" + core::today().toString("yyyyMMdd"));
                   answers.expect("FILENAME CONTAINS INVALID CHARACTERS!");
                   type("txtFilename", "a.b"), press("cmdNext");
                   EXPECT_EQ(cursor(), "txtFilename");
                   control<QLineEdit>("txtFilename")->clear();
                   press("opgExportType_5"), press("cmdNext");
               },
               [&] {
                   pick("cboGroups", 1), pick("cboZRV1", 1);
                   then([&](classes::a_form&) { type("2000\r"); });
                   press("cmdFirst");
                   EXPECT_EQ(text("txtFirstACNA"), "Loan");
                   press("cmdPrior");
               },
               [&] { press("cmdNext"); },
               [&] {
                   answers.expect("EXPORT CHART OF ACCOUNTS?", Button::Yes);
                   answers.expect("EXPORT FILE SUCCESSFULLY CREATED!");
                   press("cmdNext");
               }},
              [] { file_accounts_export(); });
    EXPECT_THAT(textOf("EXPORT CHART OF ACCOUNTS?").toStdString(),
                HasSubstr("accounts:  2000 to 2000"));
    EXPECT_EQ(linesOf(data + "ABC_PROSERIES.TXT"), "N Y -5");

    onScreens({[&] {
                   press("opgExportType_5");
                   EXPECT_EQ(text("txtFilename"), "ABC_PROSERIES");
                   control<QLineEdit>("txtFilename")->selectAll();
                   type("txtFilename", "Mine"), press("opgExportType_2");
                   EXPECT_EQ(text("txtFilename"), "Mine");
                   press("cmdNext");
               },
               [&] { press("chkLimitedFields"), press("cmdPrior"); }, [&] { press("cmdNext"); },
               [&] {
                   EXPECT_TRUE(isTicked("chkLimitedFields"));
                   EXPECT_FALSE(isTicked("chkAllFields"));
                   press("cmdCancel");
               }},
              [] { file_accounts_export(); });
}

TEST_F(Export, AnotherFileOfThatNameIsReplacedOnlyWhenThePersonAgrees) {
    addAccounts("ACNO EB1", "10|5");
    const QString data = core::settings().gcDataDir;
    for (const auto& [option, name] : {std::pair("opgExportType_1", "hoteltb.xls"),
                                       {"opgExportType_2", "HOTELTB.CSV"},
                                       {"opgExportType_3", "HOTELTB.TXT"}}) {
        writeFile(data + name, "another office's");
        const Content before = contentOf(data);
        onScreens({[&] {
                       press(option), type("txtFilename", "HOTELTB");
                       answers.expect("REPLACE FILE?", Button::No);
                       press("cmdNext");
                       EXPECT_EQ(cursor(), "txtFilename");
                       EXPECT_TRUE(contentOf(data) == before);
                       answers.expect("REPLACE FILE?", Button::Yes);
                       press("cmdNext");
                   },
                   [&] {
                       answers.expect("EXPORT CHART OF ACCOUNTS?", Button::Yes);
                       answers.expect("EXPORT FILE SUCCESSFULLY CREATED!");
                       press("cmdNext");
                   }},
                  [] { file_accounts_export(); });
        EXPECT_TRUE(textOf("REPLACE FILE?").startsWith(data + name + "\n"));
        EXPECT_NE(readFile(data + name), "another office's");
    }
}

TEST(ExportScreens, HaveRoomForAll) {
    NewUser user;
    selectSampleClient();
    classes::Wizard wizard(2);
    ExportChoices choices = ExportChoices::proposed();
    choices.lcExportFolder = "C:\\ZRVDATA\\";
    expectRoomForAll([&] { return std::make_unique<FILE_ACCOUNTS_EXPORT1>(wizard, choices); });
    wizard.lnFormNo = 2;
    for (const ExportType type : {ExportType::Xls, ExportType::ProSeriesDbf})
        expectRoomForAll([&] {
            choices.lnExportType = type;
            auto step = std::make_unique<FILE_ACCOUNTS_EXPORT2>(wizard, choices);
            step->setObjectName(step->objectName() + "_" + QString::number(int(type)));
            return step;
        });
}

}  // namespace
}  // namespace exchange
