#include "cash_book.h"
#include "support/full_disk.h"
#include "support/hledger.h"
#include "support/mouse.h"
#include "support/processes.h"
#include "support/sizes.h"
#include "support/typist.h"
#include "support/waiting_colleague.h"

namespace transactions {

using core::Button;
using core::Member;

namespace {

struct CashEntries : CashBook {
    void deletes() {
        answers.expect("DELETE TRANSACTION?", Button::Yes);
        answers.expect("DELETE TRANSACTION?", Button::Yes);
        alt('D');
    }
    tables::RecordNumber count() { return core::openMember(stem, Member::CTH).liveCount(); }
};
INSTANTIATE_TEST_SUITE_P(Cash, CashEntries, BothKinds, nameOfKind);

}  // namespace

TEST_P(CashEntries, OnlyJournalsWithABankAreOffered) {
    setBank(first(), "100");  // merely the beginning of one
    inScreen([&] {
        EXPECT_EQ(control<QComboBox>("cboJrl")->count(), 1);
        EXPECT_EQ(text("lblCashAccount"),
                  "CASH ACCOUNT " + ofKind("DEBITED", "CREDITED") + ": 1010 - Savings");
    });
    setBank(second(), "");
    for (const Button answer : {Button::No, Button::Yes}) {
        QString opened;
        answers.expect("BANK ACCOUNT HAS NOT BEEN ASSIGNED TO A JOURNAL!", answer);
        if (answer == Button::Yes)
            then([&](classes::a_form& next) { opened = next.objectName(), next.release(); });
        EXPECT_TRUE(CashScreen(stem, GetParam()).isReleased());
        EXPECT_EQ(opened, answer == Button::Yes ? "FILE_JOURNALS_ADD_EDIT" : "");
    }
}

TEST_P(CashEntries, TheListIsSortedSearchedAndOfOneJournal) {
    store({.REFNO = "1", .PAYEE = "zeta", .DESC = "b", .DATE = {2025, 3, 1}});
    store({.REFNO = "2", .PAYEE = "abel", .DESC = "C", .DATE = {2025, 2, 1}});
    store({.REFNO = "3", .PAYEE = "Moss", .DESC = "A", .DATE = {2025, 1, 1}});
    inScreen([&] {
        const auto clickHeader = [&](int column) {
            emit control<classes::a_grid>("grdLookUp")->headerClicked(column);
            return text("txtRefNo");
        };
        EXPECT_EQ(clickHeader(2), "1");
        EXPECT_EQ(clickHeader(1), "3");
        alt('O');
        // Or its press would end a moment later, and take back what the arrow has chosen.
        EXPECT_FALSE(dynamic_cast<QAbstractButton&>(*window.focusWidget()).isDown());
        key(Qt::Key_Right);
        EXPECT_EQ(rowsOf("grdLookUp"),
                  ">2|C|abel|02/01/2025\n3|A|Moss|01/01/2025\n1|b|zeta|03/01/2025\n");
        alt('S'), type("AB"), alt('N');  // which ends the search
        type("Z");
        EXPECT_EQ(text("txtRefNo"), "1");
        alt('O'), key(Qt::Key_Right), alt('S'), type("0301");
        EXPECT_EQ(text("txtRefNo"), "3");
        type("25");
        EXPECT_EQ(text("txtRefNo"), "1");
        answers.expect("END OF FILE!"), alt('N');
        EXPECT_EQ(answers.texts.back(), "The LAST Cash " + ofKind("Receipts", "Disbursements") +
                                            " in this file has been reached!");
        doubleClick("grdLookUp", 1);
        EXPECT_EQ(text("cmdEdit") + text("txtRefNo"), "&Save2");
        key(Qt::Key_Escape);
        EXPECT_FALSE(isBrowsing());
        alt('C'), key(Qt::Key_Tab, Qt::ControlModifier);
        alt('O'), key(Qt::Key_Left), alt('S'), type("ZE\r");
        EXPECT_TRUE(control("txtRefNo")->isVisible());

        key(Qt::Key_Tab, Qt::ControlModifier), alt('J'), key(Qt::Key_Down);
        EXPECT_EQ(rowsOf("grdLookUp") + lines(), "");
        EXPECT_EQ(balances(), "0.00 0.00 0.00");
        alt('A'), alt('C');
        EXPECT_FALSE(control("cmdNext")->isEnabled());
        answers.expect("NO CASH " + ofKind("RECEIPTS", "DISBURSEMENTS") + " ENTERED YET!");
        press("cmdTB_Next");
    });
}

TEST_P(CashEntries, OneAfterTheOtherIsTypedWithoutTheMouse) {
    store({"100"});
    CashScreen screen(stem, GetParam());
    Typist typist;
    typist.types("{Alt+A}");
    for (int n = 1; n <= 8; ++n)  // the fourth kind of account comes from the lookup
        typist.types(QString("\r0701%1\rAcme %2\r%2.5\rBill\r%3\r\r\r{Alt+W}")
                         .arg(25)
                         .arg(n)
                         .arg(n % 4 ? "6000" : "\r6000"));
    typist.then([&] { desk->closeAll(); });
    screen.run();
    ASSERT_EQ(count(), 9u);
    for (int n = 1; n <= 8; ++n) {
        const core::Entry entry = stored(tables::RecordNumber(n + 1));
        EXPECT_EQ(entry.REFNO + entry.PAYEE, QString("%1Acme %2").arg(100 + n).arg(n));
        EXPECT_EQ(core::distributionOf(entry, "1000"),
                  (std::vector<core::EntryLine>{
                      {"6000", tables::Money::fromCents(n * 100 + 50), "Bill"}}));
    }
}

TEST_P(CashEntries, TheListFollowsAnEntryThatAColleagueHasPutIntoAnotherJournal) {
    store({"1"}), store({"2"}), store({.REFNO = "5", .JCODE = second()});
    inScreen([&] {
        setField(stem, Member::CTH, 1, "JCODE", QString(second()));
        alt('E'), type("\t\tZinc"), alt('S');
        alt('E'), type("\t\tAcid"), alt('S');
        EXPECT_EQ(control<QComboBox>("cboJrl")->currentData().toString(), second());
    });
    EXPECT_EQ(stored(1).PAYEE + stored(2).PAYEE + stored(3).PAYEE, "AcidAcmeAcme");
}

TEST_P(CashEntries, ObjectionsComeInTheirOrderAndPointTheWay) {
    const Content before = files();
    inScreen([&] {
        alt('A'), type("\t123124\t\t100\t\t4000\t\t60\t"), alt('M'), type("txtAmt", "90");
        for (const QString& title :
             {QString("REFERENCE NUMBER NOT ENTERED!"), QString("ACCOUNT NUMBERS NOT ENTERED!"),
              "DISTRIBUTION AMOUNTS DO NOT EQUAL CASH " + ofKind("RECEIPT", "DISBURSEMENT") +
                  " AMOUNT!"})
            answers.expect(title);
        alt('W');
        EXPECT_EQ(at(), "txtRefNo");
        type("a1\t\t\t100\t\t1000");
        answers.expect("INVALID DATE!"), alt('S');
        EXPECT_EQ(at(), "txtDate");
        type("010125\t\t\t\t"), key(Qt::Key_Up), type("7777"), key(Qt::Key_Down);
        answers.expect("ACCOUNT NOT FOUND!"), alt('S');
        EXPECT_EQ(lines(), ">7777|? Unknown Account||60.00\n1000|Cash in Bank||40.00\n");
        type("4000");
        answers.expect("CASH ACCOUNT CAN NOT BE ENTERED!"), press("cmdTB_Save");
        EXPECT_EQ(files(), before);
        type("6000");
        {
            const FullDisk full(1);
            answers.expect("CHANGES NOT SAVED!"), alt('S');
        }
        alt('S');
        EXPECT_TRUE(isBrowsing());
        EXPECT_EQ(lines(), ">4000|Sales||60.00\n6000|Rent Expense||40.00\n");
    });
    EXPECT_EQ(count(), 1u);
}

TEST_P(CashEntries, AnAmountThatIsCorrectedAfterTheMessageIsNoAccount) {
    inScreen([&] {
        alt('A'), type("1\r010125\rAcme\r6000\r\r4000\r\r6001");
        answers.expect("DISTRIBUTION AMOUNTS DO NOT EQUAL CASH " +
                       ofKind("RECEIPT", "DISBURSEMENT") + " AMOUNT!");
        alt('S'), type("6000"), alt('S');
        EXPECT_EQ(lines(), ">4000|Sales||6,000.00\n");
    });
}

TEST_P(CashEntries, SaveAndNewStoresNoEntryInWhichNothingWasTyped) {
    inScreen([&] {
        alt('A'), type("1\r010125\rAcme\r1\r\r4000\r"), alt('W');
        alt('W'), press("cmdSaveAndNew");
        EXPECT_EQ(text("txtRefNo"), "2");
        type("\r010225\rBob\r1\r\r4000\r"), alt('W');
    });
    EXPECT_EQ(count(), 2u);
}

TEST_P(CashEntries, ASaveOutOfTheMemoTakesNoAccountThatNobodyHasSeen) {
    inScreen([&] {
        alt('A'), type("1\t010125\tAcme\t10\trent");
        answers.expect("ACCOUNT NUMBERS NOT ENTERED!"), alt('S');
        EXPECT_EQ(at().toStdString() + lines(), "txtACNO>||rent|10.00\n");
        key(Qt::Key_Backtab), type("\t"), alt('S');
        EXPECT_EQ(text("txtDesc").toStdString() + lines(),
                  "Rent Expense>6000|Rent Expense|Rent Expense|10.00\n");
        EXPECT_TRUE(isBrowsing());
    });
}

TEST_P(CashEntries, OddOnesAreKept) {
    store({.REFNO = "7", .JCODE = second()});
    inScreen([&] {
        alt('A'), type("7");
        answers.expect("DUPLICATE REFERENCE NUMBER - CONTINUE?", Button::No), type("\t");
        EXPECT_EQ(at() + text("txtRefNo"), "txtRefNo");
        answers.expect("DUPLICATE REFERENCE NUMBER - CONTINUE?", Button::Yes);
        type("7\t"), key(Qt::Key_Backtab);  // he is not asked again
        type("\t010125\t\t-5\t\t4000\t"), alt('1'), alt('2'), alt('3');
        answers.expect("CASH TRANSACTION NOT POSTED!"), alt('W');
        type("\t"), alt('S');  // of 0.00, without a line
        EXPECT_TRUE(isBrowsing());
    });
    EXPECT_EQ(stored(2).REFNO + stored(2).POST2BOOK + stored(2).AMT.toString(), "7000-5.00");
    EXPECT_EQ(stored(3).REFNO + stored(3).POST2BOOK, "8111");
    EXPECT_EQ(stored(3).lines.size(), 1u);
}

TEST_P(CashEntries, BalancesAreThoseAfterSave) {
    store({.REFNO = "1", .POST2BOOK = "101"});
    const Content before = files();
    inScreen([&] {
        const QString now = ofKind("600.00 500.00 600.00", "400.00 500.00 400.00");
        EXPECT_EQ(balances(), now);
        alt('E'), type("txtAmt", "130"), alt('1');
        EXPECT_EQ(balances(), ofKind("500.00 500.00 630.00", "500.00 500.00 370.00"));
        alt('L');
        EXPECT_EQ(balances(), ofKind("630.00 630.00 630.00", "370.00 370.00 370.00"));
        alt('C');
        EXPECT_EQ(balances(), now);
        EXPECT_EQ(lines(), ">4000|Sales|Goods|100.00\n");
        answers.expect("DELETE TRANSACTION?", Button::Yes);
        answers.expect("DELETE TRANSACTION?", Button::No), alt('D');
        EXPECT_TRUE(answers.texts.front().endsWith(" transaction?\n\n1 - Invoice"));
        EXPECT_EQ(files(), before);
        deletes();
        EXPECT_EQ(balances(), "500.00 500.00 500.00");
        EXPECT_EQ(at(), "cboJrl");
    });
}

TEST_P(CashEntries, ClosingAsksBeforeAnythingTypedIsLost) {
    store({"1"});
    inScreen([&] {
        const std::function<void()> changes[] = {
            [&] { alt('2'); }, [&] { type("\t\t\t\t\t\tx"); },
            [&] { type("\t\t\t\t\t"), key(Qt::Key_Delete, Qt::ControlModifier); }};
        for (const auto& change : changes) {
            alt('E'), change();
            answers.expect("EXIT AND LOSE CHANGES?", Button::No);
            desk->top()->close();
            alt('C');
        }
        alt('E'), type("\t\t\t\t\t\t\t\t");
        desk->top()->close();  // nothing was typed
        EXPECT_TRUE(desk->top()->isReleased());
    });
}

TEST_P(CashEntries, EscTakesBackWhatWasTypedInABoxAndNeverTheEntry) {
    store({"1"});
    inScreen([&] {
        alt('E');
        EXPECT_EQ(takeBackInEachBox(), "txtRefNo txtDate txtAmt txtDesc");
        key(Qt::Key_Escape);
        EXPECT_FALSE(isBrowsing());
        desk->top()->close();  // without a question, as nothing is typed
        EXPECT_TRUE(desk->top()->isReleased());
    });
}

TEST_P(CashEntries, OldEntriesStayWithTheirBank) {
    store({"1"});
    setBank(first(), "1010");
    const Sums before = balancesIn(stem, "EB1");
    inScreen([&] {
        alt('E');
        EXPECT_EQ(lines(), ">4000|Sales|Goods|100.00\n");
        EXPECT_TRUE(text("lblCashAccount").endsWith(": 1000 - Cash in Bank"));
        EXPECT_EQ(text("txtCashBalance1"), ofKind("600.00", "400.00"));
        type("\t\tOther\t\t\t1000");
        answers.expect("CASH ACCOUNT CAN NOT BE ENTERED!"), alt('S');
        type("4000"), alt('S');
        EXPECT_EQ(stored(1).PAYEE, "Other");
        EXPECT_EQ(balancesIn(stem, "EB1"), before);

        then([&](classes::a_form&) { press("chkInclDist"), press("cmdPrint"); });
        press("cmdPrint");
        EXPECT_THAT(printers.jobs.at(0).lines, testing::Contains(testing::HasSubstr("Sales")));
        EXPECT_THAT(printers.jobs[0].lines,
                    testing::Not(testing::Contains(testing::HasSubstr("Cash in Bank"))));

        alt('E'), type("\t\t\t\t\t1010\t"), alt('S');  // the new bank is an account like others
        EXPECT_TRUE(isBrowsing());
        alt('A');
        EXPECT_TRUE(text("lblCashAccount").endsWith(": 1010 - Savings"));
    });
}

TEST_P(CashEntries, BadOnesAreShownAndPutRight) {
    for (const char* REFNO : {"1", "2", "3", "4"})
        store({REFNO});
    const tables::Table CTD = core::openMember(stem, Member::CTD);
    setField(stem, Member::CTD, 1, "ACNO", "8888"), setField(stem, Member::CTD, 2, "ACNO", "9999");
    tables::erase(CTD, 3), tables::erase(CTD, 4);
    setField(stem, Member::CTD, 6, "AMT", money(isReceipts() ? "-70" : "70"));
    setField(stem, Member::CTH, 3, "DATE", QDate());
    setField(stem, Member::CTH, 4, "HTNO", "00009");
    inScreen([&] {
        EXPECT_EQ(lines(), ">9999|? Unknown Account|Goods|100.00\n");
        alt('E'), type("\t\t\t\t\t4000"), alt('S'), alt('N');
        EXPECT_EQ(lines(), "");
        alt('E'), type("\t\t\t\t\t4000"), alt('S'), alt('N');
        EXPECT_EQ(text("txtDate").toStdString() + lines(), ">4000|Sales|Goods|70.00\n");
        alt('E'), type("\t010125\t\t\t\t6000"), alt('S'), alt('N');
        deletes();
    });
    ASSERT_EQ(count(), 3u);
    for (const tables::RecordNumber header : {1u, 2u, 3u}) {
        EXPECT_TRUE(core::Ledger(stem).check(stored(header)).empty()) << header;
        EXPECT_EQ(stored(header).lines.at(0).ACNO, "1000");
    }
}

TEST_P(CashEntries, TwoProgramsLoseNothing) {
    window.setUpdatesEnabled(false);  // Qt paints in threads, which a fork hasn't
    const auto addsTwenty = [&](const char* reference) {
        inScreen([&] {
            alt('A'), type(reference);
            for (int n = 0; n < 20; ++n)
                type("\r010125\rAcme\r1\r\r4000\r"), alt('W');
        });
    };
    const pid_t other = tables::startProcess([&] { addsTwenty("B01"); });
    addsTwenty("A01");
    ASSERT_TRUE(tables::endedWell(other));
    EXPECT_EQ(count(), 40u);
    EXPECT_EQ(balancesIn(stem, "TR1")["1000"], money(isReceipts() ? "40" : "-40"));
    EXPECT_EQ(Hledger(stem, 1).balances(), balancesIn(stem, "EB1"));

    WaitingColleague quicker([&] { inScreen([&] { alt('E'), type("\t\tQuicker"), alt('S'); }); });
    inScreen([&] {
        alt('E'), type("\t\tSlower\t\t\t6000\t");
        quicker.now();
        answers.expect("CHANGED BY ANOTHER USER!"), alt('S');
        EXPECT_EQ(text("txtPayee").toStdString() + lines(), "Slower>6000|Rent Expense||1.00\n");
        alt('C');
        EXPECT_EQ(text("txtPayee").toStdString() + lines(), "Quicker>4000|Sales||1.00\n");
    });
}

TEST_P(CashEntries, AReferenceThatAColleagueTakesMeanwhileIsAskedAbout) {
    const QString question = "DUPLICATE REFERENCE NUMBER - CONTINUE?";
    inScreen([&] {
        alt('A'), type("7\t010125\tAcme\t1\t\t4000\t");
        store({"7"});
        answers.expect(question, core::Button::No), alt('S');
        EXPECT_EQ(at() + text("txtRefNo"), "txtRefNo");
        answers.expect(question, core::Button::Yes);  // once
        type("7\t"), alt('S');
        EXPECT_TRUE(isBrowsing());
        EXPECT_EQ(count(), 2u);
    });
}

TEST_P(CashEntries, AReferenceIsNotAskedAboutWhereAnEditLeavesIt) {
    for (const char* REFNO : {"7", "7", "9"})
        store({REFNO});
    inScreen([&] {
        alt('E'), type("\t"), key(Qt::Key_Backtab);
        type("8\t"), key(Qt::Key_Backtab), type("7\t");
        EXPECT_NE(at(), "txtRefNo");
        answers.expect("DUPLICATE REFERENCE NUMBER - CONTINUE?", core::Button::Yes);
        key(Qt::Key_Backtab), type("9\t"), alt('S');
        EXPECT_TRUE(isBrowsing());
    });
    EXPECT_EQ(stored(1).REFNO, "9");
}

TEST_P(CashEntries, ANewOneFollowsItsJournalToAnotherBank) {
    inScreen([&] {
        const auto isRefused = [&](const QString& title) {
            answers.expect(title), alt('S');
            return !isBrowsing();
        };
        alt('A'), type("1\t010125\tAcme\t100\t\t4000\t");
        setBank(first(), "");
        EXPECT_TRUE(isRefused("CASH ACCOUNT CHANGED!"));
        setBank(first(), "1010");
        EXPECT_TRUE(isRefused("CASH ACCOUNT CHANGED!"));
        EXPECT_TRUE(text("lblCashAccount").endsWith("1010 - Savings"));
        alt('S');
        EXPECT_EQ(stored(1).lines.front().ACNO, "1010");

        alt('A'), type("\t\tAcme\t100\t\t4000\t");
        tables::erase(chart(), core::findAccount(chart(), "1010")->number());
        EXPECT_TRUE(isRefused("CASH ACCOUNT NOT FOUND!"));
        alt('C');
        answers.expect("CASH ACCOUNT NOT FOUND!"), alt('A');
        EXPECT_TRUE(isBrowsing());
        setBank(first(), "6100");
        alt('A'), type("\t\tAcme\t100\t\t4000\t");
        setBank(first(), "1000");
        EXPECT_TRUE(isRefused("CASH ACCOUNT CHANGED!"));
        alt('S');
        EXPECT_EQ(stored(2).lines.front().ACNO, "1000");

        alt('E');
        setBank(first(), "6100");
        tables::erase(chart(), core::findAccount(chart(), "1000")->number());
        EXPECT_TRUE(isRefused("CASH ACCOUNT CHANGED!"));
        alt('S');
        EXPECT_EQ(stored(2).lines.front().ACNO, "6100");

        alt('A'), type("\t\tAcme\t100\t\t4000\t");
        setField(stem, core::Member::JRLS, journalRow(first()), "TYPE", 3);
        EXPECT_TRUE(isRefused("JOURNAL CHANGED!"));
        setField(stem, core::Member::JRLS, journalRow(first()), "JCODE", "99");
        EXPECT_TRUE(isRefused("JOURNAL NOT FOUND!"));
        alt('C');
    });
}

TEST_P(CashEntries, HaveRoomInEverySize) {
    const char* const longest = "Northfield Wheel Supply and Tire Company";
    core::selectedClient().gnACLEN = 20, core::selectedClient().gcACPIC = QString(20, '9');
    addAccount("10000000000000000001", longest), setBank(first(), "10000000000000000001");
    store({"CHECK-000012345",
           {{"1250", money("9999999999.99"), longest}, {"6000", money("-5"), "Discount"}},
           longest,
           longest});
    expectRoomForAll([&] { return std::make_unique<CashScreen>(stem, GetParam()); });
}

}  // namespace transactions
