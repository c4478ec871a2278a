#include "statements/screens.h"

#include "classes/screens.h"
#include "statements/cash_flow/rpt_financial_statements_cash_flow.h"
#include "statements/cash_flow/rpt_financial_statements_cash_flow_add_edit.h"
#include "statements/comparisons/rpt_accounts_comparison.h"
#include "statements/comparisons/rpt_annual_comparisons.h"
#include "statements/comparisons/rpt_expense_account_analysis.h"
#include "statements/comparisons/rpt_tb_comparison.h"
#include "statements/financial/rpt_financial_statements.h"
#include "statements/proforma/rpt_balance_sheet_proforma.h"
#include "statements/proforma/rpt_income_statement_proforma.h"

namespace statements {

using classes::Arguments;

namespace {

// Of their arguments only the caption counts.
template <class Screen>
void nameStatement(const char* name) {
    classes::nameScreen(name, [](const Arguments& arguments) {
        return std::make_unique<Screen>(arguments.value(0));
    });
}

}  // namespace

void nameScreens() {
    nameStatement<RPT_FINANCIAL_STATEMENTS>("RPT_FINANCIAL_STATEMENTS");
    nameStatement<RPT_BALANCE_SHEET_PROFORMA>("RPT_BALANCE_SHEET_PROFORMA");
    nameStatement<RPT_INCOME_STATEMENT_PROFORMA>("RPT_INCOME_STATEMENT_PROFORMA");
    nameStatement<RPT_TB_COMPARISON>("RPT_TB_COMPARISON");
    nameStatement<RPT_ACCOUNTS_COMPARISON>("RPT_ACCOUNTS_COMPARISON");
    nameStatement<RPT_BALANCE_SHEET_COMPARISON>("RPT_BALANCE_SHEET_COMPARISON");
    nameStatement<RPT_PL_ANNUAL_COMPARISON>("RPT_PL_ANNUAL_COMPARISON");
    nameStatement<RPT_EXPENSE_ACCOUNT_ANALYSIS>("RPT_EXPENSE_ACCOUNT_ANALYSIS");

    // Outside a run of the statements these two have no items to begin with.
    classes::nameScreen("rpt_financial_statements_cash_flow", [](const Arguments&) {
        return std::make_unique<rpt_financial_statements_cash_flow>(CashFlows(false));
    });
    classes::nameScreen(
        "RPT_FINANCIAL_STATEMENTS_CASH_FLOW_ADD_EDIT", [](const Arguments& arguments) {
            const QString de_status = arguments.needed(0, "ADD or EDIT").toUpper();
            if (de_status != "ADD" && de_status != "EDIT")
                throw classes::BadArguments("The first argument has to be ADD or EDIT.");
            return std::make_unique<RPT_FINANCIAL_STATEMENTS_CASH_FLOW_ADD_EDIT>(
                de_status == "EDIT" ? std::optional(CashFlowItem()) : std::nullopt, false);
        });
}

}  // namespace statements
