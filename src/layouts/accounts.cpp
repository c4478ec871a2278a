// A line for each account. The rows have ACNO, ACNA and ACCOUNT_TYPE, and the columns named here.
#include <algorithm>

#include "core/client/selected_client.h"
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

// llZeroBal leaves out the accounts that are at zero before adjustments and have none. Whoever
// doesn't say llPriorYr at all, as the Visual Trial Balance, has no BB.
Layout workingTrialBalance(const Values& values) {
    std::vector<Column> columns = {{"BB", "Beginning\nBalance", Kind::Amount},
                                   UnadjustedBalance,
                                   Adjustments,
                                   AdjustedBalance};
    if (tables::isMissing(values.value("llPriorYr"))) columns.erase(columns.begin());
    if (values.flag("llPriorYr"))
        columns = {{"ATB", "Balance\n" + values.text("lcBalDesc"), Kind::Amount}};
    columns.push_back(WorkPaper);
    Layout layout = accounts(values, columns);
    if (values.flag("llZeroBal"))
        layout.hidden = [](const Row& row) {
            return row.money("JE").isZero() && row.money("TB").isZero();
        };
    return layout;
}

// What the totals that are handed over have more than the accounts is the year's result.
Lines balancedSection(const QByteArray& section) {
    const When isIt = [section](const Scope& scope) {
        return scope.row().text("ACCOUNT_TYPE") == section;
    };
    const auto result = [&](const QByteArray& side) {
        const QByteArray total = section + "_" + side;
        const auto lacking = [=](const Scope& scope) {
            return scope.row().money(total) - scope.sum(side).absolute();
        };
        const bool isIncome = (side == "CREDITS") == (section == "BS");
        return Line{Style::Plain,
                    {{"ACNO", text(isIncome ? "Net Income" : "Net Loss"), 2},
                     {side, [=](const Scope& scope) { return tables::valueOf(lacking(scope)); }}},
                    [=](const Scope& scope) { return isIt(scope) && !lacking(scope).isZero(); }};
    };
    const Line total{Style::GrandTotal,
                     {{"ACNO", text("Total"), 2},
                      {"DEBITS", field(section + "_DEBITS")},
                      {"CREDITS", field(section + "_CREDITS")}},
                     isIt};
    return {result("DEBITS"), result("CREDITS"), total};
}

Line debitsOutOfBalance() {
    const auto excess = [](const Scope& scope) {
        return scope.sum("DEBITS") + scope.sum("CREDITS");
    };
    const Content shown = [=](const Scope& scope) {
        return tables::valueOf(excess(scope).absolute());
    };
    return {Style::Warning,
            {{"ACNO", text("OUT OF BALANCE"), 2},
             {"DEBITS", shown, 1, [=](const Scope& scope) { return excess(scope).cents() > 0; }},
             {"CREDITS", shown, 1, [=](const Scope& scope) { return excess(scope).cents() < 0; }}},
            [=](const Scope& scope) { return !excess(scope).isZero(); }};
}

// MEMOBAL, DEBITS, CREDITS (negative), WPREF, and the department's BS_DEBITS, BS_CREDITS, IS_DEBITS and
// IS_CREDITS, which include the year's result. llZeroBal leaves out the accounts without any amount.
Layout summarizedAdjustments(const Values& values) {
    Layout layout =
        accounts(values, {balanceBefore(values),
                          {"DEBITS", "Debit", Kind::Amount, false, "Adjusted Trial Balance"},
                          {"CREDITS", "Credit", Kind::Amount, false, "Adjusted Trial Balance"},
                          WorkPaper});
    const When isDebit = [](const Scope& scope) { return scope.row().money("CREDITS").isZero(); };
    layout.lines[0].cells = {{"ACNO"},
                             {"ACNA"},
                             {"MEMOBAL"},
                             {.column = "DEBITS", .when = isDebit},
                             {"CREDITS", creditOf("CREDITS")},
                             {"WPREF"}};

    Lines& foot = layout.groups.back().foot;
    foot[0].style = Style::Subtotal;
    foot[0].cells.back().content = creditsIn("CREDITS");
    for (const char* section : {"BS", "IS"})
        std::ranges::copy(balancedSection(section), std::back_inserter(foot));
    layout.foot.clear();
    footOfBalance(layout, values).clear();
    if (values.flag("llShowOutofBal")) footOfBalance(layout, values) = {debitsOutOfBalance()};

    if (values.flag("llZeroBal"))
        layout.hidden = [](const Row& row) {
            return row.money("DEBITS").isZero() && row.money("CREDITS").isZero() &&
                   row.money("MEMOBAL").isZero();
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
    const QString beginning = "Beginning Balance\nYear Ending " + thisYear;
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
    layout.groups.push_back(
        {.by = "GROUP",
         .head = {across(layout, Style::Subheading, nameIn("GROUP", "No Group Code"))}});
    return layout;
}

// BB1 and BB2, each headed by its book (lcBook1, lcBook2) and year (lcBalDesc1, lcBalDesc2).
Layout trialBalanceComparison(const Values& values) {
    const auto side = [&](const QByteArray& n) {
        const int book = std::clamp(values.text("lcBook" + n).toInt(), 1, 3);
        const QString heading =
            QString("Book %1 %2").arg(book).arg(core::selectedClient().gcBT[book]);
        return Column{"BB" + n, heading.trimmed() + "\n" + values.text("lcBalDesc" + n).trimmed(),
                      Kind::Amount};
    };
    const Column difference{
        .name = "DIFFERENCE",
        .heading = "Difference",
        .kind = Kind::Amount,
        .computed = [](const Row& row) { return row.money("BB1") - row.money("BB2"); }};
    Layout layout = accounts(values, {side("1"), side("2"), difference});
    if (values.flag("llGrpByAcType")) layout.groups.push_back(typeGroup(layout, Style::Subheading));
    return layout;
}

}  // namespace

Names accountLayouts() {
    return {
        {"working_trial_balance", workingTrialBalance},
        {"adjusted_trial_balance", summarizedAdjustments},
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
        {"trial_balance_comparison_report", trialBalanceComparison},
    };
}

}  // namespace layouts
