// A line for each account. The rows have ACNO, ACNA and ACCOUNT_TYPE, and the columns named here.
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

Column growing(Column column) {
    column.grows = true;
    return column;
}

Layout accounts(const Values& values, const std::vector<Column>& columns) {
    Layout layout;
    layout.columns = {AccountNumber, AccountName};
    layout.columns.insert(layout.columns.end(), columns.begin(), columns.end());
    layout.lines = {wholeRow(layout.columns)};
    if (values.flag("llExtraLine")) layout.lines.push_back({Style::WriteIn});
    layout.shaded = true;
    addSections(layout, values);
    return layout;
}

// llZeroBal leaves out the accounts that are at zero before adjustments and have none.
Layout workingTrialBalance(const Values& values) {
    std::vector<Column> columns = {{"BB", "Beginning\nBalance", Kind::Amount},
                                   {"TB", "Unadjusted\nTrial Balance", Kind::Amount},
                                   {"JE", "Adjustments", Kind::Amount},
                                   {"ATB", "Adjusted\nTrial Balance", Kind::Amount}};
    if (values.flag("llPriorYr"))
        columns = {{"ATB", "Balance\n" + values.text("lcBalDesc"), Kind::Amount}};
    columns.push_back({"WPREF", "W/P\nRef."});
    Layout layout = accounts(values, columns);
    if (values.flag("llZeroBal"))
        layout.hidden = [](const Row& row) {
            return row.money("JE").isZero() && row.money("TB").isZero();
        };
    return layout;
}

Layout chartOfAccounts(const Values& values) {
    const QString balance = values.integer("lnInclBalances") == 1
                                ? "Beginning\nTrial Balance"
                                : "Adjusted Trial Balance\n" + values.text("lcCurrentPeriod");
    return accounts(values, {AccountType, {"BALANCE", balance, Kind::Amount}});
}

Layout documents(const Values& values) {
    Layout layout = accounts(values, {growing({"DOCPATH1", "Document"})});
    layout.columns[1].grows = false;  // paths need the room
    if (values.flag("llNotes"))
        layout.lines.push_back({Style::Note, {{"ACNA", field("DOCNOTES1"), 2}}});
    return layout;
}

Layout beginningBalances(const Values& values) {
    const QString year = values.text("lcBalDesc"), thisYear = values.text("lcCurrentPeriod");
    const QString beginning = "Beginning Balance\n" + thisYear;
    std::vector<Column> columns = {
        AccountType,
        {"BB", values.flag("llPriorYr") ? "Balance\n" + year : beginning, Kind::Amount}};
    if (values.flag("llIncludeCY")) columns.push_back({"CYBB", beginning, Kind::Amount});
    return accounts(values, columns);
}

const Column GroupCode = growing({"GROUP", "Group Code"});
const Column SubGroupCode = growing({"SUBGROUP", "Sub-Group Code"});

Layout groupedAccounts(const Values& values, std::vector<Column> columns) {
    if (values.flag("llAcType")) columns.push_back(growing(AccountType));
    Layout layout = accounts(values, columns);
    layout.headings += "Group:  " + values.text("lcGroupDesc");
    return layout;
}

Layout accountsByGroup(const Values& values) {
    Layout layout = groupedAccounts(values, {SubGroupCode});
    const auto groupOf = [](const Row& row) {
        const QString code = row.text("GROUP").trimmed();
        return code.isEmpty() ? "No Group Code" : code;
    };
    layout.groups.push_back(
        {.by = "GROUP", .head = {across(layout, Style::Subheading, textOf(groupOf))}});
    return layout;
}

}  // namespace

Names accountLayouts() {
    return {
        {"working_trial_balance", workingTrialBalance},
        {"chart_of_accounts", chartOfAccounts},
        {"chart_of_accounts_NO_BALANCES",
         [](const Values& values) { return accounts(values, {growing(AccountType)}); }},
        {"documents", documents},
        {"beginning_prior_year_balance", beginningBalances},
        {"grouped_accounts_listing",
         [](const Values& values) {
             return groupedAccounts(values, {GroupCode, SubGroupCode});
         }},
        {"grouped_accounts_listing_by_group", accountsByGroup},
    };
}

}  // namespace layouts
