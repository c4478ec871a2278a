#include <QTimer>

#include "chart.h"
#include "core/configuration/configuration.h"
#include "reports/adjusted/rpt_adjusted_trial_balance.h"
#include "support/sizes.h"
#include "support/worked_year.h"

namespace {

using namespace testing;
using core::Member;
using reports::RPT_ADJUSTED_TRIAL_BALANCE;

template <class Fixture>
struct Adjusting : Fixture {
    ReportLines print(const std::function<void()>& steps = {}) {
        RPT_ADJUSTED_TRIAL_BALANCE screen;
        return this->printed(screen, steps);
    }
    // The format, and for the boxes W/P, types and landscape: x ticked, - clear; # and . when disabled.
    std::string choices() {
        std::string shown = std::to_string(
            this->template control<classes::a_optiongroup>("optiongrp_format")->chosen());
        for (const char* name : {"chkWPRef", "chkAccountTypes", "chkLandscape"}) {
            const auto* box = this->template control<QCheckBox>(name);
            shown += ".#-x"[2 * box->isEnabled() + box->isChecked()];
        }
        return shown;
    }
};

struct AdjustedYear : Adjusting<WithReports> {
    const QString stem = selectWorkedYear();
    AdjustedYear() { core::selectedClient().gnDefBook = 2; }
};

struct AdjustedBalance : Adjusting<WithChart> {
    AdjustedBalance() { core::MAKE_CFG(); }
    void store(int ATB_RPT) { core::putInConfiguration({{"ATB_RPT", tables::valueOf(ATB_RPT)}}); }
    std::int64_t stored() {
        const tables::Table CONFIG = core::openConfiguration();
        return CONFIG.record(1).integer(CONFIG.field("ATB_RPT"));
    }
};

TEST_F(AdjustedYear, HasARowForEachAdjustment) {
    const ReportLines lines = print();
    const auto payable =
        std::ranges::find(lines, "2001 | Accounts Payable | (9,000.00) | (120.45) | AJE003");
    ASSERT_NE(payable, lines.end());
    EXPECT_EQ(payable[1], "(800.10) | AJE004 | (9,920.55)");
    EXPECT_THAT(lines, Not(Contains(AnyOf(HasSubstr("AJE005"), HasSubstr("OUT OF")))));
    EXPECT_THAT(std::span(lines).last(8),
                ElementsAre("Summary", "Assets | 73,540.45 | (4,000.00) | 69,540.45",
                            "Liabilities | (26,000.00) | (1,420.55) | (27,420.55)",
                            EndsWith("(47,540.45) | 5,420.55 | (42,119.90)"), "",
                            "Revenues | (51,251.15) | 0.00 | (51,251.15)",
                            "Expenses | 39,710.70 | 5,420.55 | 45,131.25", EndsWith("(6,119.90)")));
}

TEST_F(AdjustedYear, HasWorkPapersAndTypesOnRequest) {
    const auto cash = "1001 | Cash in Bank | 12,000.00 | 26,540.45 | 26,540.45";
    const auto type = StartsWith("Total Assets - Current");
    EXPECT_THAT(print([&] { press("chkWPRef"); }), AllOf(Contains(cash), Not(Contains(type))));
    EXPECT_THAT(print([&] { press("chkAccountTypes"); }),
                AllOf(Not(Contains(cash)), Contains(type)));
    EXPECT_THAT(print([&] { press("chkWPRef"), press("chkAccountTypes"), press("chkLandscape"); }),
                AllOf(Contains(cash), Contains(type)));
    EXPECT_TRUE(printers.jobs.back().job.pages.report().landscape);
}

TEST_F(AdjustedYear, TheWorksheetAndTheSummaryEndInTheResult) {
    EXPECT_THAT(print([&] { press("optiongrp_format_2"); }),
                IsSupersetOf(
                    {"Net Income (Loss) | 10,000.00 | 11,540.45 | (5,420.55) | 6,119.90 | 6,119.90",
                     "Total | 83,540.45 | 83,540.45 | 51,251.15 | 51,251.15"}));
    EXPECT_THAT(
        print([&] { press("optiongrp_format_3"); }),
        IsSupersetOf({"2001 | Accounts Payable | (9,000.00) | 9,920.55", "Net Income | 6,119.90",
                      "Total | 83,540.45 | 83,540.45", "Total | 51,251.15 | 51,251.15"}));
    expectRoomForAll([] { return std::make_unique<RPT_ADJUSTED_TRIAL_BALANCE>(); });
}

TEST_F(AdjustedBalance, AdjustmentsComeByReferenceAndNumberWhateverTheLetters) {
    addAccounts("BB1 TR1 EB1 PY11",
                {"A1 | Cash | 10 | 1 | 2 | 3 | 0", "B1 | Idle | 10 | 0 | 0 | 0 | 0",
                 "C1 | Old | 10 | 0 | 0 | 0 | 5", "D1 | Untyped | 0 | 0 | 0 | 0 | 0"});
    addEntries({"1 | 01 | B | 100 | 1", "2 | 01 | A | 100 | 1", "2 | 01 | Z | 100 | 1",
                "3 | 01 | C | 010 | 1", "4 | 01 | A | 100 | 1"},
               {"1 | 1 | a1 | -7", "2 | 5 | A1 | 4", "4 | 2 | A1 | 3", "3 | 3 | A1 | 9",
                "1 | 4 | D1 | 0", "1 | 6 | X1 | 8", "9 | 7 | B1 | 8"});
    const ReportLines lines = print([&] { press("chkZEROBAL"); });
    EXPECT_THAT(std::span(lines).subspan(4, 8),
                ElementsAre("D1 | Untyped | 0.00 | 0.00 | B | 0.00", "A1 | Cash | 3.00 | 3.00 | A",
                            "4.00 | A", "(7.00) | B | 3.00", "C1 | Old | 0.00 | 0.00",
                            StartsWith("Total Balance Sheet"), "Total | 3.00 | 0.00 | 3.00",
                            "OUT OF BALANCE | 3.00 | 3.00"));
}

TEST_F(AdjustedBalance, APriorYearHasNoAdjustmentsAndTheTenthIsBesideItself) {
    addAccounts("EB1 PY11 PY21 PY101",
                {"1 | Cash | 10 | 9 | 1 | 2 | 10", "2 | New | 10 | 9 | 0 | 0 | 0"});
    addEntries({"1 | 01 | A | 100 | 1"}, {"1 | 1 | 1 | 9", "1 | 2 | 2 | 9"});
    core::selectedClient().gcPYPrompt[1] = "Year 2024";
    const auto ofYear = [&](int year) {
        return print([&] { pick("cboPeriod", year), press("chkWPRef"), press("chkZEROBAL"); });
    };
    EXPECT_THAT(
        ofYear(1),
        AllOf(IsSupersetOf({"Miller & Sons - Year 2024", "1 | Cash | 2.00 | 1.00 | 0.00 | 1.00"}),
              Not(Contains(HasSubstr("New")))));
    EXPECT_THAT(ofYear(10), Contains("1 | Cash | 10.00 | 10.00 | 0.00 | 10.00"));
}

TEST_F(AdjustedBalance, ByNumbersOnlyTheWorksheetMixesTheStatements) {
    addAccounts("", {"3 | c | 10", "1 | a | 130", "2 | b | 50"});
    core::selectedClient().gnDefSort = 2;
    const auto order = [&](const char* pressed) {
        std::string numbers;
        for (const std::string& line : print([&] { press(pressed); }))
            if (line.find(" | ") == 1) numbers += line[0];
        return numbers;
    };
    EXPECT_EQ(order("optiongrp_format_1"), "231");
    EXPECT_EQ(order("chkAccountTypes"), "321");
    EXPECT_EQ(order("optiongrp_format_2"), "123");
    EXPECT_EQ(order("optiongrp_format_3"), "231");
}

// Department 1 has cash for what both have sold.
TEST_F(AdjustedBalance, TheResultOfADepartmentIsThatOfItsIncomeAccounts) {
    core::selectedClient().gnDeptStart = core::selectedClient().gnDeptLen = 1;
    addAccounts("BB1 EB1 PY11",
                {"10 | Cash | 10 | 100 | 100 | 50", "13 | Sales | 130 | -60 | -60 | -50",
                 "23 | Sales | 130 | -70 | -70 | 0", "27 | Rent | 170 | 30 | 30 | 0"});
    const auto ending = [&](const char* format) {
        ReportLines lines = print([&] { press("chkGrpbyDept"), press(format); });
        std::erase_if(lines, [](const std::string& line) {
            return !line.starts_with("Net") && !line.starts_with("Total |");
        });
        return lines;
    };
    EXPECT_THAT(ending("optiongrp_format_2"),
                ElementsAre("Net Income (Loss) | 50.00 | 100.00 | 0.00 | 100.00 | 100.00",
                            "Total | 100.00 | 100.00 | 130.00 | 130.00",
                            "Net Income (Loss) | 50.00 | 60.00 | 0.00 | 60.00 | 60.00",
                            "Total | 100.00 | 60.00 | 60.00 | 60.00",
                            "Net Income (Loss) | 0.00 | 40.00 | 0.00 | 40.00 | 40.00",
                            "Total | 0.00 | 40.00 | 70.00 | 70.00"));
    EXPECT_THAT(ending("optiongrp_format_3"),
                ElementsAre("Net Income | 100.00", "Total | 100.00 | 100.00", "Net Income | 100.00",
                            "Total | 130.00 | 130.00", "Net Income | 60.00",
                            "Total | 100.00 | 60.00", "Net Income | 60.00", "Total | 60.00 | 60.00",
                            "Net Income | 40.00", "Total | 70.00 | 70.00"));
}

TEST_F(AdjustedBalance, DepartmentsGoIntoOneFileThatIsAskedForAgainAndOpenedOnce) {
    core::selectedClient().gnDeptStart = core::selectedClient().gnDeptLen = 1;
    addAccounts("EB1", {"10 | Cash | 10 | 5", "21 | Sales | 130 | -5"});
    for (const bool isCancelledFirst : {false, true}) {
        QString file;
        const auto confirm = [&](classes::a_form&) {
            pick("cboPTFType", control<QComboBox>("cboPTFType")->findData("PLAIN"));
            type("txtPTFFilename", isCancelledFirst ? "Second" : "Both");
            file = text("txtPTFFolder") + text("txtPTFFilename") + ".txt";
            control<QCheckBox>("chkPTF")->setChecked(true);
            press("cmdPTF");
        };
        desktop.asked.clear();
        print([&] {
            press("chkGrpbyDept"), press("chkToFile");
            then([&](classes::a_form& options) {
                if (!isCancelledFirst) return confirm(options);
                press("cmdCancel");
                QTimer::singleShot(0, [&] { confirm(*desk->top()); });
            });
        });
        EXPECT_EQ(desktop.asked, QStringList{"open " + file});
        EXPECT_EQ(readFile(file).contains("Total Balance Sheet Accounts") &&
                      readFile(file).count("Summary") == 3,
                  !isCancelledFirst);
        EXPECT_TRUE(readFile(file).contains("Total Department 2"));
    }
}

TEST_F(AdjustedBalance, RemembersItsFormat) {
    for (const auto& [ATB_RPT, shown] : {std::pair{1, "1---"},
                                         {2, "2---"},
                                         {3, "3---"},
                                         {4, "1x--"},
                                         {5, "1-x-"},
                                         {6, "1xx-"},
                                         {0, "1---"},
                                         {7, "1---"}}) {
        store(ATB_RPT);
        RPT_ADJUSTED_TRIAL_BALANCE screen;
        in(screen, [&, ATB_RPT = ATB_RPT, shown = shown] {
            EXPECT_EQ(choices(), shown);
            if (ATB_RPT == 3) press("chkWPRef");
            store(9);
            answers.expect("FORMAT HAS BEEN SAVED!");
            press("cmdSave");
            EXPECT_EQ(stored(), ATB_RPT % 7 == 0 ? 1 : ATB_RPT);
        });
    }
    RPT_ADJUSTED_TRIAL_BALANCE screen;
    in(screen, [&] {
        QFile::remove(core::configurationPath());
        answers.expect("FORMAT HAS NOT BEEN SAVED!");
        press("cmdSave");
    });
}

TEST_F(AdjustedBalance, EachFormatHasItsOwnBoxes) {
    store(6);
    RPT_ADJUSTED_TRIAL_BALANCE screen;
    in(screen, [&] {
        for (const auto& [option, shown] : {std::pair{"optiongrp_format_2", "2..#"},
                                            {"optiongrp_format_3", "3..-"},
                                            {"optiongrp_format_1", "1---"}}) {
            press(option);
            EXPECT_EQ(choices(), shown);
        }
    });
}

TEST_F(AdjustedBalance, ANumberThatStandsTwiceLeavesTheOtherFormats) {
    addAccounts("PK BB1 EB1", {"A1 | First | 10 | 3 | 1 | 8", "B1 | Between | 10 | 2 | 0 | 0",
                               "a1 | Second | 10 | 1 | 2 | 2"});
    addEntries({"1 | 01 | R | 100 | 1"}, {"1 | 1 | a1 | 7"});
    const char* warning = "CAN NOT PRINT ENUMERATED REPORT!";
    answers.expect(warning);
    EXPECT_THAT(print([&] {
                    EXPECT_EQ(choices(), "0---");
                    EXPECT_FALSE(control("optiongrp_format_1")->isEnabled());
                    answers.expect("NO FORMAT SELECTED!");
                    press("cmdPrint");
                    EXPECT_FALSE(desk->top()->isReleased());
                    EXPECT_EQ(choices(), "0---");
                    press("optiongrp_format_2");
                    thenInPreview([&](printing::Preview&) { answers.expect(warning); });
                    press("cmdPreview");
                }),
                IsSupersetOf({"A1 | First | 0.00 | 1.00 | 7.00 | R | 8.00",
                              "a1 | Second | 0.00 | 2.00 | 2.00"}));
}

TEST_F(AdjustedBalance, AnEmptyChartHasNoData) {
    for (const char* option : {"optiongrp_format_1", "optiongrp_format_2", "optiongrp_format_3"}) {
        answers.expect("NO DATA TO PRINT!");
        EXPECT_THAT(print([&] { press(option); }), IsEmpty());
    }
}

}  // namespace
