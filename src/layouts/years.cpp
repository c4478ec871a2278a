// A line for each account (ACNO, ACNA, ACTNO, ACTYPE) in the order of ACTNO_ID, with lnYears years side by
// side. Column n is headed lcYear<n> and shows the field PY<d>, where d is lcYr<n>. Of that year it reads
// lnPY<d>Inc, the result by these accounts, lnPY<d>IS, that by the others, and their difference lnPY<d>Diff.
#include <algorithm>

#include "layouts/definitions.h"
#include "layouts/income_parts.h"

namespace layouts {

namespace {

Layout years(const Values& values) {
    Layout layout;
    layout.columns = {AccountNumber, AccountName};
    for (int n = 0; n < values.integer("lnYears"); ++n) {
        const QByteArray place = QByteArray::number(n);
        const int year = values.text("lcYr" + place).toInt();
        if (year > 10) break;  // no older ones are kept
        layout.columns.push_back(
            {"PY" + QByteArray::number(year), values.text("lcYear" + place), Kind::Amount});
    }
    layout.shaded = true;
    return layout;
}

Figure handedIn(const Values& values, const char* which) {
    return
        [=](const Scope&, const QByteArray& column) { return values.money("ln" + column + which); };
}

void addDifference(Layout& layout, const Values& values, const QString& caption,
                   const char* otherResult) {
    const bool isOff = std::ranges::any_of(layout.columns, [&](const Column& column) {
        return column.holdsAmounts() && !values.money("ln" + column.name + "Diff").isZero();
    });
    if (!isOff) return;
    layout.foot.push_back(
        figures(layout, Style::Plain, text(caption), handedIn(values, otherResult)));
    layout.foot.push_back(
        figures(layout, Style::Warning, text("OUT OF BALANCE"), handedIn(values, "Diff")));
}

QString sideOf(const Row& row) {
    const QString side = row.text("ACTNO_ID");
    return side == "A" ? "Assets" : side == "L" ? "Liabilities" : "Equity";
}

// All amounts come debit positive, and are printed so. The result is the income statement's, so that the
// two totals of a book that is out of balance differ by just that.
Layout balanceSheet(const Values& values) {
    Layout layout = years(values);
    layout.groups = {captionedGroup(layout, Style::Heading, "ACTNO_ID", sideOf),
                     typeGroup(layout, Style::Subheading)};
    const Figure result = handedIn(values, "IS");
    const auto credits = [result](const Scope& scope, const QByteArray& column) {
        return result(scope, column) +
               scope.sum(column, [](const Row& row) { return row.text("ACTNO_ID") != "A"; });
    };
    layout.foot = {
        figures(layout, Style::Plain, text("Net (Income) Loss"), result),
        figures(layout, Style::GrandTotal, text("Total Liabilities and Equity"), credits)};
    addDifference(layout, values, "Net (Income) Loss per Balance Sheet", "Inc");
    return layout;
}

IncomePart incomePartOf(const Row& row) {
    const int id = row.text("ACTNO_ID").toInt();
    return IncomePart(id <= 2 ? id : id - 1);  // 2 and 3 are both cost of goods sold
}

// Income comes credit positive, all else debit positive; other expenses stand among the other income.
Layout incomeStatement(const Values& values) {
    Layout layout = years(values);
    for (Column& column : layout.columns)
        if (column.holdsAmounts())
            column.computed = [name = column.name](const Row& row) {
                return row.integer("ACTNO") == core::OtherExpenses ? -row.money(name)
                                                                   : row.money(name);
            };
    const PartTotal total = totalOfRows(incomePartOf);
    layout.groups = {incomeParts(layout, incomePartOf, total)};
    addResults(layout, incomePartOf, total);
    addDifference(layout, values, "Net Income (Loss) per Balance Sheet", "IS");
    return layout;
}

}  // namespace

Names yearLayouts() {
    return {{"balance_sheet_account_proforma", balanceSheet},
            {"income_statement_accounts_proforma", incomeStatement}};
}

}  // namespace layouts
