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
    layout.columns = {EntryDate,
                      Reference,
                      {.name = "DESC", .heading = "Description", .grows = true},
                      Debit,
                      Credit};
    const Content account = text(values.text("lcAcctInfo"));
    const Content reference =
        textOf([](const Row& row) { return "Total " + row.text("REFNO").trimmed(); });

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

Line bothSides(Style style, const QString& caption) {
    return {
        style,
        {{"REFNO", text(caption), 5}, {"DEBIT", debitsIn("AMT")}, {"CREDIT", creditsIn("AMT")}}};
}

// HTNO, REFNO, DATE, JCODE and DESC of the entry; ACNO, ACNA and AMT of the line. Entries have no totals
// here: without their lines of the income statement they balance only all together.
Layout summaryEntries(const Values&) {
    Layout layout;
    layout.columns = {Reference, EntryDate, {"JCODE", "Journal"}, AccountNumber, AccountName,
                      Debit,     Credit};
    layout.groups = {{.by = "HTNO",
                      .head = {{Style::Subheading,
                                {{"REFNO"}, {"DATE"}, {"JCODE"}, {"ACNO", field("DESC"), 4}}}},
                      .together = true}};
    layout.lines = {
        {.cells = {{"ACNO"}, {"ACNA"}, {"DEBIT", debitOf("AMT")}, {"CREDIT", creditOf("AMT")}}}};
    layout.foot = {bothSides(Style::GrandTotal, "Total All Entries")};
    return layout;
}

// The same, and the entry's NOTES, POST where it is one of the book's, and STATUS where it is posted.
Layout journalEntries(const Values& values) {
    Layout layout = summaryEntries(values);
    Group& entry = layout.groups[0];
    entry.head[0].cells.push_back(
        {.column = "DEBIT",
         .content = textOf([](const Row& row) {
             return QString(row.flag("POST") ? "NOT POSTED" : "NOT IN THIS BOOK");
         }),
         .span = 2,
         .when =
             [](const Scope& scope) {
                 return !scope.row().flag("POST") || !scope.row().flag("STATUS");
             },
         .align = Align::Right});
    entry.head.push_back({Style::Note, {{"ACNO", field("NOTES"), 2}}});
    entry.foot = {bothSides(Style::Subtotal, {})};
    return layout;
}

}  // namespace

Names entryLayouts() {
    return {
        {"file_account_add_edit_viewjournal", linesOfOneAccount},
        {"journal_entries", journalEntries},
        {"journal_entries_summary", summaryEntries},
    };
}

}  // namespace layouts
