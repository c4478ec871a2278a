#include "reports/rpt_documents.h"

#include "core/client/selected_client.h"
#include "reports/listings.h"

namespace reports {

RPT_DOCUMENTS::RPT_DOCUMENTS(const QString& caption)
    : ReportScreen("RPT_DOCUMENTS", caption, "_Account_Documents") {
    addBook();
    addMemo();
    chkExclude = addBox("chkExclude", "&Exclude accounts that don't have documents set?", true);
    chkNotes = addBox("chkNotes", "Print document &notes?");
    addLandscape();
}

void RPT_DOCUMENTS::gen_report(printing::ReportRun& run) {
    core::SelectedClient& client = core::selectedClient();
    client.gcDefaultBook = book();
    setHeadings(run, "CHART OF ACCOUNTS WITH ACCOUNT DOCUMENTS");
    run.values.set("llNotes", chkNotes->isChecked());
    run.REPORT_FORM(layout("documents"),
                    accountDocuments(client.gcFileSelected, chkExclude->isChecked()));
}

}  // namespace reports
