#include "reports/screens.h"

#include "classes/screens.h"
#include "classes/templates/blank_form_data_entry_add_edit.h"
#include "classes/templates/blank_form_data_entry_w_grid.h"
#include "core/client/selected_client.h"
#include "reports/adjusted/rpt_adjusted_trial_balance.h"
#include "reports/adjusted/rpt_lead_schedules.h"
#include "reports/documents/housekeeping_fix_doc_paths.h"
#include "reports/documents/housekeeping_fix_doc_paths_batch.h"
#include "reports/documents/housekeeping_fix_doc_paths_batch_confirm.h"
#include "reports/file_account_reports_list.h"
#include "reports/general_ledger/rpt_general_ledger.h"
#include "reports/grouped/rpt_grouped_trial_balance.h"
#include "reports/journal_entries/rpt_journal_entries.h"
#include "reports/rpt_beginning_prior_year_balances.h"
#include "reports/rpt_chart_of_accounts.h"
#include "reports/rpt_documents.h"
#include "reports/rpt_grouped_accounts_listing.h"
#include "reports/rpt_groups_listing.h"
#include "reports/rpt_journals_listing.h"
#include "reports/rpt_working_trial_balance.h"

namespace reports {

using classes::Arguments;

namespace {

// The arguments are caption, file and open tables. The file is the client's choice on these screens, and
// each reads its tables by itself.
template <class Screen>
void nameReport(const char* name) {
    classes::nameScreen(name, [](const Arguments& arguments) {
        return std::make_unique<Screen>(arguments.value(0));
    });
}

// The models of entry screens, with the reports of their samples.
void nameTemplatesThatPrint() {
    classes::nameScreen("blank_form_data_entry_w_grid", [](const Arguments& arguments) {
        return std::make_unique<classes::blank_form_data_entry_w_grid>(
            core::selectedClient().gcFileSelected, arguments.value(0),
            [] { RPT_JOURNALS_LISTING("Journal Listing").run(); });
    });
    classes::nameScreen("blank_form_data_entry_add_edit", [](const Arguments&) {
        return std::make_unique<classes::blank_form_data_entry_add_edit>(
            core::selectedClient().gcFileSelected, [] { FILE_ACCOUNT_REPORTS_LIST().run(); });
    });
}

}  // namespace

void nameScreens() {
    nameReport<RPT_WORKING_TRIAL_BALANCE>("RPT_WORKING_TRIAL_BALANCE");
    nameReport<RPT_CHART_OF_ACCOUNTS>("RPT_CHART_OF_ACCOUNTS");
    nameReport<RPT_DOCUMENTS>("RPT_DOCUMENTS");
    nameReport<RPT_BEGINNING_PRIOR_YEAR_BALANCES>("RPT_BEGINNING_PRIOR_YEAR_BALANCES");
    nameReport<RPT_GROUPED_ACCOUNTS_LISTING>("RPT_GROUPED_ACCOUNTS_LISTING");
    nameReport<RPT_JOURNALS_LISTING>("RPT_JOURNALS_LISTING");
    nameReport<RPT_JOURNAL_ENTRIES>("RPT_JOURNAL_ENTRIES");
    nameReport<RPT_ADJUSTED_TRIAL_BALANCE>("RPT_ADJUSTED_TRIAL_BALANCE");
    nameReport<RPT_LEAD_SCHEDULES>("RPT_LEAD_SCHEDULES");
    nameReport<RPT_GENERAL_LEDGER>("RPT_GENERAL_LEDGER");
    nameReport<RPT_GROUPED_TRIAL_BALANCE>("RPT_GROUPED_TRIAL_BALANCE");
    nameReport<RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE>("RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE");
    classes::nameScreen("RPT_GROUPS_LISTING", [](const Arguments& arguments) {
        return std::make_unique<RPT_GROUPS_LISTING>(arguments.value(0), arguments.number(3, 0, 10));
    });
    classes::nameScreen<FILE_ACCOUNT_REPORTS_LIST>("FILE_ACCOUNT_REPORTS_LIST");
    nameTemplatesThatPrint();

    classes::nameScreen<HOUSEKEEPING_FIX_DOC_PATHS>("HOUSEKEEPING_FIX_DOC_PATHS");
    classes::nameScreen<HOUSEKEEPING_FIX_DOC_PATHS_BATCH>("HOUSEKEEPING_FIX_DOC_PATHS_BATCH");
    classes::nameScreen("HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM", [](const Arguments& arguments) {
        return std::make_unique<HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM>(DocumentLinks{
            {0, {}, arguments.needed(0, "the current path"), arguments.needed(1, "the new path")}});
    });
}

}  // namespace reports
