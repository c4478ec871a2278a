#include "statements/proforma/rpt_balance_sheet_proforma.h"

#include "core/client/selected_client.h"
#include "statements/headings.h"

namespace statements {

RPT_BALANCE_SHEET_PROFORMA::RPT_BALANCE_SHEET_PROFORMA(const QString& caption)
    : ProformaScreen(
          "RPT_BALANCE_SHEET_PROFORMA", caption.isEmpty() ? "Balance Sheet Proforma" : caption,
          "_Balance_Sheet_Account_Proforma",
          {"Compilation Format - One Page  (Assets, Liabilites, and Equity on one page)",
           "Compilation Format - Two Pages (Assets on one, Liabilities && Equity on page two)"},
          "lblMemo") {
    spnPageNumber = addPageNumber("spnPageNumber", 3);
    addJustification();
    addLandscape("&Landscape");
}

void RPT_BALANCE_SHEET_PROFORMA::gen_report(printing::ReportRun& run) {
    const core::SelectedClient& client = core::selectedClient();
    setHeadings(run, "BALANCE SHEET PROFORMA");
    if (!isCompilation()) {
        run.REPORT_FORM(layout("balance_sheet_account_proforma"),
                        balanceSheetYears(client.gcFileSelected, shownYears(), run.values));
        return;
    }
    constexpr int OnTwoPages = 3;
    setCompilationHead(run, client.gcCompany.trimmed(), "BALANCE SHEET", yearEndText(year()));
    run.values.set("lnRT_PAGENUMBER", spnPageNumber->value() - 1);
    run.REPORT_FORM(opgFormat->chosen() == OnTwoPages ? "balance_sheet_compilation_proforma_2pages"
                                                      : "balance_sheet_compilation_proforma",
                    compiledBalanceSheet(client.gcFileSelected, book(), year()));
}

}  // namespace statements
