// The adjusted trial balance with each adjustment on a line of its own. The rows have ACNO, PK, ACNA,
// ACCOUNT_TYPE, DEPARTMENT, ACTYPE, MEMOBAL, TB, JE (missing where there is none), REFNO, ATB, WPREF and
// nCount, and in each of them stand the totals of its department that are named below.
//
// Values: llGrpByDept, llAllDepts, llShowOutofBal; llZeroBal; llPriorYr with lcPriorYear.
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

Layout adjustments(const Values& values, std::vector<Column> columns) {
    Layout layout;
    layout.columns = std::move(columns);
    layout.shaded = true;
    if (values.flag("llZeroBal"))
        layout.hidden = [llPriorYr = values.flag("llPriorYr")](const Row& row) {
            return row.money("MEMOBAL").isZero() &&
                   (llPriorYr ? row.money("ATB").isZero()
                              : row.isMissing("JE") && row.money("TB").isZero());
        };
    return layout;
}

// Of M_, U_ and A_ with these letters behind them.
Line sectionTotals(Style style, const QString& caption, const QByteArray& sections) {
    const auto total = [sections](const QByteArray& prefix) -> Content {
        return [=](const Scope& scope) {
            tables::Money all;
            for (const char section : sections)
                all += scope.row().money(prefix + section);
            return tables::valueOf(all);
        };
    };
    return {style,
            {{"ACNO", text(caption), 2},
             {"MEMOBAL", total("M_")},
             {"TB", total("U_")},
             {"JE", difference(total("A_"), total("U_"))},
             {"ATB", total("A_")}}};
}

// In the order of their numbers assets and liabilities may be mixed, so their totals follow at the end.
Lines summary(const Layout& layout) {
    return {{Style::Blank},
            across(layout, Style::Subheading, text("Summary")),
            sectionTotals(Style::Plain, "Assets", "A"),
            sectionTotals(Style::Plain, "Liabilities", "L"),
            sectionTotals(Style::Plain, "Equity (Assets less Liabilities)", "Q"),
            {Style::Blank},
            sectionTotals(Style::Plain, "Revenues", "R"),
            sectionTotals(Style::Plain, "Expenses", "E"),
            sectionTotals(Style::Total, "Net (Income) Loss", "RE")};
}

enum Option { Bare = 0, WorkPapers = 1, Types = 2 };

Layout enumerated(int options, const Values& values) {
    Layout layout = adjustments(values, {AccountNumber, AccountName, UnadjustedBalance, Adjustments,
                                         Reference, AdjustedBalance});
    if (options & WorkPapers) {
        layout.columns.insert(layout.columns.begin() + 2, balanceBefore(values));
        layout.columns.push_back(WorkPaper);
    }
    addSections(layout, values);
    std::ranges::copy(summary(layout), std::back_inserter(footOfBalance(layout, values)));
    if (options & Types) layout.groups.push_back(typeGroup(layout, Style::Subheading));
    addSpreadAccounts(layout);
    return layout;
}

// The two columns of one statement, "BS" or "IS", with BS_DEBITS, BS_CREDITS and NI_BS or their like.
struct Statement {
    QByteArray section;
    QString heading;
    QByteArray debits = section + "_DEBITS", credits = section + "_CREDITS";

    Content only(Content content) const {
        return [section = section, content](const Scope& scope) {
            return scope.row().text("ACCOUNT_TYPE") == section ? content(scope) : tables::Value();
        };
    }

    // The year's result stands where it makes up for the other side: a profit among the debits of the
    // income statement, and among the credits of the balance sheet.
    void addSide(const QByteArray& side, Line& sums, Line& result, Line& total) const {
        const bool takesProfit = (side == credits) == (section == "BS");
        const When takesResult = [=](const Scope& scope) {
            const Money profit = scope.row().money("IS_CREDITS") - scope.row().money("IS_DEBITS");
            return takesProfit ? profit > Money() : profit < Money();
        };
        const QByteArray NI = "NI_" + section;
        const Content withResult = [=](const Scope& scope) {
            return tables::valueOf(scope.row().money(side) + scope.row().money(NI));
        };
        sums.cells.push_back({side});
        result.cells.push_back({side, field(NI), 1, takesResult});
        total.cells.push_back({side, withResult, 1, takesResult});
        total.cells.push_back({side});
    }
};

// The accounts of both statements may be mixed. NI_MEMOBAL, NI_TB and NI_JE are positive for a profit.
Layout worksheet(const Values& values) {
    Layout layout = adjustments(values, {AccountNumber, AccountName, balanceBefore(values),
                                         UnadjustedBalance, Adjustments, Reference});
    layout.landscape = true;
    Line sums = totals(layout, Style::Subtotal, text("Total Accounts"));
    Line result{Style::Plain,
                {{"ACNO", text("Net Income (Loss)"), 2},
                 {"MEMOBAL", field("NI_MEMOBAL")},
                 {"TB", field("NI_TB")},
                 {"JE", field("NI_JE")}}};
    Line total{Style::GrandTotal, {{"ACNO", text("Total"), 2}}};
    std::vector<Cell> closing;
    for (const Statement& of : {Statement{"BS", "Balance Sheet"}, {"IS", "Income Statement"}}) {
        layout.columns.push_back({of.debits, "Debit", Kind::Amount, false, of.heading});
        layout.columns.push_back({of.credits, "Credit", Kind::Amount, false, of.heading});
        closing.push_back({of.debits, of.only(debitOf("ATB"))});
        closing.push_back({of.credits, of.only(creditOf("ATB"))});
        of.addSide(of.debits, sums, result, total);
        of.addSide(of.credits, sums, result, total);
    }
    layout.columns.push_back(WorkPaper);
    addDepartments(layout, values);
    footOfBalance(layout, values) = {sums, result, total};
    addSpreadAccounts(layout, closing);
    return layout;
}

}  // namespace

Names adjustmentLayouts() {
    return {
        {"adjusted_trial_balance2", std::bind_front(enumerated, Bare)},
        {"adjusted_trial_balance3", std::bind_front(enumerated, WorkPapers)},
        {"adjusted_trial_balance4", worksheet},
        {"adjusted_trial_balance5", std::bind_front(enumerated, Types)},
        {"adjusted_trial_balance6", std::bind_front(enumerated, WorkPapers | Types)},
    };
}

}  // namespace layouts
