#include "chart.h"
#include "reports/rpt_working_trial_balance.h"

namespace {

using namespace testing;
using reports::RPT_WORKING_TRIAL_BALANCE;

struct WorkingTrialBalance : WithChart {
    ReportLines print(const std::function<void()>& steps = {}) {
        RPT_WORKING_TRIAL_BALANCE screen("Working Trial Balance");
        return printed(screen, steps);
    }
    void addYear() {
        addAccounts("BB2 TR2 JE2 EB2 WPREF2 PY102",
                    {"4000 | Sales    | 130 |     0 | -900.50 |    0 | -900.50 |     | -70",
                     "1000 | Cash     |  10 |  1000 |  700.50 |    0 | 1700.50 | A-1 |  70",
                     "1500 | Capital  | 120 | -800  |       0 |    0 |    -800 |     |   0",
                     "2000 | Loan     |  50 | -200  |     200 |    0 |       0 |     |   0",
                     "2100 | Accrued  |  50 |     0 |       0 |  -25 |     -25 |     |   0",
                     "5000 | Interest | 170 |     0 |       0 |   25 |      25 |     |   0"});
        core::selectedClient().gnDefBook = 2;
    }
    void useDepartments() {
        core::selectedClient().gnDeptStart = 6;
        core::selectedClient().gnDeptLen = 2;
    }
};

TEST_F(WorkingTrialBalance, HasTheFourBalancesOfTheBook) {
    addYear();
    EXPECT_THAT(
        print([&] { type("txtRptMemo", " Draft "); }),
        ElementsAre("WORKING TRIAL BALANCE", "Miller & Sons - Dec. 31, 2025",
                    "Book:  BK - FINANCIAL STATEMENTS", "Memo:  Draft", "Balance Sheet Accounts",
                    "1000 | Cash | 1,000.00 | 1,700.50 | 0.00 | 1,700.50 | A-1",
                    "2000 | Loan | (200.00) | 0.00 | 0.00 | 0.00",
                    "2100 | Accrued | 0.00 | 0.00 | (25.00) | (25.00)",
                    "1500 | Capital | (800.00) | (800.00) | 0.00 | (800.00)",
                    "Total Balance Sheet Accounts | 0.00 | 900.50 | (25.00) | 875.50",
                    "Income Statement Accounts", "4000 | Sales | 0.00 | (900.50) | 0.00 | (900.50)",
                    "5000 | Interest | 0.00 | 0.00 | 25.00 | 25.00",
                    "Total Income Statement Accounts | 0.00 | (900.50) | 25.00 | (875.50)",
                    "Total | 0.00 | 0.00 | 0.00 | 0.00"));

    core::selectedClient().gnDefSort = 2;
    EXPECT_THAT(print()[5], StartsWith("1500 | Capital"));
}

TEST_F(WorkingTrialBalance, AccountsAtZeroAreLeftOutButCount) {
    addYear();
    core::selectedClient().glOmitZeroBalAccts = true;
    const ReportLines lines = print();
    EXPECT_THAT(lines, Not(Contains(HasSubstr("Loan"))));
    EXPECT_THAT(lines, Contains(HasSubstr("Accrued")));
    EXPECT_EQ(lines.back(), "Total | 0.00 | 0.00 | 0.00 | 0.00");

    answers.expect("NO DATA TO PRINT!");
    EXPECT_THAT(print([&] { pick("cboBook", 0); }), IsEmpty());
}

TEST_F(WorkingTrialBalance, OfAPriorYearHasItsBalanceAndItsLabel) {
    addYear();
    core::selectedClient().gcPYPrompt[10] = "Year 2015";
    EXPECT_THAT(print([&] { pick("cboPeriod", 10), press("chkZEROBAL"); }),
                ElementsAre(_, "Miller & Sons - Year 2015", _, _, "1000 | Cash | 70.00 | A-1", _, _,
                            "4000 | Sales | (70.00)", _, "Total | 0.00"));
}

TEST_F(WorkingTrialBalance, HasRoomForAdjustmentsAndPrintsAcross) {
    addYear();
    EXPECT_THAT(print([&] { press("chkExtraLine"), press("chkLandscape"); }),
                Contains("").Times(6));
    EXPECT_TRUE(printers.jobs[0].job.pages.report().landscape);
}

TEST_F(WorkingTrialBalance, EachDepartmentFollowsTheWhole) {
    useDepartments();
    addAccounts("BB1 EB1",
                {"1000-02 | Cash  |  10 |  30 |  30", "1000-01 | Cash  |  10 |  10 |  10",
                 "4000-01 | Sales | 130 | -10 | -10", "4000-02 | Sales | 130 | -25 | -25"});
    print([&] { press("chkGrpbyDept"); });
    ASSERT_EQ(printers.jobs.size(), 2u);
    const auto warning = "OUT OF BALANCE | 5.00 | 5.00 | 5.00";
    EXPECT_THAT(printers.jobs[0].lines, AllOf(Contains("All Departments"), Contains(warning)));
    EXPECT_THAT(std::span(printers.jobs[1].lines).subspan(3),
                ElementsAre("Department 01", _, StartsWith("1000-01"), _, _, StartsWith("4000-01"),
                            _, "Total Department 01 | 0.00 | 0.00 | 0.00 | 0.00", "Department 02",
                            _, StartsWith("1000-02"), _, _, StartsWith("4000-02"), _,
                            "Total Department 02 | 5.00 | 5.00 | 0.00 | 5.00", warning,
                            "Total All Departments | 5.00 | 5.00 | 0.00 | 5.00", warning));
}

TEST_F(WorkingTrialBalance, DepartmentsWithOneBalanceSheetAreNotWarnedOf) {
    useDepartments();
    addAccounts("EB1", {"1000-00 | Cash | 10 | 40", "4000-01 | Sales | 130 | -10",
                        "4000-02 | Sales | 130 | -25"});
    print([&] { press("chkGrpbyDept"); });
    ASSERT_EQ(printers.jobs.size(), 2u);
    EXPECT_EQ(printers.jobs[0].lines.back(), "OUT OF BALANCE | 5.00");
    EXPECT_THAT(printers.jobs[1].lines, Not(Contains(HasSubstr("OUT OF BALANCE"))));
}

TEST_F(WorkingTrialBalance, AsksForItsFileBeforeItLooksForRows) {
    RPT_WORKING_TRIAL_BALANCE screen;
    in(screen, [&] {
        EXPECT_EQ(screen.focusWidget(), control("cboBook"));
        EXPECT_FALSE(control("chkGrpbyDept")->isEnabled());
        press("chkToFile");
        then([&](classes::a_form&) {
            EXPECT_EQ(text("txtPTFFilename"), "ABC_Working_Trial_Balance");
            press("cmdCancel");
        });
        press("cmdPrint");
        EXPECT_TRUE(screen.isReleased());
    });
}

}  // namespace
