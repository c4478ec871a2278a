#include <QElapsedTimer>

#include "at_chart.h"
#include "classification/assign/account_filter.h"
#include "classification/file_journals_add_edit.h"
#include "classification/file_quick_entry_beg_balances3.h"
#include "classification/file_quick_entry_beg_balances_copy_bal.h"
#include "classification/file_quick_entry_edit_account.h"
#include "core/client/sample_client.h"
#include "core/configuration/configuration.h"
#include "core/ledger/ledger.h"
#include "support/mouse.h"
#include "support/processes.h"
#include "support/reads.h"
#include "support/sizes.h"

namespace classification {

namespace {

using classes::a_form;
using testing::HasSubstr;
using Screen = FILE_QUICK_ENTRY_BEG_BALANCES3;

const QString Update = "UPDATE ACCOUNTS WITH BALANCES ENTERED?";

struct QuickEntry : AtChart {
    void inScreen(const std::function<void()>& steps) {
        Screen screen(stem);
        in(screen, steps);
    }
    void addThree() {
        addAccount("1000", "Cash"), addAccount("2000", "Payables", 50);
        addAccount("4000", "Sales", 130);
    }
    // Totals, their difference, and the net income.
    std::string totals() {
        QStringList all;
        for (const char* box : {"txtDebits", "txtCredits", "txtDiffDebits", "txtDiffCredits",
                                "txtBSNI", "txtISNI", "txtDiffNetIncome"})
            all << text(box);
        return all.join(' ').toStdString();
    }
    std::string row() { return rowOf("grdCOA"); }
    void done(Button answer = Button::Yes) {
        answers.expect(Update, answer);
        alt('D');
        EXPECT_TRUE(desk->top()->isReleased());
    }
    void thenCopy(int option, Button priorYears) {
        then([=, this](a_form&) {
            for (int i = 1; i < option; ++i)
                key(Qt::Key_Down);
            answers.expect("COPY PRIOR YEAR BALANCES TOO?", priorYears);
            answers.expect("DONE COPYING!");
            alt('O');
        });
    }
};

TEST_F(QuickEntry, ALargeChartIsReadInBlocksInWhateverOrderItStands) {
    const Quickly quickly;
    constexpr int Many = 7'000;
    const tables::Table COA = chart();
    tables::Unit::run(COA, [&](tables::Unit& unit) {
        tables::Record account = core::newAccount(COA);
        for (int n = 0; n < Many; ++n) {
            account.set(COA.field("ACNO"), QString::number(10'000 + n * 2'003 % Many));
            account.set(COA.field("G1"), n % 2 ? "ODD" : "EVEN");
            unit.append(COA, account);
        }
    });
    TypedBalances typed(COA);
    EXPECT_LT(readsDuring([&] { typed.load(1, 0); }), 200);
    ASSERT_EQ(typed.ACCOUNTS.size(), std::size_t(Many));
    for (int n = 0; n < Many; ++n)
        ASSERT_EQ(typed.ACCOUNTS[std::size_t(n)].text("ACNO"), QString::number(10'000 + n));
    EXPECT_EQ(typed.ACCOUNTS.current(), 0u);
    QStringList codes;
    EXPECT_LT(readsDuring([&] { codes = primaryGroups(COA, 1); }), 200);
    EXPECT_EQ(codes.join(' '), "EVEN ODD");
}

TEST_F(QuickEntry, ANewNumberTypedBelowTheAccountsReplacesNoBalance) {
    addThree();
    inScreen([&] {
        const QWidget& page = *control<classes::a_grid>("grdCOA")->viewport();
        type("5");
        mouse::click(page, page.rect().bottomLeft() + QPoint(20, -5));
        type("2001\r7\r");
        done();
    });
    EXPECT_EQ(stored("1000", "BB1") + stored("2000", "BB1") + stored("4000", "BB1"),
              "5.000.000.00");
}

TEST_F(QuickEntry, ThirtyAccountsGetTheirBalancesInTwoBooks) {
    const Quickly quickly;
    const auto number = [](int n) { return QString::number(1000 + 100 * n); };
    // The first twenty are assets with debits of 1.01, 2.01 ..., the others sales of 21.02 each.
    const auto enter = [&](const char* cents) {
        for (int n = 1; n <= 30; ++n)
            type(qPrintable(n <= 20 ? QString("%1.%2\r").arg(n).arg(cents)
                                    : QString(n == 21 ? "\t" : "") + "21.02\r"));
    };
    inScreen([&] {
        EXPECT_EQ(totals(), "0.00 0.00 0.00 0.00 0.00 0.00 0.00");
        answers.expect("NO ACCOUNTS IN FILE!");
        alt('E');
        for (int n = 1; n <= 30; ++n) {
            then([&](a_form&) {
                type(qPrintable(number(n) + "\tAccount\t"));
                if (n == 21) type("I");  // the next ones are offered the same
                answers.expect("ADD ACCOUNT?", Button::Yes);
                alt('A');
            });
            alt('A');
        }
        EXPECT_EQ(row(), "4000|Account|Income - Sales|0.00|0.00");
        for (int page = 0; page < 3; ++page)
            key(Qt::Key_PageUp);
        enter("01");
        EXPECT_EQ(totals(), "210.20 210.20 0.00 0.00 210.20 210.20 0.00");
        EXPECT_EQ(stored("1100", "BB1"), "0.00");

        answers.expect(Update, Button::Yes);
        alt('B'), key(Qt::Key_Down), type("\r");
        EXPECT_EQ(totals(), "0.00 0.00 0.00 0.00 0.00 0.00 0.00");
        enter("50");
        EXPECT_EQ(totals(), "220.00 210.20 0.00 9.80 220.00 210.20 9.80");
        done();
    });
    for (int n = 1; n <= 30; ++n)
        EXPECT_EQ(stored(number(n), "BB1 EB1 BB2 EB2"),
                  n <= 20 ? QString("%1.01 %1.01 %1.50 %1.50").arg(n).toStdString()
                          : "-21.02 -21.02 -21.02 -21.02");
}

TEST_F(QuickEntry, TheNetAmountIsSavedAndEndingBalancesFollow) {
    addThree();
    setAmounts("1000", "TR1 JE1 EB1", "5.00 1.00 6.00");
    setAmounts("2000", "BB1 EB1 EB2", "-250.00 -250.00 7.00");  // EB2 is wrong since some crash
    setAmounts("4000", "BB1 EB1", "120.00 120.00");
    inScreen([&] {
        EXPECT_EQ(totals(), "120.00 250.00 130.00 0.00 -250.00 -120.00 -130.00");
        type("100\t");
        answers.expect("AMOUNT ENTERED LESS THAN 0!");
        type("-30\r");
        EXPECT_EQ(at() + text("txtCredit"), "txtCredit0.00");
        type("30\t");
        EXPECT_EQ(row(), "2000|Payables|Liabilities - Current|0.00|250.00");
        key(Qt::Key_Down), type("0\t"), key(Qt::Key_Escape);
        EXPECT_FALSE(desk->top()->isReleased());
        done();
    });
    EXPECT_EQ(stored("1000", "BB1 EB1"), "70.00 76.00");
    EXPECT_EQ(stored("2000", "BB1 EB2"), "-250.00 0.00");
    EXPECT_EQ(stored("4000", "BB1 EB1"), "0.00 0.00");

    inScreen([&] { type("1"), done(Button::No); });
    EXPECT_EQ(stored("1000", "BB1"), "70.00");
    inScreen([&] {  // the close box takes the cell with the cursor, too
        answers.expect(Update, Button::Yes);
        type("2"), desk->top()->parentWidget()->close();
    });
    EXPECT_EQ(stored("1000", "BB1"), "2.00");
}

TEST_F(QuickEntry, ABalanceThatCannotBeReadIsTypedAgain) {
    addThree();
    const std::string lost(17, '*');
    {
        tables::ForeignProgram older(core::memberPath(stem, Member::COA));
        for (const char* ACNO : {"1000", "2000"}) {
            const tables::RecordNumber number = account(ACNO).number();
            std::string record = older.read(number);
            older.set(record, "BB1", QString::fromStdString(lost));
            older.write(number, record);
        }
    }
    answers.expect("BALANCES CAN NOT BE READ!");
    inScreen([&] {
        EXPECT_EQ(row(), "1000|Cash|Assets - Current|0.00|0.00");
        type("30\t");
        done();
    });
    EXPECT_EQ(stored("1000", "BB1 EB1"), "30.00 30.00");
    EXPECT_EQ(stored("2000", "BB1"), lost);
}

TEST_F(QuickEntry, PriorYearsLeaveThisOneAlone) {
    addThree();
    setAmounts("1000", "EB1 PY102", "7.00 -3.00");
    core::selectedClient().gnDefBook = 2;
    inScreen([&] {
        answers.expect(Update, Button::No);
        type("11"), alt('Y'), key(Qt::Key_Down), key(Qt::Key_Down), type("\t22");
        answers.expect(Update, Button::Yes);
        alt('Y'), type(" ");  // from the open list the cursor goes back by itself
        for (const Qt::Key each : {Qt::Key_End, Qt::Key_Return})
            QTest::keyClick(control<classes::a_period>("cboYear")->view(), each);
        EXPECT_EQ(row(), "1000|Cash|Assets - Current|0.00|3.00");
        type("10"), done();
    });
    EXPECT_EQ(stored("1000", "BB2 PY22 PY102 EB1 EB2"), "0.00 22.00 7.00 7.00 0.00");
}

TEST_F(QuickEntry, AYearThatIsTypedIsMeantAsAWhole) {
    addThree();
    inScreen([&] {
        type("11\r"), alt('Y'), type("Prior Year #3");
        answers.expect(Update, Button::Yes);  // not in the middle of the year
        type("\r22\r");
        const auto& year = *control<classes::a_period>("cboYear");
        EXPECT_EQ(year.currentText(), "Prior Year #3");
        EXPECT_TRUE(year.itemText(0).startsWith("12"));
        done();
    });
    EXPECT_EQ(stored("1000", "BB1 PY11 PY21 PY31"), "11.00 0.00 0.00 22.00");
}

TEST_F(QuickEntry, WhileItAsksItNamesTheBookAndYearOfTheFigures) {
    addThree();
    inScreen([&] {
        struct Reader : Answers {
            std::function<void()> reads;
            Button show(const core::Message& message) override {
                reads();
                return Answers::show(message);
            }
        } reader;
        const auto named = [&] {
            return std::pair(control<classes::a_books>("cboBook")->id(),
                             control<classes::a_period>("cboYear")->id());
        };
        reader.reads = [&] { EXPECT_EQ(named(), std::pair(1, 1)); };
        reader.expect(Update, Button::Yes);
        type("11"), alt('B'), key(Qt::Key_Down);
        EXPECT_EQ(named(), std::pair(2, 1));
        reader.reads = [&] { EXPECT_EQ(named(), std::pair(2, 1)); };
        reader.expect(Update, Button::Yes);
        type("\t22"), alt('Y'), key(Qt::Key_Down);
        EXPECT_EQ(named(), std::pair(2, 2));
    });
    EXPECT_EQ(stored("1000", "BB1 BB2 PY12"), "11.00 22.00 0.00");
}

TEST_F(QuickEntry, WhatAColleagueDidMeanwhileSurvives) {
    addThree(), addAccount("5000", "Rent", 170), addAccount("6000", "Wages", 170);
    inScreen([&] {
        type("1\r\r3\r4\r5");
        setAmounts("1000", "JE1 EB1", "50.00 50.00");
        setAmounts("2000", "BB1 EB1", "-9.00 -9.00");
        tables::erase(chart(), account("4000").number());
        setField(stem, Member::COA, account("5000").number(), "ACNO", "5001");
        answers.expect(Update, Button::Yes), answers.expect("BALANCES NOT SAVED!");
        alt('D');
        EXPECT_THAT(answers.texts.back().toStdString(), HasSubstr("4000 - Sales\n5000 - Rent"));
    });
    EXPECT_EQ(stored("1000", "BB1 JE1 EB1"), "1.00 50.00 51.00");
    EXPECT_EQ(stored("2000", "BB1") + stored("5001", "BB1") + stored("6000", "BB1"),
              "-9.000.005.00");
}

TEST_F(QuickEntry, WhereBothHaveTypedThePersonDecides) {
    addThree();
    for (const auto& [answer, expected] : {std::pair(Button::No, "-8.00"), {Button::Yes, "1.00"}}) {
        setAmounts("1000", "BB1", "0.00"), setAmounts("2000", "BB1", "0.00");
        inScreen([&] {
            type("1\r2");
            setAmounts("1000", "BB1", "-8.00");
            answers.expect(Update, Button::Yes),
                answers.expect("BALANCES CHANGED!", Button::Cancel);
            alt('B'), key(Qt::Key_Down);
            EXPECT_THAT(answers.texts.back().toStdString(),
                        HasSubstr("since you began:\n\n1000\n\n"));
            EXPECT_EQ(control<classes::a_books>("cboBook")->id(), 1);
            EXPECT_EQ(stored("2000", "BB1"), "0.00");
            answers.expect(Update, Button::Yes), answers.expect("BALANCES CHANGED!", answer);
            alt('D');
            if (answer == Button::Yes) return;
            EXPECT_THAT(totals(), testing::StartsWith("2.00 8.00 "));  // as they would be saved now
            done();
        });
        EXPECT_EQ(stored("1000", "EB1"), expected);
        EXPECT_EQ(stored("2000", "BB1"), "2.00");
    }
}

TEST_F(QuickEntry, AnEditedAccountKeepsWhatWasTyped) {
    addThree();
    setField(stem, Member::COA, 1, "ACTYPE", "Money");
    inScreen([&] {
        then([&](a_form&) {
            answers.expect("ACCOUNT NUMBER ALREADY EXISTS - RE-ENTER?", Button::Yes);
            type("2000"), alt('S');
            answers.expect("CONFIRM:  CHANGE ACCOUNT NUMBER?", Button::No);
            type("3000"), alt('S');
            EXPECT_THAT(answers.texts.back().toStdString(), HasSubstr("FROM 1000 to 3000?"));
            EXPECT_EQ(text("txtACNO"), "1000");
            answers.expect("CONFIRM:  CHANGE ACCOUNT NUMBER?", Button::Yes);
            answers.expect("NO ACCOUNT TYPE SELECTED!");
            key(Qt::Key_A, Qt::ControlModifier), type("3000\tFees"), alt('S');
            setAmounts("1000", "TR1", "6.00");  // on another workstation
            answers.expect("CONFIRM:  CHANGE ACCOUNT NUMBER?", Button::Yes);
            answers.expect("SAVE CHANGES?", Button::Yes);
            type("I"), alt('S');
        });
        type("40"), alt('E');
        EXPECT_EQ(row(), "3000|Fees|Income - Sales|40.00|0.00");
        EXPECT_EQ(totals(), "40.00 0.00 0.00 40.00 0.00 -40.00 40.00");
        type("\r");
        EXPECT_EQ(row(), "4000|Sales|Income - Sales|0.00|0.00");
        done();
    });
    EXPECT_EQ(stored("3000", "ACTNO BB1 TR1 EB1"), "130 40.00 6.00 46.00");
}

TEST_F(QuickEntry, AnAmountTooManyReplacesNotTheLastOne) {
    addThree();
    inScreen([&] {
        type("1\r2\r3\r");
        type("45\r6\r");
        done();
    });
    EXPECT_EQ(stored("4000", "BB1"), "3.00");
}

TEST_F(QuickEntry, EscBringsBackWhatStoodInTheCell) {
    addThree();
    setAmounts("1000", "BB1 EB1", "120.00 120.00");
    inScreen([&] {
        type("999"), key(Qt::Key_Escape);
        EXPECT_EQ(text("txtDebit"), "120.00");
        EXPECT_FALSE(desk->top()->isReleased());
        type("\r7\r8"), key(Qt::Key_Escape), key(Qt::Key_Escape);
        EXPECT_FALSE(desk->top()->isReleased());
        done();
    });
    EXPECT_EQ(stored("1000", "BB1") + stored("2000", "BB1") + stored("4000", "BB1"),
              "120.007.000.00");
}

TEST_F(QuickEntry, AnAccountThatIsNamedElsewhereKeepsItsNumber) {
    addThree();
    for (const Member naming : {Member::CTD, Member::JTD, Member::JRLS, Member::ACCLOSE}) {
        SCOPED_TRACE(int(naming));
        const tables::Table table = core::openMember(stem, naming);
        tables::Record row = table.newRecord();
        row.set(table.field("ACNO"), "1000");
        FILE_QUICK_ENTRY_EDIT_ACCOUNT dialog(account("1000"));
        in(dialog, [&] {
            // A colleague enters it while the last question stands.
            struct Meanwhile : Answers {
                std::function<void()> colleague;
                Button show(const core::Message& message) override {
                    if (message.title == "SAVE CHANGES?") colleague();
                    return Answers::show(message);
                }
            } asked;
            asked.colleague = [&] { tables::append(table, row); };
            asked.expect("CONFIRM:  CHANGE ACCOUNT NUMBER?", Button::Yes);
            asked.expect("SAVE CHANGES?", Button::Yes);
            for (int attempt = 0; attempt < 2; ++attempt) {
                asked.expect("ACCOUNT NUMBER IS IN USE!");
                key(Qt::Key_A, Qt::ControlModifier), type("3000"), alt('S');
                EXPECT_TRUE(
                    asked.texts.back().contains("Housekeeping > Fix > Change Account Numbers"));
                ASSERT_EQ(text("txtACNO"), "1000");
            }
            asked.colleague = [] {};
            asked.expect("SAVE CHANGES?", Button::Yes);
            type("\tBank"), alt('S');
        });
        ASSERT_FALSE(core::findAccount(chart(), "3000"));
        EXPECT_EQ(stored("1000", "ACNA"), "Bank");
        tables::erase(table, row.number());
    }
}

TEST_F(QuickEntry, AfterAnInterruptionTheSameCellIsTypedOver) {
    addThree(), addAccount("5000", "Rent", 170);
    const auto cancelled = [&](char button) {
        then([&](a_form&) { key(Qt::Key_Escape); });
        alt(button);
    };
    const std::function<void()> interruptions[] = {
        [&] { key(Qt::Key_Escape); },
        [&] { cancelled('A'); },
        [&] { cancelled('E'); },
        [&] {
            answers.expect("SAVE CHANGES?", Button::Yes);
            then([&](a_form&) { alt('S'); });
            alt('E');
        },
        [&] { answers.expect("CHANGES WILL BE COPIED TO BOOK!"), cancelled('C'); },
        [&] {
            setAmounts("4000", "BB1", "9.00");
            answers.expect(Update, Button::Yes);
            answers.expect("BALANCES CHANGED!", Button::Cancel);
            alt('D');
        }};
    for (const auto& interrupt : interruptions)
        inScreen([&] {
            type("\r\r0\t10");
            interrupt();
            type("25\r"), key(Qt::Key_Up);
            EXPECT_EQ(row(), "4000|Sales|Income - Sales|0.00|25.00");
            EXPECT_EQ(totals(), "0.00 25.00 25.00 0.00 0.00 25.00 -25.00");
            done(Button::No);
            setAmounts("4000", "BB1", "0.00");
        });
}

TEST_F(QuickEntry, TheTotalsTakeInAColleaguesBalanceThatIsKept) {
    addThree();
    inScreen([&] {
        type("1\r2");
        setAmounts("1000", "BB1", "-8.00");
        answers.expect("CHANGES WILL BE COPIED TO BOOK!");
        answers.expect("BALANCES CHANGED!", Button::No), alt('C');
        EXPECT_EQ(totals(), "2.00 8.00 6.00 0.00 -6.00 0.00 -6.00");
    });
}

TEST_F(QuickEntry, AnEditDoesNotWriteOverAColleagues) {
    addThree();
    FILE_QUICK_ENTRY_EDIT_ACCOUNT dialog(account("1000"));
    in(dialog, [&] {
        setField(stem, Member::COA, 1, "ACNA", "Bank");
        answers.expect("SAVE CHANGES?", Button::Yes), answers.expect("UNABLE TO SAVE!");
        type("\tTill"), alt('S');
        EXPECT_EQ(text("txtACName"), "Bank");
        answers.expect("SAVE CHANGES?", Button::No);
        type("Till"), alt('S');
        EXPECT_TRUE(dialog.isReleased());
    });
    EXPECT_FALSE(dialog.llSaveChanges);
    EXPECT_EQ(stored("1000", "ACNA"), "Bank");
}

TEST_F(QuickEntry, BalancesAreCopiedAsTheyWereTyped) {
    addThree();
    setAmounts("1000", "TR1 JE1 JE2 PY11 PY12", "20.00 3.00 0.50 8.00 9.00");
    inScreen([&] {
        answers.expect("CHANGES WILL BE COPIED TO BOOK!");
        thenCopy(3, Button::No);
        type("100"), alt('C');
        EXPECT_EQ(stored("1000", "BB1 BB2 EB2 PY12"), "100.00 123.00 123.50 9.00");

        alt('Y'), key(Qt::Key_Down), type("\r77");
        answers.expect("CHANGES WILL BE COPIED TO BOOK!");
        thenCopy(2, Button::Yes);
        alt('C');
        EXPECT_EQ(stored("1000", "BB2 PY11 PY12"), "120.00 77.00 77.00");
        alt('D');
    });
}

TEST_F(QuickEntry, ACopyAsksWhetherEntriesInBothBooksCountTwice) {
    addThree();
    core::Entry entry;
    entry.JCODE = "01", entry.REFNO = "AJE1", entry.POST2BOOK = "110", entry.STATUS = true;
    entry.DATE = core::selectedClient().gdYr_End;
    entry.lines = {{"1000", money("30.00")}, {"4000", money("-30.00")}};
    ASSERT_FALSE(core::Ledger(stem).add(entry));
    setAmounts("1000", "BB1", "5.00");
    for (const auto& [answer, expected] :
         {std::pair{Button::Cancel, "0.00 30.00"}, std::pair{Button::No, "35.00 65.00"},
          std::pair{Button::Yes, "5.00 35.00"}}) {
        FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL dialog(chart(), 1);
        in(dialog, [&] {
            press("opgBalance_3");
            answers.expect("COPY PRIOR YEAR BALANCES TOO?", Button::No);
            answers.expect("ENTRIES POSTED TO BOTH BOOKS!", answer);
            if (answer != Button::Cancel) answers.expect("DONE COPYING!");
            alt('O');
            EXPECT_EQ(dialog.isReleased(), answer != Button::Cancel);
        });
        EXPECT_EQ(stored("1000", "BB2 EB2"), expected);
    }
}

TEST_F(QuickEntry, ACopyThatIsRefusedOrFailsWritesNothing) {
    addThree();
    setAmounts("1000", "BB1 TR2", "1.00 2.00");
    setAmounts("4000", "TR2 TR1", "99999999999999.99 99999999999999.99");  // too much for one EB
    FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL dialog(chart(), 2);
    in(dialog, [&] {
        answers.expect("INVALID DESTINATION BOOK");
        key(Qt::Key_Down), type("\t"), key(Qt::Key_Down), alt('O'), key(Qt::Key_Up);
        for (const Button answer : {Button::No, Button::Yes}) {
            answers.expect("COPY PRIOR YEAR BALANCES TOO?", Button::No);
            answers.expect("COPY BOOK WITH NO BALANCES?", answer);
            if (answer == Button::Yes) answers.expect("ERROR ENCOUNTERED!");
            alt('O');
        }
        EXPECT_FALSE(dialog.isReleased());
    });
    EXPECT_EQ(stored("1000", "BB1"), "1.00");

    core::selectedClient().gnNO_BOOKS = 1;
    inScreen([&] { EXPECT_FALSE(control("cmdCopyBalances")->isEnabled()); });
    core::selectedClient().gnNO_BOOKS = 2;
}

// 20,000 accounts, and as many lines as there can be, in receipts and entries of three lines each.
void fill(const QString& stem) {
    const auto digits = [](int number) { return QString("%1").arg(number, 5, 10, QChar('0')); };
    const tables::Table COA = core::openMember(stem, Member::COA);
    const core::AccountType type = core::accountTypes().front();
    tables::Unit::run(COA, [&](tables::Unit& unit) {
        tables::Record account = core::newAccount(COA, type);
        for (int i = 1; i <= 20'000; ++i) {
            account.set(COA.field("PK"), i);
            account.set(COA.field("ACNO"), digits(10'000 + i * 7919 % 20'000));
            account.set(COA.field("ACNA"), "Account " + digits(i));
            for (const char* balance : {"BB1", "EB1"})
                account.set(COA.field(balance), tables::Money::fromCents(i));
            unit.append(COA, account);
        }
        for (const auto kind : {core::EntryKind::Receipt, core::EntryKind::JournalEntry}) {
            const tables::Table headers = core::openMember(stem, core::headersOf(kind)),
                                lines = core::openMember(stem, core::linesOf(kind));
            tables::Record header = headers.newRecord(), line = lines.newRecord();
            header.set(headers.field("JCODE"), core::isCash(kind) ? "02" : "01");
            header.set(headers.field("AMT"), tables::Money::fromUnits(2));
            header.set(headers.field("POST2BOOK"), "100");
            for (int i = 0; i < 99'999; ++i) {
                header.set(headers.field("HTNO"), digits(i / 3 + 1));
                if (i % 3 == 0) unit.append(headers, header);
                line.set(lines.field("HTNO"), digits(i / 3 + 1));
                line.set(lines.field("DTNO"), digits(i + 1));
                line.set(lines.field("ACNO"), digits(10'000 + (i % 3 ? 2 + i % 19'000 : 0)));
                line.set(lines.field("AMT"), tables::Money::fromUnits(i % 3 ? -1 : 2));
                unit.append(lines, line);
            }
        }
    });
    setField(stem, Member::JRLS, 2, "ACNO", "10000");
}

// The times, in milliseconds, are properties of the test: see --gtest_output=json.
TEST_F(QuickEntry, AFullFileKeepsNobodyWaiting) {
    const auto measure = [&](const std::string& client, const char* otherBank) {
        QElapsedTimer clock;
        const auto note = [&](const char* step) {
            QCoreApplication::processEvents();
            RecordProperty(client + ": " + step, int(clock.elapsed()));
            return clock.restart();
        };
        constexpr qint64 Moment = 3000;  // of a program that is not optimized
        const QString file = core::selectedClient().gcFileSelected;
        clock.start();
        Screen balances(file);
        in(balances, [&] {
            EXPECT_LT(note("open balances"), Moment);
            key(Qt::Key_Down);
            EXPECT_LT(note("next account"), Moment);
            type("5\r");
            EXPECT_LT(note("type an amount"), Moment);
            answers.expect("SAVE CHANGES?", Button::Yes);
            then([&](a_form&) { type("\tRenamed"), alt('S'); });
            alt('E');
            EXPECT_LT(note("edit an account"), Moment);
            answers.expect("CHANGES WILL BE COPIED TO BOOK!");
            then([&](a_form&) {
                EXPECT_LT(note("save"), Moment);
                alt('C');
            });
            alt('C');
            thenCopy(1, Button::Yes);
            alt('C'), note("copy all balances");
            alt('B'), key(Qt::Key_Down);
            EXPECT_LT(note("another book"), Moment);
        });
        clock.start();
        FILE_JOURNALS_ADD_EDIT journals(file);
        in(journals, [&] {
            EXPECT_LT(note("open journals"), Moment);
            alt('N');
            EXPECT_LT(note("next journal"), Moment);
            answers.expect("UPDATE TRANSACTIONS?", Button::Yes);
            answers.expect("TRANSACTIONS UPDATED!");
            alt('E'), type(otherBank), alt('S'), note("move all bank lines");
            alt('A'), type("\tPayroll"), alt('S');
            EXPECT_LT(note("add a journal"), Moment);
            answers.expect("DELETE JOURNAL?", Button::Yes);
            answers.expect("DELETE JOURNAL?", Button::Yes), answers.expect("END OF FILE!");
            alt('D');
            EXPECT_LT(note("delete a journal"), Moment);
        });
    };
    setField(stem, Member::COPRO, 1, "ACLEN", 5),
        setField(stem, Member::COPRO, 1, "ACPIC", "99999");
    core::loadProfileOf(stem);
    fill(stem);
    measure("full", "10001");

    core::MAKE_CFG();
    answers.expect("OVERWRITE FILES?", Button::Yes);
    ASSERT_TRUE(core::COPY_SAMPLE_DATA_FILES(true));
    core::loadProfileOf(stem);
    measure("sample", "1002");
}

TEST_F(QuickEntry, HasRoomInEverySize) {
    addThree();
    setAmounts("1000", "BB1", "99999999999.99"), setAmounts("2000", "BB1", "99999999999.99");
    setAmounts("4000", "BB1", "-99999999999.99");
    expectRoomForAll([&] { return std::make_unique<Screen>(stem); });
    expectRoomForAll(
        [&] { return std::make_unique<FILE_QUICK_ENTRY_EDIT_ACCOUNT>(account("1000")); });
    expectRoomForAll(
        [&] { return std::make_unique<FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL>(chart(), 1); });
}

}  // namespace

}  // namespace classification
