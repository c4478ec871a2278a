// The commands of the menu, the main toolbar and the Quick Access pane, by their codes.
#pragma once

namespace classes {

// In tenths: 1311 is stored as 131.1.
enum class OptionCode {
    FileListing = 1010,
    SelectFile = 1030,
    NewClient = 1050,
    ClientInformation = 1100,
    AccountSummary = 1110,
    ClientSummary = 1150,
    SaveAs = 1200,
    Accounts = 1250,
    VisualTrialBalance = 1260,
    AssignTypes = 1300,
    AssignGroups = 1310,
    AssignSubGroups = 1311,
    Import = 1320,
    Export = 1330,
    Consolidate = 1340,
    Journals = 1350,
    Groups = 1380,
    ImportGroups = 1390,
    BackupRestore = 1400,
    QuickBalances = 1410,
    QuickReferences = 1420,
    Archives = 1450,
    BeforeRecentClients = 1800,  // the first recent client is ten more, and so on: recentClient()
    Calculator = 1890,
    Configuration = 1900,
    Exit = 1990,

    CashReceipts = 2010,
    CashDisbursements = 2050,
    JournalEntries = 2100,

    ClientInformationReport = 3010,
    ChartOfAccounts = 3050,
    BeginningAndPriorBalances = 3100,
    GroupedAccounts = 3150,
    AccountDocuments = 3160,
    JournalsListing = 3200,
    GroupsListing = 3250,
    GeneralLedger = 3300,
    WorkingTrialBalance = 3350,
    AdjustedTrialBalance = 3400,
    GroupedTrialBalance = 3450,
    ComparativeGroupedTrialBalance = 3451,
    TrialBalanceComparison = 3500,
    FinancialStatements = 3510,
    BalanceSheet = 3560,
    IncomeStatement = 3610,
    JournalEntriesReport = 3650,
    ExpenseAnalysis = 3700,
    AccountComparison = 3710,
    LeadSchedules = 3750,

    ResetForNewYear = 4010,
    RebuildIndexFiles = 4050,
    TransferToBrevant = 4060,
    LocateDataFiles = 4100,
    FavoriteReports = 4110,
    FixAccountTypes = 4150,
    RepostJournalEntries = 4200,
    ChangeAccountLength = 4210,
    ChangeAccountNumbers = 4220,
    RepostCashTransactions = 4230,
    UnResetToPriorYear = 4250,
    LocateMissingDocuments = 4260,
    UpdateDocumentPaths = 4270,
    RemoveReferences = 4280,

    Help = 5010,
    Tutorial = 5050,
    Questions = 5060,
    AutoUpdate = 5100,
    SystemInformation = 5300,
    About = 5350,
};

constexpr int MostRecentClients = 8;
constexpr OptionCode recentClient(int slot) {
    return OptionCode(int(OptionCode::BeforeRecentClients) + 10 * slot);
}

}  // namespace classes
