#include <QTimer>

#include "../transactions/cash_book.h"
#include "live_rows.h"
#include "superseded/cash_entries/older_cash_screen.h"
#include "support/processes.h"
#include "support/real_windows.h"
#include "support/sizes.h"
#include "support/typist.h"

namespace superseded {

using core::Button;
using core::Member;
using testing::EndsWith;
using testing::HasSubstr;

namespace {

struct OlderCash : transactions::CashBook {
    void inOlder(const std::function<void()>& steps) {
        OlderCashScreen screen(stem, GetParam());
        in(screen, steps);
    }
    std::string books() { return liveRows(stem, {Member::CTH, Member::CTD, Member::COA}); }

    // Up to the account's box.
    void begins(const char* REFNO, const char* AMT, const char* DESC = "Invoice") {
        alt('A'), type(REFNO), type("\r010125\rAcme\r"), type(AMT), type("\r"), type(DESC);
        type("\r");
    }
    // From there, on the side where the lines of this kind stand as a rule. Without an amount, the
    // proposed one is taken.
    void addsLine(const char* ACNO, const char* amount = "") {
        type(ACNO), type(isReceipts() ? "\r\r\r" : "\r\r"), type(amount), type("\r");
    }
    void deletes() {
        answers.expect("DELETE TRANSACTION?", Button::Yes);
        answers.expect("DELETE TRANSACTION?", Button::Yes);
        alt('D');
    }
    void highlights(int row) { control<classes::a_grid>("grdEntry")->goToRow(row); }

