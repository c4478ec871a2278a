#include "shell/options.h"

#include <QRegularExpression>
#include <functional>
#include <map>

#include "classes/calculator.h"
#include "classes/screens.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "shell/help.h"

namespace shell {

namespace {

// Either what is run by its name, or work of its own.
struct Work {
    Work(const char* name, const QStringList& arguments = {})
        : name(name), run([=] { classes::runNamed(name, arguments); }) {}
    template <std::invocable Run>
    Work(Run run) : run(run) {}

    QString name;
    std::function<void()> run;
};

struct Option {
    const char* prompt;  // empty: it is in no menu
    Work work;
    const char* shortcut = "";
};

Work report(const char* name, const char* caption) { return {name, {caption, "false"}}; }

void showClientSummary() { core::asking().noticeAndWait(" CLIENT SUMMARY "); }

std::map<OptionCode, Option> allOptions() {
    using enum OptionCode;
    std::map<OptionCode, Option> all = {
        {FileListing, {"&Open", "filelist"}},
        {SelectFile, {"", "file_select"}},
        {NewClient, {"&New", "file_new"}},
        {ClientInformation, {"&Client Information", {"FILE_CLIENT_INFORMATION", {"false"}}}},
        {AccountSummary, {"", "FILE_ACCOUNT_SUMMARY"}},
        {ClientSummary, {"", showClientSummary}},
        {SaveAs, {"Save As", "FILE_SAVE_AS"}},
        {Accounts, {"&Add / Edit Accounts", {"chart_of_accounts", {"COA_ADD_EDIT"}}}},
        {VisualTrialBalance, {"Visual Trial Balance", {"chart_of_accounts", {"COA_GRID"}}}},
        {AssignTypes, {"Assign Account &Types", "FILE_ACCOUNT_ASSIGN_TYPES"}},
        {AssignGroups, {"Assign &Group Codes", "FILE_ACCOUNT_ASSIGN_GROUP_CODES"}},
        {AssignSubGroups, {"Assign &Sub-Group Codes", "FILE_ACCOUNT_ASSIGN_SUBGROUPS"}},
        {Import, {"&Import", "file_accounts_import"}},
        {Export, {"&Export", "file_accounts_export"}},
        {Consolidate, {"Consolidate Trial Balances", "FILE_ACCOUNTS_CONSOLIDATE"}},
        {Journals, {"&Journals", "FILE_JOURNALS_ADD_EDIT"}},
        {Groups, {"Add / Edit", "FILE_GROUPS_ADD_EDIT"}},
        {ImportGroups, {"Import", "file_groups_import"}},
        {BackupRestore, {"&Backup / Restore", "file_backrest_wizard"}},
        {QuickBalances,
         {"&Quick Entry - Beginning / Prior Year Balances", "FILE_QUICK_ENTRY_BEG_BALANCES3"}},
        {QuickReferences, {"Quick Entry - &Workpaper References", "FILE_QUICK_ENTRY_WP_REFS3"}},
        {Archives, {"&View Archives", "file_arclist"}},
        {Calculator, {"Calculator", classes::toggleCalculator, "F7"}},
        {Configuration, {"Con&figuration", "CONFIG"}},
        {Exit, {"&Exit", [] {}}},  // not a command within the program: APP_MENU closes the window

        {CashReceipts, {"Cash &Receipts", "TRANSACTIONS_CASH_RECEIPTS"}},
        {CashDisbursements, {"Cash &Disbursements", "TRANSACTIONS_CASH_DISBURSEMENTS"}},
        {JournalEntries, {"&Journal Entries", "TRANSACTIONS_JOURNAL_ENTRIES"}},

        {ClientInformationReport,
         {"Client Information",
          report("FILE_CLIENT_INFORMATION_REPORT", "Client Information Report")}},
        {ChartOfAccounts,
         {"Chart of Accounts", report("RPT_CHART_OF_ACCOUNTS", "Chart of Acounts Listing")}},
        {BeginningAndPriorBalances,
         {"Beginning / Prior Year Balances",
          report("RPT_BEGINNING_PRIOR_YEAR_BALANCES", "Beginning / Prior Year Balances Report")}},
        {GroupedAccounts,
         {"Grouped Accounts Listing",
          report("RPT_GROUPED_ACCOUNTS_LISTING", "Grouped Acounts Listing")}},
        {AccountDocuments,
         {"Account Documents", {"RPT_DOCUMENTS", {"Chart of Accounts - Document Listing"}}}},
        {JournalsListing, {"Journals Listing", report("RPT_JOURNALS_LISTING", "Journals Listing")}},
        {GroupsListing, {"Groups Listing", report("RPT_GROUPS_LISTING", "Groups Listing")}},
        {GeneralLedger, {"General Ledger", report("RPT_GENERAL_LEDGER", "General Ledger")}},
        {WorkingTrialBalance,
         {"Working Trial Balance", report("RPT_WORKING_TRIAL_BALANCE", "Working Trial Balance")}},
        {AdjustedTrialBalance,
         {"Adjusted Trial Balance",
          report("RPT_ADJUSTED_TRIAL_BALANCE", "Adjusted Trial Balance")}},
        {GroupedTrialBalance,
         {"Grouped Trial Balance", report("RPT_GROUPED_TRIAL_BALANCE", "Grouped Trial Balance")}},
        {ComparativeGroupedTrialBalance,
         {"Comparative Grouped Trial Balance",
          report("RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE", "Comparative Grouped Trial Balance")}},
        {TrialBalanceComparison,
         {"Trial Balance Comparison Report",
          report("RPT_TB_COMPARISON", "Trial Balance Comparison Report")}},
        {FinancialStatements,
         {"Proforma Financial Statements",
          report("RPT_FINANCIAL_STATEMENTS", "Proforma Financial Statements")}},
        {BalanceSheet,
         {"Balance Sheet Proforma",
          report("RPT_BALANCE_SHEET_PROFORMA", "Balance Sheet Proforma Report")}},
        {IncomeStatement,
         {"Income Statement Proforma",
          report("RPT_INCOME_STATEMENT_PROFORMA", "Income Statement Proforma Report")}},
        {JournalEntriesReport,
         {"Journal Entries", report("RPT_JOURNAL_ENTRIES", "Journal Entries")}},
        {ExpenseAnalysis,
         {"Expense A/C Analysis", report("RPT_EXPENSE_ACCOUNT_ANALYSIS", "Expense A/C Analysis")}},
        {AccountComparison,
         {"Account Comparison Report", report("RPT_ACCOUNTS_COMPARISON", "Accounts Comparison")}},
        {LeadSchedules, {"Lead Schedules", report("RPT_LEAD_SCHEDULES", "Lead Schedules")}},

        {ResetForNewYear, {"Reset for New Year", "HOUSEKEEPING_RESET_NEW_YR"}},
        {RebuildIndexFiles, {"&Rebuild Index Files", "HOUSEKEEPING_REBUILD_INDEX_FILES"}},
        {TransferToBrevant, {"Transfer Data to Brevant", "transfer_to_bv"}},
        {LocateDataFiles, {"&Locate Data Files", "HOUSEKEEPING_LOCATE_DATA_FILES"}},
        {FavoriteReports, {"", "Q_RPTS"}},
        {FixAccountTypes,
         {"&Account Types (internal sequence)", "HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS"}},
        {RepostJournalEntries, {"Re-post &Journal Entries", "HOUSEKEEPING_REPOST_JOURNAL_ENTRIES"}},
        {ChangeAccountLength, {"Change Account &Length", "HOUSEKEEPING_CHANGE_ACLEN"}},
        {ChangeAccountNumbers, {"Change Account &Numbers", "HOUSEKEEPING_CHANGE_ACNO"}},
        {RepostCashTransactions,
         {"Re-post &Cash Transactions", "HOUSEKEEPING_REPOST_CASH_TRANSACTIONS"}},
        {UnResetToPriorYear,  // selects the restored file itself
         {"UnReset to Prior Year", "HOUSEKEEPING_UNRESET_PRIOR_YR"}},
        {LocateMissingDocuments,
         {"Account Documents - Locate &Missing Documents", "HOUSEKEEPING_FIX_DOC_PATHS"}},
        {UpdateDocumentPaths,
         {"Account Documents - &Update Document Paths", "HOUSEKEEPING_FIX_DOC_PATHS_BATCH"}},
        {RemoveReferences,  // its window blocks nothing, so it is a program that shows it and comes back
         {"Remove Workpaper Reference Numbers", "HOUSEKEEPING_REMOVE_WP_REF"}},

        {Help, {"&Help", openHelp, "F1"}},
        {Tutorial, {"Zorvane &Tutorial", "tutorial_options"}},
        {Questions, {"&FAQ's", {"html_call_form", {"3"}}}},
        {AutoUpdate, {"Auto-Update", {"update_app", {"true"}}}},
        {SystemInformation, {"&System Information", "system_information"}},
        {About, {"&About", "About"}},
    };
    for (int slot = 1; slot <= classes::MostRecentClients; ++slot)
        all.emplace(classes::recentClient(slot),
                    Option{"", [slot] { core::QuikSelect(QString::number(slot)); }});
    return all;
}

const std::map<OptionCode, Option>& options() {
    static const std::map<OptionCode, Option> all = allOptions();
    return all;
}

}  // namespace

void tellNoFileSelected() {
    core::asking().tell("YOU DO NOT HAVE A FILE SELECTED!",
                        "This option requires you to have a file selected.  You will need to "
                        "select a file or create a new file before you can select this option.",
                        core::Icon::Stop);
}

bool needsClient(OptionCode code) {
    const auto option = options().find(code);
    return option != options().end() && classes::needsClient(option->second.work.name);
}

void runOption(OptionCode code) {
    const auto option = options().find(code);
    if (option == options().end()) return;
    // Menu and pane see to it themselves, but the toolbar's buttons are never disabled.
    if (needsClient(code) && !core::selectedClient().glFileSelected) return tellNoFileSelected();
    option->second.work.run();
}

QString promptOf(OptionCode code) { return options().at(code).prompt; }
QString shortcutOf(OptionCode code) { return options().at(code).shortcut; }

QStringList namesOfOptions() {
    QStringList names;
    for (const auto& [code, option] : options())
        if (!option.work.name.isEmpty()) names += option.work.name;
    return names;
}

QString optionCommand(OptionCode code) {
    return "DO APP_MENU WITH " + QString::number(int(code) / 10.0);
}

std::optional<OptionCode> codeOfCommand(const QString& command) {
    static const QRegularExpression form(R"(\ADO APP_MENU WITH +(\d{1,6})(?:\.(\d)0*)?\z)",
                                         QRegularExpression::CaseInsensitiveOption);
    const QRegularExpressionMatch match = form.match(command.trimmed());
    if (!match.hasMatch()) return {};
    return OptionCode(10 * match.captured(1).toInt() + match.captured(2).toInt());
}

}  // namespace shell
