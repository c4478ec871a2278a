#include <gmock/gmock.h>

#include <QDir>

#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "core/configuration/table_master.h"
#include "folders.h"
#include "printing/preview.h"
#include "shell/main_window.h"
#include "shell/screens.h"
#include "shell/support/console_commands.h"
#include "shell/tools/make_table_master.h"
#include "shell/tools/master_rows.h"
#include "shell/tools/startup.h"
#include "shell/tools/validate_rebuild.h"
#include "shell/tools/xls_to_dbf.h"
#include "support/files.h"
#include "support/other_programs.h"
#include "support/reports.h"
#include "support/sizes.h"
#include "support/typist.h"
#include "tables/structure.h"

namespace {

using core::Button;
using tables::Table;

struct Tools : WithReports {
    Tools() { QDir().mkpath(folder), QDir::setCurrent(user.folder.path()); }
    ~Tools() override { QDir::setCurrent(before), core::stopClockAt({}); }

    std::string column(const QString& name, const QByteArrayList& fields) const {
        const Table table(folder + name);
        QStringList rows;
        for (tables::Cursor row(table); row.next();) {
            QStringList texts;
            for (const QByteArray& field : fields)
                texts += row.text(table.field(field));
            rows += texts.join(' ').simplified();
        }
        return rows.join('|').toStdString();
    }
    void make(const QString& name, const char* fields,
              const std::vector<tables::TagSpec>& tags = {}) {
        QFile::remove(folder + name), QFile::remove(folder + name.chopped(3) + "CDX");
        tables::createTable(folder + name, *tables::Layout::parse(fields), tags);
    }
    void convert(const std::vector<QStringList>& sheet, const std::function<void()>& lastAnswers) {
        answers.expect("Convert", folder + "t.xls");
        answers.expect("CHANGE DATA FOLDER?", Button::No),
            answers.expect("CREATE FILES?", Button::Yes);
        lastAnswers();
        shell::xls_to_dbf([&](const QString&) { return sheet; });
    }

