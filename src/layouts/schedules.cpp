// The lines of the income statement, in the order of IS_PART: SCODE (without one ACNA) and SAMT on
// llGrouped, else ACNA and BALANCE. Amounts come debit positive, but for other income and expenses, which
// come already turned except to the compilation. Schedules count their pages on from lnRT_PAGESCHS, the
// detail statement from lnRT_PAGESTMT. The rounded ones also read the parts' totals (income_parts.h).
#include "layouts/income_parts.h"
#include "layouts/statement.h"

namespace layouts {

using enum IncomePart;

namespace {

// Lines and summary are rounded apart. Where they differ by no more than rounding can explain, the
// summary's total holds, so that all statements show the same net income.
PartTotal agreeingWithSummary(const Values& values) {
    return [ofRows = totalOfRows(IS_PART), handed = totalHandedOver(values)](
               const Scope& scope, const QByteArray& column, IncomePart part) {
        const Money lines = ofRows(scope, column, part), summary = handed(scope, column, part);
        return (summary - lines).absolute() <= Money::fromUnits(scope.report().count()) ? summary
                                                                                        : lines;
    };
}

Line roundingDifference(const Layout& layout, const PartTotal& total) {
    const auto lacking = [total](const Scope& scope) {
        return total(scope, "AMOUNT", IS_PART(scope.row())) - scope.sum("AMOUNT");
    };
    Line line = statementLine(
        layout, Style::Plain, text("Rounding Difference"),
        [lacking](const Scope& scope) { return tables::valueOf(lacking(scope)); }, 1);
    line.when = [lacking](const Scope& scope) { return !lacking(scope).isZero(); };
    return line;
}

PartTotal totalOf(const Values& values, bool isRounded) {
    return isRounded ? agreeingWithSummary(values) : totalOfRows(IS_PART);
}

// `turned` is the part whose amounts come with the opposite sign.
Layout linesByPart(const Values& values, const char* pageBefore, IncomePart turned,
                   const PartTotal& total) {
    const bool llGrouped = values.flag("llGrouped");
    const auto asPrinted = [=](const Row& row) {
        const Money amount = row.money(llGrouped ? "SAMT" : "BALANCE");
        return IS_PART(row) == turned ? -amount : amount;
    };
    const auto caption = [=](const Row& row) {
        return row.text(llGrouped && !row.text("SCODE").trimmed().isEmpty() ? "SCODE" : "ACNA");
    };
    Layout layout = statement(values, pageBefore, {.name = "AMOUNT", .computed = asPrinted});
    layout.lines = {statementItem(layout, textOf(caption))};
    Group parts = incomeParts(layout, IS_PART, total);
    parts.foot.insert(parts.foot.begin(), roundingDifference(layout, total));
    layout.groups = {parts};
    return layout;
}

Layout schedulesOf(const Values& values, IncomePart turned, const PartTotal& total) {
    Layout layout = linesByPart(values, "lnRT_PAGESCHS", turned, total);
    layout.headings.front() += " - SUPPORTING SCHEDULES";
    layout.groups.front().head.front().style = Style::Heading;
    layout.groups.front().foot.back().style = Style::GrandTotal;
    return justified(layout, values);
}

Layout schedules(const Values& values, bool isRounded) {
    return schedulesOf(values, Revenues, totalOf(values, isRounded));
}

Layout compilationSchedules(const Values& values) {
    return schedulesOf(values, Other, totalOfRows(IS_PART));
}

Layout detailStatement(const Values& values, bool isRounded) {
    const PartTotal total = totalOf(values, isRounded);
    Layout layout = linesByPart(values, "lnRT_PAGESTMT", Revenues, total);
    addResults(layout, IS_PART, total);
    return justified(layout, values);
}

}  // namespace

Names scheduleLayouts() {
    return {
        rounded("income_statement_schedules_rounded", schedules),
        notRounded("income_statement_schedules_not_rounded", schedules),
        rounded("income_statement_detail_rounded", detailStatement),
        notRounded("income_statement_detail_not_rounded", detailStatement),
        {"income_statement_compilation_schedule", compilationSchedules},
    };
}

}  // namespace layouts
