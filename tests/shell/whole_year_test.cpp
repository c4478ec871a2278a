// One year of one client with three books, from the new file to the next year and back: in the real windows,
// by keyboard alone. After each step that writes, dbfread and hledger give their opinion of the tables, and
// the screen and the printed trial balance must agree with it in every book.
//
// Another client has the same year with account numbers like 1100-10. Some of his accounts he types himself,
// others come from his bookkeeper, who writes the numbers now with and now without separators, and one from
// his shop's client file. In cash entries he goes on typing four digits.
#include <gmock/gmock.h>

#include <QDir>
#include <QFileDialog>
#include <QRegularExpression>

#include "at_keyboard.h"
#include "classes/lists/a_grid.h"
#include "folders.h"
#include "shell/menu.h"
#include "support/hledger.h"
#include "support/money.h"
#include "support/other_programs.h"

namespace {

// As the client's bookkeeper sends it: last year's trial balance after closing, and before.
const char* const BookkeepersSheet =
    "1000|Cash in Bank|#20000.10|#20000.10\n"
    "1100|Accounts Receivable|#8400.25|#8400.25\n"
    "1500|Equipment|#30000|#30000\n"
    "1590|Accumulated Depreciation|#-6000|#-6000\n"
    "2000|Accounts Payable|#-5150.35|#-5150.35\n"
    "3000|Common Stock|#-10000|#-10000\n"
    "3900|Retained Earnings|#-37250|#-15249.50\n"
    "4000|Sales|#0|#-52000.50\n"
    "6100|Rent|#0|#24000\n"
    "6400|Depreciation|#0|#6000";

using OfThreeBooks = std::array<const char*, 3>;

// Net income in the status panel.
constexpr OfThreeBooks FromBalanceSheet = {"txtNIBS1", "txtNIBS2", "txtNIBS3"};
constexpr OfThreeBooks FromIncomeStatement = {"txtNIIS1", "txtNIIS2", "txtNIIS3"};

// Worked out by hand.
constexpr OfThreeBooks NoProfit = {"0.00", "0.00", "0.00"};
constexpr OfThreeBooks ProfitOfTheYear = {"25,250.15", "29,150.15", "30,000.15"};
constexpr OfThreeBooks LossOfTheNewYear = {"-9,000.00", "0.00", "0.00"};

// Something that each report must say at year-end, as it is first offered.
const std::map<QString, QString> LineOfEachReport = {
    {"Client Information", "Book 3 OT - OTHER"},
    {"Chart of Accounts", "1590 Accumulated Depreciation Assets - Fixed (6,000.00)"},
    {"Beginning / Prior Year Balances", "Equity - Retained Earnings (37,250.00)"},
    {"Grouped Accounts Listing", "1590 Accumulated Depreciation EQUIPMENT"},
    {"Account Documents", "STATEMENT.PDF"},
    {"Journals Listing", "CASH DISBURSEMENTS 1000 Cash in Bank"},
    {"Groups Listing", "EQUIPMENT 2 0"},
    {"General Ledger", "Closing Balance 60,000.40 23,750.25 56,250.25"},
    {"Working Trial Balance", "Total Balance Sheet Accounts 0.00 34,250.15 (9,000.00) 25,250.15"},
    {"Adjusted Trial Balance", "(6,000.00) (9,000.00) AJE001 (15,000.00)"},
    {"Lead Schedules", "Total Assets - Current 28,400.35 62,650.50"},
    {"Grouped Trial Balance", "1500 Equipment EQUIPMENT 30,000.00 15,000"},
    {"Comparative Grouped Trial Balance", "6100 Rent 23,750 24,000"},
    {"Trial Balance Comparison Report", "Total Balance Sheet Accounts 25,250.15 25,250.15 0.00"},
    {"Proforma Financial Statements", "Cash at End of Year 56,250"},
    {"Balance Sheet Proforma", "Total Assets 77,650.50 52,400.35"},
    {"Income Statement Proforma", "Net Income 25,250.15 22,000.50"},
    {"Account Comparison Report", "1000 Cash in Bank 56,250.25 20,000.10 36,250.15"},
    {"Expense A/C Analysis", "6100 Rent 23,750.25 40.95% 24,000.00 46.15%"},
    {"Journal Entries", "Total All Entries 9,000.00 9,000.00"},
};

// Under which numbers the other client has these accounts, once one of them has got a new one.
const std::map<QString, QString> SeparatedNumbers = {
    {"1000", "1000-"}, {"1100", "1100-10"}, {"1500", "1500-"}, {"1590", "1590-05"},
    {"2000", "2000-"}, {"3000", "3000-"},   {"3900", "3900-"}, {"4000", "4000-20"},
    {"6100", "6100-"}, {"6400", "6400-30"},
};

bool isIncomeOrExpense(const std::string& ACNO) { return ACNO >= "4000"; }

QString keysToBook(int book) { return "{Alt+B}{Home}" + QString("{Down}").repeated(book - 1); }

tables::Money amountShownAs(QString text) {
    return money(text.replace('(', '-').remove(QRegularExpression("[),$ ]")));
}

struct WholeYear : AtKeyboard {
    // The steps of the year.
    void makesTheClient(const QString& lengthAndFormat = "4");
    void typesTheFirstAccounts();
    void importsLastYear(const QString& sheet = BookkeepersSheet, const QString& priorYears = {});
    void consolidatesTheShop();
    void assignsTypes();
    void assignsGroupCodes();
    void namesTheClosingAccount();
    void assignsCashFlowSections();
    void entersAnOlderYear();
    void givesTheJournalsTheirBank();
    void entersReceipts();
    void entersDisbursements();
    void entersAdjustments();
    void renumbersAnAccount();
    void repostsAllEntries();
    void printsALedgerOfSomeAccounts();
    void attachesTheBankStatement();
    void printsEveryReport();
    void backsUp();
    void exports();
    void resets();
    void takesAnEntryFromTheArchive();
    void printsBothYears();
    void unresets();
    void deletesAnEntryByMistake();
    void restores();

