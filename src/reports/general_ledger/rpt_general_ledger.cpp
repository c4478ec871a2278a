#include "reports/general_ledger/rpt_general_ledger.h"

#include "core/client/selected_client.h"
#include "core/dates.h"
#include "core/ledger/entry.h"
#include "reports/general_ledger/ledger_rows.h"

namespace reports {

RPT_GENERAL_LEDGER::RPT_GENERAL_LEDGER(const QString& caption)
    : ReportScreen("RPT_GENERAL_LEDGER", caption.isEmpty() ? "" : "General Ledger",
                   "_General_Ledger") {
    addBook();
    accounts_ = new lookups::AccountRangeBoxes(*this, *fields);
    fields->add("S&tart Date", cntStartDate = new classes::a_cntdatepicker("cntStartDate"));
    fields->add("End &Date", cntEndDate = new classes::a_cntdatepicker("cntEndDate"));
    addMemo();
    addLandscape();
    const QDate yearEnd = core::selectedClient().gdYr_End;
    cntStartDate->setDate(core::firstDayOfYear(yearEnd));
    cntEndDate->setDate(yearEnd);
}

void RPT_GENERAL_LEDGER::gen_report(printing::ReportRun& run) {
    const core::Period period = {cntStartDate->date(), cntEndDate->date()};
    setHeadings(run, "GENERAL LEDGER .. " + period.text(4));
    run.REPORT_FORM(layout("general_ledger"),
                    generalLedgerRows(core::selectedClient().gcFileSelected, book(),
                                      accounts_->range(), period));
}

}  // namespace reports
