// The trial balance by group codes, over rows that core::Group_Round_Data has filled and that the screen
// has chosen and sorted: ACNO, ACNA, ACCOUNT_TYPE, BALANCE, GCODE, GAMT, GAMT_M, SCODE, SAMT and SAMT_M.
// The amounts of groups and sub-groups are those that a run may round.
//
// Values: lcBalDesc, lcPriorYear; llPriorYear for the sub-groups.
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

When has(const char* code, bool wanted = true) {
    return [=](const Scope& scope) { return scope.row().text(code).trimmed().isEmpty() != wanted; };
}

// The code, or the account that has none.
Content codeOrAccount(const char* code) {
    return [isCoded = has(code), code, account = accountTitle()](const Scope& scope) {
        return isCoded(scope) ? scope.row().value(code) : account(scope);
    };
}

// Without a warning: rounded amounts of accounts without a group need not come to 0.
Layout inSections(std::vector<Column> columns) {
    Layout layout;
    layout.columns = std::move(columns);
    layout.shaded = true;
    addSections(layout, {});
    return layout;
}

Column accountBalance(const Values& values) {
    return {"BALANCE", "Account\nBalance", Kind::Amount, false, values.text("lcBalDesc")};
}

Column groupAmount(const Values& values) {
    return {"GAMT", "Grouped\nAmount", Kind::RoundAmount, false, values.text("lcBalDesc")};
}

// The accounts of a group lie apart, and its total stands beside the first.
Layout byAccount(const Values& values) {
    Layout layout = inSections({AccountNumber,
                                AccountName,
                                {"GCODE", "Group Code"},
                                accountBalance(values),
                                groupAmount(values)});
    layout.lines = {wholeRow(layout.columns)};
    layout.lines[0].cells.back().when = [isAlone = has("GCODE", false)](const Scope& scope) {
        return isAlone(scope) || !scope.row().money("GAMT").isZero();
    };
    return layout;
}

Layout byGroup(const Values& values) {
    Layout layout =
        inSections({AccountNumber, AccountName, accountBalance(values), groupAmount(values)});
    Group group = namedGroup(layout, Style::Subheading, "GCODE", {});
    group.foot[0].when = has("GCODE");
    layout.groups.push_back(group);
    layout.lines = {{Style::Plain, {{"ACNO"}, {"ACNA"}, {"BALANCE"}}, has("GCODE"), 1},
                    {Style::Plain, wholeRow(layout.columns).cells, has("GCODE", false)}};
    return layout;
}

Layout comparative(const Values& values) {
    Layout layout =
        inSections({{.name = "GCODE", .heading = "Group Code or Account", .grows = true},
                    {"GAMT", values.text("lcBalDesc"), Kind::RoundAmount},
                    {"GAMT_M", yearBefore(values), Kind::RoundAmount}});
    layout.lines = {{Style::Plain, {{"GCODE", codeOrAccount("GCODE")}, {"GAMT"}, {"GAMT_M"}}}};
    return layout;
}

Layout subGroups(const Values& values) {
    std::vector<Column> columns = {
        {.name = "SCODE", .heading = "Sub-Group Code or Account", .grows = true},
        {"SAMT", values.text("lcBalDesc"), Kind::RoundAmount}};
    if (values.flag("llPriorYear"))
        columns.push_back({"SAMT_M", yearBefore(values), Kind::RoundAmount});
    Layout layout = inSections(std::move(columns));
    layout.name = "SECONDARY GROUP TOTALS";
    // Groups without sub-groups are not among the rows, so these are no totals of all.
    layout.foot.clear();
    layout.groups.back().foot.clear();
    const auto line = [](const Row& row) {
        return tables::valueOf(row.text("SCODE").trimmed().isEmpty() ? row.text("ACNO")
                                                                     : QString());
    };
    layout.groups.push_back(namedGroup(layout, Style::Subheading, "GCODE", "No Group Code"));
    layout.groups.push_back({.by = "SCODE", .key = line});
    layout.lines = {totals(layout, Style::Plain, codeOrAccount("SCODE"))};
    layout.lines[0].when = isFirst;
    return layout;
}

}  // namespace

Names groupedBalanceLayouts() {
    return {
        {"grouped_trial_balance_primary", byAccount},
        {"grouped_trial_balance_primary_by_group", byGroup},
        {"grouped_trial_balance_secondary", subGroups},
        {"grouped_trial_balance_comparative", comparative},
    };
}

}  // namespace layouts
