#include "statements/comparisons/rpt_annual_comparisons.h"

namespace statements {

RPT_BALANCE_SHEET_COMPARISON::RPT_BALANCE_SHEET_COMPARISON(const QString& caption)
    : ComparisonScreen("RPT_BALANCE_SHEET_COMPARISON",
                       caption.isEmpty() ? "Balance Sheet Accounts Comparison" : caption,
                       "_Balance_Sheet_Account_Comparison", 3) {
    addLandscape();
}

void RPT_BALANCE_SHEET_COMPARISON::gen_report(printing::ReportRun& run) {
    setHeadings(run, "BALANCE SHEET ACCOUNTS COMPARISON");
    run.values.set("llShade", true);
    multi_year(run, "balance_sheet_account_comparison",
               {.include = core::AccountChoice::Include::BalanceSheet}, core::percentChange);
}

RPT_PL_ANNUAL_COMPARISON::RPT_PL_ANNUAL_COMPARISON(const QString& caption)
    : ComparisonScreen("RPT_PL_ANNUAL_COMPARISON",
                       caption.isEmpty() ? "Income Statement Accounts Comparison" : caption,
                       "_Income_Statement_Account_Comparison", 3) {
    addLandscape();
}

void RPT_PL_ANNUAL_COMPARISON::gen_report(printing::ReportRun& run) {
    setHeadings(run, "INCOME STATEMENT ACCOUNTS COMPARISON");
    multi_year(run, "income_statement_account_comparison",
               {.include = core::AccountChoice::Include::IncomeStatement}, percentForProfit);
}

}  // namespace statements
