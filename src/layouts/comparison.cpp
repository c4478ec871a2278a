// Balances with their change since the year before, DOL_CHG and PCT_CHG, all printed as they come. The rows
// have ACNO, ACNA, ACTNO and ACTYPE, and stand in the order of their type or, in the names with "_grp" and
// in the expense analysis, of GCODE. llGrpTotals gives each type or code its totals.
#include "core/percent.h"
#include "core/type_sections.h"
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

using tables::Decimal;
using tables::Value;
using Condition = tables::RowList::Condition;

const Column DollarChange{"DOL_CHG", "Dollar\nChange", Kind::Amount};
const Column PercentChange{"PCT_CHG", "Percent\nChange", Kind::Percent};

struct Grouping {
    QByteArray by;
    QString ifBlank;
};
Grouping byType() { return {"ACTYPE", "No Account Type"}; }
Grouping byCode() { return {"GCODE", "No Group Code"}; }

// The percent change of a total, from its change and its older balance.
using Rule = Decimal (*)(const Scope&, Money change, Money before);

// Positive when the balance grows, debit or credit.
Decimal growth(const Scope&, Money change, Money before) {
    return core::percentOf(change, before).value_or(Decimal(0, 2));
}

// As that of an account: with the sign of the change, and the opposite for liabilities.
Decimal likeAccounts(const Scope& scope, Money change, Money before) {
    const bool hasOthers =
        scope.any([](const Row& row) { return !core::isLiability(row.integer("ACTNO")); });
    return growth(scope, hasOthers ? change : -change, before.absolute());
}

Decimal againstChange(const Scope& scope, Money change, Money before) {
    return growth(scope, -change, before.absolute());
}

Decimal likeExpenses(const Scope& scope, Money change, Money before) {
    return before > Money() && before + change > Money() ? growth(scope, change, before)
                                                         : Decimal(0, 2);
}

// `balance` is the column of the newer year.
Line totalOf(const Layout& layout, Style style, Content caption, const QByteArray& balance,
             Rule rule, const Condition& only = {}) {
    Line line = figures(
        layout, style, std::move(caption),
        [only](const Scope& scope, const QByteArray& column) { return scope.sum(column, only); });
    line.cells.push_back({"PCT_CHG", [=](const Scope& scope) {
                              const Money change = scope.sum("DOL_CHG", only);
                              return rule(scope, change, scope.sum(balance, only) - change);
                          }});
    return line;
}

using Totals = std::function<Lines(Style, Content caption)>;

void addGroupsAndTotals(Layout& layout, const Values& values, const Grouping& grouping,
                        const Totals& totals) {
    Group group{grouping.by,
                {across(layout, Style::Subheading, nameIn(grouping.by, grouping.ifBlank))}};
    layout.foot = totals(Style::GrandTotal, text("Total"));
    if (values.flag("llGrpTotals")) {
        group.foot = totals(Style::Subtotal, nameIn(grouping.by, grouping.ifBlank, "Total "));
        // The totals of the only group are not said twice.
        for (Line& line : layout.foot)
            line.when = [by = grouping.by](const Scope& scope) {
                return scope.any([&](const Row& row) {
                    return tables::compare(row.value(by), scope.row().value(by)) != 0;
                });
            };
    }
    layout.groups.insert(layout.groups.begin(), group);
}

Layout comparison(const std::vector<Column>& columns) {
    Layout layout;
    layout.columns = {AccountNumber, AccountName};
    layout.columns.insert(layout.columns.end(), columns.begin(), columns.end());
    layout.shaded = true;
    return layout;
}

// CURR_BAL and PRIOR_BAL, headed lcCurrYear and lcPriorYear. With isAccountSummary the total is that of the screen.
Layout twoYears(const Values& values, const Grouping& grouping) {
    Layout layout = comparison({{"CURR_BAL", values.text("lcCurrYear"), Kind::Amount},
                                {"PRIOR_BAL", values.text("lcPriorYear"), Kind::Amount},
                                DollarChange,
                                PercentChange});
    const Rule rule = values.flag("isAccountSummary") ? growth : likeAccounts;
    const auto totals = [&](Style style, Content caption) {
        return Lines{totalOf(layout, style, std::move(caption), "CURR_BAL", rule)};
    };
    addGroupsAndTotals(layout, values, grouping, totals);
    return layout;
}

