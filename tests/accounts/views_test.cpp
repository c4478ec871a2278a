#include <gmock/gmock.h>

#include "accounts/file_account_add_edit_viewgroup.h"
#include "accounts/file_account_add_edit_viewjournal.h"
#include "accounts/file_account_add_edit_viewjournal_rpt.h"
#include "accounts/file_account_add_edit_viewtrans.h"
#include "at_accounts.h"
#include "support/sizes.h"

namespace accounts {

namespace {

struct AccountViews : AtAccounts {
    AccountViews() { selectSample(); }

    static void receive(const char* REFNO, int day, const char* POST2BOOK, const char* AMT) {
        core::Entry entry;
        entry.kind = core::EntryKind::Receipt;
        entry.JCODE = "02";
        entry.REFNO = REFNO;
        entry.DATE = QDate(2024, 3, day);
        entry.PAYEE = "Meyer";
        entry.AMT = money(AMT);
        entry.POST2BOOK = POST2BOOK;
        core::distribute(entry, "1001", {{"1002", money(AMT), "Change"}});
        EXPECT_FALSE(core::Ledger(stem()).add(entry));
    }
    QString totals(std::initializer_list<const char*> boxes) {
        QStringList texts;
        for (const char* box : boxes)
            texts += text(box);
        return texts.join(' ');
    }
};

TEST_F(AccountViews, WithoutAnythingToShowNoneOpens) {
    onScreen([&] {
        goTo("1004");
        answers.expect("NO TRANSACTIONS TO DISPLAY!");
        alt('V');
        answers.expect("NO JOURNAL ENTRIES");
        alt('J');
        answers.expect("NO GROUPS");
        alt('G'), alt('O');
        EXPECT_EQ(answers.standingNotice, "");
    });
}

TEST_F(AccountViews, CashLinesAreShownByBookAlsoWhenTheyCancelOut) {
    receive("R2", 9, "110", "1500");
    receive("R3", 2, "100", "-3000");
    core::selectedClient().gnDefBook = 2;
    onScreen([&] {
        alt('N');
        then([&](classes::a_form&) {
            EXPECT_FALSE(screen->isVisible());
            EXPECT_TRUE(control("cmdTB_Calc")->isVisible());
            EXPECT_FALSE(control("cmdTB_Add")->isVisible());
            EXPECT_EQ(text("lblAccount"), "1002 - Petty Cash");
            EXPECT_EQ(totals({"txtTotal", "txtJournalDesc"}), "-1,500.00 CASH RECEIPTS");
            key(Qt::Key_Up);
            EXPECT_EQ(rows("grdRows"), QStringList({"03/02/2024|R3|02|Meyer|3,000.00|Change",
                                                    "03/09/2024|R2|02|Meyer|-1,500.00|Change"}));
            EXPECT_EQ(text("txtTotal"), "1,500.00");
            alt('C');
        });
        alt('V');
        QCoreApplication::processEvents();  // the toolbar places its buttons
        EXPECT_TRUE(screen->isVisible());
        EXPECT_TRUE(control("cmdTB_Add")->isVisible());
        alt('N');
        EXPECT_EQ(current(), "1003");
    });
}

TEST_F(AccountViews, JournalLinesAreChosenByWhereTheyArePosted) {
    post("A", "110", "1002", "1001", "1000");
    post("B", "010", "1001", "1002", "200");
    post("C", "000", "1002", "1001", "30");
    // Its books are ticked, but not the box that posts it.
    const auto last = core::openMember(stem(), core::Member::JTH).recordCount();
    setField(stem(), core::Member::JTH, last, "POST2BOOK", "110");
    onScreen([&] {
        alt('N');
        then([&](classes::a_form&) {
            EXPECT_EQ(rows("grdRows"), QStringList("A\n\nPosted to: TX, BK||1,000.00|0.00"));
            alt('B');
            for (const char* expected : {"1,000.00 200.00 800.00", "30.00 0.00 30.00",
                                         "1,000.00 200.00 800.00", "1,030.00 200.00 830.00"}) {
                key(Qt::Key_Down);
                EXPECT_EQ(totals({"txtDebit", "txtCredit", "txtNet"}), expected);
            }
            EXPECT_EQ(rows("grdRows").back(), "C\n\nUnposted||30.00|0.00");
            alt('D');
        });
        alt('J');

        goTo("9001");
        then([&](classes::a_form&) {
            EXPECT_EQ(answers.standingNotice,
                      "NO JOURNAL ENTRIES FOUND FOR:\n\n01 - JOURNAL ENTRIES\nTX - INCOME TAXES\n\n"
                      "SELECT A DIFFERENT JOURNAL CODE OR BOOK");
            key(Qt::Key_Escape);
        });
        alt('J');
        EXPECT_EQ(answers.standingNotice, "");
    });
}

TEST_F(AccountViews, TheReportPrintsTheLinesThatTheViewShows) {
    post("B", "010", "1056", "6003", "200");
    post("C", "110", "1056", "1056", "30");
    core::selectedClient().glRpt2Disk = true;
    const tables::Record account = *core::findAccount(chart(), "1056");
    FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL view(account, journalLinesOf(account));
    in(view, [&] {
        then([&](classes::a_form& report) {
            EXPECT_EQ(report.windowTitle(), "JOURNAL ENTRIES FOR 1056 - ACCUMULATED DEPRECIATION");
            type("For the bank"), alt('S'), alt('P');
        });
        alt('P');
        then([&](classes::a_form&) { alt('T'), alt('L'), alt('P'); });
        alt('B'), key(Qt::Key_Down), alt('P');
    });
    ASSERT_EQ(printers.jobs.size(), 2u);
    EXPECT_EQ(printers.jobs[0].lines,
              ReportLines({"Journal Entries by Account", "ABC Custom Wheels, Inc. - Dec. 31, 2024",
                           "TX - INCOME TAXES", "01 - JOURNAL ENTRIES", "For the bank",
                           "1056 - Accumulated Depreciation",
                           "12/31/2024 | AJE001 | Depreciation for the year | 4,000.00",
                           "Machinery and equipment, straight-line over ten years.",
                           "Total AJE001 | 0.00 | 4,000.00", "", "12/31/2024 | C | 30.00",
                           "12/31/2024 | C | 30.00", "Total C | 30.00 | 30.00", "",
                           "Totals | 30.00 | 4,030.00"}));
    EXPECT_THAT(printers.jobs[1].lines, testing::Contains("12/31/2024 | B | 200.00"));
    EXPECT_EQ(printers.jobs[1].lines.back(), "12/31/2024 | C | 30.00");
}

TEST_F(AccountViews, TheReportIsWrittenBesideTheClientFile) {
    core::selectedClient().gcR2D_Folder = core::settings().gcTempDir;
    const tables::Record account = *core::findAccount(chart(), "1056");
    const tables::RowList lines = journalLinesOf(account);
    FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT report(account, lines, "01", "ANY BOOK");
    EXPECT_EQ(written(report, {}, "PDF").toUpper(), stem().toUpper() + "_JOURNAL_ENTRIES.PDF");
}

TEST_F(AccountViews, AGroupComesToItsAccountsAndThisOne) {
    store("1053", "G2", "ALONE");
    post("A", "010", "1053", "1001", "7");
    onScreen([&] {
        goTo("1053");
        const auto sums = [&] { return totals({"txtBBTotal", "txtTBTotal", "txtEBTotal"}); };
        then([&](classes::a_form& view) {
            EXPECT_TRUE(screen->isVisible());
            EXPECT_EQ(view.parentWidget()->y(), screen->parentWidget()->y());
            EXPECT_EQ(rows("grdRows"), QStringList("1056|Accumulated Depreciation|Assets - Fixed|"
                                                   "-10,000.00|-10,000.00|-14,000.00"));
            EXPECT_EQ(sums(), "30,000.00 30,000.00 26,000.00");
            alt('B'), key(Qt::Key_Down);
            EXPECT_EQ(sums(), "30,000.00 30,000.00 26,007.00");
            alt('G'), key(Qt::Key_Down);
            EXPECT_EQ(sums(), "40,000.00 40,000.00 40,007.00");
            key(Qt::Key_Down);  // no account has a code in the third set
            EXPECT_EQ(rows("grdRows").size(), chart().liveCount() - 1);
            EXPECT_EQ(sums(), "0.00 0.00 0.00");
            alt('C');
        });
        alt('G'), alt('O');
    });
}

TEST_F(AccountViews, ADamagedAmountInTheGroupIsToldWithItsFile) {
    store("1056", "BB1", money("987654.32"));
    const QString COA = chart().path();
    writeFile(COA, readFile(COA).replace("987654.32", "98?654.32"));
    onScreen([&] {
        goTo("1053");
        answers.expect("ERROR ENCOUNTERED!");
        alt('G'), alt('O');
        EXPECT_THAT(answers.texts.back().toStdString(),
                    testing::HasSubstr("is damaged!\n\n" + COA.toStdString()));
    });
}

TEST(AccountViewsLook, HaveRoomForAll) {
    NewUser user;
    Answers answers;
    selectSample();
    const tables::Table COA = AtAccounts::chart();
    const tables::Record bank = *core::findAccount(COA, "1001");
    const tables::Record worn = *core::findAccount(COA, "1056");
    expectRoomForAll([&] {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT_VIEWTRANS>(numberAndName(bank),
                                                                 cashLinesOf(bank));
    });
    expectRoomForAll([&] {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL>(worn, journalLinesOf(worn));
    });
    expectRoomForAll([&] { return std::make_unique<FILE_ACCOUNT_ADD_EDIT_VIEWGROUP>(worn); });
    NotedPrinters printers;
    const tables::RowList none;
    expectRoomForAll([&] {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL_RPT>(worn, none, "", "");
    });
}

}  // namespace

}  // namespace accounts
