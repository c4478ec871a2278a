#include "reports/rpt_chart_of_accounts.h"

#include "core/account_rows.h"
#include "core/client/selected_client.h"
#include "core/dates.h"
#include "reports/departments.h"
#include "reports/listings.h"

namespace reports {

namespace {

enum Balances { Beginning = 1, Adjusted, None };

}  // namespace

RPT_CHART_OF_ACCOUNTS::RPT_CHART_OF_ACCOUNTS(const QString& caption)
    : ReportScreen("RPT_CHART_OF_ACCOUNTS", caption, "_Chart_of_Accounts") {
    addBook();
    fields->add(opgInclBalances = new classes::a_optiongroup(
                    "opgInclBalances",
                    {"Include Be&ginning Trial Balance amounts",
                     "Include &Adjusted Trial Balance amounts", "Do &NOT include any balances"}));
    addMemo();
    addDepartments();
    addLandscape();
}

void RPT_CHART_OF_ACCOUNTS::gen_report(printing::ReportRun& run) {
    core::SelectedClient& client = core::selectedClient();
    client.gcDefaultBook = book();
    const int balances = opgInclBalances->chosen();
    static const QStringList with{"- WITH BEGINNING TRIAL BALANCE",
                                  "- WITH ADJUSTED TRIAL BALANCE"};
    setHeadings(run, "CHART OF ACCOUNTS " + with.value(balances - 1));
    run.values.set("lnInclBalances", balances);
    run.values.set("lcCurrentPeriod", core::SayDate(client.gdYr_End, 9));

    const QByteArray balance = core::balanceField(book(), 0, balances == Beginning ? "BB" : "EB");
    const QString name =
        layout(balances == None ? "chart_of_accounts_NO_BALANCES" : "chart_of_accounts");
    eachDepartmentPart(
        run, chkGrpbyDept->isChecked(), chartOfAccounts(client.gcFileSelected, balance),
        [&](const tables::RowList& PRINREPORT) { run.REPORT_FORM(name, PRINREPORT); });
}

}  // namespace reports
