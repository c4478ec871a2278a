#include "shell/options.h"

#include <QRegularExpression>
#include <cmath>
#include <functional>
#include <map>
#include <set>

#include "classes/calculator.h"
#include "classes/screens.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "shell/help.h"

namespace shell {

namespace {

// Either what is run by its name, or work of its own.
struct Option {
    Option(const char* name, const QStringList& arguments = {})
        : name(name), run([=] { classes::runNamed(name, arguments); }) {}
    template <std::invocable Work>
    Option(Work work) : run(work) {}

    QString name;
    std::function<void()> run;
};

Option report(const char* name, const char* caption) { return {name, {caption, "false"}}; }

Option recentFile(const char* number) {
    return [=] { core::QuikSelect(number); };
}

const std::map<OptionCode, Option>& options() {
    static const std::map<OptionCode, Option> all = {
        {101, "filelist"},
        {103, "file_select"},
        {105, "file_new"},
        {110, {"FILE_CLIENT_INFORMATION", {"false"}}},
        {111, "FILE_ACCOUNT_SUMMARY"},
        {115, [] { core::asking().noticeAndWait(" CLIENT SUMMARY "); }},
        {120, "FILE_SAVE_AS"},
        {125, {"chart_of_accounts", {"COA_ADD_EDIT"}}},
        {126, {"chart_of_accounts", {"COA_GRID"}}},
        {130, "FILE_ACCOUNT_ASSIGN_TYPES"},
        {131, "FILE_ACCOUNT_ASSIGN_GROUP_CODES"},
        {131.1, "FILE_ACCOUNT_ASSIGN_SUBGROUPS"},
        {132, "file_accounts_import"},
        {133, "file_accounts_export"},
        {134, "FILE_ACCOUNTS_CONSOLIDATE"},
        {135, "FILE_JOURNALS_ADD_EDIT"},
        {138, "FILE_GROUPS_ADD_EDIT"},
        {139, "file_groups_import"},
        {140, "file_backrest_wizard"},
        {141, "FILE_QUICK_ENTRY_BEG_BALANCES3"},
        {142, "FILE_QUICK_ENTRY_WP_REFS3"},
        {145, "file_arclist"},
        {181, recentFile("1")},
        {182, recentFile("2")},
        {183, recentFile("3")},
        {184, recentFile("4")},
        {185, recentFile("5")},
        {186, recentFile("6")},
        {187, recentFile("7")},
        {188, recentFile("8")},
        {189, classes::toggleCalculator},
        {190, "CONFIG"},

        {201, "TRANSACTIONS_CASH_RECEIPTS"},
        {205, "TRANSACTIONS_CASH_DISBURSEMENTS"},
        {210, "TRANSACTIONS_JOURNAL_ENTRIES"},

        {301, report("FILE_CLIENT_INFORMATION_REPORT", "Client Information Report")},
        {305, report("RPT_CHART_OF_ACCOUNTS", "Chart of Acounts Listing")},
        {310,
         report("RPT_BEGINNING_PRIOR_YEAR_BALANCES", "Beginning / Prior Year Balances Report")},
        {315, report("RPT_GROUPED_ACCOUNTS_LISTING", "Grouped Acounts Listing")},
        {316, {"RPT_DOCUMENTS", {"Chart of Accounts - Document Listing"}}},
        {320, report("RPT_JOURNALS_LISTING", "Journals Listing")},
        {325, report("RPT_GROUPS_LISTING", "Groups Listing")},
        {330, report("RPT_GENERAL_LEDGER", "General Ledger")},
        {335, report("RPT_WORKING_TRIAL_BALANCE", "Working Trial Balance")},
        {340, report("RPT_ADJUSTED_TRIAL_BALANCE", "Adjusted Trial Balance")},
        {345, report("RPT_GROUPED_TRIAL_BALANCE", "Grouped Trial Balance")},
        {345.1,
         report("RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE", "Comparative Grouped Trial Balance")},
        {350, report("RPT_TB_COMPARISON", "Trial Balance Comparison Report")},
        {351, report("RPT_FINANCIAL_STATEMENTS", "Proforma Financial Statements")},
        {356, report("RPT_BALANCE_SHEET_PROFORMA", "Balance Sheet Proforma Report")},
        {361, report("RPT_INCOME_STATEMENT_PROFORMA", "Income Statement Proforma Report")},
        {365, report("RPT_JOURNAL_ENTRIES", "Journal Entries")},
        {370, report("RPT_EXPENSE_ACCOUNT_ANALYSIS", "Expense A/C Analysis")},
        {371, report("RPT_ACCOUNTS_COMPARISON", "Accounts Comparison")},
        {375, report("RPT_LEAD_SCHEDULES", "Lead Schedules")},

        {401, "HOUSEKEEPING_RESET_NEW_YR"},
        {405, "HOUSEKEEPING_REBUILD_INDEX_FILES"},
        {406, "transfer_to_bv"},
        {410, "HOUSEKEEPING_LOCATE_DATA_FILES"},
        {411, "Q_RPTS"},
        {415, "HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS"},
        {420, "HOUSEKEEPING_REPOST_JOURNAL_ENTRIES"},
        {421, "HOUSEKEEPING_CHANGE_ACLEN"},
        {422, "HOUSEKEEPING_CHANGE_ACNO"},
        {423, "HOUSEKEEPING_REPOST_CASH_TRANSACTIONS"},
        {425, "HOUSEKEEPING_UNRESET_PRIOR_YR"},  // selects the restored file itself
        {426, "HOUSEKEEPING_FIX_DOC_PATHS"},
        {427, "HOUSEKEEPING_FIX_DOC_PATHS_BATCH"},
        // Its window blocks nothing, so it is a program that shows it and comes back.
        {428, "HOUSEKEEPING_REMOVE_WP_REF"},

        {501, openHelp},
        {505, "tutorial_options"},
        {506, {"html_call_form", {"3"}}},
        {510, {"update_app", {"true"}}},
        {530, "system_information"},
        {535, "About"},
    };
    return all;
}

// Those of the toolbar, whose buttons are never disabled. Menu and pane see to the others themselves.
bool isRefused(OptionCode code) {
    static const std::set<OptionCode> needFile = {110, 125, 126, 140, 201, 205, 210, 401};
    return !core::selectedClient().glFileSelected && needFile.contains(std::round(code));
}

}  // namespace

void tellNoFileSelected() {
    core::asking().tell("YOU DO NOT HAVE A FILE SELECTED!",
                        "This option requires you to have a file selected.  You will need to "
                        "select a file or create a new file before you can select this option.",
                        core::Icon::Stop);
}

void runOption(OptionCode code) {
    if (isRefused(code)) {
        tellNoFileSelected();
    } else if (const auto option = options().find(code); option != options().end()) {
        option->second.run();
    }
}

QStringList namesOfOptions() {
    QStringList names;
    for (const auto& [code, option] : options())
        if (!option.name.isEmpty()) names += option.name;
    return names;
}

QString optionCommand(OptionCode code) { return "DO APP_MENU WITH " + QString::number(code); }

std::optional<OptionCode> codeOfCommand(const QString& command) {
    static const QRegularExpression form(R"(\ADO APP_MENU WITH +(\d{1,9}(\.\d{1,9})?)\z)",
                                         QRegularExpression::CaseInsensitiveOption);
    const QRegularExpressionMatch match = form.match(command.trimmed());
    if (!match.hasMatch()) return {};
    return match.captured(1).toDouble();
}

}  // namespace shell
