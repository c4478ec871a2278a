#include "reports/rpt_grouped_accounts_listing.h"

#include "classes/controls/group_list.h"
#include "core/client/selected_client.h"
#include "core/progress_note.h"
#include "reports/listings.h"

namespace reports {

RPT_GROUPED_ACCOUNTS_LISTING::RPT_GROUPED_ACCOUNTS_LISTING(const QString& caption)
    : ReportScreen("RPT_GROUPED_ACCOUNTS_LISTING", caption, "_Grouped_Accounts_Listing") {
    fields->add("Select &Group", cboGroups = new classes::GroupList);
    addMemo();
    chkSortByGroup = addBox("chkSortByGroup", "&Sort by Group Code?");
    chkAcctTypes = addBox("chkAcctTypes",
                          "Include Account &Types?  ( This can be useful to identify group codes "
                          "that are not consistent with the account types. )");
    addLandscape();
}

void RPT_GROUPED_ACCOUNTS_LISTING::gen_report(printing::ReportRun& run) {
    tables::RowList PRINREPORT =
        groupedAccounts(core::selectedClient().gcFileSelected, cboGroups->id());
    const bool isByGroup = chkSortByGroup->isChecked();
    if (isByGroup) {
        const core::ProgressNote sorting(" SORTING BY GROUP CODES ... ");
        sortByGroupCode(PRINREPORT, "GROUP");
    }
    setHeadings(run, "GROUPED ACCOUNTS LISTING");
    run.values.set("lcGroupDesc", cboGroups->currentText().trimmed());
    run.values.set("llAcType", chkAcctTypes->isChecked());
    run.REPORT_FORM(
        layout(isByGroup ? "grouped_accounts_listing_by_group" : "grouped_accounts_listing"),
        PRINREPORT);
}

}  // namespace reports
