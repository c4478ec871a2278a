// The sample client's last bank statement of the year, in the real windows and by keyboard alone.
#include <gmock/gmock.h>

#include "at_keyboard.h"
#include "classes/screens.h"
#include "core/accounts.h"
#include "core/ledger/ledger.h"

namespace {

struct CashRoad : AtKeyboard {
    QString stem() const { return core::selectedClient().gcFileSelected; }
    void seesBalances(const char* first, const char* second, Place place = Place::current()) {
        reads("txtCashBalance1", first, place), reads("txtCashBalance2", second, place);
    }
    void hasInBank(const char* balances, Place place = Place::current()) {
        const auto stored = [this] {
            const tables::Table COA = core::openMember(stem(), core::Member::COA);
            const tables::Record bank = core::findAccount(COA, "1001").value();
            return bank.money(COA.field("EB1")).toString() + " " +
                   bank.money(COA.field("EB2")).toString();
        };
        expects(stored, balances, place);
    }
    // From the listing in front. Lines of the report end as given.
    void prints(const QString& keys, const QStringList& lines, Place place = Place::current()) {
        types(keys);
        looksAt("a listing is asked for");
        types("{Alt+P}");
        const auto printed = [this] {
            QStringList all;
            for (const std::string& line : printers.jobs.back().lines)
                all += QString::fromStdString(line);
            return all.join('\n') + '\n';
        };
        for (const QString& line : lines)
            expects(printed, line + '\n', place);
    }
    void opensListing() {
        tabsTo("cmdPrint");
        types("\r");
        isIn("Listing");
    }

    void entersAReceipt();
    void entersTwoDisbursements();
    void listsThem();
    void takesThemBack();

    Content before;
};

void CashRoad::entersAReceipt() {
    types("{Alt+T}r");
    isIn("Cash Receipts");
    looksAt("receipts");
    types("{Alt+A}");
    reads("txtRefNo", "116"), reads("txtDate", "12/31/2024");
    types("\r123024\rHarbor Auto Body\r1251.15\rInvoice with interest\r4001\r\r1200.65\r");
    looksAt("a remainder");
    types("4051\r\r");
    reads("txtDebit", "50.50");
    seesBalances("30,251.15", "30,251.15");
    types("\r\r");
    reads("cmdAdd", "&Add");
    looksAt("it is saved");
    const auto stored = [this] {
        const tables::Table CTD = core::openMember(stem(), core::Member::CTD);
        QString lines;
        for (tables::RecordNumber line = 94; line <= CTD.recordCount(); ++line)
            for (const char* field : {"HTNO", "DTNO", "ACNO", "AMT"})
                lines += CTD.record(line).text(CTD.field(field)).trimmed() + ' ';
        return lines + "end";
    };
    expects(stored,
            "00047 00094 1001 1251.15 00047 00095 4001 -1200.65 00047 00096 4051 -50.50 end",
            Place::current());
    types("{Alt+C}");
}

void CashRoad::entersTwoDisbursements() {
    types("{Alt+T}d");
    isIn("Cash Disbursements");
    types("{Alt+A}");
    reads("txtRefNo", "2032");
    types("\r123024\rHometown Bank\r3400.40\rLoan payment\r2051\r\r3000\r6005\r\r\r{Alt+W}");
    reads("txtRefNo", "2033"), reads("txtDate", "12/30/2024");
    types("\r\rH");
    looksAt("payees are offered");
    types("udson Power\r310.30\rutil\r");
    reads("txtDesc", "Utilities"), reads("txtACNO", "6014");
    types("{Alt+1}");
    seesBalances("26,850.75", "26,540.45");
    looksAt("for book 2 alone");

    // After a real message the cursor stands where the mistake is.
    types("1001\r");
    isTold("is the CASH ACCOUNT that these cash disbursements are being deducted from");
    types("\r7777{Alt+S}");
    isTold("( 7777 ) was NOT found");
    looksAt("it is refused");
    types("\r6014{Alt+S}");
    hasInBank("26850.75 26540.45");
}

void CashRoad::listsThem() {
    opensListing();
    prints("{Alt+S}{Down}{Alt+U}",
           {"310.30 | 2. BK", "Total December 2024 | 5,460.70", "Total | 42,710.70"});
    types("\r");
    prints("{Alt+D}", {"Total | 42,710.70 | 42,710.70"});
    types("{Alt+C}");

    then([] { classes::runNamed("TRANSACTIONS_CASH_DISB_PAYEE_LIST", {"03"}); });
    prints("{Alt+S}5001{Alt+E}5001\t",
           {"Total Northfield Wheel Supply | 13,820.60", "Total Tri-County Tire & Rim | 4,179.40",
            "Total | 18,000.00"});

    types("{Alt+T}r\r{Alt+E}{Alt+C}");
    opensListing();
    prints("{Alt+S}{Down}{Alt+U}", {"Total December 2024 | 5,477.90", "Total | 57,251.15"});
    types("\r");
    prints("{Alt+D}", {"Total | (57,251.15) | 57,251.15"});
    types("{Alt+C}");
}

void CashRoad::takesThemBack() {
    types("{Alt+T}r116\r");
    then([this] { before = contentOf(core::settings().gcDataDir); });
    types("{Alt+E}{Alt+2}");
    seesBalances("26,850.75", "25,289.30");
    looksAt("book 2 is unticked");
    types("{Alt+C}");
    then([this] { EXPECT_EQ(contentOf(core::settings().gcDataDir), before); });
    types("{Alt+D}");
    isTold("116 - Invoice with interest");
    looksAt("it is deleted");
    types("yy{Esc}{Alt+T}d2032{Alt+D}yy{Alt+D}");
    isTold("2033 - Utilities");
    types("yy{Ctrl+Tab}");
    seesBalances("29,000.00", "29,000.00");
    looksAt("as before");
    hasInBank("29000.00 29000.00");
    types("{Alt+C}");
}

}  // namespace

TEST_F(CashRoad, ThreeEntriesAreTypedListedAndDeleted) {
    spends([&] {
        entersAReceipt();
        entersTwoDisbursements();
        listsThem();
        takesThemBack();
    });
}
