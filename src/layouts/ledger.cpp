// Each account from its opening balance to its closing one. The rows have ACNO, ACNA, DATE, JCODE, REFNO,
// PAYEE, DESC, AMT and RECTYPE: "A" for the opening balance, "B" for what was posted.
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

bool isPosted(const Row& row) { return row.text("RECTYPE") != "A"; }

Line closing(Style style, const QString& caption) {
    return {style,
            {{"DATE", text(caption), 5},
             {"DEBIT", debitsIn("AMT", isPosted)},
             {"CREDIT", creditsIn("AMT", isPosted)},
             {"BALANCE", sum("AMT")}}};
}

Layout generalLedger(const Values&) {
    Layout layout;
    layout.shaded = true;
    layout.columns = {EntryDate,
                      {"JCODE", "Jrl"},
                      Reference,
                      {.name = "PAYEE", .heading = "Payee", .grows = true},
                      {.name = "DESC", .heading = "Description", .grows = true},
                      Debit,
                      Credit,
                      {"BALANCE", "Balance", Kind::Amount}};
    layout.groups = {{"ACNO",
                      {across(layout, Style::Heading, accountTitle())},
                      {closing(Style::Subtotal, "Closing Balance")}}};
    const Cell balance{"BALANCE", running("AMT")};
    layout.lines = {{Style::Plain,
                     {{"DATE"}, {"PAYEE", text("Opening Balance"), 2}, balance},
                     [](const Scope& scope) { return !isPosted(scope.row()); }},
                    {Style::Plain,
                     {{"DATE"},
                      {"JCODE"},
                      {"REFNO"},
                      {"PAYEE"},
                      {"DESC"},
                      {"DEBIT", debitOf("AMT")},
                      {"CREDIT", creditOf("AMT")},
                      balance},
                     [](const Scope& scope) { return isPosted(scope.row()); }}};
    layout.foot = {closing(Style::GrandTotal, "Total All Accounts")};
    return layout;
}

}  // namespace

Names ledgerLayouts() { return {{"general_ledger", generalLedger}}; }

}  // namespace layouts