    void lives(const std::function<void()>& begins, const std::function<void()>& checks);

    // The second opinion.
    void checksTheBooks(const OfThreeBooks& profit, Place place = Place::current());
    static Sums balancesOnScreen();
    Sums balancesOnPaper(int column) const;
    void findsTheSheetInEveryBook();
    void findsTheBalancesCarriedForward();

    void chooses(const QString& padKey, const QString& item) {
        types(padKey);
        goesDownInMenuTo(item);
        types("\r");
    }
    void picksFile(const std::function<QString()>& path) {
        then([=, this] {
            ASSERT_TRUE(qobject_cast<QFileDialog*>(&front()));
            types(path() + '\r');
        });
    }
    void isAtTheMenu(Place place = Place::current()) { isIn(company + " - Dec", place); }
    // A text that names accounts by four digits, as this client has them.
    QString asNumbered(QString text) const {
        for (const auto& [plain, number] : numbers)
            text.replace(QRegularExpression("(?<![\\d,.])" + plain + "(?![\\d,.])"), number);
        return text;
    }
    void takesThePaper() {
        then([this] { printers.jobs.clear(); });
    }
    QStringList paper() const {
        QStringList lines;
        for (const NotedPrinters::Noted& job : printers.jobs)
            for (const std::string& line : job.lines)
                lines += QString::fromStdString(line).remove('|').remove('$').simplified();
        return lines;
    }
    void findsOnPaper(const QString& text, Place place = Place::current()) {
        expects([this] { return paper().join('\n'); }, text, place);
    }

