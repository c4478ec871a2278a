#include "at_accounts.h"
#include "core/clock.h"
#include "shell/chart_of_accounts.h"
#include "support/mouse.h"
#include "support/sizes.h"

namespace accounts {

namespace {

using core::Button;
using Status = classes::a_form_data_entry::Status;

struct AccountScreen : AtAccounts {};

TEST_F(AccountScreen, ThirtyAccountsAreEnteredByKeyboardAlone) {
    selectNewClient();
    onScreen([&] {
        for (const char letter : {'E', 'N', 'P', 'R', 'D'}) {
            answers.expect("NO DATA IN FILE!");
            alt(letter);
        }
        for (int i = 1; i <= 30; ++i) {
            alt('A');
            type(qPrintable(QString("%1\rAccount %2\r").arg(1000 + i).arg(i)));
            if (i == 1) {
                answers.expect("ACCOUNT TYPE REQUIRED");
                alt('S');
                EXPECT_EQ(cursorIn(), "cboACType");
            }
            if (i % 10 == 1) key(Qt::Key_Down);  // the others take the type of the one before
            alt('S');
            EXPECT_EQ(current(), QString::number(1000 + i));
        }
        EXPECT_EQ(rows("lstAccounts").value(29), "1030 - Account 30");
        EXPECT_EQ(control<classes::a_grid>("lstAccounts")->currentRow(), 29);
        EXPECT_EQ(control<QListWidget>("lstJumpTo")->currentItem()->text(), "1021 - 1030");

        alt('P'), alt('A'), type("7\r"), key(Qt::Key_Escape);
        EXPECT_EQ(current(), "1029");
    });
    EXPECT_EQ(chart().recordCount(), 30u);
    EXPECT_EQ(stored("1010", "ACTYPE"), "Assets - Current");
    EXPECT_EQ(stored("1030", "ACTYPE"), "Assets - Fixed");
    EXPECT_EQ(stored("1030", "ACTNO"), "30");
    EXPECT_EQ(stored("1030", "PK"), "30");
    EXPECT_EQ(stored("1030", "EB3"), "0.00");
    EXPECT_EQ(stored("1030", "SETUP"), core::today().toString("yyyyMMdd"));
}

TEST_F(AccountScreen, NumberAndNameAreNeededAndNoNumberIsGivenTwice) {
    selectSample();
    onScreen([&] {
        const auto refused = [&](const char* title, const char* cursor, const auto& step) {
            answers.expect(title);
            step();
            EXPECT_EQ(screen->de_status, Status::ADD);
            EXPECT_EQ(cursorIn(), cursor);
        };
        const auto save = [&] { alt('S'); };
        alt('A');
        refused("ACCOUNT NUMBER REQUIRED", "txtACNO", save);
        refused("DUPLICATE ACCOUNT NUMBER ENTERED!", "txtACNO", [&] { type("1002\t"); });
        EXPECT_TRUE(answers.texts.back().endsWith(
            "you entered:\n\n1002 - Petty Cash\n\nPLEASE ENTER A NEW ACCOUNT NUMBER."));
        EXPECT_EQ(current(), "");
        type("100");  // others only begin like it
        refused("ACCOUNT NAME REQUIRED", "txtACName", save);
        type("Mine");
        addAccount("100", "Another workstation's");
        refused("DUPLICATE ACCOUNT NUMBER ENTERED!", "txtACNO", save);
        type("101");
        press("cmdTB_Save");
        EXPECT_EQ(rows("lstAccounts").filter(QRegularExpression("^10. ")),
                  QStringList({"100 - Another workstation's", "101 - Mine"}));
    });
}

TEST_F(AccountScreen, TheCursorGoesWhereTheNextKeyIsMeantFor) {
    selectSample();
    onScreen([&] {
        type("6009"), alt('E');
        for (const auto& [page, box] : {std::pair('G', "txtG1"), {'U', "cmdDocFile"}}) {
            window.findChild<QWidget*>("txtACName")->setFocus();
            alt(page);
            EXPECT_EQ(cursorIn(), box);
        }
        alt('G'), alt('S'), alt('E');  // the page stays
        alt('G'), type("admin"), alt('S');
        type("6010");  // the next account, in the list
        EXPECT_EQ(current(), "6010");
        alt('E'), key(Qt::Key_Escape), key(Qt::Key_Down);
        EXPECT_EQ(current(), "6011");
        alt('G');
        EXPECT_EQ(cursorIn(), "lstAccounts");

        alt('T'), key(Qt::Key_Down), type("\t\tinv");  // by their names
        EXPECT_EQ(current(), "1021");
        alt('N'), type("6009");
        EXPECT_EQ(current(), "6009");
        alt('A'), type("7777\tFreight"), alt('S'), type("6010");
        EXPECT_EQ(current(), "6010");
    });
    EXPECT_EQ(stored("6009", "G1"), "ADMIN");
    EXPECT_EQ(stored("6009", "ACTYPE"), "Expenses - Operating");
}

TEST_F(AccountScreen, WhatIsTypedForAGreyedFieldIsNotSoughtInTheList) {
    selectSample();
    onScreen([&] {
        for (const char* cursor : {"lstAccounts", "cmdNext"}) {
            goTo("1001");
            control(cursor)->setFocus();
            mouse::click(*control("txtACName"));
            type("60 \r"), key(Qt::Key_Down);
            EXPECT_EQ(current(), "1001") << cursor;
        }
    });
}

TEST_F(AccountScreen, EscTakesBackWhatWasTypedInABoxBeforeItEndsTheEdit) {
    selectSample();
    onScreen([&] {
        type("6009"), alt('E');
        EXPECT_EQ(takeBackInEachBox(), "txtACName cboACType cboCashFlow txtWPREF1 txtWPREF2");
        alt('G');
        EXPECT_EQ(takeBackInEachBox(),
                  "txtACName cboACType cboCashFlow txtG1 txtG2 txtG3 txtG4 txtG5 txtG6 txtG7 txtG8 "
                  "txtG9 txtG10 edtNotes");
        EXPECT_EQ(screen->de_status, Status::EDIT);
        key(Qt::Key_Escape);
        EXPECT_EQ(screen->de_status, Status::DEFAULT);
    });

    selectNewClient();
    onScreen([&] {
        alt('A'), type("cboACType", "exp"), key(Qt::Key_Escape);  // back to none
        EXPECT_EQ(control<classes::a_combobox>("cboACType")->currentIndex(), -1);
        alt('C');
    });
}

TEST_F(AccountScreen, AnAddBeginsOnTheFirstPageAndEachPageAtItsFirstField) {
    selectSample();
    onScreen([&] {
        for (const char* account : {"1300\rPetty\r", "1301\rTill\r"}) {
            alt('A'), type(account);
            EXPECT_EQ(control<classes::a_pageframe>("pgfAccounts")->activePage(), 1);
            alt('G'), type("cash\r");
            EXPECT_NE(cursorIn(), "txtG1");
            alt('S');
        }
        alt('E'), alt('G');
        EXPECT_EQ(cursorIn(), "txtG1");
    });
    EXPECT_EQ(stored("1300", "G1") + stored("1301", "G1"), "CASHCASH");
}

TEST_F(AccountScreen, TabLeadsFromOneReferenceToTheNextInAnAddAsInAnEdit) {
    selectSample();
    onScreen([&] {
        for (const char* begins : {"A", "E", "EY"}) {  // Y opens the prior years
            for (const char* letter = begins; *letter; ++letter)
                alt(*letter);
            control("txtWPREF1")->setFocus();
            type("D-9\tD9.1");
            EXPECT_EQ(text("txtWPREF2"), "D9.1") << begins;
            if (begins != QByteArray("E")) {
                type("\t12.50\t");
                EXPECT_EQ(text("txtPY11"), "12.50") << begins;
                EXPECT_EQ(cursorIn(), "txtPY21") << begins;
            }
            alt('C');
        }
    });
}

TEST_F(AccountScreen, WhatIsPostedMeanwhileSurvivesASave) {
    selectSample();
    onScreen(
        [&] {
            EXPECT_EQ(cursorIn(), "txtACName");
            EXPECT_FALSE(control("txtACNO")->isEnabled());
            EXPECT_FALSE(control("txtPY11")->isEnabled());
            type("Till\t"), key(Qt::Key_Down), type("\tF\tB-2");
            mouse::click(*control("txtWPREF1")), type("A-1");  // instead of it
            alt('G'), alt('Y'), type("-12.5");                 // also from another page
            alt('L');  // to its first field, also on the same page
            EXPECT_EQ(cursorIn(), "txtWPREF1");
            post("AJE9", "110", "1002", "1001", "70.25");
            store("1002", "NOTES", "Counted");
            alt('S');
            EXPECT_EQ(text("txtEB2"), "70.25");
            EXPECT_FALSE(control("cmdEditPY")->isVisible());
        },
        "1002");
    const std::map<const char*, QString> expected = {
        {"ACNA", "Till"},   {"ACTNO", "20"},  {"CASHFLOW", "F"}, {"WPREF1", "A-1"},
        {"PY11", "-12.50"}, {"JE1", "70.25"}, {"EB2", "70.25"},  {"NOTES", "Counted"}};
    for (const auto& [field, value] : expected)
        EXPECT_EQ(stored("1002", field), value) << field;
}

TEST_F(AccountScreen, WhatAColleagueHasChangedAsWellIsAskedAbout) {
    selectSample();
    for (const Button answer : {Button::Cancel, Button::No, Button::Yes}) {
        SCOPED_TRACE(int(answer));
        for (const auto& [field, value] : {std::pair("ACNA", "Petty Cash"),
                                           {"ACTYPE", "Assets - Current"},
                                           {"WPREF1", ""},
                                           {"NOTES", ""}})
            store("1002", field, QString(value));
        store("1002", "ACTNO", 10);
        onScreen(
            [&] {
                type("Till\t"), key(Qt::Key_Down);  // to the next type
                mouse::click(*control("txtWPREF1")), type("B-2");
                store("1002", "ACTYPE", core::accountTypes()[2].ACTYPE);
                store("1002", "ACTNO", 30);
                store("1002", "NOTES", QString("Counted"));
                answers.expect("RECORD CHANGED!", answer);
                alt('S');
                const bool isMine = answer != Button::No;
                EXPECT_EQ(text("txtACName") + text("txtWPREF1"), isMine ? "TillB-2" : "Petty Cash");
                EXPECT_EQ(screen->de_status,
                          answer == Button::Yes ? Status::DEFAULT : Status::EDIT);
                if (answer == Button::No) alt('S');  // as it is now
                if (answer == Button::Cancel) key(Qt::Key_Escape);
            },
            "1002");
        const bool isMine = answer == Button::Yes;
        EXPECT_EQ(stored("1002", "ACNA"), isMine ? "Till" : "Petty Cash");
        EXPECT_EQ(stored("1002", "ACTNO"), isMine ? "20" : "30");
        EXPECT_EQ(stored("1002", "WPREF1"), isMine ? "B-2" : "");
        EXPECT_EQ(stored("1002", "NOTES"), "Counted");
    }
}

TEST_F(AccountScreen, WhatAColleagueHasSavedIsNotDeletedUnseen) {
    selectSample();
    addAccount("9998", "Dormant");
    onScreen([&] {
        goTo("9998");
        store("9998", "PY11", money("7777"));
        answers.expect("DELETE ACCOUNT?", Button::Yes);
        answers.expect("CHANGED BY ANOTHER USER!");
        alt('D');
        EXPECT_EQ(stored("9998", "PY11"), "7777.00");
        EXPECT_EQ(text("txtPY11"), "7,777.00");
        answers.expect("DELETE ACCOUNT?", Button::Yes);
        answers.expect("END OF FILE!");
        alt('D');
    });
    EXPECT_EQ(stored("9998", "PY11"), "(no account)");
}

TEST_F(AccountScreen, AnAccountThatWasDeletedMeanwhileNeverComesBackAsADouble) {
    selectSample();
    onScreen(
        [&] {
            type("Till");
            tables::erase(chart(), screen->currentrecord());
            addAccount("1002", "Theirs");
            answers.expect("RECORD CHANGED!", Button::Yes);
            answers.expect("DUPLICATE ACCOUNT NUMBER ENTERED!");
            alt('S');
            EXPECT_EQ(screen->de_status, Status::EDIT);
            answers.expect("EXIT AND LOSE CHANGES?", Button::No);
            screen->close();
            EXPECT_FALSE(screen->isReleased());
        },
        "1002");
    EXPECT_EQ(stored("1002", "ACNA"), "Theirs");
}

TEST_F(AccountScreen, AWrongEndingBalanceIsCorrectedWhenItIsShown) {
    selectSample();
    store("1003", "EB2", money("1"));
    store("1003", "EB3", money("1"));
    onScreen([&] {
        alt('N'), alt('N');
        EXPECT_EQ(text("txtTB2"), "2,000.00");
        EXPECT_EQ(text("txtEB2"), "2,000.00");
        EXPECT_FALSE(screen->findChild<QWidget*>("txtEB3"));
    });
    EXPECT_EQ(stored("1003", "EB2"), "2000.00");
    EXPECT_EQ(stored("1003", "EB3"), "1.00");  // the client has two books
}

TEST_F(AccountScreen, OnlyAccountsWithoutAmountsOrLinesAreDeleted) {
    selectSample();
    addAccount("9998", "Last year's", {{"PY11", tables::valueOf(5)}, {"BB3", tables::valueOf(5)}});
    addAccount("9999", "Last");
    post("AJE8", "000", "1002", "1001", "5");
    post("AJE9", "110", "1004", "1004", "5");
    onScreen([&] {
        for (const char* kept : {"2001", "1002", "1004"}) {
            goTo(kept);
            answers.expect("UNABLE TO DELETE ACCOUNT NUMBER!");
            alt('D');
        }
        goTo("9998");
        answers.expect("DELETE ACCOUNT?", Button::No);
        alt('D');
        EXPECT_EQ(answers.texts.back(),
                  "CONFIRM:  Delete this account number?\n\nIt has a beginning balance in book 3, "
                  "which this client no longer keeps.  That book will be out of balance if you add "
                  "it again.");
        store("9998", "BB3", 0), alt('P'), alt('N');
        setField(stem(), core::Member::JRLS, 2, "ACNO", QString("9998"));
        setField(stem(), core::Member::ACCLOSE, 1, "ACNO", QString("9998"));
        answers.expect("DELETE ACCOUNT?", Button::No);
        alt('D');
        EXPECT_EQ(answers.texts.back().count("\n\n"), 2) << "the journal and the closing account";
        answers.expect("DELETE ACCOUNT?", Button::Yes);
        alt('D');
        EXPECT_EQ(current(), "9999");
        answers.expect("DELETE ACCOUNT?", Button::Yes);
        answers.expect("END OF FILE!");
        alt('D');
        EXPECT_EQ(answers.texts[answers.texts.size() - 2], "CONFIRM:  Delete this account number?");
        EXPECT_EQ(answers.texts.back(), "The LAST record in this file has been reached!");
        EXPECT_TRUE(rows("lstAccounts").back().startsWith(current() + " - "));
    });
    EXPECT_EQ(stored("9998", "ACNA"), "(no account)");
    // A posting may come while the question stands there.
    EXPECT_FALSE(eraseAccount(chart(), core::findAccount(chart(), "1002")->number()));
    EXPECT_EQ(stored("1002", "ACNA"), "Petty Cash");
}

TEST_F(AccountScreen, TheDocumentBelongsToTheEdit) {
    selectSample();
    const QString file = user.path("Smith, John.pdf");
    writeFile(file, "x");
    onScreen(
        [&] {
            alt('U');
            answers.expect("Select File", file);
            press("cmdDocFile");
            type("Statement"), alt('S');
            EXPECT_FALSE(control("cmdClear")->isEnabled());
            press("cmdOpenDoc");

            alt('E');
            answers.expect("CONFIRM REMOVING DOCUMENT", Button::Yes);
            press("cmdClear");
            alt('C');
            EXPECT_EQ(text("txtDocFile"), file);
        },
        "1002");
    EXPECT_EQ(desktop.asked, QStringList("open " + file));
    EXPECT_EQ(stored("1002", "DOCNOTES1"), "Statement");
}

TEST_F(AccountScreen, TheWayBackIsThereForWhoeverCameWithAnAccount) {
    selectSample();
    onScreen([&] { EXPECT_FALSE(control("cmdGridView")->isVisible()); });
    onScreen(
        [&] {
            EXPECT_EQ(screen->de_status, Status::DEFAULT);
            EXPECT_EQ(current(), "1001");
            EXPECT_TRUE(control("cmdGridView")->isVisible());
            alt('C');
            EXPECT_TRUE(screen->isReleased());
            EXPECT_FALSE(screen->backToGridWith);
        },
        "100");
}

TEST(AccountScreenLook, HasRoomForAll) {
    NewUser user;
    Answers answers;
    selectSample();
    core::SelectedClient& client = core::selectedClient();
    client.gnNO_BOOKS = 3;
    client.gcBTD[3] = "CONSOLIDATED WITH ALL SUBSIDIARIES";
    client.gnACLEN = 20;
    client.gcACPIC = QString(20, 'X');
    expectRoomForAll([] { return std::make_unique<FILE_ACCOUNT_ADD_EDIT>("1056"); });
    // Descriptions that are shown whole, and wide captions.
    client.gcBTD[2] = "CONSOLIDATED COMPANIES";
    client.gcBTD[3] = "MANAGEMENT'S OWN COMMENTS";
    client.gcPYPrompt[1] = "Year ended June 30, 2023";
    expectRoomForAll([] { return std::make_unique<FILE_ACCOUNT_ADD_EDIT>("1056"); });
}

}  // namespace

}  // namespace accounts
