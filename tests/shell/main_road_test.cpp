// From the program's start to a printed trial balance, as an accountant goes there: in the real windows,
// by keyboard alone.
#include <gmock/gmock.h>

#include <QDir>
#include <QRegularExpression>

#include "at_keyboard.h"
#include "support/other_programs.h"

namespace {

// --- The year of Harbor Bakery, worked out by hand. Credits have a minus.

struct Figures {
    QString beginning, adjustments, adjusted;
};
struct Account {
    QString number, name, type;
    Figures books[2];
};
enum Book { Tax, Statements };

// clang-format off
//                                                                           income taxes:                                  financial statements:
//                                                                                 beginning   adjustments       adjusted       beginning   adjustments       adjusted
const Account Chart[] = {
    {"1000", "Cash in Bank",             "Assets - Current",               {{  "48,215.37",       "0.00",   "48,215.37"}, {  "48,215.37",       "0.00",   "48,215.37"}}},
    {"1010", "Petty Cash",               "Assets - Current",               {{     "250.00",       "0.00",      "250.00"}, {     "250.00",       "0.00",      "250.00"}}},
    {"1100", "Accounts Receivable",      "Assets - Current",               {{  "31,480.90",       "0.00",   "31,480.90"}, {  "31,480.90",       "0.00",   "31,480.90"}}},
    {"1150", "Allowance for Bad Debts",  "Assets - Current",               {{       "0.00",       "0.00",        "0.00"}, {  "-1,500.00",       "0.00",   "-1,500.00"}}},
    {"1200", "Prepaid Insurance",        "Assets - Current",               {{   "3,600.00",  "-2,700.00",      "900.00"}, {   "3,600.00",  "-2,700.00",      "900.00"}}},
    {"1300", "Inventory",                "Assets - Inventory",             {{  "12,744.18",       "0.00",   "12,744.18"}, {  "12,744.18",       "0.00",   "12,744.18"}}},
    {"1500", "Ovens and Equipment",      "Assets - Fixed",                 {{  "86,000.00",       "0.00",   "86,000.00"}, {  "86,000.00",       "0.00",   "86,000.00"}}},
    {"1510", "Delivery Van",             "Assets - Fixed",                 {{  "32,500.00",       "0.00",   "32,500.00"}, {  "32,500.00",       "0.00",   "32,500.00"}}},
    {"1590", "Accumulated Depreciation", "Assets - Fixed",                 {{ "-61,300.00", "-17,140.00",  "-78,440.00"}, { "-41,750.00", "-11,850.00",  "-53,600.00"}}},
    {"1800", "Rent Deposit",             "Assets - Other",                 {{   "4,000.00",       "0.00",    "4,000.00"}, {   "4,000.00",       "0.00",    "4,000.00"}}},
    {"2000", "Accounts Payable",         "Liabilities - Current",          {{ "-18,932.64",  "-1,093.48",  "-20,026.12"}, { "-18,932.64",  "-1,093.48",  "-20,026.12"}}},
    {"2100", "Accrued Wages",            "Liabilities - Current",          {{       "0.00",  "-2,846.15",   "-2,846.15"}, {       "0.00",  "-2,846.15",   "-2,846.15"}}},
    {"2200", "Sales Tax Payable",        "Liabilities - Current",          {{  "-2,118.05",       "0.00",   "-2,118.05"}, {  "-2,118.05",       "0.00",   "-2,118.05"}}},
    {"2500", "Bank Loan",                "Liabilities - Long-term",        {{ "-45,000.00",       "0.00",  "-45,000.00"}, { "-45,000.00",       "0.00",  "-45,000.00"}}},
    {"3000", "Common Stock",             "Equity - Capital Stock",         {{ "-10,000.00",       "0.00",  "-10,000.00"}, { "-10,000.00",       "0.00",  "-10,000.00"}}},
    {"3900", "Retained Earnings",        "Equity - Retained Earnings",     {{ "-37,461.96",       "0.00",  "-37,461.96"}, { "-56,111.96",       "0.00",  "-56,111.96"}}},
    {"4000", "Retail Sales",             "Income - Sales",                 {{"-284,610.75",       "0.00", "-284,610.75"}, {"-284,610.75",       "0.00", "-284,610.75"}}},
    {"4100", "Wholesale Sales",          "Income - Sales",                 {{"-139,377.20",       "0.00", "-139,377.20"}, {"-139,377.20",       "0.00", "-139,377.20"}}},
    {"4900", "Interest Income",          "Income - Other",                 {{    "-312.44",       "0.00",     "-312.44"}, {    "-312.44",       "0.00",     "-312.44"}}},
    {"5000", "Flour and Ingredients",    "Cost of Goods Sold - Purchases", {{ "131,905.66",       "0.00",  "131,905.66"}, { "131,905.66",       "0.00",  "131,905.66"}}},
    {"5100", "Packaging",                "Cost of Goods Sold - Other",     {{  "14,228.31",       "0.00",   "14,228.31"}, {  "14,228.31",       "0.00",   "14,228.31"}}},
    {"6000", "Wages",                    "Expenses - Operating",           {{ "148,760.00",   "2,846.15",  "151,606.15"}, { "148,760.00",   "2,846.15",  "151,606.15"}}},
    {"6100", "Rent",                     "Expenses - Operating",           {{  "48,000.00",       "0.00",   "48,000.00"}, {  "48,000.00",       "0.00",   "48,000.00"}}},
    {"6200", "Utilities",                "Expenses - Operating",           {{  "17,391.83",   "1,093.48",   "18,485.31"}, {  "17,391.83",   "1,093.48",   "18,485.31"}}},
    {"6300", "Insurance",                "Expenses - Operating",           {{   "5,400.00",   "2,700.00",    "8,100.00"}, {   "5,400.00",   "2,700.00",    "8,100.00"}}},
    {"6400", "Depreciation",             "Expenses - Operating",           {{       "0.00",  "17,140.00",   "17,140.00"}, {       "0.00",  "11,850.00",   "11,850.00"}}},
    {"6500", "Bad Debts",                "Expenses - Operating",           {{       "0.00",       "0.00",        "0.00"}, {     "600.00",       "0.00",      "600.00"}}},
    {"6600", "Repairs",                  "Expenses - Operating",           {{   "6,874.29",       "0.00",    "6,874.29"}, {   "6,874.29",       "0.00",    "6,874.29"}}},
    {"7000", "Interest Expense",         "Expenses - Other",               {{   "3,262.50",       "0.00",    "3,262.50"}, {   "3,262.50",       "0.00",    "3,262.50"}}},
    {"9000", "Federal Income Tax",       "Income Taxes - Federal",         {{   "4,500.00",       "0.00",    "4,500.00"}, {   "4,500.00",       "0.00",    "4,500.00"}}},
};
const Figures NetIncome[] =                                                 {{  "43,977.80", "-23,779.63",   "20,198.17"}, {  "43,377.80", "-18,489.63",   "24,888.17"}};
const Figures AsCredit[] =                                                  {{ "-43,977.80",  "23,779.63",  "-20,198.17"}, { "-43,377.80",  "18,489.63",  "-24,888.17"}};
// clang-format on

struct MainRoad : AtKeyboard {
    void seesNetIncome(QString Figures::*column, Place place = Place::current()) {
        reads("txtNIBS1", NetIncome[Tax].*column, place);
        reads("txtNIIS1", NetIncome[Tax].*column, place);
        reads("txtNIBS2", NetIncome[Statements].*column, place);
        reads("txtNIIS2", NetIncome[Statements].*column, place);
    }

