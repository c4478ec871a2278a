#include "reports/rpt_journals_listing.h"

#include "core/client/selected_client.h"
#include "reports/listings.h"

namespace reports {

RPT_JOURNALS_LISTING::RPT_JOURNALS_LISTING(const QString& caption)
    : ReportScreen("RPT_JOURNALS_LISTING", caption, "_Journals_Listing") {
    addMemo();
    addLandscape();
}

void RPT_JOURNALS_LISTING::gen_report(printing::ReportRun& run) {
    setHeadings(run, "JOURNALS LISTING");
    run.REPORT_FORM(layout("journals_listing"), journals(core::selectedClient().gcFileSelected));
}

}  // namespace reports
