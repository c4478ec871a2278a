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
// summary's total holds, so that all statements show the same net income. Between the other parts group
// codes have moved amounts; what rounding has left over among them goes to the first.
PartTotal agreeingWithSummary(const Values& values) {
    return [ofRows = totalOfRows(IS_PART), handed = totalHandedOver(values)](
               const Scope& scope, const QByteArray& column, IncomePart wanted) {
        const auto lacking = [&](IncomePart part) {
            return handed(scope, column, part) - ofRows(scope, column, part);
        };
        const auto isRounding = [&](Money amount) {
            return amount.absolute() <= Money::fromUnits(scope.report().count());
        };
        const auto asProfit = [](IncomePart part, Money amount) {
            return part == Revenues || part == Other ? amount : -amount;
        };
        if (isRounding(lacking(wanted))) return handed(scope, column, wanted);

        Money leftOver;
        std::optional<IncomePart> first;
        for (const IncomePart part : {Revenues, Costs, Expenses, Other, Taxes}) {
            if (isRounding(lacking(part))) continue;
            leftOver += asProfit(part, lacking(part));
            if (!first && !ofRows(scope, column, part).isZero()) first = part;
        }
        const bool takesIt = first == wanted && isRounding(leftOver);
        return ofRows(scope, column, wanted) + (takesIt ? asProfit(wanted, leftOver) : Money());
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
    // A line without a name only keeps the place of a part that has nothing but a rounding difference.
    layout.hidden = [=](const Row& row) {
        return caption(row).isEmpty() && asPrinted(row).isZero();
    };
    return layout;
}

Layout schedulesOf(const Values& values, IncomePart turned, const PartTotal& total) {
    Layout layout = linesByPart(values, "lnRT_PAGESCHS", turned, total);
    const QString schedules = "SUPPORTING SCHEDULES";
    layout.name = nameAmongStatements(values, schedules);
    layout.headings.front() += " - " + schedules;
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
