#include "reports/rpt_groups_listing.h"

#include "classes/controls/group_list.h"
#include "core/client/selected_client.h"
#include "reports/listings.h"

namespace reports {

RPT_GROUPS_LISTING::RPT_GROUPS_LISTING(const QString& caption, int group)
    : ReportScreen("RPT_GROUPS_LISTING", caption, "_Groups_Listing") {
    fields->add("Print &Group", cboGroups = new classes::GroupList(group));
    addNote(
        "This report will list all the Groups and Sub-Group codes that have been created for the "
        "Group Code selected above.  It will also show how many accounts have been assigned to "
        "each.");
    addNote(
        "If you wish to see the accounts assigned to each Group or Sub-Group code, print the "
        "Grouped Trial Balance report and select the option to sort by Group Code.");
    addMemo();
    addLandscape();
}

void RPT_GROUPS_LISTING::gen_report(printing::ReportRun& run) {
    setHeadings(run, "GROUPS LISTING FOR ACCOUNT GROUP:  " + cboGroups->currentText());
    run.values.set("llAcctCt", true);
    run.values.set("llShade", true);
    run.REPORT_FORM(layout("groups_listing"),
                    groupCodes(core::selectedClient().gcFileSelected, cboGroups->id()));
}

}  // namespace reports