    const char* usualSide() const { return isReceipts() ? "txtCredit" : "txtDebit"; }
    const char* bankSide() const { return isReceipts() ? "txtDebit" : "txtCredit"; }
    // Of the stored entry: what the bank has got or paid is positive.
    std::string storedLines(tables::RecordNumber header = 1) {
        QStringList lines;
        for (const core::EntryLine& line : stored(header).lines)
            lines << line.ACNO + " " + (isReceipts() ? line.AMT : -line.AMT).toDecimal().toString();
        return lines.join(", ").toStdString();
    }
};
INSTANTIATE_TEST_SUITE_P(Superseded, OlderCash, transactions::BothKinds, transactions::nameOfKind);

}  // namespace

TEST_P(OlderCash, LeavesWhatTheCurrentScreenLeaves) {
    const Content empty = files();
    const auto inSomeBooks = [&] { press("chkBT2"); };
    inScreen([&] {
        alt('A'), type("7\r010125\rAcme\r100\rInvoice\r4000\r\r60\r1200\r\r\r"), inSomeBooks();
        alt('W'), type("\r\rAcme\r5\rInvoice\r6000\r"), alt('W');
        type("\r\rAcme\r9\rInvoice\r6100\r"), alt('S');
        alt('P'), deletes();
        alt('P'), alt('E'), type("\t\tMoss"), press("chkBT3"), alt('S');
    });
    const std::string ofCurrent = books();
    const Content byCurrent = files();
    ASSERT_THAT(ofCurrent, HasSubstr("Moss"));

    restore(core::settings().gcDataDir, empty);
    inOlder([&] {
        begins("7", "100"), addsLine("4000", "60"), addsLine("1200"), inSomeBooks();
        alt('W'), type("\r\rAcme\r5\rInvoice\r6000\r"), alt('W');  // Save writes the proposed line
        type("\r\rAcme\r9\rInvoice\r6100\r"), alt('S');
        alt('P'), deletes();
        alt('P'), alt('E'), type("\t\tMoss"), press("chkBT3"), alt('S');
    });
    EXPECT_EQ(books(), ofCurrent);
    EXPECT_EQ(stored(1).POST2BOOK, "100");

    // Each changes the account of a line that the other has saved.
    inScreen([&] { alt('E'), type("\t\t\t\t\t6000\t"), alt('S'); });
    EXPECT_EQ(storedLines(), "1000 100.00, 6000 -60.00, 1200 -40.00");
    const std::string editedByCurrent = books();
    restore(core::settings().gcDataDir, byCurrent);
    inOlder([&] { alt('E'), press("cmdEditLine"), type("6000"), alt('S'); });
    EXPECT_EQ(books(), editedByCurrent);
}

TEST_P(OlderCash, SaveAndNewLeadsFromAnEditToTheNextEntry) {
    store({.REFNO = "1"});
    inOlder([&] {
        alt('E'), alt('W');
        EXPECT_EQ(text("txtRefNo"), "2");
        alt('C');
    });
}

TEST_P(OlderCash, AnEditThatIsNotSavedWritesNothing) {
    store({.REFNO = "1"});
    const Content before = files();
    const auto changesAll = [&] {
        alt('E'), type("\t\t\t120\t\t"), highlights(1);
        answers.expect("DELETE RECORD?", Button::Yes), press("cmdDeleteLine");
        addsLine("6000");
    };
    inOlder([&] {
        changesAll();
        EXPECT_EQ(text("txtCashBalance1"), ofKind("620.00", "380.00"));
        key(Qt::Key_Escape), alt('C');
        EXPECT_EQ(text("txtCashBalance1"), ofKind("600.00", "400.00"));
        EXPECT_THAT(rowsOf("grdEntry"), HasSubstr(">4000|Sales|Goods"));

        changesAll();
        answers.expect("EXIT AND LOSE CHANGES?", Button::No), desk->top()->close();
        EXPECT_FALSE(isBrowsing());
        answers.expect("EXIT AND LOSE CHANGES?", Button::Yes), desk->top()->close();
    });
    EXPECT_TRUE(files() == before);

    window.setUpdatesEnabled(false);  // Qt paints in threads, which a fork hasn't
    EXPECT_FALSE(tables::runInProcess([&] { inOlder([&] { changesAll(), raise(SIGKILL); }); }));
    EXPECT_TRUE(files() == before);
}

TEST_P(OlderCash, ASaveIsRefusedWithOneMessage) {
    inOlder([&] {
        const auto isRefused = [&](const char* title, const char* cursorIn) {
            answers.expect(title), press("cmdTB_Save");
            EXPECT_EQ(at(), cursorIn) << title;
        };
        alt('A'), type("\r010126\r\r110\r\r");
        isRefused("REFERENCE NUMBER NOT ENTERED!", "txtRefNo");
        type("1"), isRefused("INVALID DATE!", "txtDate");
        type("123124"), isRefused("INVALID DATE!", "txtDate");
        EXPECT_THAT(answers.texts.back().toStdString(), HasSubstr("can not be ealier"));
        key(Qt::Key_A, Qt::ControlModifier), type("010125");
        alt('O'), addsLine("4000", "100"), key(Qt::Key_Backspace);
        isRefused("CASH TRANSACTION IS OUT OF BALANCE!", "txtACNO");
        EXPECT_THAT(answers.texts.back().toStdString(), HasSubstr("by 10.00 !"));

        EXPECT_EQ(core::openMember(stem, Member::CTH).liveCount(), 0u);
        type("1200"), alt('S');
    });
    EXPECT_EQ(storedLines(), "1000 110.00, 4000 -100.00, 1200 -10.00");
}

TEST_P(OlderCash, WhatIsTypedForAnAccount) {
    addAccount("7000", "4000 Club"), addAccount("AB12", "Letters");
    const struct {
        const char *typed, *stands, *refusal = nullptr;
    } cases[] = {{"4000", "4000"},
                 {"4000 c", "7000"},
                 {" ren", "6000"},
                 {"ab12", "AB12"},
                 {"  ", ""},
                 {"12", "", "ACCOUNT NOT FOUND!"},
                 {"1000", "1000", "CASH ACCOUNT CAN NOT BE ENTERED!"},
                 {"cash", "1000", "CASH ACCOUNT CAN NOT BE ENTERED!"}};
    inOlder([&] {
        begins("1", "10");
        for (const auto& [typed, stands, refusal] : cases) {
            if (refusal) answers.expect(refusal);
            type("txtACNO", typed), type("\r");
            EXPECT_EQ(text("txtACNO"), stands) << typed;
            EXPECT_EQ(at(), refusal ? "txtACNO" : "txtMemo") << typed;
            EXPECT_EQ(text("txtACName").isEmpty(), refusal || !*stands) << typed;
        }
        const auto looksUp = [&](const char* typed) {
            type(typed), then([&](classes::a_form&) { alt('S'); }), press("cmdLU_ACNO");
        };
        looksUp("12509");
        EXPECT_EQ(text("txtACName") + at(), "allowance for Bad DebtstxtMemo");
        alt('O'), answers.expect("CASH ACCOUNT CAN NOT BE ENTERED!"), looksUp("6");
        EXPECT_EQ(at(), "txtACNO");
        type("\b"), thenAdd("8000", "Fees"), press("cmdNew");
        EXPECT_EQ(text("txtACNO") + at(), "8000txtMemo");
    });
}

TEST_P(OlderCash, ATakenLineNeverUnbalancesTheEntry) {
    store({.REFNO = "1", .lines = {{"4000", money("60")}, {"1200", money("40")}}});
    inOlder([&] {
        alt('E'), press("cmdEditLine");
        EXPECT_EQ(text(isReceipts() ? "txtCredits" : "txtDebits"), "40.00");
        highlights(2), press("cmdEditLine");  // the first is put back
        EXPECT_EQ(text(isReceipts() ? "txtCredits" : "txtDebits"), "60.00");
        highlights(1), addsLine("6000", "30");  // replaces the taken one, not the highlighted
        EXPECT_EQ(text("txtACNO") + text(usualSide()), "0.00");
        answers.expect("CASH TRANSACTION IS OUT OF BALANCE!"), alt('S');

        press("cmdEditLine");
        answers.expect("DELETE RECORD?", Button::Yes), press("cmdDeleteLine");
        EXPECT_EQ(text(usualSide()), "40.00");
        answers.expect("CASH TRANSACTION IS OUT OF BALANCE!"), alt('S');
        addsLine("6100");
        EXPECT_EQ(text(usualSide()), ofKind("0.00", "40.00"));

        highlights(0);
        EXPECT_FALSE(control("cmdEditLine")->isEnabled());
        alt('S');
    });
    EXPECT_EQ(storedLines(), "1000 100.00, 4000 -60.00, 6100 -40.00");
}

TEST_P(OlderCash, NegativeAmountsGoToTheOtherSide) {
    inOlder([&] {
        begins("1", "-25");
        EXPECT_EQ(text(bankSide()), "25.00");
        type("4000\r"), type(usualSide(), "-20\r");
        EXPECT_EQ(text(bankSide()) + " " + text(usualSide()) + " " + at(),
                  QString("20.00 0.00 ") + bankSide());
        type("\r"), alt('S');
    });
    EXPECT_EQ(storedLines(), "1000 -25.00, 4000 20.00, 4000 5.00");
}

TEST_P(OlderCash, TheBankLineKeepsItsAccountAndFollowsTheAmount) {
    store({.REFNO = "1"});
    setBank(first(), "1010");
    inOlder([&] {
        alt('E'), type("\t\t\t130\t");
        EXPECT_THAT(text("lblCashAccount").toStdString(), EndsWith("1000 - Cash in Bank"));
        answers.expect("UNABLE TO DELETE"), press("cmdDeleteLine");
        press("cmdEditLine");
        EXPECT_EQ(at(), "txtAmt");
        alt('O'), addsLine("1010", "30"), alt('W');
        EXPECT_EQ(text("cmdAdd"), "&Save");
        alt('C');
        EXPECT_EQ(text("lblCashAccount"), "");
    });
    EXPECT_EQ(storedLines(), "1000 130.00, 4000 -100.00, 1010 -30.00");
}

TEST_P(OlderCash, ANewOneFollowsItsJournalToAnotherBank) {
    inOlder([&] {
        begins("1", "100"), addsLine("4000"), setBank(first(), "1010");
        answers.expect("CASH ACCOUNT CHANGED!"), alt('S');
        EXPECT_THAT(text("lblCashAccount").toStdString(), EndsWith("1010 - Savings"));
        alt('S');
        EXPECT_EQ(storedLines(), "1010 100.00, 4000 -100.00");

        begins("2", "100"), addsLine("1000"), setBank(first(), "1000");
        answers.expect("CASH ACCOUNT CHANGED!"), alt('S');
        answers.expect("CASH ACCOUNT CAN NOT BE ENTERED!"), alt('S');
        EXPECT_EQ(at(), "txtACNO");
        alt('C');
    });
}

TEST_P(OlderCash, OnlyANewDescriptionProposesAnAccount) {
    store({.REFNO = "1", .DESC = "Ren"});
    const std::string before = books();
    inOlder([&] {
        alt('E'), type("\t\t\t\t\t");
        EXPECT_EQ(text("txtDesc") + text("txtACNO") + at(), "RentxtACNO");
        alt('S');
        EXPECT_EQ(books(), before);

        begins("2", "5", "Ren"), type("4000\t"), alt('M'), type("\t");
        EXPECT_EQ(text("txtDesc") + text("txtACNO"), "Rent Expense4000");
        alt('M'), type("Wag\t");
        EXPECT_EQ(text("txtDesc") + text("txtACNO"), "Wag4000");
        alt('C');
    });
}

TEST_P(OlderCash, EveryPartIsReachedByKeys) {
    inOlder([&] {
        begins("1", "10"), addsLine("4000"), alt('R'), type("\t\tZeta\t20\t\t");
        EXPECT_EQ(text("txtPayee") + text("txtAmt") + at(), "Zeta20.00txtACNO");
        control("grdEntry")->setFocus(), highlights(1);
        answers.expect("DELETE RECORD?", Button::Yes);
        key(Qt::Key_Delete, Qt::ControlModifier);
        then([&](classes::a_form&) { alt('C'); }), key(Qt::Key_F4);
        EXPECT_EQ(at(), "txtACNO");
        addsLine("6000"), alt('S');
    });
    EXPECT_EQ(storedLines(), "1000 20.00, 6000 -20.00");
}

TEST_P(OlderCash, PriorPaymentsAndPrinting) {
    store({.REFNO = "1"});
    inOlder([&] {
        QString opened;
        then([&](classes::a_form& next) { opened = next.objectName(), next.release(); });
        press("cmdPrint");
        EXPECT_EQ(opened,
                  ofKind("TRANSACTIONS_CASH_RECEIPTS_LISTING", "TRANSACTIONS_CASH_DISB_REPORTS"));
        alt('A'), then([&](classes::a_form&) { press("cmdSelect"); }), press("cmdPriorPmts");
        EXPECT_EQ(text("txtPayee") + text("txtACNO") + text("txtDesc") + at(),
                  ofKind("Acme4000txtAmt", "Acme4000GoodstxtDesc"));
        then([&](classes::a_form&) { press("cmdSelect"); });
        type("txtDesc", "Mine"), press("cmdPriorPmts");
        EXPECT_EQ(text("txtDesc"), "Mine");
        alt('C');
    });
}

TEST_P(OlderCash, TheListAndAJournalWithoutEntries) {
    inOlder([&] { EXPECT_FALSE(control("cmdEdit")->isEnabled()); });
    store({.REFNO = "1", .PAYEE = "Zeta"}), store({.REFNO = "2", .PAYEE = "ABEL"});
    inOlder([&] {
        emit control<classes::a_grid>("grdLookUp")->headerClicked(2);
        type("txtSearch", "ze");
        EXPECT_EQ(text("txtRefNo") + at(), "1txtSearch");
        deletes(), deletes();
        EXPECT_EQ(answers.texts.back(),
                  "CONFIRM:  Delete cash " + ofKind("receipt", "disbursement") + " transaction?");
        answers.expect("NO DATA IN FILE!"), alt('E');
    });
}

TEST_P(OlderCash, TheCursorIsBackAfterRealMessages) {
    RealWindows windows(window);
    OlderCashScreen screen(stem, GetParam());
    Typist typist;
    typist.types("{Alt+A}1\r010125\rAcme\r10\r\r12\r\r1000\r\r4000\r\r4\r");
    typist.types("{Backspace}{Alt+S}\r1200{Alt+S}");
    typist.then([&] { screen.release(); });
    screen.run();
    EXPECT_EQ(storedLines(),
              ofKind("1000 10.00, 4000 4.00, 1200 -14.00", "1000 10.00, 4000 -4.00, 1200 -6.00")
                  .toStdString());
}

TEST_P(OlderCash, HasRoomForAll) {
    store({.REFNO = "1001", .lines = {{"4000", money("60"), "Goods"}, {"1200", money("40")}}});
    expectRoomForAll([&] { return std::make_unique<OlderCashScreen>(stem, GetParam()); });
    expectRoomForAll([&] {
        auto screen = std::make_unique<OlderCashScreen>(stem, GetParam());
        screen->setObjectName(screen->objectName() + "-edit");
        QTimer::singleShot(0, screen->button(classes::EntryButton::Edit), &QPushButton::click);
        return screen;
    });
}

}  // namespace superseded
