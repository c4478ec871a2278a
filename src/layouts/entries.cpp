#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

// An amount stands in one of the two columns; the other one stays empty.
Cell unlessZero(const QByteArray& column) {
    return {.column = column,
            .when = [column](const Scope& scope) { return !scope.row().money(column).isZero(); }};
}

Layout linesOfOneAccount(const Values& values) {
    Layout layout;
    layout.columns = {{"DATE", "Date", Kind::Date},
                      {"REFNO", "Reference"},
                      {.name = "DESC", .heading = "Description", .grows = true},
                      {"DEBIT", "Debit", Kind::Amount},
                      {"CREDIT", "Credit", Kind::Amount}};
    const Content account = text(values.text("lcAcctInfo"));
    const Content reference =
        textOf([](const Row& row) { return "Total " + row.text("REFNO").trimmed(); });
    const auto isFirst = [](const Scope& scope) { return scope.isFirst(); };

    // All rows are one group, whose heading stands on every page.
    layout.groups = {{.by = "", .head = {across(layout, Style::Heading, account)}}, {.by = "HTNO"}};
    layout.lines = {
        {.cells = {{"DATE"}, {"REFNO"}, {"DESC"}, unlessZero("DEBIT"), unlessZero("CREDIT")}},
        {Style::Note, {{"DESC", field("NOTES")}}, isFirst}};
    if (values.flag("llSubtotals"))
        layout.groups.back().foot = {totals(layout, Style::Subtotal, reference), {Style::Blank}};
    if (values.flag("llTotals")) layout.foot = {totals(layout, Style::GrandTotal, text("Totals"))};
    return layout;
}

}  // namespace

Names entryLayouts() { return {{"file_account_add_edit_viewjournal", linesOfOneAccount}}; }

}  // namespace layouts
