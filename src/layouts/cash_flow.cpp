// The statement of cash flows. The items have DESC, SOURCES and USES, and come in the order of SORTCODE,
// which alone tells their section. Values: lnNetIncome or, rounded, lnNI_Rounded (a profit is positive),
// lnChgInCash and lnCashBOY. Pages count on from lnRT_PAGENUMBER.
#include "layouts/statement.h"

namespace layouts {

namespace {

enum Activity { Operating, Investing, Financing };

int activityOf(const Row& row) {
    const QString code = row.text("SORTCODE");
    return code == "4" ? Investing : code == "5" ? Financing : Operating;
}

bool isOperating(const Row& row) { return activityOf(row) == Operating; }

// The codes 2 and 3 share a heading: an item that was edited gets the one or the other by its sign, whether it
// is an asset or not.
QString kindOf(const Row& row) {
    if (!isOperating(row)) return {};
    return row.text("SORTCODE") == "1" ? "Items not affecting cash:"
                                       : "Changes in operating assets and liabilities:";
}

QString activityName(int activity) {
    static const QStringList names{"Operating", "Investing", "Financing"};
    return names[activity] + " Activities";
}

Line heading(const Layout& layout, int activity) {
    return across(layout, Style::Heading, text("Cash Flows from " + activityName(activity)));
}

// `beside` counts with the activity's items.
Line netCash(const Layout& layout, int activity, Money beside) {
    const auto net = [=](const Scope& scope) {
        return beside +
               scope.sum("FLOW", [=](const Row& row) { return activityOf(row) == activity; });
    };
    const Content caption = [=](const Scope& scope) {
        return (net(scope) < Money() ? "Net Cash Used in " : "Net Cash Provided by ") +
               activityName(activity);
    };
    return statementLine(layout, Style::Total, caption,
                         [=](const Scope& scope) { return tables::valueOf(net(scope)); });
}

void append(Lines& lines, const Lines& more, const When& when) {
    for (Line line : more) {
        line.when = when;
        lines.push_back(line);
    }
}

void addActivities(Layout& layout, Money netIncome) {
    const Line income =
        statementLine(layout, Style::Plain, text(netIncome < Money() ? "Net Loss" : "Net Income"),
                      amount(netIncome), 1);
    Group activities{.by = "",
                     .key = [](const Row& row) { return tables::valueOf(activityOf(row)); }};
    for (const int activity : {Operating, Investing, Financing}) {
        const When isThisOne = [=](const Scope& scope) {
            return activityOf(scope.row()) == activity;
        };
        append(activities.head, {heading(layout, activity)}, isThisOne);
        if (activity == Operating) append(activities.head, {income}, isThisOne);
        append(activities.foot,
               {netCash(layout, activity, activity == Operating ? netIncome : Money())}, isThisOne);
    }
    // Net income is an operating flow even when there is no other.
    append(layout.head, {heading(layout, Operating), income, netCash(layout, Operating, netIncome)},
           [](const Scope& scope) { return !scope.any(isOperating); });

    Line kind = across(layout, Style::Plain, textOf(kindOf));
    kind.indent = 1;
    layout.groups = {activities, {.by = "", .head = {kind}, .key = [](const Row& row) {
                                      return tables::valueOf(kindOf(row));
                                  }}};
    append(layout.lines, {statementItem(layout, field("DESC"), 2)},
           [](const Scope& scope) { return isOperating(scope.row()); });
    append(layout.lines, {statementItem(layout, field("DESC"))},
           [](const Scope& scope) { return !isOperating(scope.row()); });
}

Layout cashFlow(const Values& values, bool isRounded) {
    const auto flow = [](const Row& row) { return row.money("SOURCES") - row.money("USES"); };
    Layout layout = statement(values, "lnRT_PAGENUMBER", {.name = "FLOW", .computed = flow});
    addActivities(layout, values.money(isRounded ? "lnNI_Rounded" : "lnNetIncome"));

    const Money change = values.money("lnChgInCash"), atStart = values.money("lnCashBOY");
    layout.foot = {
        statementLine(layout, Style::Total,
                      text(change < Money() ? "Net Decrease in Cash" : "Net Increase in Cash"),
                      amount(change)),
        statementLine(layout, Style::Plain, text("Cash at Beginning of Year"), amount(atStart)),
        statementLine(layout, Style::GrandTotal, text("Cash at End of Year"),
                      amount(atStart + change))};
    if (values.flag("llRJustify"))
        layout.foot[1].cells.front().align = Align::Right;  // between totals
    return justified(layout, values);
}

}  // namespace

Names cashFlowLayouts() {
    return {rounded("cash_flow_rounded", cashFlow), notRounded("cash_flow_not_rounded", cashFlow)};
}

}  // namespace layouts
