#include "printing/blank_form_report_specification.h"

#include "core/account_rows.h"
#include "core/client/selected_client.h"

namespace printing {

blank_form_report_specification::blank_form_report_specification(const QString& caption, bool llPTF)
    : ReportScreen("blank_form_report_specification", caption, "_Chart_of_Accounts") {
    addBook();
    addMemo();
    addLandscape();
    setToFile(llPTF);
}

void blank_form_report_specification::gen_report(ReportRun& run) {
    const tables::RowList PRINREPORT =
        core::accountRows(core::selectedClient().gcFileSelected,
                          {"ACTYPE", "BB" + QByteArray::number(book()) + " AS BALANCE"});
    setHeadings(run, "CHART OF ACCOUNTS");
    run.values.set("lnInclBalances", 1);
    run.REPORT_FORM(layout("chart_of_accounts"), PRINREPORT);
}

}  // namespace printing
