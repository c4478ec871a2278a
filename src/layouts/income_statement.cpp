// The summary statement of income: no line for a row, but one for each part that has an amount. The
// compilation sums BALANCE, debit positive, by IS_PART; the other two are handed the totals of the parts
// (income_parts.h). Pages count on from lnRT_PAGESTMT.
#include "layouts/income_parts.h"
#include "layouts/statement.h"

namespace layouts {

using enum IncomePart;

namespace {

Layout summary(const Values& values, const PartTotal& total) {
    const auto asPrinted = [](const Row& row) {
        const IncomePart part = IS_PART(row);
        return part == Revenues || part == Other ? -row.money("BALANCE") : row.money("BALANCE");
    };
    Layout layout = statement(values, "lnRT_PAGESTMT", {.name = "AMOUNT", .computed = asPrinted});
    layout.lines = {Line()};

    const auto ifThereIs = [&](IncomePart part, Line line) {
        line.when = [=](const Scope& scope) { return !total(scope, "AMOUNT", part).isZero(); };
        return line;
    };
    const auto lineOf = [&](IncomePart part) {
        return figures(layout, Style::Plain, text(nameOf(part)),
                       [=](const Scope& scope, const QByteArray& column) {
                           return total(scope, column, part);
                       });
    };
    layout.head = {lineOf(Revenues),
                   ifThereIs(Costs, lineOf(Costs)),
                   ifThereIs(Costs, resultAfter(Costs, layout, total)),
                   ifThereIs(Expenses, lineOf(Expenses)),
                   ifThereIs(Other, resultAfter(Expenses, layout, total)),
                   ifThereIs(Other, lineOf(Other)),
                   ifThereIs(Taxes, resultAfter(Other, layout, total)),
                   ifThereIs(Taxes, lineOf(Taxes)),
                   resultAfter(Taxes, layout, total)};
    return justified(layout, values);
}

Layout ofTotals(const Values& values, bool) { return summary(values, totalHandedOver(values)); }
Layout ofRows(const Values& values) { return summary(values, totalOfRows(IS_PART)); }

}  // namespace

Names incomeStatementLayouts() {
    return {
        rounded("income_statement_rounded", ofTotals),
        notRounded("income_statement_not_rounded", ofTotals),
        {"income_statement_compilation_proforma", ofRows},
    };
}

}  // namespace layouts