// A line for each of the years lcYear1 to lcYear10; those that are not reported are empty or "9".
// They stand under a heading: ruled, each would look like the sum of those above it.
Lines totalsPerYear(const Layout& layout, const Values& values, const Content& caption, Rule rule) {
    Lines lines;
    for (int n = 1; n <= 10; ++n) {
        const QString year = values.text("lcYear" + QByteArray::number(n));
        if (year.size() < 4) break;
        lines.push_back(totalOf(layout, Style::Plain, text({}), "BALANCE", rule,
                                [year](const Row& row) { return row.text("YEAR") == year; }));
        lines.back().cells.push_back({"YEAR", text(year)});
    }
    if (!lines.empty()) lines.insert(lines.begin(), across(layout, Style::Subheading, caption));
    return lines;
}

// Each account has a row for each YEAR, with its BALANCE.
Layout manyYears(const Values& values, const Grouping& grouping, Rule rule = likeAccounts) {
    Layout layout = comparison(
        {{"YEAR", "Year"}, {"BALANCE", "Balance", Kind::Amount}, DollarChange, PercentChange});
    layout.groups = {{.by = "ACNO", .together = true}};
    Line line = wholeRow(layout.columns);
    line.cells[0].when = line.cells[1].when = isFirst;
    layout.lines = {line};
    const auto totals = [&](Style, const Content& caption) {
        return totalsPerYear(layout, values, caption, rule);
    };
    addGroupsAndTotals(layout, values, grouping, totals);
    return layout;
}

Content shareOf(Money sales, const Figure& figure, const QByteArray& column) {
    return [=](const Scope& scope) {
        const std::optional<Decimal> share = core::percentOf(figure(scope, column), sales);
        return share ? Value(*share) : Value();
    };
}

// BALANCE and MEMOBAL, the year before, each also in percent of that year's sales, lnSalesBal and
// lnSalesMB. The sales stand above the expenses, with their change lnSalesDChg and lnSalesPChg. On llPriorYr
// the head names the year, lcBalDesc, which no column does.
Layout expenses(const Values& values, bool isByCode) {
    Layout layout = comparison({{"BALANCE", "Account\nBalance", Kind::Amount},
                                {"SHARE", "Percent\nof Sales", Kind::Percent},
                                balanceBefore(values),
                                {"SHARE_M", "Percent\nof Sales", Kind::Percent},
                                DollarChange,
                                PercentChange});
    if (values.flag("llPriorYr")) layout.headings = {"Year:  " + values.text("lcBalDesc")};
    const Money sales = values.money("lnSalesBal"), salesBefore = values.money("lnSalesMB");
    const auto withShares = [&](Line line, const Figure& figure) {
        line.cells.push_back({"SHARE", shareOf(sales, figure, "BALANCE")});
        line.cells.push_back({"SHARE_M", shareOf(salesBefore, figure, "MEMOBAL")});
        return line;
    };
    layout.head = {{Style::Subheading,
                    {{"ACNO", text("Total Sales"), 2},
                     {"BALANCE", amount(sales)},
                     {"MEMOBAL", amount(salesBefore)},
                     {"DOL_CHG", amount(values.money("lnSalesDChg"))},
                     {"PCT_CHG", amount(values.money("lnSalesPChg"))}}}};
    layout.lines = {withShares(
        {.cells = {{"ACNO"}, {"ACNA"}, {"BALANCE"}, {"MEMOBAL"}, {"DOL_CHG"}, {"PCT_CHG"}}},
        [](const Scope& scope, const QByteArray& column) { return scope.row().money(column); })};
    const auto totals = [&](Style style, Content caption) {
        return Lines{withShares(
            totalOf(layout, style, std::move(caption), "BALANCE", likeExpenses),
            [](const Scope& scope, const QByteArray& column) { return scope.sum(column); })};
    };
    addGroupsAndTotals(layout, values, byCode(), totals);
    if (!isByCode && !values.flag("llGrpTotals"))
        layout.groups = {{"", {across(layout, Style::Subheading, text("Expenses"))}}};
    return layout;
}

}  // namespace

Names comparisonLayouts() {
    return {
        {"accounts_comparison_2Year",
         [](const Values& values) { return twoYears(values, byType()); }},
        {"accounts_comparison_2Year_grp",
         [](const Values& values) { return twoYears(values, byCode()); }},
        {"accounts_comparison_multiYear",
         [](const Values& values) { return manyYears(values, byType()); }},
        {"accounts_comparison_multiYear_grp",
         [](const Values& values) { return manyYears(values, byCode()); }},
        {"balance_sheet_account_comparison",
         [](const Values& values) { return manyYears(values, byType()); }},
        {"income_statement_account_comparison",
         [](const Values& values) { return manyYears(values, byType(), againstChange); }},
        {"expense_account_analysis", [](const Values& values) { return expenses(values, false); }},
        {"expense_account_analysis_grp",
         [](const Values& values) { return expenses(values, true); }},
    };
}

}  // namespace layouts