    QString company = "Mill Lane Pottery";
    QString stem = user.path("ZRVDATA/MILL");
    std::map<QString, QString> numbers;
    std::array<Sums, 3> booksNow, booksAtYearEnd;  // as hledger has them
};

// --- The second opinion

void WholeYear::checksTheBooks(const OfThreeBooks& profit, Place place) {
    const auto agrees = [=, this](int book, const char* what, const std::function<Sums()>& ours) {
        then([=, this] {
            const testing::ScopedTrace step(place.file_name(), int(place.line()), what);
            EXPECT_EQ(ours(), booksNow[book - 1]) << "book " << book;
        });
    };
    isAtTheMenu(place);
    for (int book = 1; book <= 3; ++book) {
        const QString netIncome = profit[book - 1];
        then([=, this] {
            const testing::ScopedTrace step(place.file_name(), int(place.line()), "hledger");
            const Hledger theirs(stem, book);
            booksNow[book - 1] = theirs.balances();
            tables::Money earned;
            for (const auto& [ACNO, balance] : booksNow[book - 1])
                if (isIncomeOrExpense(ACNO)) earned -= balance;
            EXPECT_EQ(earned, amountShownAs(netIncome)) << "book " << book;
        });
        reads(FromBalanceSheet[book - 1], netIncome, place);
        reads(FromIncomeStatement[book - 1], netIncome, place);

        types("{Alt+A}v" + keysToBook(book));
        agrees(book, "on the screen", balancesOnScreen);
        types("{Alt+Q}");

        takesThePaper();
        types("{Alt+R}w" + keysToBook(book) + "{Alt+P}");
        isAtTheMenu(place);
        agrees(book, "on paper", [this] { return balancesOnPaper(-1); });
    }
}

// Of the Visual Trial Balance.
Sums WholeYear::balancesOnScreen() {
    constexpr int AdjustedBalance = 6;
    const auto* grid = front().findChild<classes::a_grid*>();
    Sums sums;
    for (int row = 0; grid && row < grid->model()->rowCount(); ++row) {
        const auto cell = [&](int column) {
            return grid->model()->index(row, column).data().toString().trimmed();
        };
        sums[cell(0).toStdString()] = amountShownAs(cell(AdjustedBalance));
    }
    return withoutZeros(sums);
}

// Of the lines that begin with an account's number. The last column is -1.
Sums WholeYear::balancesOnPaper(int column) const {
    Sums sums;
    for (const QString& line : paper().filter(QRegularExpression(R"(^\d{4}[-\d]* .*\.\d\d\)?$)")))
        sums[line.section(' ', 0, 0).toStdString()] =
            amountShownAs(line.section(' ', column, column));
    return withoutZeros(sums);
}

void WholeYear::findsTheSheetInEveryBook() {
    Sums opening;
    for (const QString& row : QString(BookkeepersSheet).remove('#').split('\n'))
        opening[asNumbered(row.left(4)).toStdString()] = amountShownAs(row.section('|', 2, 2));
    then([=, this] { EXPECT_THAT(booksNow, testing::Each(withoutZeros(opening))); });
}

void WholeYear::findsTheBalancesCarriedForward() {
    const std::string retainedEarnings = asNumbered("3900").toStdString();
    then([=, this] {
        std::array<Sums, 3> closed;
        for (std::size_t book = 0; book < closed.size(); ++book)
            for (const auto& [ACNO, balance] : booksAtYearEnd[book])
                closed[book][isIncomeOrExpense(ACNO) ? retainedEarnings : ACNO] += balance;
        EXPECT_EQ(booksNow, closed);
    });
}

// --- The year

void WholeYear::makesTheClient(const QString& lengthAndFormat) {
    types("{Alt+F}cn");
    isIn("New Client Wizard");
    types("MILL\rMill Lane Pottery\r123125\r12-3456789\rc\r" + lengthAndFormat +
          "\r{Alt+N}3\r{Alt+R}");
    isIn("Client Information");
    types("{Alt+O}");
    isIn("ZRV Workflow");
    types("\r");
    isIn("Mill Lane Pottery - December 31, 2025");
    reads("txtNoAccounts", "0");
}

void WholeYear::typesTheFirstAccounts() {
    types("{Alt+A}a");
    for (const char* account : {"1000\rCash in Bank\r{Down}", "1100-10\rAccounts Receivable"})
        types(QString("{Alt+A}") + account + "\r{Alt+S}");
    types("{Esc}");
    reads("txtNoAccounts", "2");
}

void WholeYear::importsLastYear(const QString& sheet, const QString& priorYears) {
    const QString workbook = user.path("BOOKKEEPER.XLS");
    const auto sends = [=](const QString& rows) {
        const auto written =
            other_programs::run(other_programs::interpreter("python3"),
                                {TEST_DATA "/../exchange/write_workbook.py", workbook, rows});
        ASSERT_TRUE(written.isFine) << written.errors;
    };
    sends(sheet);
    const QString rows = QString::number(sheet.count('\n') + 1);

    types("{Alt+A}i{Down}{Down}{Down}{Down}{Alt+N}");
    tabsTo("cmdSelectAll");
    types(" ");
    tabsTo("chkNoBalanceNew");
    types(" ");  // the accounts of the income statement begin with nothing, and are wanted
    tabsTo("cmdImportFile");
    types(" ");
    picksFile([=] { return workbook; });
    isTold("Click the DEFINE LAYOUT button");
    types("\r{Alt+L}");
    tabsTo("chkSkipLine1");
    types(" {Alt+O}{Alt+I}");  // the sheet has no headings
    isTold("OK to proceed with importing?");
    types("\r");
    isTold("There were " + rows + " account balances imported");
    types("\r");
    isTold("view a report");
    types("n");
    isTold("another year?");
    types("y");

    // The last column becomes the prior year.
    then([=] {
        if (!priorYears.isEmpty()) sends(priorYears);
    });
    types("{Alt+L}");
    tabsTo("txtCOL_BB");
    types("D{Alt+O}{Alt+I}");
    isTold("OK to proceed with importing?");
    types("\r");
    isTold("There were " + rows + " account balances imported");
    types("\r");
    isTold("another year?");
    types("n");
    isTold("review them carefully");
    types("\r");
    reads("txtNoAccounts", rows);
}

// Its rent is in no sheet of the bookkeeper's.
void WholeYear::consolidatesTheShop() {
    const QString shop = user.makeClient("SHOP", "Mill Lane Shop");
    const tables::Table COA = core::openMember(shop, core::Member::COA);
    tables::Record rent = COA.newRecord();
    rent.set(COA.field("ACNO"), "6100");
    rent.set(COA.field("ACNA"), "Rent");
    for (const char* lastYear : {"PY11", "PY12", "PY13"})
        rent.set(COA.field(lastYear), money("24000.00"));
    tables::append(COA, rent);

    chooses("{Alt+A}", "Consolidate Trial Balances");
    types("ALL");
    tabsTo("cmdConsolLoc");
    types(" ");
    picksFile([this] { return user.path("ZRVDATA"); });
    types("{Alt+A}");
    picksFile([=] { return shop + ".B1"; });
    types("{Alt+O}");
    isTold("Consolidation successful!");
    types("\r");
    isIn("Client Information");
    types("{Alt+O}");
    company += " - Consolidated";
    stem = user.path("ZRVDATA/ALL");
    isAtTheMenu();
    reads("txtNoAccounts", "10");
}

void WholeYear::assignsTypes() {
    types("{Alt+A}t");
    isIn("Assign Account Types");
    int row = 0;
    for (const char* type :
         {"Assets - Current", "Assets - Current", "Assets - Fixed", "Assets - Fixed",
          "Liabilities - Current", "Equity - Capital Stock", "Equity - Retained Earnings",
          "Income - Sales", "Expenses - Operating", "Expenses - Operating"}) {
        tabsTo("grdAccounts");
        types(row++ == 0 ? " {Alt+T}{Home}" : "{Down} {Alt+T}");
        goesDownTo(type);
        types("{Alt+A}");
    }
    types("{Alt+D}");
}

void WholeYear::assignsGroupCodes() {
    types("{Alt+A}g{Alt+N}equipment{Alt+S}");
    tabsTo("grdAccounts");
    types("{Down}{Down} {Down} {Alt+A}{Alt+D}");
}

void WholeYear::namesTheClosingAccount() {
    types("{Alt+F}cc");
    isIn("Client Information");
    tabsTo("oleTree");
    types("{End}{Alt+A}");
    types("3900\r");
    reads("txtACNA", "Retained Earnings");
    types("{Alt+S}{Alt+O}");
}

void WholeYear::assignsCashFlowSections() {
    types("{Alt+A}a");
    for (const char* section : {"C - Cash", "O  - Operating", "I - Investing", "Z - Operating",
                                "O  - Operating", "F - Financing", "F - Financing"}) {
        types("{Alt+E}");
        tabsTo("cboCashFlow");
        types("{Home}");
        goesDownTo(section);
        types("{Alt+S}{Alt+N}");
    }
    types("{Esc}");
}

void WholeYear::entersAnOlderYear() {
    types("{Alt+A}q");
    isIn("Quick Entry - Beginning / Prior Year Balances");
    types("{Alt+Y}{Home}{Down}{Down}");
    tabsTo("txtCredit");
    types("55\r{Shift+Tab}55\r{Up}");
    // The number stays what it is, also for somebody who types it anew.
    types("{Alt+E}" + asNumbered("1100").remove('-') + "\r{Alt+S}");
    isTold("OK to save changes?");
    types("y{Alt+D}");
    isTold("UPDATE ACCOUNTS WITH ANY CHANGES MADE?");
    types("y");
    isAtTheMenu();
    const Sums entered = {{asNumbered("1000").toStdString(), tables::Money::fromUnits(-55)},
                          {asNumbered("1100").toStdString(), tables::Money::fromUnits(55)}};
    then([=, this] { EXPECT_EQ(balancesIn(stem, "PY21"), entered); });
}

void WholeYear::givesTheJournalsTheirBank() {
    types("{Alt+F}j");
    isIn("Journals");
    for (const char* journal : {"02", "03"}) {
        types("{Alt+N}");
        reads("txtJCode", journal);
        types("{Alt+E}1000{Alt+S}");
    }
    types("{Esc}");
}

void WholeYear::entersReceipts() {
    types("{Alt+T}r");
    isIn("Cash Receipts");
    types("{Alt+A}");
    types("101\r063025\rCraft Fair\r60000.40\rSales and an old invoice\r4000\r\r58000.40\r");
    types("1100\r\r\r{Alt+S}");
    reads("cmdAdd", "&Add");
    types("{Alt+C}");
}

void WholeYear::entersDisbursements() {
    types("{Alt+T}d");
    isIn("Cash Disbursements");
    types("{Alt+A}");
    types("2001\r070125\rMill Lane Estates\r23750.25\rRent\r6100\r\r\r{Alt+S}");
    reads("cmdAdd", "&Add");
    types("{Alt+C}");
}

void WholeYear::entersAdjustments() {
    // Enter leads over the boxes of the three books, where the space bar ticks and unticks.
    const auto enters = [this](const QString& description, const QString& books,
                               const QString& lines) {
        types("{Alt+A}\r" + description + "\r123125\r" + books + asNumbered(lines) +
              "\r\r\r{Alt+S}");
        reads("cmdAdd", "&Add");
    };
    types("{Alt+T}j");
    isIn("Journal Entries");
    enters("Depreciation, tax", "\r\r\r", "6400\r9000\r1590");
    enters("Depreciation, statements", " \r \r\r", "6400\r4250\r1590");
    enters("Depreciation, bank", " \r\r \r", "6400\r4250\r1590");
    enters("Rent owed", " \r \r\r", "6100\r850\r2000");
    types("{Alt+C}");
}

void WholeYear::renumbersAnAccount() {
    types("{Alt+K}");
    goesDownInMenuTo("&Fix");
    types("\r");
    goesDownInMenuTo("Change Account &Numbers");
    types("\r 1590\r159005{Alt+O}");
    isTold("FROM 1590-  TO  1590-05?");
    types("y");
    isTold("Do you wish to change more account number?");
    types("n");
}

void WholeYear::repostsAllEntries() {
    for (const char* command : {"Re-post &Journal Entries", "Re-post &Cash Transactions"}) {
        types("{Alt+K}");
        goesDownInMenuTo("&Fix");
        types("\r");
        goesDownInMenuTo(command);
        types("\r{Alt+O}");
        isTold("OK TO PROCEED WITH RE-POSTING");
        types("y");
        isAtTheMenu();
    }
}

void WholeYear::printsALedgerOfSomeAccounts() {
    takesThePaper();
    chooses("{Alt+R}", "General Ledger");
    tabsTo("txtBeg");
    types("110010\r");
    reads("txtBegACName", "Accounts Receivable");
    tabsTo("txtEnd");
    types("1500\r");
    reads("txtEndACName", "Equipment");
    types("{Alt+P}");
    isAtTheMenu();
    then([this] {
        const QStringList accounts = paper().filter(QRegularExpression("^\\d{4}-"));
        ASSERT_EQ(accounts.size(), 2) << accounts.join('\n').toStdString();
        EXPECT_TRUE(accounts[0].startsWith("1100-10 Accounts Receivable"));
        EXPECT_TRUE(accounts[1].startsWith("1500- Equipment"));
    });
}

void WholeYear::attachesTheBankStatement() {
    const QString document = user.path("STATEMENT.PDF");
    writeFile(document, "%PDF");
    types("{Alt+A}a{Alt+E}{Alt+U}");
    tabsTo("cmdDocFile");
    types(" ");
    picksFile([=] { return document; });
    types("{Alt+S}{Esc}");
}

void WholeYear::printsEveryReport() {
    const auto pad = std::ranges::find(shell::mainMenu(), "&Reports", &shell::MenuItem::prompt);
    for (const shell::MenuItem& report : pad->bars) {
        if (report.isSeparator()) continue;
        takesThePaper();
        chooses("{Alt+R}", report.prompt);
        types("{Alt+P}");
        if (report.prompt == "Proforma Financial Statements") {
            isTold("Do you wish to edit the amounts");
            types("n");
        }
        isAtTheMenu();
        findsOnPaper(asNumbered(LineOfEachReport.at(report.prompt)));
    }
}

void WholeYear::backsUp() {
    types("{Alt+F}b{Alt+N}{Alt+S}{Alt+B}");
    isTold("The file(s) you selected have been backed up!");
    types("\r");
    then([this] { booksAtYearEnd = booksNow; });
}

void WholeYear::exports() {
    types("{Alt+A}e{Down}");
    tabsTo("txtFilename");
    types("OUT{Alt+N}");
    tabsTo("chkLimitedFields");
    types(" {Alt+E}");
    isTold("Range of accounts:  " + asNumbered("1000 to 6400"));
    types("\r");
    isTold("OUT.CSV");
    types("\r");
    then([this] {
        Sums exported;
        for (const QString& line : QString(readFile(user.path("ZRVDATA/OUT.CSV"))).split('\n'))
            if (const QString cells = line.trimmed().remove('"'); cells.left(4).toInt() > 0)
                exported[cells.section(',', 0, 0).toStdString()] =
                    amountShownAs(cells.section(',', -1));
        EXPECT_EQ(withoutZeros(exported), booksNow[0]);
    });
}

void WholeYear::resets() {
    chooses("{Alt+K}", "Reset for New Year");
    types("{Alt+S}");
    isIn("Reset Wizard");
    types("{Alt+R}");
    isTold("You elected to not remove workpaper reference numbers.");
    types("\r");
    isTold("OK TO PROCEED WITH RESETTING FOR NEXT YEAR?");
    types("y");
    isTold("Reset for new year completed!");
    types("\r");
    isIn("December 31, 2026");
}

void WholeYear::takesAnEntryFromTheArchive() {
    types("{Alt+T}j{Alt+A}\r\r123126\r{Alt+V}");
    isIn("Archived Journal Entries");
    types("{Alt+I}{Alt+S}");
    reads("txtDesc", "Depreciation, tax"), reads("txtDate", "12/31/2026");
    types("{Alt+S}");
    reads("cmdAdd", "&Add"), reads("txtCredits", "9,000.00");
    types("{Alt+C}");
}

void WholeYear::printsBothYears() {
    for (int book = 1; book <= 3; ++book) {
        takesThePaper();
        for (const char* report : {"Balance Sheet Proforma", "Income Statement Proforma"}) {
            chooses("{Alt+R}", report);
            types(keysToBook(book) + "{Alt+Y}2\t{Alt+P}");
            isAtTheMenu();
        }
        then([=, this] {
            const auto asPosted = [this](int column) {
                Sums sums = balancesOnPaper(column);
                tables::Money& sales = sums[asNumbered("4000").toStdString()];
                sales = -sales;  // the income statement shows them without a sign
                return withoutZeros(sums);
            };
            EXPECT_EQ(asPosted(-2), booksNow[book - 1]) << "book " << book;
            EXPECT_EQ(asPosted(-1), booksAtYearEnd[book - 1]) << "book " << book;
        });
    }
}

void WholeYear::unresets() {
    chooses("{Alt+K}", "UnReset to Prior Year");
    types("{Alt+U}{Alt+S}");
    isTold("OK TO PROCEED WITH UNRESETTING TO 31-Dec-2025 ?");
    types("y");
    isTold("File has been successfully UNRESET");
    types("\r");
    isIn("Client Information");
    types("{Esc}");
    isIn("December 31, 2025");
}

// So that the restore has something to bring back.
void WholeYear::deletesAnEntryByMistake() {
    types("{Alt+T}j{Alt+D}");
    isTold("AJE001 - Depreciation, tax");
    types("yy{Alt+C}");
}

void WholeYear::restores() {
    types("{Alt+F}b{Alt+R}{Alt+N}");
    tabsTo("cmdSource");
    types(" ");
    picksFile([this] {
        const QDir backups(user.path("ZRVDATA/BACKUPS"));
        const QString name = QFileInfo(stem).fileName();
        return backups.filePath(backups.entryList({name + "_BACKUP_*.ZIP"}).value(0));
    });
    types("{Alt+D}{Alt+R}");
    isTold("Do you wish to overwrite these client files?");
    types("y");
    isTold("The file(s) you selected have been restored!");
    types("\r");
    isTold("Do you wish to REFRESH the file listing");
    types("n");
}

void WholeYear::lives(const std::function<void()>& begins, const std::function<void()>& checks) {
    spends([&] {
        begins(), checksTheBooks(NoProfit), findsTheSheetInEveryBook();
        assignsTypes(), checksTheBooks(NoProfit);
        assignsGroupCodes(), checksTheBooks(NoProfit);
        assignsCashFlowSections(), checksTheBooks(NoProfit);
        namesTheClosingAccount(), entersAnOlderYear();
        givesTheJournalsTheirBank(), checksTheBooks(NoProfit);
        entersReceipts(), checksTheBooks({"58,000.40", "58,000.40", "58,000.40"});
        entersDisbursements(), checksTheBooks({"34,250.15", "34,250.15", "34,250.15"});
        entersAdjustments(), checksTheBooks(ProfitOfTheYear);
        checks();
        attachesTheBankStatement(), checksTheBooks(ProfitOfTheYear);
        printsEveryReport();
        backsUp(), checksTheBooks(ProfitOfTheYear);
        exports();
        resets(), checksTheBooks(NoProfit), findsTheBalancesCarriedForward();
        takesAnEntryFromTheArchive(), checksTheBooks(LossOfTheNewYear);
        printsBothYears();
        unresets(), checksTheBooks(ProfitOfTheYear);
        then([this] { EXPECT_EQ(booksNow, booksAtYearEnd); });
        deletesAnEntryByMistake(), checksTheBooks({"34,250.15", "29,150.15", "30,000.15"});
        restores(), checksTheBooks(ProfitOfTheYear);
        then([this] { EXPECT_EQ(booksNow, booksAtYearEnd); });
    });
}

}  // namespace

TEST_F(WholeYear, OfOneClientAgreesWithHledgerAfterEveryStep) {
    lives([this] { makesTheClient(), importsLastYear(); }, [] {});
}

TEST_F(WholeYear, IsTheSameWithSeparatorsInAccountNumbers) {
    numbers = SeparatedNumbers;
    numbers["1590"] = "1590-";
    const auto begins = [this] {
        const QString typed = asNumbered(BookkeepersSheet).remove(QRegularExpression("6100.*\n"));
        const QString plain = QString(typed).replace(
            QRegularExpression(R"(^(\d{4})-)", QRegularExpression::MultilineOption), R"(\1)");
        makesTheClient("7\r9999-99");
        typesTheFirstAccounts();
        importsLastYear(plain, typed);
        consolidatesTheShop();
    };
    lives(begins, [this] {
        renumbersAnAccount();
        numbers = SeparatedNumbers;
        repostsAllEntries(), checksTheBooks(ProfitOfTheYear);
        printsALedgerOfSomeAccounts();
    });
}
