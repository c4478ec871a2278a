// Receipts and disbursements. There is a row for each line of a distribution, with ACNO, AMT_B, DESC_B
// and the ACNA of its account, and with HTNO_A, REFNO, DATE, PAYEE, DESC_A, AMT_A and POSTED_TO of its
// transaction, whose first row is the HEADER.
//
// Values of the listings: lnSort (2: by date), llMonthSub, llInclDist.
#include <QLocale>

#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

const Column Payee{.name = "PAYEE", .heading = "Payee", .grows = true};

QString monthOf(const Row& row) {
    const QDate date = row.date("DATE");
    return date.isValid() ? QLocale::c().toString(date, u"MMMM yyyy") : "No Date";
}

bool isHeader(const Row& row) { return row.flag("HEADER"); }

Layout listing(const QString& payee, const Values& values) {
    Layout layout;
    layout.shaded = true;
    layout.columns = {Reference,
                      EntryDate,
                      {.name = "PAYEE", .heading = payee, .grows = true},
                      {.name = "DESC_A", .heading = "Description", .grows = true},
                      {"AMT_A", "Amount", Kind::Amount},
                      {"POSTED_TO", "Posted To"}};
    if (values.integer("lnSort") == 2) std::swap(layout.columns[0], layout.columns[1]);
    const QByteArray left = layout.columns[0].name;

    layout.lines = {wholeRow(layout.columns)};
    layout.lines[0].when = [](const Scope& scope) { return isHeader(scope.row()); };
    if (values.flag("llInclDist")) {
        layout.columns.insert(layout.columns.begin() + 4,
                              {"AMT_B", "Distribution\nDebit (Credit)", Kind::Amount});
        layout.lines.push_back({.style = Style::Note,
                                .cells = {{left, field("ACNO"), 2},
                                          {"PAYEE", field("ACNA")},
                                          {"DESC_A", field("DESC_B")},
                                          {"AMT_B"}},
                                .indent = 1});
    }

    const auto total = [&](Style style, Content caption) {
        return Line{style,
                    {{left, std::move(caption), 4},
                     {"AMT_B", sum("AMT_B")},
                     {"AMT_A", sum("AMT_A", isHeader)}}};
    };
    if (values.flag("llMonthSub"))
        layout.groups.push_back(
            {.by = "",
             .head = {across(layout, Style::Heading, textOf(monthOf))},
             .foot = {total(Style::Total,
                            textOf([](const Row& row) { return "Total " + monthOf(row); }))},
             .key = [](const Row& row) { return tables::valueOf(monthOf(row)); }});
    layout.groups.push_back({.by = "HTNO_A", .together = true});
    layout.foot = {total(Style::GrandTotal, text("Total"))};
    return layout;
}

Layout byAccountAndPayee(const Values&) {
    Layout layout;
    layout.columns = {Payee, EntryDate, Reference, {"AMT_B", "Amount", Kind::Amount}};
    layout.groups = {
        {"ACNO",
         {across(layout, Style::Heading, accountTitle())},
         {totals(layout, Style::Total, accountTitle("Total "))}},
        {.by = "PAYEE",
         .foot = {totals(layout, Style::Subtotal, nameIn("PAYEE", "No Payee", "Total "))}}};
    layout.foot = {totals(layout, Style::GrandTotal, text("Total"))};
    return layout;
}

}  // namespace

Names cashLayouts() {
    return {
        {"cash_receipts_listing", std::bind_front(listing, "Received From")},
        {"cash_disb_listing", std::bind_front(listing, Payee.heading)},
        {"cash_disb_payee", byAccountAndPayee},
    };
}

}  // namespace layouts
