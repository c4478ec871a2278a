#include <QFileInfo>
#include <random>

#include "cash_book.h"
#include "classes/screens.h"
#include "support/hledger.h"
#include "support/reads.h"
#include "support/sizes.h"
#include "transactions/account_names.h"
#include "transactions/listings/cash_listing.h"
#include "transactions/listings/transactions_cash_disb_payee_list.h"
#include "transactions/listings/transactions_cash_disb_reports.h"
#include "transactions/screens.h"

namespace transactions {

using core::EntryKind;
using testing::ElementsAre;

namespace {

struct CashListings : CashBook {
    ReportLines listed(const std::function<void()>& steps = {}) {
        CashListing screen(stem, GetParam(), first());
        return printed(screen, steps);
    }
    // The references of the entries, and the total.
    std::string inShort(const std::function<void()>& steps = {}) {
        QStringList said;
        for (const std::string& line : listed(steps))
            if (const QStringList cells = QString::fromStdString(line).split(" | ");
                cells.size() > 1)
                said += cells[0] == "Total" ? cells.last() : cells[0];
        return said.join(' ').toStdString();
    }
    void storeAYear() {
        store({"10",
               {{"4000", money("60"), "a"}, {"6000", money("40"), "b"}},
               "Acme",
               "Two",
               {2025, 3, 1},
               "101"});
        store({"9", {{"4000", money("7"), "c"}}, "ALL", "One", {2025, 1, 31}, "000"});
        store({"10", {{"6000", money("1"), "d"}}, "Acme Corp", "Twin", {2025, 3, 1}});
        store({"8", {}, "Nobody", "Void", {2025, 2, 1}});
        store({"7", {{"4000", money("20"), "e"}}, "Acme", "Saved", {2025, 4, 1}, "111", second()});
    }
};
INSTANTIATE_TEST_SUITE_P(Cash, CashListings, BothKinds, nameOfKind);

// "Total January 2025 | 7.00": what follows "Total ", with the last amount of its line.
Sums totalsIn(const ReportLines& lines) {
    Sums sums;
    for (const std::string& line : lines) {
        const QStringList cells = QString::fromStdString(line).split(" | ");
        if (cells[0].startsWith("Total "))
            sums[cells[0].mid(6).toStdString()] +=
                money(QString(cells.last()).remove(',').remove(')').replace('(', '-'));
    }
    return withoutZeros(sums);
}

}  // namespace

TEST_F(SmallChart, ManyAccountsAreNamedWithoutALookUpForEach) {
    constexpr int Many = 300;
    const tables::Table COA = chart();
    tables::Unit::run(COA, [&](tables::Unit& unit) {
        tables::Record account = core::newAccount(COA);
        for (int n = 0; n < 2 * Many; ++n) {  // each number twice; the first one counts
            account.set(COA.field("ACNO"), QString::number(7000 + n % Many));
            account.set(COA.field("ACNA"), (n < Many ? "First " : "Second ") + QString::number(n));
            unit.append(COA, account);
        }
    });
    KnownAccounts accounts(COA);
    const int reads = readsDuring([&] {
        for (int n = 0; n < Many; ++n)
            EXPECT_EQ(accounts[QString::number(7000 + n)].ACNA, "First " + QString::number(n));
        EXPECT_EQ(accounts["9999"].ACNA, "? Unknown Account");
        EXPECT_FALSE(accounts["9999"].isInChart);
        EXPECT_EQ(accounts[""].ACNA, "");
    });
    EXPECT_LT(reads, 2 * Many);
}

TEST_P(CashListings, EntriesComeWithTheirLinesByMonth) {
    storeAYear();
    const std::string kind = isReceipts() ? "CASH RECEIPTS" : "CASH DISBURSEMENTS";
    const auto line = [&](const std::string& text, const std::string& amount) {
        return text + " | " + (isReceipts() ? "(" + amount + ")" : amount);
    };
    EXPECT_THAT(
        listed([&] {
            pick("cboSort", 1), press("chkMonthSub"), press("chkInclDist");
            type("txtRptMemo", "Draft");
        }),
        ElementsAre(
            kind + " LISTING FOR JOURNAL:  " + first() + " - " + kind + " ( Cash A/C# 1000 )",
            "Miller & Sons - Dec. 31, 2025",
            "Includes transactions dated 01/31/25 TO 03/01/25 AND Reference No. 10 TO 9 "
            "AND payee = ALL",
            "Memo:  Draft", "January 2025", "01/31/2025 | 9 | ALL | One | 7.00",
            line("4000 | Sales | c", "7.00"), line("Total January 2025", "7.00") + " | 7.00",
            "March 2025", "03/01/2025 | 10 | Acme | Two | 100.00 | 1. TX 3. OT",
            line("4000 | Sales | a", "60.00"), line("6000 | Rent Expense | b", "40.00"),
            "03/01/2025 | 10 | Acme Corp | Twin | 1.00 | 1. TX 2. BK 3. OT",
            line("6000 | Rent Expense | d", "1.00"),
            line("Total March 2025", "101.00") + " | 101.00",
            line("Total", "108.00") + " | 108.00"));
}

TEST_P(CashListings, CriteriaNarrowThem) {
    answers.expect("NO DATA TO PRINT!");
    EXPECT_EQ(inShort(), "");
    storeAYear();
    EXPECT_EQ(inShort(), "10 10 9 108.00");
    EXPECT_EQ(inShort([&] { press("chkAllJournals"); }), "10 10 7 9 128.00");
    EXPECT_THAT(printers.jobs.back().lines[0], testing::EndsWith(" JOURNALS"));
    EXPECT_EQ(inShort([&] { press("chkAllJournals"), press("chkAllJournals"); }), "10 10 9 108.00");
    EXPECT_EQ(inShort([&] { pick("cboPayee", 1); }), "9 7.00");  // the one who is called ALL
    EXPECT_EQ(inShort([&] { pick("cboPayee", 2); }), "10 100.00");
    EXPECT_EQ(inShort([&] { pick("cboRefNoStart", 1); }), "9 7.00");
    EXPECT_EQ(inShort([&] { pick("cboRefNoEnd", 0); }), "10 10 101.00");
    EXPECT_EQ(inShort([&] { type("txtStartDate", "020125"); }), "10 10 101.00");
    EXPECT_EQ(inShort([&] { type("txtEndDate", "013125"); }), "9 7.00");
    EXPECT_EQ(inShort([&] {
                  control("txtEndDate")->setFocus(), key(Qt::Key_Delete);
                  type("txtStartDate", "020125");
              }),
              "10 10 101.00");
    EXPECT_EQ(inShort([&] { pick("cboSort", 1), press("chkMonthSub"), pick("cboSort", 0); }),
              "10 10 9 108.00");

    core::selectedClient().glRpt2Disk = true;
    CashListing screen(stem, GetParam(), first());
    const QString file =
        written(screen, [&] { EXPECT_FALSE(control<QCheckBox>("chkToFile")->isChecked()); });
    EXPECT_EQ(QFileInfo(file).baseName(),
              "ABC_Cash_" + ofKind("Receipts", "Disbursements") + "_Listing");
}

TEST_P(CashListings, BadEntriesAreListedAsTheyAreAndEachLineOnce) {
    store({"1"}), store({"2"}), store({"3"});
    setField(stem, core::Member::CTH, 1, "DATE", QDate());
    setField(stem, core::Member::CTD, 2, "ACNO", "9999");
    setField(stem, core::Member::CTH, 3, "HTNO", "00002");
    EXPECT_EQ(inShort(), "1 2 200.00");
    EXPECT_THAT(listed([&] { pick("cboSort", 1), press("chkMonthSub"), press("chkInclDist"); }),
                testing::IsSupersetOf({testing::StartsWith("No Date"),
                                       testing::StartsWith("9999 | ? Unknown Account")}));
}

TEST_P(CashListings, FullFieldsHaveRoomBothWaysUp) {
    const char* const longest = "Northfield Wheel Supply and Tire Company";
    addAccount("10000000000000000001", longest);
    for (int n = 0; n < 30; ++n)
        store({"CHECK-000012345",
               {{"10000000000000000001", money("999999999.99"), longest},
                {"6000", money("-5"), "Less"}},
               longest,
               longest,
               {2025, n % 3 + 1, 28}});
    for (const bool isLandscape : {false, true}) {
        const auto turn = [&] {
            if (isLandscape) press("chkLandscape");
        };
        EXPECT_EQ(inShort(turn).substr(30 * 16), "29,999,999,849.70");
        listed([&] { turn(), pick("cboSort", 1), press("chkMonthSub"), press("chkInclDist"); });
        TRANSACTIONS_CASH_DISB_PAYEE_LIST payees(stem, "03");
        if (!isReceipts()) printed(payees, turn);
    }
    expectRoomForAll([&] { return std::make_unique<CashListing>(stem, GetParam(), first()); });
    expectRoomForAll(
        [&] { return std::make_unique<TRANSACTIONS_CASH_DISB_PAYEE_LIST>(stem, "03"); });
    expectRoomForAll([&] { return std::make_unique<TRANSACTIONS_CASH_DISB_REPORTS>(stem, "03"); });
}

struct PayeeListing : CashListings {};
INSTANTIATE_TEST_SUITE_P(Cash, PayeeListing, testing::Values(EntryKind::Disbursement), nameOfKind);

TEST_P(PayeeListing, TotalsEachPayeeOfEachAccount) {
    storeAYear();
    const auto paid = [&](const std::function<void()>& steps) {
        TRANSACTIONS_CASH_DISB_PAYEE_LIST screen(stem, "03");
        return printed(screen, steps);
    };
    EXPECT_THAT(
        paid([&] { alt('J'), type("txtEnd", "4000\t"); }),
        ElementsAre("PAYEE DISBURSEMENTS LISTING FOR JOURNAL:  ALL CASH DISBURSEMENTS JOURNALS",
                    "Miller & Sons - Dec. 31, 2025", testing::HasSubstr("Sales"),
                    "ALL | 01/31/2025 | 9 | 7.00", "Total ALL | 7.00",
                    "Acme | 03/01/2025 | 10 | 60.00", "Acme | 04/01/2025 | 7 | 20.00",
                    "Total Acme | 80.00", testing::EndsWith("Sales | 87.00"), "Total | 87.00"));
    EXPECT_EQ(paid([&] { pick("cboPayee", 2), type("txtBeg", "6\t"); }).back(), "Total | 40.00");
}

TEST_P(PayeeListing, TheChooserRunsWhatIsTicked) {
    TRANSACTIONS_CASH_DISB_REPORTS chooser(stem, "03");
    QStringList opened;
    const auto closes = [&](classes::a_form& screen) {
        opened += screen.windowTitle();
        screen.release();
    };
    in(chooser, [&] {
        then(closes), alt('O');
        alt('D'), alt('O');
        EXPECT_FALSE(chooser.isReleased());
        then(closes), then(closes), alt('D'), alt('P'), alt('O');
        EXPECT_TRUE(chooser.isReleased());
    });
    EXPECT_EQ(opened.join(','),
              "Cash Disbursements Listing,Cash Disbursements Listing,Payee Listing");
}

TEST_P(PayeeListing, ByNameEachWantsAJournalOfItsKind) {
    nameScreens();
    for (const auto& [name, own] : {std::pair("TRANSACTIONS_CASH_RECEIPTS_LISTING", "05"),
                                    {"TRANSACTIONS_CASH_DISB_LISTING", "06"},
                                    {"TRANSACTIONS_CASH_DISB_PAYEE_LIST", "06"},
                                    {"TRANSACTIONS_CASH_DISB_REPORTS", "03"},
                                    {"TRANSACTIONS_JOURNAL_ENTRIES_LISTING", "01"},
                                    {"TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE", "01"}}) {
        for (const QStringList& wrong : {QStringList(), QStringList("02x"), QStringList("99")})
            EXPECT_THROW(classes::runNamed(name, wrong), classes::BadArguments) << name;
        QString opened;
        then([&](classes::a_form& screen) { opened = screen.objectName(), screen.release(); });
        classes::runNamed(name, {own});
        EXPECT_EQ(opened, name);
    }
    EXPECT_THROW(classes::runNamed("TRANSACTIONS_CASH_DISB_LISTING", {"02"}),
                 classes::BadArguments);
    answers.expect("DELETE CASH TRANSACTIONS?", core::Button::No);
    classes::runNamed("del_ct");
    classes::forgetNames();
}

// Through the screens of both kinds, whichever the test is for.
TEST_P(PayeeListing, HledgerAgreesAfterHundredsOfChanges) {
    std::mt19937 dice(18);
    const auto below = [&](unsigned limit) { return int(dice() % limit); };
    const auto oneOf = [&](const QStringList& texts) {
        return texts[below(unsigned(texts.size()))];
    };
    const QStringList accounts = {"1200", "1250", "2000", "4000", "6000", "6100"};
    const auto amount = [&] {
        return tables::Money::fromCents(below(500'000) - 50'000).toString();
    };
    const auto types = [&](const QString& keys) { type(qPrintable(keys)); };
    // From the date on; at least one book stays ticked.
    const auto fillsIn = [&](bool isNew) {
        types(QString::asprintf("\t%02d%02d25\t", below(12) + 1, below(28) + 1));
        types(oneOf({"Acme", "Baker", "Cole & Co", "Dunn"}) + '\t');
        types((isNew || below(2) ? amount() : "") + "\t\t");
        if (!isNew && below(3) == 0) key(Qt::Key_Delete, Qt::ControlModifier);
        for (int splits = below(3); at() == "txtACNO"; --splits) {
            types(oneOf(accounts) + "\t\t");
            types((splits > 0 ? amount() : "") + '\t');
        }
        alt('L');
        for (int unticked = below(3); unticked > 0; --unticked)
            alt(char('1' + below(3)));
    };
    int added = 0;
    for (int round = 0; round < 8; ++round) {
        CashScreen screen(stem, round % 2 ? EntryKind::Receipt : EntryKind::Disbursement);
        in(screen, [&] {
            alt('J'), pick("cboJrl", round / 2 % 2);
            auto& list = *control<classes::a_grid>("grdLookUp");
            for (int step = 0; step < 40; ++step) {
                const int count = list.model()->rowCount(), choice = count ? below(10) : 0;
                if (count) list.goToRow(below(unsigned(count)));
                if (choice < 6) {
                    alt('A'), types(QString::number(++added)), fillsIn(true), alt('S');
                } else if (choice < 9) {
                    alt('E'), fillsIn(false), alt('S');
                } else {
                    answers.expect("DELETE TRANSACTION?", core::Button::Yes);
                    answers.expect("DELETE TRANSACTION?", core::Button::Yes), alt('D');
                }
                ASSERT_TRUE(isBrowsing());
            }
        });
    }
    ASSERT_GT(core::openMember(stem, core::Member::CTH).liveCount(), 100u);
    for (int book = 1; book <= 3; ++book)
        EXPECT_EQ(Hledger(stem, book).balances(),
                  balancesIn(stem, "EB" + QByteArray::number(book)));

    const Hledger theirs(stem, 0);
    for (const auto& [kind, JCODE, query] :
         {std::tuple(EntryKind::Receipt, "02", QStringList{"tag:kind=receipt", "tag:bank"}),
          {EntryKind::Disbursement, "03", {"tag:kind=disbursement", "not:tag:bank"}}}) {
        CashListing listing(stem, kind, JCODE);
        Sums byMonth;
        for (const auto& [month, sum] : totalsIn(printed(listing, [&] {
                 press("chkAllJournals"), pick("cboSort", 1), press("chkMonthSub");
             }))) {
            const QDate day = QLocale::c().toDate(month.c_str(), "MMMM yyyy");
            byMonth[day.toString("yyyy-MM").toStdString()] = sum;
        }
        EXPECT_EQ(byMonth.size(), 12u);
        EXPECT_EQ(byMonth, theirs.byMonth(query));
    }
    TRANSACTIONS_CASH_DISB_PAYEE_LIST payees(stem, "06");
    Sums byPayee = totalsIn(printed(payees));
    std::erase_if(byPayee, [](const auto& total) { return std::isdigit(total.first[0]); });
    EXPECT_EQ(byPayee.size(), 4u);
    EXPECT_EQ(byPayee, theirs.byPayee({"tag:jcode=06", "not:tag:bank"}));
}

}  // namespace transactions