    // The chapters of her day.
    void makesTheClient();
    void addsTheAccounts();
    void entersBeginningBalances();
    void makesFiveEntries();
    void printsTrialBalance(const QString& book, const QString& file);
};

// --- Her day

void MainRoad::makesTheClient() {
    types("{Alt+F}cn");
    isIn("New Client Wizard");
    types("HARBOR\rHarbor Bakery, Inc.\r123125\r12-3456789\rc\r4\r");
    looksAt("new client");
    types("{Alt+N}2\r");
    looksAt("two books");
    types("{Alt+R}");
    isIn("Client Information");
    reads("txtCompany", "Harbor Bakery, Inc.");
    looksAt("client information");
    types("{Alt+O}");
    isIn("ZRV Workflow");
    looksAt("what comes next");
    types("\r");
    isIn("Harbor Bakery, Inc. - December 31, 2025");
    reads("txtNoAccounts", "0");
}

void MainRoad::addsTheAccounts() {
    types("{Alt+A}a");
    isIn("Harbor Bakery, Inc.");
    for (const Account& account : Chart) {
        types("{Alt+A}" + account.number + '\r' + account.name + '\r');
        goesDownTo(account.type);  // from that of the account before
        if (account.number == "2500") looksAt("an account is added");
        types("{Alt+S}");
        reads("cmdAdd", "&Add");
    }
    looksAt("thirty accounts");
    types("{Esc}");
    reads("txtNoAccounts", "30");
}

void MainRoad::entersBeginningBalances() {
    const auto entersBook = [this](Book book) {
        for (const Account& account : Chart) {
            const QString balance = account.books[book].beginning;
            const QString digits = QString(balance).remove(',').remove('-');
            types(balance.startsWith('-') ? '\t' + digits + '\t' : digits + "\t\t");
        }
        reads("txtISNI", NetIncome[book].beginning);
        reads("txtDiffNetIncome", "0.00");
        looksAt("beginning balances");
    };
    types("{Alt+A}q");
    isIn("Quick Entry - Beginning / Prior Year Balances");
    entersBook(Tax);
    types("{Alt+B}{Down}");
    isIn("UPDATE ACCOUNTS WITH BALANCES ENTERED?");
    looksAt("on to the second book");
    types("y\r");
    entersBook(Statements);
    types("{Alt+D}");
    isIn("UPDATE ACCOUNTS WITH BALANCES ENTERED?");
    types("y");
    seesNetIncome(&Figures::beginning);
}

void MainRoad::makesFiveEntries() {
    // Enter leads over the boxes of the two books, where the space bar ticks and unticks.
    const QString toTax = "\r\r", toStatements = " \r \r", toBoth = "\r \r";
    const auto begins = [this](const QString& description, const QString& books) {
        types("{Alt+A}\r" + description + "\r123125\r" + books);
    };
    const auto saves = [this](const char* reference, const char* total,
                              Place place = Place::current()) {
        types("{Alt+S}");
        reads("cmdAdd", "&Add", place), reads("cmdEdit", "&Edit", place);
        reads("txtRefNo", reference, place), reads("txtCredits", total, place);
    };
    types("{Alt+T}j");
    isIn("Journal Entries");

    // Each book has its own depreciation. The last credit is offered, and she takes it.
    begins("Depreciation, tax", toTax);
    types("6400\r17140\r1590\r\r\r");
    saves("AJE001", "17,140.00");
    begins("Depreciation, straight-line", toStatements);
    types("6400\r11850\r1590\r\r\r");
    saves("AJE002", "11,850.00");

    // She swaps two digits, is refused, and mends the line.
    begins("December wages and power", toBoth);
    types("6000\r2846.15\r6200\r1093.48\r2100\r\r2846.15\r2000\r\r1039.48\r{Alt+S}");
    isTold("Your journal entry is out of balance by 54.00");
    looksAt("an entry is refused");
    types("\r{Up}\r\r1093.48\r");
    looksAt("it is mended");
    saves("AJE003", "3,939.63");

    begins("Insurance used up", toBoth);
    types("6300\r1200\r1200\r\r\r");
    saves("AJE004", "1,200.00");
    begins("Pier Cafe will not pay", toBoth);
    types("6500\r780\r1100\r\r\r");
    saves("AJE005", "780.00");

    // Nine months of the insurance are used up, not four.
    types("{Alt+P}{Alt+E}\r\r\r\r\r");
    types("\r\r2700\r\r2700\r");  // a stored entry shows its lines by account: the credit is first
    looksAt("an entry is edited");
    saves("AJE004", "2,700.00");

    // And the cafe has paid after all.
    types("{Alt+N}{Alt+D}");
    isTold("AJE005 - Pier Cafe will not pay");
    looksAt("an entry is deleted");
    types("y");
    isTold("CONFIRM:  Delete journal entry?");
    types("y");
    looksAt("four are left");
    types("{Alt+C}");
    seesNetIncome(&Figures::adjusted);
    looksAt("net income");
}

void MainRoad::printsTrialBalance(const QString& book, const QString& file) {
    types("{Alt+R}w");
    isIn("Working Trial Balance");
    goesDownTo(book);
    types("{Alt+F}");
    looksAt("working trial balance");
    types("{Alt+P}");
    isIn("Print to File / Email Options");
    goesDownTo("PDF");
    types('\r' + file);
    looksAt("into a PDF");
    types("{Alt+P}");
    isIn("ZORVANE");
}

// The lines of a PDF that have amounts, with single blanks, and a minus in the place of brackets.
std::vector<std::string> figuresIn(const QString& pdf) {
    const auto text = other_programs::run("pdftotext", {"-layout", pdf, "-"});
    EXPECT_TRUE(text.isFine) << text.errors;
    std::vector<std::string> lines;
    for (QString line : QString(text.output).split('\n').filter(QRegularExpression(R"(\d\.\d\d)")))
        lines.push_back(line.replace('(', '-').remove(')').simplified().toStdString());
    return lines;
}

std::vector<std::string> workedOutFor(Book book) {
    std::vector<std::string> lines;
    // There are no cash transactions, so the unadjusted balance is the beginning one.
    const auto add = [&](const QString& caption, const Figures& its) {
        const QStringList cells{caption, its.beginning, its.beginning, its.adjustments,
                                its.adjusted};
        lines.push_back(cells.join(' ').toStdString());
    };
    for (const Account& account : Chart) {
        if (account.number == "4000") add("Total Balance Sheet Accounts", NetIncome[book]);
        add(account.number + ' ' + account.name, account.books[book]);
    }
    add("Total Income Statement Accounts", AsCredit[book]);
    add("Total", {"0.00", "0.00", "0.00"});
    return lines;
}

}  // namespace

TEST_F(MainRoad, FromANewClientToHisTrialBalanceByKeyboardAlone) {
    spends([&] {
        makesTheClient();
        addsTheAccounts();
        entersBeginningBalances();
        makesFiveEntries();
        printsTrialBalance("INCOME TAXES", "Tax");
        printsTrialBalance("FINANCIAL STATEMENTS", "Statements");
    });

    const QDir folder(user.path("ZRVDATA"));
    EXPECT_THAT(figuresIn(folder.filePath("Tax.pdf")),
                testing::ElementsAreArray(workedOutFor(Tax)));
    EXPECT_THAT(figuresIn(folder.filePath("Statements.pdf")),
                testing::ElementsAreArray(workedOutFor(Statements)));
}
