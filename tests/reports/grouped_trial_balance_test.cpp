#include "chart.h"
#include "reports/grouped/rpt_grouped_trial_balance.h"
#include "support/sizes.h"

namespace {

using namespace testing;
using reports::RPT_GROUPED_TRIAL_BALANCE;
using Comparative = reports::RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE;

struct GroupedBalance : WithChart {
    // The parts, each without its headings.
    template <class Screen = RPT_GROUPED_TRIAL_BALANCE>
    std::vector<ReportLines> parts(const std::function<void()>& steps = {}) {
        Screen screen;
        const std::size_t before = printers.jobs.size();
        printed(screen, steps);
        std::vector<ReportLines> all;
        for (const NotedPrinters::Noted& part : std::span(printers.jobs).subspan(before))
            all.emplace_back(part.lines.begin() + 3, part.lines.end());
        return all;
    }
    void addChart() {
        addAccounts("G3 G3S EB1 PY11",
                    {"1 | Empty | 10 | Z | | 0 | 0", "2 | Alone | 10 | | | 0.40 | -0.30",
                     "3 | Second | 10 | Z | Y | 5 | 1", "4 | Loose | 10 | Z | | 2 | 0",
                     "5 | Later | 10 | Z | B | 1 | 0", "6 | Gone | 10 | G | | 0 | 7",
                     "7 | Unused | 10 | Z | C | 0 | 0"});
    }
};

TEST_F(GroupedBalance, OfTheWorkedYearIsRounded) {
    takeWorkedYear();
    const auto bookTwo = [&] { pick("cboBook", 1); };
    EXPECT_THAT(
        parts(bookTwo),
        ElementsAre(
            IsSupersetOf({"1001 | Cash in Bank | CASH | 26,540.45 | 26,541",
                          "1053 | Machinery and Equipment | FIXED | 40,000.00 | 26,000",
                          "Total Balance Sheet Accounts | 6,119.90 | 6,120",
                          "Rounding Difference | 1",
                          "Total Income Statement Accounts | (6,119.90) | (6,120)"}),
            ElementsAre(_, "FIXED", "COST | 40,000", "DEPR | (14,000)", "Total FIXED | 26,000")));
    EXPECT_THAT(parts<Comparative>(bookTwo),
                ElementsAre(IsSupersetOf({"CASH | 26,541 | 12,000", "FIXED | 26,000 | 30,000",
                                          "Total Balance Sheet Accounts | 6,120 | 10,000",
                                          "Rounding Difference | 1 | 0",
                                          "Total Income Statement Accounts | (6,120) | (10,000)"}),
                            ElementsAre(_, "FIXED", "COST | 40,000 | 40,000",
                                        "DEPR | (14,000) | (10,000)", _)));
    EXPECT_EQ(
        printers.jobs[0].lines[0],
        "GROUPED TRIAL BALANCE - Primary Group Code is: Group 1 ( Sorted by Account Number )");
    EXPECT_EQ(
        printers.jobs[3].lines[0],
        "COMPARATIVE GROUPED TRIAL BALANCE - Secondary Group Totals for Primary Code: Group 1");
    expectRoomForAll([] { return std::make_unique<RPT_GROUPED_TRIAL_BALANCE>(); });
    expectRoomForAll([] { return std::make_unique<Comparative>(); });
}

TEST_F(GroupedBalance, RoundsAsEachBookHasIt) {
    setField(stem, core::Member::COPRO, 1, "BT2R", true);
    core::selectedClient().glOmitZeroBalAccts = true;
    RPT_GROUPED_TRIAL_BALANCE screen;
    in(screen, [&] {
        EXPECT_FALSE(control<QCheckBox>("chkZEROBAL")->isChecked());
        for (const int book : {1, 2, 1}) {
            pick("cboBook", book - 1);
            EXPECT_EQ(control<QCheckBox>("chkRound")->isChecked(), book == 2);
        }
    });
}

TEST_F(GroupedBalance, WithoutZerosKeepsTheAccountThatHasTheTotal) {
    addChart();
    EXPECT_THAT(parts([&] { pick("cboGroups", 2), press("chkZEROBAL"), press("chkPriorYear"); }),
                ElementsAre(ElementsAre(_, "1 | Empty | Z | 0.00 | 8.00", "2 | Alone | 0.40 | 0.40",
                                        "3 | Second | Z | 5.00", "4 | Loose | Z | 2.00",
                                        "5 | Later | Z | 1.00", _, "Total | 8.40 | 8.40"),
                            ElementsAre(_, "Z", "4  Loose | 2.00 | 0.00", "B | 1.00 | 0.00",
                                        "Y | 5.00 | 1.00", "Total Z | 8.00 | 1.00")));
    EXPECT_THAT(parts([&] { pick("cboGroups", 2), press("chkSubSchedules"); }), SizeIs(1));
    EXPECT_THAT(parts(), SizeIs(1));  // set 1 has no sub-groups
}

TEST_F(GroupedBalance, ByCodesHasTheSubGroupsByKeyButInAFileByCode) {
    addChart();
    const auto byCodes = [&] { pick("cboGroups", 2), press("chkSortByGroup"); };
    EXPECT_THAT(parts(byCodes),
                ElementsAre(ElementsAre(_, "2 | Alone | 0.40 | 0.40", "G", _,
                                        "Total G | 0.00 | 0.00", "Z", StartsWith("1 |"), _, _, _,
                                        StartsWith("7 |"), "Total Z | 8.00 | 8.00", _, _),
                            ElementsAre(_, "Z", "1  Empty | 0.00", "Y | 5.00", "4  Loose | 2.00",
                                        "B | 1.00", "C | 0.00", _)));
    RPT_GROUPED_TRIAL_BALANCE screen;
    EXPECT_THAT(readFile(written(screen, byCodes)).simplified().toStdString(),
                ContainsRegex("Group Code \\).*Secondary.*Loose 2.00 B 1.00 C 0.00 Y 5.00"));
}

TEST_F(GroupedBalance, OfBranchesKeepsIncomeOutOfTheBalanceSheet) {
    addAccounts(
        "G1 G1S EB1 PY11",
        {"1 | Cash | 10 | EAST | | 4000 | 1000", "2 | Loan | 50 | EAST | L | -2930.35 | 0",
         "3 | Sales | 130 | EAST | | -5000 | -1000", "4 | Rent | 170 | EAST | L | 3930.35 | 0"});
    EXPECT_THAT(
        parts(),
        ElementsAre(
            ElementsAre("Balance Sheet Accounts", "1 | Cash | EAST | 4,000.00 | 1,069.65",
                        "2 | Loan | EAST | (2,930.35)",
                        "Total Balance Sheet Accounts | 1,069.65 | 1,069.65", _,
                        "3 | Sales | EAST | (5,000.00) | (1,069.65)", "4 | Rent | EAST | 3,930.35",
                        "Total Income Statement Accounts | (1,069.65) | (1,069.65)", _),
            ElementsAre("Balance Sheet Accounts", "EAST", "1  Cash | 4,000.00", "L | (2,930.35)",
                        "Total EAST | 1,069.65", "Income Statement Accounts", "EAST",
                        "3  Sales | (5,000.00)", "L | 3,930.35", "Total EAST | (1,069.65)")));
    EXPECT_THAT(parts<Comparative>()[0],
                ElementsAre(_, "EAST | 1,069.65 | 1,000.00",
                            "Total Balance Sheet Accounts | 1,069.65 | 1,000.00", _,
                            "EAST | (1,069.65) | (1,000.00)", _, _));
}

// Exactly they are 31.60, and 3.80 the year before.
TEST_F(GroupedBalance, RoundedHasTheSameTotalsOnBothPages) {
    addAccounts(
        "G1 G1S EB1 PY11",
        {"1 | Bank | 10 | CASH | A | 10.40 | 1.40", "2 | Till | 10 | CASH | B | 10.40 | 1.20",
         "3 | Safe | 10 | CASH | | 10.40 | 1.20", "4 | Stock | 10 | | | 0.40 | 0",
         "5 | Sales | 130 | | | -10.60 | -1.40", "6 | Fees | 130 | | | -21.00 | -2.40"});
    const auto rounded = [&] { press("chkRound"); };
    EXPECT_THAT(
        parts<Comparative>(rounded),
        ElementsAre(ElementsAre(_, "CASH | 32 | 4", "Total Balance Sheet Accounts | 32 | 4", _,
                                "5  Sales | (11) | (1)", "6  Fees | (21) | (2)",
                                "Rounding Difference | 0 | (1)",
                                "Total Income Statement Accounts | (32) | (4)", "Total | 0 | 0"),
                    ElementsAre(_, "CASH", "3  Safe | 10 | 1", "A | 10 | 1", "B | 10 | 1",
                                "Rounding Difference | 2 | 1", "Total CASH | 32 | 4")));
    const auto ofThisYear =
        ElementsAre(Not(Contains(HasSubstr("Rounding"))),
                    ElementsAre(_, "CASH", _, _, _, "Rounding Difference | 2", "Total CASH | 32"));
    EXPECT_THAT(parts(rounded), ofThisYear);
    EXPECT_THAT(parts([&] { rounded(), press("chkSortByGroup"); }), ofThisYear);
}

TEST_F(GroupedBalance, ComparedLeavesOutWhatIsZeroInBothYears) {
    addChart();
    EXPECT_THAT(
        parts<Comparative>([&] { pick("cboGroups", 2); })[0],
        ElementsAre(_, "Z | 8.00 | 1.00", "2  Alone | 0.40 | (0.30)", "G | 0.00 | 7.00", _, _));
    EXPECT_THAT(parts<Comparative>([&] { pick("cboGroups", 2), press("chkRound"); })[0],
                ElementsAre(_, "Z | 8 | 1", "G | 0 | 7", _, _));
    EXPECT_THAT(parts<Comparative>([&] { pick("cboGroups", 2), pick("cboPeriod", 1); })[0],
                Contains("G | 7.00 | 0.00"));
}

TEST_F(GroupedBalance, ComparedNamesBothYears) {
    addAccounts("PY21 PY101", {"1 | Cash | 10 | 5 | 5"});
    for (const int year : {2, 3, 10})
        core::selectedClient().gcPYPrompt[year] = QString("Prior Year %1").arg(year);
    const auto yearsOf = [&](int year) {
        parts<Comparative>([&] { pick("cboPeriod", year); });
        const auto& columns = printers.jobs.back().job.pages.report().columns;
        return columns[1].heading.toStdString() + " | " + columns[2].heading.toStdString();
    };
    EXPECT_EQ(yearsOf(2), "Prior Year 2 | Prior Year 3");
    EXPECT_EQ(yearsOf(10), "Prior Year 10 | Prior Year 10");
}

TEST_F(GroupedBalance, EndsWithoutAccountsOrWhenItsFileIsCancelled) {
    answers.expect("NO DATA TO PRINT!");
    EXPECT_THAT(parts(), IsEmpty());
    addChart();
    EXPECT_THAT(parts([&] {
                    pick("cboGroups", 2), press("chkToFile");
                    then([&](classes::a_form&) { press("cmdCancel"); });  // and no second time
                }),
                IsEmpty());
}

}  // namespace