    const QString before = QDir::currentPath(), folder = user.path("tables/");
};

TEST_F(Tools, HaveRoomForAll) {
    expectRoomForAll(
        [&] { return std::make_unique<shell::REBUILD_INDEXES>(shell::FILE_DBFS(), folder); });
}

TEST_F(Tools, MarkedTablesAreMadeRepairedAndPacked) {
    const QString path = folder + "ZRV06.CFG";
    shell::validate_rebuild(shell::Rebuild::Structure, folder);
    EXPECT_FALSE(core::VALIDATE_FS(path));
    make("ZRV06.CFG", "DATADIR C(10), OLD L");
    shell::validate_rebuild(shell::Rebuild::Structure, folder);
    Table inUse(path);
    EXPECT_FALSE(core::VALIDATE_FS(path));
    {
        tables::Record row = inUse.newRecord();
        tables::append(inUse, row), tables::erase(inUse, 1);
    }
    tables::RowList marked = shell::FILE_DBFS();
    marked[0].set("REBUILD", true);
    answers.expect("UNABLE TO PERFORM FILE STRUCTURE CHANGES!");
    EXPECT_FALSE(shell::VAL_RB(marked, shell::Rebuild::Structure, folder));

    for (const char* outcome : {"UNABLE TO OPEN FILE EXCLUSIVELY!", "INDEXES REBUILT"}) {
        EXPECT_EQ(Table(path).recordCount(), 1u);
        then([&](classes::a_form& screen) {
            answers.expect("NO FILES SELECTED"), press("cmdRebuild");
            press("cmdMarkAll");
            answers.expect("READY TO REINDEX FILES?", Button::No), press("cmdRebuild");
            EXPECT_TRUE(screen.isVisible());
            answers.expect("READY TO REINDEX FILES?", Button::Yes), answers.expect(outcome),
                press("cmdRebuild");
        });
        shell::validate_rebuild(shell::Rebuild::Indexes, folder);
        inUse.close();
    }
    EXPECT_EQ(Table(path).recordCount(), 0u);
}

TEST_F(Tools, TheMasterFollowsItsSamplesByWholeNames) {
    const QString master = folder + "TABLE_MASTER.DBF", sample = folder + "A.DBF";
    const auto checked = [&](int day) {
        core::stopClockAt({{2025, 1, day}, {12, 0}});
        shell::CHECK_TABLE(master, sample), shell::CHECK_INDEX(master, sample);
        return column("TABLE_MASTER.DBF",
                      {"RECSIZE", "FNAME", "FLEN", "INAME", "IKEY", "LAST_MOD"});
    };
    shell::createMaster(master);
    make("A.DBF", "BT1D C(40), SETUP D, GONE L, AMT N(9,2)", {{"ONE", "BT1D"}, {"TWO", "SETUP"}});
    const std::string first = checked(1);
    EXPECT_EQ(checked(2), first);
    make("A.DBF", "BT1 C(2), BT1D C(40), SETUP D, AMT N(12,2), DUE D", {{"ONE", "BT1"}});
    const std::string changed =
        "71 20250103|BT1D 40 20250101|SETUP 8 20250101|AMT 12 20250103|ONE BT1 20250103|BT1 2 "
        "20250103|DUE 0 20250103";
    EXPECT_EQ(checked(3), changed);
    EXPECT_EQ(Table(master).recordCount(), 7u);
    make("A.DBF", "BT1 C(2), BT1D C(40), SETUP D, AMT N(12,2), DUE D");
    EXPECT_EQ(checked(4), changed);
}

TEST_F(Tools, TheMasterIsMadeAndPrinted) {
    make("ZRV06.CFG", "DATADIR C(10)"), make("A.DBF", "ACNO C(20)", {{"ACNO", "UPPER(ACNO)"}}),
        make("B.DBF", "X L");
    writeFile(folder + "C.DBF", "no table");
    answers.expect("Select TABLES folder", folder);
    for (const char* title :
         {"CREATE TABLE MASTER DBF?", "PROCESS FILES?", "PROCESS SELECTED FILES?"})
        answers.expect(title, Button::Yes);
    for (const Button wanted : {Button::Yes, Button::No, Button::Yes})
        answers.expect("PROCESS THIS FILE?", wanted);
    answers.expect("ERROR ENCOUNTERED!");
    answers.expect("PRINT TABLES?", Button::Yes), answers.expect("PROJECT?", "ZRV");
    writeFile(user.path("ZRV_TABLES.PDF"), "another listing");
    answers.expect("PRINT TO PDF?", Button::Yes), answers.expect("REPLACE FILE?", Button::Yes);
    answers.expect("PDF FILE CREATED!");
    shell::make_table_master();
    EXPECT_EQ(column("TABLE_MASTER.DBF", {"TNAME", "TTYPE", "RTYPE"}),
              "ZRV06.CFG S|ZRV06.CFG S F|A.DBF D|A.DBF D F|A.DBF D I");
    EXPECT_EQ(readFile(user.path("ZRV_TABLES.PDF")).count("/Type /Page\n"), 3);
    EXPECT_EQ(desktop.asked, QStringList("open " + user.path("ZRV_TABLES.PDF")));
}

TEST_F(Tools, ATemplateMakesTablesWithTheirDefaults) {
    make("OLD.DBF", "X L", {{"X", "X"}});
    convert(
        {{"ACCOUNTS"},
         {"Field", "Type"},
         {"ACNO", "C", "20"},
         {"amt", "n", "17,2"},
         {"SETUP", "D"},
         {},
         {"skipped"},
         {"OLD"},
         {},
         {"A", "N", "5,2", "1.5"},
         {"B", "D", "", "3/4/2025"},
         {"C", "L", "", ".T."},
         {"D", "M", "", "long"},
         {"E", "C", "3"},
         {},
         {},
         {},
         {"NEVER"},
         {},
         {"X", "L"}},
        [&] { answers.expect("REPLACE FILE?", Button::Yes), answers.expect("MISSION COMPLETE!"); });
    const Table accounts(folder + "ACCOUNTS.DBF");
    EXPECT_EQ(accounts.layout().recordLength(), 1 + 20 + 17 + 8);
    EXPECT_EQ(accounts.recordCount(), 0u);
    EXPECT_EQ(column("OLD.DBF", {"A", "B", "C", "D", "E"}), "1.50 20250304 T long");
    EXPECT_EQ(QDir(folder).entryList(QDir::Files).join(' '), "ACCOUNTS.DBF OLD.DBF OLD.FPT");
}

TEST_F(Tools, ATemplateMakesNothingOfWhatIsWrongAndNamesIt) {
    make("KEPT.DBF", "X L");
    const Content content = contentOf(folder);
    const std::pair<const char*, QStringList> cases[] = {{"../OUT", {"A", "L"}},
                                                         {"NUL", {"A", "L"}},
                                                         {"T", {"A C(1), B", "L"}},
                                                         {"T", {"ELEVENCHARS", "L"}},
                                                         {"T", {"A", "Z"}},
                                                         {"T", {"A", "C"}},
                                                         {"T", {"A", "C", "1),B C(2"}},
                                                         {"T", {"A", "C", "2", "abc"}},
                                                         {"T", {"A", "N", "2", "100"}},
                                                         {"T", {"A", "D", "", "never"}},
                                                         {"T", {}},
                                                         {"KEPT", {"A", "L"}}};
    for (const auto& [name, field] : cases) {
        const bool isThere = name == std::string("KEPT");
        convert({{name}, {}, field}, [&] {
            if (isThere) answers.expect("REPLACE FILE?", Button::No);
            answers.expect("TABLES NOT CREATED!");
        });
        EXPECT_TRUE(answers.texts.back().contains(QString("\n") + name + "  ( "));
    }
    EXPECT_EQ(contentOf(folder), content);
    EXPECT_FALSE(QFile::exists(user.path("OUT.DBF")));
}

TEST_F(Tools, ATemplateIsReadFromAnotherProgramsWorkbook) {
    shell::nameScreens();
    const auto written = other_programs::run(
        other_programs::interpreter("python3"),
        {TEST_DATA "/../exchange/write_workbook.py", folder + "t.xls",
         "RATES\nField|Type\nCODE|C|#4|#100\nRATE|N|5,2|#1.5\n\n\nEMPTY\n\nDAY|D"});
    ASSERT_TRUE(written.isFine) << written.errors;
    answers.expect("Convert", folder + "t.xls");
    answers.expect("CHANGE DATA FOLDER?", Button::No);
    answers.expect("CREATE FILES?", Button::Yes);
    answers.expect("MISSION COMPLETE!");
    shell::runConsoleLine("DO xls_to_dbf");
    EXPECT_EQ(column("RATES.DBF", {"CODE", "RATE"}), "100 1.50");
    EXPECT_EQ(Table(folder + "EMPTY.DBF").field("DAY").type, 'D');
}

TEST_F(Tools, TheModelOfAStartStopsAtItsPrefixAndComesBack) {
    shell::nameScreens();
    answers.expect("gcVerPrefix NOT SET!");
    Typist typist;
    typist.types(" ");
    EXPECT_TRUE(shell::runConsoleLine("DO startup WITH HOLD").isEmpty());
    EXPECT_TRUE(window.isVisible());
    EXPECT_EQ(core::settings().gcSysFiles, user.path("system/"));
}

TEST(ModelOfAStart, WithAPrefixOfItsOwnComesToTheMenu) {
    const NewUser user;
    const Answers answers;
    shell::MainWindow window;
    qputenv("ZRV_DEVELOPMENT", "1");  // or this process would be the one copy from now on
    Typist typist;
    typist.types(" ");
    EXPECT_TRUE(shell::startup({"Ledger", "2.0", "LDG02"}));
    qunsetenv("ZRV_DEVELOPMENT");
    tables::setBusyQuestion(nullptr);
    EXPECT_TRUE(window.windowTitle().startsWith("Ledger - Version 2.0 - "));
    EXPECT_TRUE(core::configurationPath().startsWith(user.path("AppData/Local/LDG02/")));
    EXPECT_TRUE(QFile::exists(core::configurationPath()));
    EXPECT_TRUE(window.menuWidget() && !window.panel() && !window.pane());
}

}  // namespace
