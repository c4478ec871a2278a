#include "at_statements.h"
#include "classes/look.h"
#include "statements/comparisons/rpt_accounts_comparison.h"
#include "statements/comparisons/rpt_annual_comparisons.h"
#include "statements/comparisons/rpt_expense_account_analysis.h"
#include "statements/comparisons/rpt_tb_comparison.h"

namespace {

using namespace testing;
using tables::Money;
using TrialBalances = statements::RPT_TB_COMPARISON;
using Accounts = statements::RPT_ACCOUNTS_COMPARISON;
using Expenses = statements::RPT_EXPENSE_ACCOUNT_ANALYSIS;

struct Comparisons : AtStatements {
    template <class Screen>
    ReportLines ofBookTwo(const std::function<void()>& steps = {}) {
        Screen screen;
        return printed(screen, [&] {
            pick("cboBook", 1);
            if (steps) steps();
        });
    }
};

TEST(PercentRules, DifferInTheirSigns) {
    const struct {
        int ACTNO;
        std::int64_t before, now;  // cents
        const char *ofAccount, *forProfit, *ofExpense, *ofSales;
    } cases[] = {
        {10, 100000, 150000, "50.00", "-50.00", "50.00", "-50.00"},
        {50, -100000, -150000, "50.00", "50.00", "0.00", "50.00"},
        {70, -100000, -50000, "-50.00", "-50.00", "0.00", "-50.00"},
        {80, -100000, -150000, "-50.00", "50.00", "0.00", "50.00"},
        {170, 0, 150000, "0.00", "0.00", "0.00", "0.00"},
        {170, 100000, 0, "-100.00", "100.00", "0.00", "100.00"},
        {170, 100000, -50000, "-150.00", "150.00", "0.00", "150.00"},
        {170, 20000, 19999, "-0.01", "0.01", "-0.01", "0.01"},  // a half
        {170, 1, 1000001, "100000000.00", "-100000000.00", "100000000.00", "-100000000.00"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.now);
        const Money before = Money::fromCents(each.before), now = Money::fromCents(each.now);
        EXPECT_EQ(core::percentChange(each.ACTNO, now - before, before).toString(), each.ofAccount);
        EXPECT_EQ(statements::percentForProfit(each.ACTNO, now - before, before).toString(),
                  each.forProfit);
        EXPECT_EQ(statements::expensePercent(now, before).toString(), each.ofExpense);
        EXPECT_EQ((statements::Sales{-before, -now}).lnSalesPChg().toString(), each.ofSales);
    }
}

TEST_F(Comparisons, OfTwoTrialBalances) {
    takeWorkedYear();
    EXPECT_THAT(partsOf<TrialBalances>([&] { pick("cboBook1", 0), pick("cboBook2", 1); })[0],
                IsSupersetOf({"1001 | Cash in Bank | 26,850.75 | 26,540.45 | 310.30",
                              "Total Assets - Inventory | 15,000.00 | 15,000.00 | 0.00",
                              "Total Balance Sheet Accounts | 7,730.30 | 6,119.90 | 1,610.40"}));
    EXPECT_THAT(partsOf<TrialBalances>([&] {
                    pick("cboPeriod1", 1), pick("cboPeriod2", 10), press("chkAcctType");
                    press("chkLandscape");
                })[0],
                AllOf(Contains("1001 | Cash in Bank | 12,000.00 | 0.00 | 12,000.00"),
                      Not(Contains(HasSubstr("Total Assets")))));
    expectRoomForAll([] { return std::make_unique<TrialBalances>(); });
}

TEST_F(Comparisons, OfAccountsOverTwoYears) {
    takeWorkedYear();
    EXPECT_THAT(
        ofBookTwo<Accounts>(),
        IsSupersetOf({"1001 | Cash in Bank | 26,540.45 | 12,000.00 | 14,540.45 | 121.17%",
                      "2001 | Accounts Payable | (9,920.55) | (9,000.00) | (920.55) | 10.23%",
                      "2051 | Notes Payable - Long-term | (17,000.00) | (20,000.00) | 3,000.00 | "
                      "(15.00%)"}));
    EXPECT_THAT(ofBookTwo<Accounts>([&] { press("opgInclude_2"), press("chkGroupTotals"); }),
                IsSupersetOf({"4001 | Sales | (51,200.65) | (40,000.00) | (11,200.65) | (28.00%)",
                              "Total Income - Other | (50.50) | 0.00 | (50.50) | 0.00%"}));
    EXPECT_THAT(ofBookTwo<Accounts>([&] { press("opgInclude_3"), pick("cboACType", 1); }),
                ElementsAre(_, _, _, "Assets - Inventory", StartsWith("1021"), _));
    EXPECT_THAT(ofBookTwo<Accounts>([&] { press("opgInclude_4"), pick("cboGroupCode", 1); }),
                ElementsAre(_, _, _, "FIXED", StartsWith("1053"), StartsWith("1056"), _));
    answers.expect("NO DATA TO PRINT!");
    ofBookTwo<Accounts>([&] { press("opgInclude_4"), pick("cboGroups", 4); });
    expectRoomForAll([] { return std::make_unique<Accounts>(); });
}

TEST_F(Comparisons, OfAccountsOverManyYears) {
    takeWorkedYear();
    EXPECT_THAT(ofBookTwo<Accounts>([&] {
                    spin("spnYears", 3), press("opgInclude_4"), pick("cboGroupCode", 1);
                    EXPECT_FALSE(isEnabled("opgFormat_1"));
                }),
                IsSupersetOf(
                    {"1056 | Accumulated Depreciation | 2024 | (14,000.00) | (4,000.00) | (40.00%)",
                     "2023 | (10,000.00) | (10,000.00) | 0.00%", "2022 | 0.00 | 0.00 | 0.00%"}));
    EXPECT_THAT(ofBookTwo<statements::RPT_BALANCE_SHEET_COMPARISON>(),
                Contains("2001 | Accounts Payable | 2024 | (9,920.55) | (920.55) | 10.23%"));
    EXPECT_THAT(ofBookTwo<statements::RPT_PL_ANNUAL_COMPARISON>([&] { spin("spnYears", 2); }),
                IsSupersetOf({"4001 | Sales | 2024 | (51,200.65) | (11,200.65) | 28.00%",
                              "2023 | (40,000.00) | 0.00 | 0.00%"}));

    answers.expect("NO DATA TO PRINT!");
    ofBookTwo<Accounts>([&] {
        spin("spnYears", 10);
        for (const auto& [year, years] : {std::pair(4, 6), {9, 1}, {10, 0}, {0, 2}, {10, 0}}) {
            pick("cboPeriod", year);
            EXPECT_EQ(numberIn("spnYears"), years);
        }
    });
    expectRoomForAll([] { return std::make_unique<statements::RPT_PL_ANNUAL_COMPARISON>(); });
    expectRoomForAll([] { return std::make_unique<statements::RPT_BALANCE_SHEET_COMPARISON>(); });
}

TEST_F(Comparisons, OfExpensesWithSales) {
    takeWorkedYear();
    EXPECT_THAT(ofBookTwo<Expenses>([&] {
                    EXPECT_THAT((std::array{text("txtPriorBal"), text("txtCurrBal"),
                                            text("txtDolChg"), text("txtPctChg")}),
                                ElementsAre("40,000.00", "51,200.65", "11,200.65", "28.00"));
                }),
                IsSupersetOf({"Total Sales | 51,200.65 | 40,000.00 | 11,200.65 | 28.00%",
                              "6011 | Salaries and Wages | 15,000.00 | 29.30% | 15,000.00 | 37.50% "
                              "| 0.00 | 0.00%"}));
    EXPECT_THAT(
        ofBookTwo<Expenses>([&] { pick("cboPeriod", 1); }),
        IsSupersetOf({"Year:  12/31/2023", "Total Sales | 40,000.00 | 0.00 | 40,000.00 | 0.00%"}));
    expectRoomForAll([] { return std::make_unique<Expenses>(); });
}

TEST_F(Comparisons, OfExpensesByCodeAndLimit) {
    addAccounts("G1 G2 EB1 PY11",
                {"1 | Sales | 130 | S | | -80 | -100", "2 | Fees | 140 | ALL GROUPS | | -7 | 0",
                 "5 | Ten | 170 | B | E | 110 | 100", "6 | More | 170 | A | | 110.01 | 100",
                 "7 | Less | 170 | | | 1 | 100", "8 | New | 180 | A | E | 5 | 0"});
    const auto accounts = [&](const std::function<void()>& steps) {
        Expenses screen;
        std::string numbers;
        for (const std::string& line : printed(screen, steps))
            if (line.substr(1, 2) == " |") numbers += line[0];
        return numbers;
    };
    EXPECT_EQ(accounts({}), "765");
    EXPECT_EQ(accounts([&] { press("chkPctLimit"); }), "6");
    EXPECT_EQ(accounts([&] { press("chkPctLimit"), pick("cboPctLimit", 1); }), "7");
    EXPECT_EQ(accounts([&] { press("opgExpenses_2"), pick("cboExpGroups", 1); }), "58");
    EXPECT_EQ(accounts([&] { press("opgExpenses_2"), pick("cboExpGroupCode", 5); }), "68");
    answers.expect("NO DATA TO PRINT!");
    accounts([&] {
        const auto colour = [&] { return control("txtPctChg")->palette().color(QPalette::Text); };
        EXPECT_EQ(colour(), classes::look::Red);
        press("opgSales_2"), pick("cboSalesGroupCode", 2);  // the code that is called so
        EXPECT_EQ(text("txtCurrBal"), "7.00");
        EXPECT_NE(colour(), classes::look::Red);
        pick("cboSalesGroups", 5), press("opgExpenses_2"), pick("cboExpGroups", 5);
        EXPECT_EQ(text("txtCurrBal"), "0.00");
    });
}

}  // namespace
