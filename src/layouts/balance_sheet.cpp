// The balance sheet. The rows come in the order of BS_PART and BS_SECTION, net income among them, with
// liabilities and equity already turned to credit positive. A line shows GCODE and GAMT on llGrouped, else
// ACNA and BALANCE; ACTNO tells liabilities from equity. Pages count on from lnRT_PAGENUMBER.
#include "core/type_sections.h"
#include "layouts/statement.h"

namespace layouts {

namespace {

bool isAsset(const Row& row) { return row.text("BS_PART") == "1"; }
bool isLiability(const Row& row) { return core::isLiability(row.integer("ACTNO")); }

QString partOf(const Row& row) {
    return isAsset(row) ? "Assets" : "Liabilities and Stockholder's Equity";
}

// Stands before the equity.
Line totalLiabilities(const Layout& layout) {
    const auto liabilities = [](const Scope& scope, const QByteArray& column) {
        return scope.report().sum(column, isLiability);
    };
    Line line = figures(layout, Style::Total, text("Total Liabilities"), liabilities);
    line.when = [](const Scope& scope) {
        return !isAsset(scope.row()) && !isLiability(scope.row()) &&
               scope.report().any(isLiability);
    };
    return line;
}

Layout onOnePage(const Values& values, bool) {
    const bool llGrouped = values.flag("llGrouped");
    Layout layout = statement(values, "lnRT_PAGENUMBER", {llGrouped ? "GAMT" : "BALANCE"});
    layout.lines = {statementItem(layout, field(llGrouped ? "GCODE" : "ACNA"))};
    Group section = namedGroup(layout, Style::Subheading, "BS_SECTION", {});
    section.head.insert(section.head.begin(), totalLiabilities(layout));
    Group part = captionedGroup(layout, Style::Heading, "BS_PART", partOf);
    part.foot.front().style = Style::GrandTotal;
    layout.groups = {part, section};
    return justified(layout, values);
}

Layout onTwoPages(const Values& values, bool isRounded) {
    Layout layout = onOnePage(values, isRounded);
    layout.groups.front().newPage = true;
    return layout;
}

}  // namespace

Names balanceSheetLayouts() {
    return {
        rounded("balance_sheet_rounded", onOnePage),
        rounded("balance_sheet_rounded_2pages", onTwoPages),
        notRounded("balance_sheet_not_rounded", onOnePage),
        notRounded("balance_sheet_not_rounded_2pages", onTwoPages),
        notRounded("balance_sheet_compilation_proforma", onOnePage),
        notRounded("balance_sheet_compilation_proforma_2pages", onTwoPages),
    };
}

}  // namespace layouts
