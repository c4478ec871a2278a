// A loss, on a chart that fills several pages with the longest texts and large amounts.
#include "at_statements.h"
#include "core/accounts.h"
#include "statements/comparisons/rpt_accounts_comparison.h"
#include "statements/comparisons/rpt_annual_comparisons.h"
#include "statements/comparisons/rpt_expense_account_analysis.h"
#include "statements/comparisons/rpt_tb_comparison.h"
#include "statements/financial/rpt_financial_statements.h"
#include "statements/proforma/rpt_balance_sheet_proforma.h"
#include "statements/proforma/rpt_income_statement_proforma.h"

namespace {

using namespace testing;
using namespace statements;

struct WholeChart : AtStatements {
    WholeChart() {
        QStringList accounts;
        std::int64_t sum = 0;
        for (const auto& [ACTYPE, ACTNO] : core::accountTypes())
            for (int n = 0; n < 5; ++n) {
                const std::int64_t cents =
                    (ACTNO >= 50 && ACTNO < 150 ? -1 : 1) * (98'765'432'109 + n * 1'234'567);
                const QString place = QString("%1-%2").arg(ACTNO, 3, 10, QChar('0')).arg(n);
                accounts += account(place, ACTNO, ACTYPE,
                                    ACTNO < 30   ? "O"
                                    : ACTNO < 50 ? "I"
                                                 : "F",
                                    cents);
                sum += cents;
            }
        accounts += account("000-0", 10, "Assets - Current", "C", -sum);
        addAccounts("ACTYPE CASHFLOW G1 G1S EB2 PY12 PY22", accounts);
        core::selectedClient().gnDefBook = 2;
        addClosingAccount("NONE");
        core::selectedClient().gcCompany = filled("Warehouse and Wholesale Company", 60);
    }
    static QString account(const QString& place, int ACTNO, const QString& ACTYPE,
                           const char* CASHFLOW, std::int64_t cents) {
        const auto times = [=](int n) { return Money::fromCents(cents * n).toString(); };
        return QStringList{place.leftJustified(20, '8'),
                           filled(place + " Machinery Wages", 40),
                           QString::number(ACTNO),
                           ACTYPE,
                           CASHFLOW,
                           filled(place + " GROUP", 25),
                           filled(place + " SUB", 25),
                           times(3),
                           times(2),
                           times(1)}
            .join('|');
    }

    template <class Screen>
    void expectPages(const char* last, const std::function<void()>& steps = {}) {
        const Parts parts = partsOf<Screen>([&] {
            if (steps) steps();
            control<classes::a_textbox>("txtRptMemo")->setText(filled("See the notes.", 120));
        });
        ASSERT_THAT(parts, Not(IsEmpty()));
        EXPECT_THAT(parts.back().back(), StartsWith(last));
        EXPECT_THAT(parts.back(), Not(Contains(HasSubstr("OUT OF BALANCE"))));
    }
};

TEST_F(WholeChart, FinancialStatementsOfALoss) {
    answers.expect("EDIT CASH FLOW AMOUNTS?", core::Button::No);
    expectPages<RPT_FINANCIAL_STATEMENTS>("Cash at End of Year");
    expectPages<RPT_FINANCIAL_STATEMENTS>("Net Loss | (", [&] {
        for (const char* box : {"chkGroup", "opgBalanceSheet_2", "opgIncomeStatement_2",
                                "chkJustification", "chkCashFlowStmt"})
            press(box);
    });
}

TEST_F(WholeChart, ProformasOfALoss) {
    expectPages<RPT_BALANCE_SHEET_PROFORMA>("Total Liabilities and Equity");
    answers.expect("Landscape Format Must Be Selected!");
    expectPages<RPT_INCOME_STATEMENT_PROFORMA>("Net Loss | (", [&] { spin("spnYears", 6); });
    expectPages<RPT_INCOME_STATEMENT_PROFORMA>("Total Other Income",
                                               [&] { press("opgFormat_2"), press("chkGroup"); });
}

TEST_F(WholeChart, ComparisonsOfALoss) {
    expectPages<RPT_TB_COMPARISON>("Total | 0.00 | 0.00 | 0.00", [&] { pick("cboPeriod2", 1); });
    expectPages<RPT_ACCOUNTS_COMPARISON>("Total |", [&] { press("chkGroupTotals"); });
    expectPages<RPT_ACCOUNTS_COMPARISON>("2023 |",
                                         [&] { spin("spnYears", 3), press("chkGroupTotals"); });
    expectPages<RPT_PL_ANNUAL_COMPARISON>("2023 |", [&] { press("chkLandscape"); });
    expectPages<RPT_EXPENSE_ACCOUNT_ANALYSIS>("Total |");
    expectPages<RPT_EXPENSE_ACCOUNT_ANALYSIS>(
        "Total |", [&] { press("opgExpenses_2"), press("chkGroupTotals"), press("chkLandscape"); });
}

}  // namespace
