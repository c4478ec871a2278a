#include "exchange/brevant/brevant_figures.h"

#include "accounts/group_codes.h"
#include "core/account_rows.h"
#include "core/client/selected_client.h"
#include "core/type_sections.h"

namespace exchange {

const std::vector<BrevantFigure>& brevantFigures() {
    static const std::vector<BrevantFigure> all = [] {
        using enum BrevantFigure::Page;
        constexpr auto Negated = BrevantFigure::Negated;
        std::vector<BrevantFigure> figures = {
            {"CASH", "Cash", BalanceSheet, {"CASH"}, {}},
            {"ACC_REC",
             "Accounts Receivable",
             BalanceSheet,
             {"ACCTS RECEIVABLE", "ACCOUNTS RECEIVABLE"},
             {}},
            {"INV", "Inventory", BalanceSheet, {}, {20}},
            {"CUR_ASS", "Current Assets", BalanceSheet, {}, {10, 20}},
            {"FIX_ASS", "Net Plant, Property, and Equipment", BalanceSheet, {}, {30}},
            {"TOT_ASS", "Total Assets", BalanceSheet, {}, {10, 20, 30, 40}},
            {"ACC_PAY",
             "Accounts Payable",
             BalanceSheet,
             {"ACCTS PAYABLE", "ACCOUNTS PAYABLE"},
             {},
             Negated},
            {"CUR_LIA", "Current Liabilities", BalanceSheet, {}, {50}, Negated},
            {"TOT_LIA", "Total Liabilities", BalanceSheet, {}, {50, 60, 70}, Negated},
            {"NET_SAL", "Net Sales", IncomeStatement, {}, {130}, Negated},
            {"PUR", "Purchases", IncomeStatement, {}, {150}},
            {"COGS", "Cost of Goods Sold", IncomeStatement, {}, {150, 160}},
            {"BAD_EXP", "Bad Debts Expense", IncomeStatement, {"BAD DEBTS"}, {}},
            {"DEP_EXP", "Depreciation Expense", IncomeStatement, {"DEPRECIATION"}, {}},
            {"INT_EXP", "Interest Expense", IncomeStatement, {"INTEREST EXPENSE"}, {}},
            // Other income lowers them: it is no part of net sales.
            {"TOT_EXP", "Total Operating Expenses", IncomeStatement, {}, {170, 180, 140}},
            {"INC_TAX", "Income Tax Expense", IncomeStatement, {}, {190, 200}}};
        for (int n = 1; n <= 20; ++n) {
            const QString twoDigits = QString::number(n).rightJustified(2, '0');
            figures.push_back({"UD" + QByteArray::number(n),
                               "User Defined #" + twoDigits,
                               n <= 10 ? FirstUserDefined : SecondUserDefined,
                               {"UD" + twoDigits},
                               {}});
        }
        return figures;
    }();
    return all;
}

BrevantAmounts summedForBrevant(int groupSet, const QByteArray& lcBalField) {
    const tables::RowList totals =
        core::accountRows(core::selectedClient().gcFileSelected,
                          {lcBalField + " AS BALANCE, " + accounts::groupOf(groupSet) + " AS CODE"})
            .totals("ACTNO, CODE", "BALANCE");
    // As on the statements: an account without a type is a current asset.
    const auto typeOf = [](const tables::RowList::Row& row) {
        return std::max(core::typeOf(row.integer("ACTNO")), 10);
    };
    BrevantAmounts amounts;
    for (const BrevantFigure& figure : brevantFigures()) {
        const tables::Money sum = totals.sum("BALANCE", [&](const tables::RowList::Row& row) {
            return figure.codes.contains(row.text("CODE")) || figure.types.contains(typeOf(row));
        });
        amounts[figure.field] = figure.sign == BrevantFigure::Negated ? -sum : sum;
    }
    return amounts;
}

}  // namespace exchange
