#include "shell/menu.h"

#include <algorithm>

namespace shell {

bool MenuItem::needsFile() const {
    if (bars.empty()) return needsClient(code);
    return std::ranges::all_of(
        bars, [](const MenuItem& bar) { return bar.isSeparator() || bar.needsFile(); });
}

const std::vector<MenuItem>& mainMenu() {
    using enum OptionCode;
    static const MenuItem Line;
    static const std::vector<MenuItem> pads = {
        {"&File",
         {{"&Clients", {FileListing, NewClient, Line, ClientInformation, Line, SaveAs}},
          Line,
          Journals,
          {"&Groups", {Groups, ImportGroups}},
          Line,
          BackupRestore,
          Archives,
          Line,
          Configuration,
          Line,
          Exit}},
        {"&Accounts",
         {Accounts, Line, VisualTrialBalance, Line, QuickBalances, QuickReferences, Line,
          AssignTypes, AssignGroups, AssignSubGroups, Line, Import, Export, Line, Consolidate}},
        {"&Transactions", {CashReceipts, CashDisbursements, Line, JournalEntries}},
        {"&Reports",
         {ClientInformationReport,
          Line,
          ChartOfAccounts,
          BeginningAndPriorBalances,
          GroupedAccounts,
          AccountDocuments,
          Line,
          JournalsListing,
          GroupsListing,
          Line,
          GeneralLedger,
          WorkingTrialBalance,
          AdjustedTrialBalance,
          Line,
          LeadSchedules,
          GroupedTrialBalance,
          ComparativeGroupedTrialBalance,
          TrialBalanceComparison,
          Line,
          FinancialStatements,
          Line,
          BalanceSheet,
          IncomeStatement,
          Line,
          AccountComparison,
          ExpenseAnalysis,
          Line,
          JournalEntriesReport}},
        {"House&keeping",
         {ResetForNewYear,
          Line,
          TransferToBrevant,
          Line,
          RebuildIndexFiles,
          LocateDataFiles,
          {"&Fix",
           {FixAccountTypes, RepostJournalEntries, RepostCashTransactions, Line,
            ChangeAccountLength, ChangeAccountNumbers, Line, LocateMissingDocuments,
            UpdateDocumentPaths}},
          Line,
          UnResetToPriorYear,
          Line,
          RemoveReferences,
          Line,
          Calculator}},
        {"&Help", {Help, Tutorial, Questions, Line, AutoUpdate, Line, SystemInformation, About}},
    };
    return pads;
}

}  // namespace shell
