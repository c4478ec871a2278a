// Years and trial balances beside each other.
#include "core/percent.h"
#include "laid_out.h"
#include "report_writer/paging.h"

namespace layouts {
namespace {

using tables::Decimal;
using tables::Money;
using tables::RowList;
using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;

const QByteArray Account = "ACNO C(20), ACNA C(40), ACTNO N(3), ACTYPE C(35), ";
const QByteArray Changes = ", DOL_CHG N(17,2), PCT_CHG N(17,2), GCODE C(25)";

struct Comparisons : LaidOut {
    Comparisons() {
        values.set("lcRT_TITLE", "COMPARISON");
        values.set("lcRT_COMPANY", "Harbor Supply, Inc. - Dec. 31, 2012");
    }
    void setYears(int first, int count) {
        values.set("lnYears", count);
        for (int n = 0; n < count; ++n) {
            values.set("lcYr" + QByteArray::number(n), QString::number(first + n));
            values.set("lcYear" + QByteArray::number(n), QString("12/31/%1").arg(2012 - first - n));
        }
    }
};

TEST(Percent, IsExactForTheLargestAmounts) {
    const Money largest = Money::fromCents(9'999'999'999'999'999);
    const struct {
        Money part, base;
        std::optional<Decimal> percent;
    } cases[] = {{1_usd, 3_usd, Decimal(3333, 2)},
                 {-0.01_usd, 200_usd, Decimal(-1, 2)},
                 {0.01_usd, 200.01_usd, Decimal()},
                 {-50_usd, -200_usd, Decimal(25, 0)},
                 {largest, -largest, Decimal(-100, 0)},
                 {largest, 0.01_usd, {}},
                 {1_usd, {}, {}}};
    for (const auto& [part, base, percent] : cases)
        EXPECT_EQ(core::percentOf(part, base), percent) << part.cents() << " of " << base.cents();
}

RowList twoYears() {
    RowList rows(Account + "CURR_BAL N(17,2), PRIOR_BAL N(17,2)" + Changes);
    rows.add("2000", "Suppliers", 50, "Liabilities - Current", -250_usd, -200_usd, -50_usd, 25,
             "A");
    rows.add("2100", "Wages Due", 50, "Liabilities - Current", -110_usd, -100_usd, -10_usd, 10,
             "A");
    rows.add("4000", "Sales", 130, "Income - Sales", -1500_usd, -1000_usd, -500_usd, -50, "A");
    return rows;
}

TEST_F(Comparisons, TotalsFollowTheSignsOfTheirAccounts) {
    values.set("lcCurrYear", "2012");
    values.set("lcPriorYear", "2011");
    const char* const total = "Total | (1,860.00) | (1,300.00) | (560.00) | (43.08%)";
    EXPECT_EQ(columnHeads("accounts_comparison_2Year").mid(2, 2), QStringList({"2012", "2011"}));
    EXPECT_THAT(
        body("accounts_comparison_2Year", twoYears()),
        ElementsAre("Liabilities - Current",
                    "2000 | Suppliers | (250.00) | (200.00) | (50.00) | 25.00%",
                    "2100 | Wages Due | (110.00) | (100.00) | (10.00) | 10.00%", "Income - Sales",
                    "4000 | Sales | (1,500.00) | (1,000.00) | (500.00) | (50.00%)", total));
    values.set("llGrpTotals", true);
    EXPECT_THAT(
        body("accounts_comparison_2Year", twoYears()),
        IsSupersetOf({"Total Liabilities - Current | (360.00) | (300.00) | (60.00) | 20.00%",
                      "Total Income - Sales | (1,500.00) | (1,000.00) | (500.00) | (50.00%)",
                      total}));
    EXPECT_EQ(body("accounts_comparison_2Year_grp", twoYears()).back(),
              "Total A | (1,860.00) | (1,300.00) | (560.00) | (43.08%)");
    values.set("llGrpTotals", false);
    values.set("isAccountSummary", true);
    EXPECT_EQ(body("accounts_comparison_2Year", twoYears()).back(),
              "Total | (1,860.00) | (1,300.00) | (560.00) | 43.08%");
}

RowList manyYears() { return RowList(Account + "YEAR C(4), BALANCE N(17,2)" + Changes); }

TEST_F(Comparisons, ManyYearsAreTotalledYearByYear) {
    RowList rows = manyYears();
    rows.add("6000", "Rent", 170, "Expenses - Operating", "2012", 150_usd, 50_usd, 50);
    rows.add("6000", "Rent", 170, "Expenses - Operating", "2011", 100_usd, 0, 0);
    rows.add("7000", "Interest", 180, "Expenses - Other", "2012", 290_usd, -10_usd, -3.33_usd);
    rows.add("7000", "Interest", 180, "Expenses - Other", "2011", 300_usd, 0, 0);
    EXPECT_EQ(body("balance_sheet_account_comparison", rows).back(),
              "2011 | 300.00 | 0.00 | 0.00%");

    values.set("lcYear1", "2012");
    values.set("lcYear2", "2011");
    values.set("lcYear3", "9");
    EXPECT_THAT(body("income_statement_account_comparison", rows),
                Contains("2012 | 440.00 | 40.00 | (10.00%)"));
    values.set("llGrpTotals", true);
    EXPECT_THAT(
        body("accounts_comparison_multiYear", rows),
        ElementsAre("Expenses - Operating", "6000 | Rent | 2012 | 150.00 | 50.00 | 50.00%",
                    "2011 | 100.00 | 0.00 | 0.00%", "Total Expenses - Operating",
                    "2012 | 150.00 | 50.00 | 50.00%", "2011 | 100.00 | 0.00 | 0.00%",
                    "Expenses - Other", "7000 | Interest | 2012 | 290.00 | (10.00) | (3.33%)",
                    "2011 | 300.00 | 0.00 | 0.00%", "Total Expenses - Other",
                    "2012 | 290.00 | (10.00) | (3.33%)", "2011 | 300.00 | 0.00 | 0.00%", "Total",
                    "2012 | 440.00 | 40.00 | 10.00%", "2011 | 400.00 | 0.00 | 0.00%"));
}

TEST_F(Comparisons, NoPageEndsAmongTheYearsOfAnAccount) {
    RowList rows = manyYears();
    for (int account = 1000; account < 1030; ++account)
        for (int year = 2012; year > 2005; --year)
            rows.add(QString::number(account), "Cash", 10, "Assets", QString::number(year), 5_usd,
                     0, 0);
    const report_writer::Pages pages = pagesOf("accounts_comparison_multiYear", rows);
    ASSERT_GT(pages.count(), 2);
    for (const auto& page : pages.paging().pages)
        EXPECT_EQ(page.back().line->cells[0].text(), "2006");
}

TEST_F(Comparisons, ExpensesStandAgainstTheSalesOfTheirYear) {
    RowList rows(Account + "BALANCE N(17,2), MEMOBAL N(17,2)" + Changes);
    rows.add("6100", "Refunds", 170, "", -30_usd, 20_usd, -50_usd, 0, "");
    rows.add("6000", "Rent", 170, "", 300_usd, 200_usd, 100_usd, 50, "Occupancy");
    values.set("lnSalesBal", 3000_usd);
    values.set("lnSalesMB", 1000_usd);
    values.set("lnSalesDChg", 2000_usd);
    values.set("lnSalesPChg", 200);
    EXPECT_THAT(body("expense_account_analysis", rows),
                ElementsAre("Total Sales | 3,000.00 | 1,000.00 | 2,000.00 | 200.00%", "Expenses",
                            "6100 | Refunds | (30.00) | (1.00%) | 20.00 | 2.00% | (50.00) | 0.00%",
                            "6000 | Rent | 300.00 | 10.00% | 200.00 | 20.00% | 100.00 | 50.00%",
                            "Total | 270.00 | 9.00% | 220.00 | 22.00% | 50.00 | 22.73%"));
    values.set("llGrpTotals", true);
    values.set("lnSalesMB", 0);
    EXPECT_THAT(body("expense_account_analysis_grp", rows),
                IsSupersetOf({"Total No Group Code | (30.00) | (1.00%) | 20.00 | (50.00) | 0.00%",
                              "Total Occupancy | 300.00 | 10.00% | 200.00 | 100.00 | 50.00%"}));
}

RowList years() {
    return RowList(Account + "ACTNO_ID C(1), PY0 N(17,2), PY1 N(17,2), PY2 N(17,2)");
}

TEST_F(Comparisons, BalanceSheetYearsTellWhenOneIsOutOfBalance) {
    RowList rows = years();
    rows.add("1000", "Cash", 10, "Assets - Current", "A", 7_usd, 1000_usd, 800_usd);
    rows.add("2000", "Suppliers", 50, "Liabilities - Current", "L", 7_usd, -500_usd, -600_usd);
    rows.add("3000", "Stock", 90, "Equity - Capital Stock", "E", 7_usd, -300_usd, -300_usd);
    setYears(1, 2);
    values.set("lnPY0Diff", 21_usd);  // of a year that is not shown
    values.set("lnPY1Inc", -200_usd);
    values.set("lnPY1IS", -200_usd);
    values.set("lnPY2Inc", 100_usd);
    values.set("lnPY2IS", 100_usd);
    const ReportLines lines = body("balance_sheet_account_proforma", rows);
    EXPECT_THAT(lines, IsSupersetOf({"Total Assets - Current | 1,000.00 | 800.00",
                                     "Total Liabilities | (500.00) | (600.00)",
                                     "Total Equity | (300.00) | (300.00)",
                                     "Net (Income) Loss | (200.00) | 100.00"}));
    EXPECT_EQ(lines.back(), "Total Liabilities and Equity | (1,000.00) | (800.00)");

    values.set("lnPY2IS", 90_usd);
    values.set("lnPY2Diff", 10_usd);
    EXPECT_THAT(body("balance_sheet_account_proforma", rows),
                IsSupersetOf({"Total Liabilities and Equity | (1,000.00) | (810.00)",
                              "Net (Income) Loss per Balance Sheet | (200.00) | 100.00",
                              "OUT OF BALANCE | 0.00 | 10.00"}));
}

TEST_F(Comparisons, IncomeYearsSetOtherExpensesAgainstOtherIncome) {
    RowList rows = years();
    rows.add("4000", "Sales", 130, "", "1", 1000_usd, 700_usd);
    rows.add("5000", "Purchases", 150, "", "2", 300_usd, 300_usd);
    rows.add("5100", "Freight", 160, "", "3", 100_usd, 50_usd);
    rows.add("6000", "Rent", 170, "", "4", 400_usd, 400_usd);
    rows.add("7000", "Interest Paid", 180, "", "5", 100_usd, 20_usd);
    rows.add("7100", "Interest Earned", 140, "", "5", 300_usd, 10_usd);
    rows.add("9000", "Federal Tax", 190, "", "6", 150_usd, 0);
    setYears(0, 2);
    EXPECT_THAT(
        body("income_statement_accounts_proforma", rows),
        IsSupersetOf({"Total Cost of Goods Sold | 400.00 | 350.00",
                      "Gross Profit | 600.00 | 350.00", "7000 | Interest Paid | (100.00) | (20.00)",
                      "Total Other Income (Expenses) | 200.00 | (10.00)",
                      "Net Income (Loss) | 250.00 | (60.00)"}));
}

TEST_F(Comparisons, YearsEndWithTheTenthPriorOne) {
    setYears(9, 4);
    EXPECT_EQ(columnHeads("balance_sheet_account_proforma").mid(2),
              QStringList({"12/31/2003", "12/31/2002"}));
}

TEST_F(Comparisons, TwoTrialBalancesWithTheirDifference) {
    RowList rows(Account + "ACCOUNT_TYPE C(2), BB1 N(17,2), BB2 N(17,2)");
    rows.add("1000", "Cash", 10, "Assets - Current", "BS", 500_usd, 450_usd);
    rows.add("1500", "Trucks", 30, "Assets - Fixed", "BS", 100_usd, 120_usd);
    rows.add("4000", "Sales", 130, "Income - Sales", "IS", -600_usd, -570_usd);
    values.set("lcBook1", "1");
    values.set("lcBook2", "2");
    values.set("lcBalDesc1", "Current Year");
    values.set("lcBalDesc2", "12/31/2011");
    EXPECT_THAT(columnHeads("trial_balance_comparison_report")[3].toStdString(),
                testing::MatchesRegex("Book 2.*\n12/31/2011"));
    EXPECT_THAT(
        body("trial_balance_comparison_report", rows),
        ElementsAre("Balance Sheet Accounts", "1000 | Cash | 500.00 | 450.00 | 50.00",
                    "1500 | Trucks | 100.00 | 120.00 | (20.00)",
                    "Total Balance Sheet Accounts | 600.00 | 570.00 | 30.00",
                    "Income Statement Accounts", "4000 | Sales | (600.00) | (570.00) | (30.00)",
                    "Total Income Statement Accounts | (600.00) | (570.00) | (30.00)",
                    "Total | 0.00 | 0.00 | 0.00"));
    values.set("llGrpByAcType", true);
    EXPECT_THAT(body("trial_balance_comparison_report", rows),
                Contains("Total Assets - Fixed | 100.00 | 120.00 | (20.00)"));
}

// Every field that one of these layouts reads, as full as it can be.
RowList widest() {
    QByteArray columns =
        Account + "ACCOUNT_TYPE C(2), ACTNO_ID C(1), GCODE C(25), YEAR C(4), PCT_CHG N(17,2)";
    const QByteArrayList amounts =
        QByteArray("CURR_BAL PRIOR_BAL BALANCE MEMOBAL DOL_CHG BB1 BB2 PY0 PY1 PY2 PY3 PY4 PY5")
            .split(' ');
    for (const QByteArray& name : amounts)
        columns += ", " + name + " N(17,2)";
    RowList rows(columns);
    RowList::Row& row = rows.add("1234567890-12345-678", "Accumulated Amortization - Leasehold Imp",
                                 150, "Cost of Goods Sold - Purchases", "IS", "2",
                                 "Manufacturing Wages & Tax", "2012", -999999.99_usd);
    for (const QByteArray& name : amounts)
        row.set(name, Money::fromCents(-999'999'999'999'999));
    return rows;
}

TEST_F(Comparisons, EveryNameIsFoundAndHasRoomForTheWidestRow) {
    values.set("llGrpTotals", true);
    values.set("lnSalesBal", Money::fromCents(999'999'999'999'999));
    for (const QString name :
         {"accounts_comparison_2Year", "accounts_comparison_2year_grp",
          "accounts_comparison_multiYear", "accounts_comparison_multiyear_grp",
          "balance_sheet_account_comparison", "income_statement_account_comparison",
          "expense_account_analysis", "expense_account_analysis_grp",
          "balance_sheet_account_proforma", "income_statement_accounts_proforma",
          "trial_balance_comparison_report"})
        for (const bool isAcross : {false, true}) {
            SCOPED_TRACE(name.toStdString());
            setYears(0, isAcross ? 6 : 3);
            const report_writer::Pages pages = pagesOf(isAcross ? name + "_l" : name, widest());
            EXPECT_EQ(pages.report().landscape, isAcross);
            EXPECT_GE(pages.paging().measures.typeSize, 110);  // 5.5 points
        }
}

}  // namespace
}  // namespace layouts
