// Balance sheet, income statement, schedules and cash flows.
#include "laid_out.h"
#include "printing/report_run.h"
#include "report_writer/paging.h"

namespace layouts {
namespace {

using report_writer::Align;
using report_writer::Pages;
using tables::Money;
using tables::RowList;
using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;

struct Statements : LaidOut {
    Statements() {
        values.set("lcRT_TITLE", "PROFORMA");
        values.set("lcRT_COMPANY", "HARBOR SUPPLY, INC.");
        values.set("lcRT_BOOK", "Book:  BK");
        values.set("lcRT_STATEMENT", "STATEMENT");
        values.set("lcRT_YEAR_END", "YEAR ENDED DECEMBER 31, 2012");
        values.set("lcRT_MEMO", "See accompanying notes and accountants' report.");
        values.set("lnRT_PAGENUMBER", 2);
        values.set("lnRT_PAGESTMT", 3);
        values.set("lnRT_PAGESCHS", 5);
    }
    void setTotals(Money revenues, Money costs, Money expenses, Money other, Money taxes) {
        values.set("lnREVENUES", revenues);
        values.set("lnCOGS", costs);
        values.set("lnEXPENSES", expenses);
        values.set("lnOTHER", other);
        values.set("lnTAXES", taxes);
    }
};

RowList balanceSheet() {
    RowList rows(
        "ACNA C(40), ACTNO N(3), BS_PART C(1), BS_SECTION C(35), BALANCE N(17,2), GCODE C(40), "
        "GAMT N(17,2)");
    const QString fixed = "Plant, Property & Equipment", equity = "Stockholder's Equity";
    rows.add("Checking", 10, "1", "Current Assets", 1000.25_usd, "Cash", 1500_usd);
    rows.add("Trucks", 30, "1", fixed, 900_usd, "Equipment", 900_usd);
    rows.add("Depreciation", 30, "1", fixed, -300_usd, "Less Depreciation", -300_usd);
    rows.add("Suppliers", 50, "2", "Current Liabilities", 500_usd, "Payables", 700_usd);
    rows.add("Bank Loan", 60, "2", "Long-term Liabilities", 400_usd, "Loans", 700_usd);
    rows.add("Stock", 90, "2", equity, 800.25_usd, "Capital", 800_usd);
    rows.add("Net Loss", 129, "2", equity, -100_usd, "Net Loss", -100_usd);
    return rows;
}

TEST_F(Statements, BalanceSheetTotalsSectionsAndParts) {
    for (const char* name : {"balance_sheet_not_rounded", "balance_sheet_compilation_proforma"})
        EXPECT_THAT(
            body(name, balanceSheet()),
            ElementsAre("Assets", "Current Assets", "Checking | 1,000.25",
                        "Total Current Assets | 1,000.25", "Plant, Property & Equipment",
                        "Trucks | 900.00", "Depreciation | (300.00)",
                        "Total Plant, Property & Equipment | 600.00", "Total Assets | 1,600.25",
                        "Liabilities and Stockholder's Equity", "Current Liabilities",
                        "Suppliers | 500.00", "Total Current Liabilities | 500.00",
                        "Long-term Liabilities", "Bank Loan | 400.00",
                        "Total Long-term Liabilities | 400.00", "Total Liabilities | 900.00",
                        "Stockholder's Equity", "Stock | 800.25", "Net Loss | (100.00)",
                        "Total Stockholder's Equity | 700.25",
                        "Total Liabilities and Stockholder's Equity | 1,600.25"));
}

TEST_F(Statements, GroupedBalanceSheetIsInWholeUnitsByItsName) {
    values.set("llGrouped", true);
    EXPECT_THAT(body("balance_sheet_rounded", balanceSheet()),
                IsSupersetOf({"Cash | 1,500", "Total Assets | 2,100", "Total Liabilities | 1,400",
                              "Total Liabilities and Stockholder's Equity | 2,100"}));
}

TEST_F(Statements, KeepTheirTypeForTheLongestNamesAndLargestAmounts) {
    RowList rows = balanceSheet();
    for (RowList::Row& row : rows) {
        row.set("ACNA", QString(40, 'W'));
        row.set("BALANCE", Money::fromCents(-9'999'999'999'999'999));
    }
    values.set("lcRT_COMPANY", QString("WAREHOUSE ").repeated(6) + "- Department 0100");
    values.set("lcRT_MEMO", QString("See the accompanying notes. ").repeated(4));
    values.set("llRJustify", true);
    const Pages pages = pagesOf("balance_sheet_not_rounded", rows);
    EXPECT_EQ(pages.paging().measures.typeSize, 200);
    EXPECT_THAT(linesOf(pages), Contains("Total Assets | (299,999,999,999,999.97)"));
}

TEST_F(Statements, AreSetSmallerOnlyWhereThatKeepsThemOnTheirPages) {
    const struct {
        const char* name;
        int moreEquity, pages;
        bool isSmaller;
    } cases[] = {{"balance_sheet_not_rounded", 5, 1, false},
                 {"balance_sheet_not_rounded", 20, 1, true},
                 {"balance_sheet_not_rounded", 40, 2, false},
                 {"balance_sheet_not_rounded_2pages", 20, 2, false},
                 {"balance_sheet_not_rounded_2pages", 32, 2, true}};
    for (const auto& [name, moreEquity, count, isSmaller] : cases) {
        SCOPED_TRACE(testing::Message() << name << ' ' << moreEquity);
        RowList rows = balanceSheet();
        for (int n = 0; n < moreEquity; ++n)
            rows.add("Partner", 120, "2", "Stockholder's Equity", 1_usd, "Partners", 1_usd);
        const Pages pages = pagesOf(name, rows);
        EXPECT_EQ(pages.count(), count);
        EXPECT_EQ(pages.paging().measures.typeSize < 200, isSmaller);
    }
}

TEST_F(Statements, HaveTheirOwnHeadFootAndPageNumbers) {
    values.set("llRJustify", true);
    const Pages pages = pagesOf("balance_sheet_not_rounded_2pages", balanceSheet());
    EXPECT_EQ(pages.report().headTexts(),
              QStringList({"HARBOR SUPPLY, INC.", "STATEMENT", "YEAR ENDED DECEMBER 31, 2012"}));
    EXPECT_EQ(pages.report().pageFoot, values.text("lcRT_MEMO"));
    ASSERT_EQ(pages.count(), 2);
    EXPECT_EQ(pages.paging().numberOf(1), "Page 4");
    EXPECT_EQ(pages.paging().pages[1].front().line->cells[0].text(),
              "Liabilities and Stockholder's Equity");
    for (const report_writer::PrintedLine& line : pages.report().lines)
        EXPECT_EQ(line.cells[0].align, isTotal(line.style) ? Align::Right : Align::Left);

    values.set("llRJustify", false);
    const Pages left = pagesOf("balance_sheet_not_rounded", balanceSheet());
    EXPECT_EQ(left.count(), 1);
    EXPECT_EQ(left.report().lines.back().cells[0].align, Align::Left);
}

// With `isTurned` other income is positive, as the financial statements hand it to their schedules.
RowList income(bool isTurned) {
    RowList rows("ACNA C(40), IS_PART C(1), BALANCE N(17,2), SCODE C(40), SAMT N(17,2)");
    const auto other = [=](Money amount) { return isTurned ? -amount : amount; };
    rows.add("Sales", "1", -1000_usd, "Goods", -1100_usd);
    rows.add("Purchases", "2", 400_usd, "Materials", 410_usd);
    rows.add("Rent", "3", 450.50_usd, "Occupancy", 451_usd);
    rows.add("Postage", "3", 49.50_usd, "", 50_usd);
    rows.add("Interest Earned", "4", other(-300_usd), "Interest", other(-330_usd));
    rows.add("Interest Paid", "4", other(100_usd), "Financing", other(110_usd));
    rows.add("Federal Tax", "5", 350_usd, "Taxes", 150_usd);
    return rows;
}

TEST_F(Statements, SummaryOfIncomeFromRowsOrFromTotals) {
    const auto summary =
        ElementsAre("Revenues | 1,000.00", "Cost of Goods Sold | 400.00", "Gross Profit | 600.00",
                    "Operating Expenses | 500.00", "Income from Operations | 100.00",
                    "Other Income (Expenses) | 200.00", "Income before Income Taxes | 300.00",
                    "Income Taxes | 350.00", "Net Loss | (50.00)");
    EXPECT_THAT(body("income_statement_compilation_proforma", income(false)), summary);
    setTotals(1000_usd, 400_usd, 500_usd, 200_usd, -350_usd);
    values.set("llRJustify", true);
    EXPECT_THAT(body("income_statement_not_rounded", income(false)), summary);

    setTotals(1000_usd, {}, 500_usd, {}, {});
    EXPECT_THAT(body("income_statement_rounded", income(false)),
                ElementsAre("Revenues | 1,000", "Operating Expenses | 500", "Net Income | 500"));
}

TEST_F(Statements, DetailStatementHasTheResultsBetweenItsParts) {
    EXPECT_THAT(
        body("income_statement_detail_not_rounded", income(true)),
        ElementsAre("Revenues", "Sales | 1,000.00", "Total Revenues | 1,000.00",
                    "Cost of Goods Sold", "Purchases | 400.00", "Total Cost of Goods Sold | 400.00",
                    "Gross Profit | 600.00", "Operating Expenses", "Rent | 450.50",
                    "Postage | 49.50", "Total Operating Expenses | 500.00",
                    "Income from Operations | 100.00", "Other Income (Expenses)",
                    "Interest Earned | 300.00", "Interest Paid | (100.00)",
                    "Total Other Income (Expenses) | 200.00", "Income before Income Taxes | 300.00",
                    "Income Taxes", "Federal Tax | 350.00", "Total Income Taxes | 350.00",
                    "Net Loss | (50.00)"));
}

TEST_F(Statements, RoundedLinesAgreeWithTheSummaryUnlessGroupCodesAreAtFault) {
    values.set("llGrouped", true);
    setTotals(1100_usd, 410_usd, 500_usd, 220_usd, -150_usd);
    EXPECT_THAT(body("income_statement_detail_rounded", income(true)),
                IsSupersetOf({"Goods | 1,100", "Occupancy | 451", "Postage | 50",
                              "Rounding Difference | (1)", "Total Operating Expenses | 500",
                              "Net Income | 260"}));
    setTotals(1100_usd, 410_usd, 900_usd, 220_usd, -150_usd);
    EXPECT_THAT(body("income_statement_schedules_rounded", income(true)),
                Contains("Total Operating Expenses | 501"));
}

TEST_F(Statements, CompilationSchedulesTurnOtherIncomeThemselves) {
    RowList rows =
        income(false).where([](const RowList::Row& row) { return row.text("IS_PART") == "4"; });
    values.set("llGrouped", true);
    EXPECT_THAT(body("income_statement_compilation_schedule", rows),
                ElementsAre("Other Income (Expenses)", "Interest | 330.00", "Financing | (110.00)",
                            "Total Other Income (Expenses) | 220.00"));
}

RowList noItems() { return RowList("DESC C(40), SOURCES N(15,2), USES N(15,2), SORTCODE C(1)"); }

TEST_F(Statements, CashFlowsGoByTheirSortCodes) {
    RowList items = noItems();
    items.add("Depreciation", 1200_usd, 0, "1");
    items.add("Receivables", 800_usd, 0, "2");
    items.add("Payables", 0, 300_usd, "3");
    items.add("Rounding Difference", 0, 3_usd, "3");
    items.add("Trucks", 0, 5000_usd, "4");
    items.add("Bank Loan", 1000_usd, 0, "5");
    values.set("lnNetIncome", 1998.60_usd);
    values.set("lnNI_Rounded", 2000_usd);
    values.set("lnChgInCash", -303_usd);
    values.set("lnCashBOY", 10000_usd);
    values.set("llRJustify", true);
    EXPECT_THAT(body("cash_flow_rounded", items),
                ElementsAre("Cash Flows from Operating Activities", "Net Income | 2,000",
                            "Items not affecting cash:", "Depreciation | 1,200",
                            "Changes in operating assets and liabilities:", "Receivables | 800",
                            "Payables | (300)", "Rounding Difference | (3)",
                            "Net Cash Provided by Operating Activities | 3,697",
                            "Cash Flows from Investing Activities", "Trucks | (5,000)",
                            "Net Cash Used in Investing Activities | (5,000)",
                            "Cash Flows from Financing Activities", "Bank Loan | 1,000",
                            "Net Cash Provided by Financing Activities | 1,000",
                            "Net Decrease in Cash | (303)", "Cash at Beginning of Year | 10,000",
                            "Cash at End of Year | 9,697"));
}

struct StatementRun : WithReports {};

TEST_F(StatementRun, PrintsCashFlowsWithoutAnyItem) {
    selectNewClient();
    printing::ReportRun run(printing::Output::Printer, "_Statements");
    run.withPrinterDialog = false;
    run.values.set("lnNetIncome", -20.50_usd);
    run.values.set("lnChgInCash", -20.50_usd);
    run.values.set("lnCashBOY", 100_usd);
    ASSERT_EQ(run.REPORT_FORM("cash_flow_not_rounded", noItems()),
              printing::ReportRun::Result::Done);
    EXPECT_THAT(
        printers.jobs.at(0).lines,
        IsSupersetOf({"Net Loss | (20.50)", "Net Cash Used in Operating Activities | (20.50)",
                      "Cash at End of Year | 79.50"}));
}

TEST_F(Statements, EveryNameIsFoundWithItsUnitsAndFirstPage) {
    const struct {
        const char* name;
        bool wholeUnits;
        int firstPage;
    } cases[] = {{"balance_sheet_rounded", true, 3},
                 {"balance_sheet_rounded_2pages", true, 3},
                 {"balance_sheet_not_rounded", false, 3},
                 {"balance_sheet_not_rounded_2pages", false, 3},
                 {"balance_sheet_compilation_proforma", false, 3},
                 {"balance_sheet_compilation_proforma_2pages", false, 3},
                 {"income_statement_rounded", true, 4},
                 {"income_statement_not_rounded", false, 4},
                 {"income_statement_compilation_proforma", false, 4},
                 {"income_statement_detail_rounded", true, 4},
                 {"income_statement_detail_not_rounded", false, 4},
                 {"income_statement_schedules_rounded", true, 6},
                 {"income_statement_schedules_not_rounded", false, 6},
                 {"income_statement_compilation_schedule", false, 6},
                 {"cash_flow_rounded", true, 3},
                 {"cash_flow_not_rounded", false, 3}};
    for (const auto& [name, wholeUnits, firstPage] : cases) {
        const auto layout = layoutNamed(name, values);
        ASSERT_TRUE(layout) << name;
        EXPECT_EQ(layout->wholeUnits, wholeUnits) << name;
        EXPECT_EQ(layout->firstPage, firstPage) << name;
    }
}

}  // namespace
}  // namespace layouts
