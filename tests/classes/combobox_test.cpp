#include <gtest/gtest.h>

#include <QAbstractItemView>
#include <QDialog>
#include <QLineEdit>
#include <QTest>

#include "classes/controls/pick_lists.h"
#include "core/client/selected_client.h"
#include "support/answers.h"
#include "support/composing.h"

namespace classes {

TEST(ComboBox, HoldsWhatItsRowsStandFor) {
    a_combobox texts("cboTexts", {"One", "Two"});
    texts.setEntry(QString("Two  "));
    EXPECT_EQ(texts.entry(), tables::Value(QString("Two")));
    texts.setEntry(QString("Three"));
    EXPECT_EQ(texts.currentIndex(), -1);
    EXPECT_TRUE(tables::isMissing(texts.entry()));

    a_cashflow codes("cboCashFlow");
    codes.setEntry(QString());  // a blank field
    EXPECT_EQ(codes.currentText(), "  - Not Applicable");
    EXPECT_EQ(codes.entry(), tables::Value(QString(" ")));

    a_ptf_types types("cboTypes");
    types.setEntry(QString("FDOC "));
    EXPECT_EQ(types.extension(), "doc");
}

TEST(ComboBox, OnlyThePersonsChangesCount) {
    a_combobox list("cboList", {"One", "Two", "Three"});
    int changes = 0;
    list.changed = [&] { ++changes; };
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    list.setFocus();
    list.setCurrentIndex(1);
    EXPECT_EQ(changes, 0);
    QTest::keyClick(&list, Qt::Key_Down);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(list.currentIndex(), 2);

    list.showPopup();
    QTest::keyClick(list.view(), Qt::Key_Return);  // the same row again
    EXPECT_EQ(changes, 1);
    list.showPopup();
    QTest::keyClick(list.view(), Qt::Key_Up);
    QTest::keyClick(list.view(), Qt::Key_Return);
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(list.currentIndex(), 1);
}

TEST(ComboBox, StaysOpenHoweverLongTheClickThatOpensItLasts) {
    a_combobox list("cboList", {"One", "Two", "Three"});
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    QWindow* const window = list.windowHandle();
    const QPoint place = list.rect().center();
    const int longer = QApplication::doubleClickInterval() + 50;
    QTest::mousePress(window, Qt::LeftButton, {}, place);
    QTest::qWait(longer);
    QTest::mouseRelease(window, Qt::LeftButton, {}, place);
    EXPECT_TRUE(list.view()->isVisible());
    list.hidePopup();

    // A drag chooses.
    QTest::mousePress(window, Qt::LeftButton, {}, place);
    QTest::qWait(longer);
    const QRect row = list.view()->visualRect(list.model()->index(2, 0));
    const QPoint there = list.mapFromGlobal(list.view()->viewport()->mapToGlobal(row.center()));
    QTest::mouseMove(window, there);
    QTest::mouseRelease(window, Qt::LeftButton, {}, there);
    EXPECT_FALSE(list.view()->isVisible());
    EXPECT_EQ(list.currentIndex(), 2);
}

TEST(ComboBox, ATypedTextMayHoldBlanks) {
    a_combobox list("cboList", {"Assets - Current", "Assets - Fixed", "Liabilities - Current"});
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    list.setFocus();
    QTest::keyClicks(&list, "assets - f");
    EXPECT_EQ(list.currentIndex(), 1);
    EXPECT_FALSE(list.view()->isVisible());

    QTest::qWait(1050);
    typeComposed(list, "l");
    EXPECT_EQ(list.currentIndex(), 2);

    list.setCurrentIndex(1);
    QTest::keyClick(&list, Qt::Key_Down);
    QTest::keyClick(&list, Qt::Key_Space);
    EXPECT_TRUE(list.view()->isVisible());
}

namespace {

void press(QWidget& receiver, int code, quint64 at, const QString& text = {}) {
    QKeyEvent key(QEvent::KeyPress, code, Qt::NoModifier, text);
    key.setTimestamp(at);
    QCoreApplication::sendEvent(&receiver, &key);
}

// ~ is a long pause, < Backspace.
void type(QWidget& receiver, const QString& text, quint64& now, int pause) {
    for (const QChar letter : text) {
        now += quint64(letter == '~' ? 1500 : pause);
        if (letter == '~') continue;
        if (letter == '<') {
            press(receiver, Qt::Key_Backspace, now, "\b");
            continue;
        }
        if (letter.isUpper()) QTest::keyPress(&receiver, Qt::Key_Shift);
        press(receiver, letter.toUpper().unicode(), now, letter);
    }
}

}  // namespace

// They may be handled all at once, after the program has stood still.
TEST(ComboBox, TheSameLettersChooseTheSameEntryHoweverLongTheyTake) {
    const QStringList types = {"Assets - Current",       "Assets - Inventory",
                               "Assets - Other",         "Equity - Partners Capital",
                               "Equity - Capital Stock", "Equity - Paid-in Capital",
                               "Income - Sales",         "Cost of Goods Sold - Purchases",
                               "Expenses - Operating",   "Expenses - Other",
                               "Income Taxes - Federal"};
    const QStringList journals = {"01 - Receipts", "02 - Payroll", "04 - Checks", "010 - Cash"};
    const QStringList years = {"12/31/2024", "12/31/2023", "Prior Year 10", "Prior Year 1"};
    a_combobox list("cboList");
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    const struct {
        const QStringList& entries;
        const char *current, *typed;
        int pause;  // between two keys, in milliseconds
        const char* found;
    } cases[] = {
        {types, "Assets - Current", "exp", 100, "Expenses - Operating"},
        {types, "Expenses - Other", "Income", 100, "Income - Sales"},
        // The proposed one stays as long as it fits.
        {types, "Expenses - Operating", "Exp", 100, "Expenses - Operating"},
        {types, "Expenses - Other", "exp", 100, "Expenses - Other"},
        {types, "Income Taxes - Federal", "Income -", 100, "Income - Sales"},
        // The same letter goes on to the next one.
        {types, "Income - Sales", "eeee", 100, "Expenses - Operating"},
        {types, "Income - Sales", "eeee", 1500, "Expenses - Operating"},
        {types, "Income - Sales", "eee<", 100, "Equity - Capital Stock"},
        // A pause ends no word that can go on.
        {types, "Equity - Capital Stock", "Assets - O", 1500, "Assets - Other"},
        {types, "Income - Sales", "Equity - P~ai", 100, "Equity - Paid-in Capital"},
        {types, "Equity - Capital Stock", "ea", 1500, "Assets - Current"},
        {types, "Equity - Capital Stock", "Assets ~Exp", 100, "Expenses - Operating"},
        {types, "Equity - Capital Stock", "Equity - ~Cost", 100, "Cost of Goods Sold - Purchases"},
        {types, "Income - Sales", "Equity - ~Cost", 1500, "Cost of Goods Sold - Purchases"},
        // Backspace
        {types, "Assets - Current", "Exq<p", 100, "Expenses - Operating"},
        {types, "Expenses - Other", "Exq<p", 100, "Expenses - Other"},
        {types, "Assets - Other", "Exp<<<", 100, "Assets - Other"},
        {types, "Assets - Other", "Exp<<<<<Inc", 100, "Income - Sales"},
        {types, "Assets - Current", "Equity - P<~C", 100, "Equity - Capital Stock"},
        {types, "Income - Sales", "Assets - O<~I", 100, "Assets - Inventory"},
        {types, "Income - Sales", "Assets~x<~ - O", 100, "Assets - Other"},
        // What fits none changes nothing.
        {types, "Assets - Other", "Exq", 100, "Assets - Other"},
        {types, "Income - Sales", "Equity - P~ax", 100, "Equity - Partners Capital"},
        {types, "Income - Sales", "Exq~Ass", 100, "Assets - Current"},
        {journals, "02 - Payroll", "01~04", 100, "04 - Checks"},
        {journals, "02 - Payroll", "04~01", 100, "01 - Receipts"},
        {journals, "02 - Payroll", "0104", 1500, "04 - Checks"},
        {years, "Prior Year 10", "12/31/2023", 1500, "12/31/2023"},
        {years, "Prior Year 10", "Prior Year 1", 100, "Prior Year 1"},
        {years, "12/31/2023", "Prior Year 1~0", 100, "Prior Year 10"},
    };
    quint64 now = 100'000;
    for (const bool isOpen : {false, true})
        for (const auto& [entries, current, typed, pause, found] : cases) {
            list.clear();
            list.addItems(entries);
            list.clearFocus();
            list.setFocus();
            list.setEntry(QString(current));
            if (isOpen) list.showPopup();
            QWidget* const receiver = isOpen ? static_cast<QWidget*>(list.view()) : &list;
            now += 5000;
            type(*receiver, typed, now, pause);
            const QString entry =
                isOpen ? list.view()->currentIndex().data().toString() : list.currentText();
            EXPECT_EQ(entry.toStdString(), found) << current << ", " << typed << ", " << isOpen;
            if (isOpen) QTest::keyClick(receiver, Qt::Key_Escape);
        }
}

TEST(ComboBox, SaysWhatIsNotInItToWhoeverGoesOn) {
    Answers answers;
    a_combobox list("cboList",
                    {"Assets - Current", "Assets - Fixed", "Equity - Capital", "Income - Sales"});
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    const struct {
        bool isOpen;
        const char* typed;
        int key, pause;  // before it, in milliseconds
        bool isTold;
        const char* found;
    } cases[] = {
        {true, "Asets - F", Qt::Key_Return, 100, true, "Equity - Capital"},
        {true, "Asets - F", Qt::Key_Tab, 2000, true, "Equity - Capital"},
        {true, "Asets - F", Qt::Key_Down, 100, true, "Equity - Capital"},
        {true, "Asets - F", Qt::Key_Down, 800, false, "Income - Sales"},  // he has looked
        {true, "Asets - F", Qt::Key_F4, 800, true, "Equity - Capital"},   // closes it
        {true, "Asets - F", Qt::Key_Escape, 100, false, "Equity - Capital"},
        {true, "Asets~Assets - F", Qt::Key_Return, 100, false, "Assets - Fixed"},
        {false, "Asets - F", Qt::Key_Down, 100, true, "Equity - Capital"},
        {false, "Asets - F", Qt::Key_Down, 800, false, "Income - Sales"},
        {false, "Assets", Qt::Key_Down, 100, false, "Assets - Fixed"},
        {false, "Asets~ ", Qt::Key_Tab, 100, true, "Equity - Capital"},  // the blank opens it
        {false, "Assets - F~ax", Qt::Key_Tab, 100, true, "Assets - Fixed"},
        {false, "Asets<<<s", Qt::Key_Tab, 100, false, "Assets - Current"},
    };
    quint64 now = 100'000;
    for (const auto& [isOpen, typed, key, pause, isTold, found] : cases) {
        SCOPED_TRACE(QString("%1 %2 %3").arg(typed).arg(key).arg(pause).toStdString());
        const auto receiver = [&]() -> QWidget& {
            return list.view()->isVisible() ? static_cast<QWidget&>(*list.view()) : list;
        };
        list.clearFocus();
        list.setFocus();
        list.setCurrentIndex(2);
        if (isOpen) list.showPopup();
        now += 5000;
        type(receiver(), typed, now, 100);
        if (isTold) answers.expect("INVALID ENTRY!");
        const qsizetype before = answers.texts.size();
        press(receiver(), key, now += quint64(pause));
        if (list.view()->isVisible()) press(receiver(), Qt::Key_Return, now += 100);
        list.leave(LeftBy::Tab);
        EXPECT_EQ(answers.texts.size() - before, isTold);
        if (isTold) EXPECT_TRUE(answers.texts.back().endsWith(QString("says \"%1\".").arg(found)));
        EXPECT_EQ(list.currentText(), found);
        EXPECT_FALSE(list.view()->isVisible());
    }
}

TEST(ComboBox, TheArrowsEndATypedWord) {
    a_combobox list("cboList", {"Assets - Current", "Expenses - Operating", "Expenses - Other"});
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    list.setFocus();
    for (const bool isOpen : {false, true}) {
        if (isOpen) list.showPopup();
        QWidget* const receiver = isOpen ? static_cast<QWidget*>(list.view()) : &list;
        QTest::keyClicks(receiver, "exp");
        QTest::keyClick(receiver, Qt::Key_Down);
        QTest::keyClicks(receiver, "as");
        if (isOpen) QTest::keyClick(receiver, Qt::Key_Return);
        EXPECT_EQ(list.currentText(), "Assets - Current") << isOpen;
    }
}

// Screens that show the values of the chosen row put the cursor there, and back into the list.
TEST(ComboBox, ATypedWordGoesOnWhateverTheScreenDoesMeanwhile) {
    QWidget window;
    QLineEdit value(&window);
    a_combobox list("cboList", {"12/31/2024", "12/31/2023", "Prior Year 2", "Prior Year 3"});
    list.setParent(&window);
    list.changed = [&] {
        const int row = list.currentIndex();
        list.setCurrentIndex(0);
        value.setFocus();
        list.setCurrentIndex(row);
        list.setFocus();
    };
    window.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
    for (const char* text : {"Prior Year 3", "12/31/2023"}) {
        value.setFocus();
        list.setFocus();
        QTest::keyClicks(&list, text);
        EXPECT_EQ(list.currentText(), text);
    }
}

TEST(ComboBox, AWholeWordCountsWhenThePersonPauses) {
    a_combobox list("cboList", {"One", "Two", "Three"});
    QStringList changes;
    list.changed = [&] { changes += list.currentText(); };
    list.takesWholeWords = true;
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    list.setFocus();
    QTest::keyClicks(&list, "thr");
    EXPECT_EQ(changes.join(' '), "");
    QTRY_COMPARE_WITH_TIMEOUT(changes.join(' '), QString("Three"), 3000);
    QTest::keyClicks(&list, "o");
    QTest::keyClick(&list, Qt::Key_Down);  // the arrows go from row to row
    EXPECT_EQ(changes.join(' '), "Three Two");
    list.leave(LeftBy::Enter);
    EXPECT_EQ(changes.join(' '), "Three Two");
    QTest::qWait(1050);
    QTest::keyClicks(&list, "o");
    list.showPopup();  // also where nothing is chosen there
    list.hidePopup();
    EXPECT_EQ(changes.join(' '), "Three Two One");
}

// It closes the open list.
TEST(ComboBox, WhatKeysHaveChosenIsTakenWhenAMessageHasBeenRead) {
    a_combobox list("cboList", {"One", "Two", "Three"});
    QStringList changes;
    list.changed = [&] { changes += list.currentText(); };
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    list.setFocus();
    list.showPopup();
    QTest::keyClick(list.view(), Qt::Key_Down);
    QDialog message;
    message.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&message));
    EXPECT_FALSE(list.view()->isVisible());
    QTest::qWait(1200);
    EXPECT_EQ(changes.join(' '), "");
    message.close();
    list.activateWindow();
    QTRY_COMPARE_WITH_TIMEOUT(changes.join(' '), QString("Two"), 3000);
}

TEST(ComboBox, DropsDownWithTheRowsThatHaveRoom) {
    QWidget window;
    window.resize(300, 600);
    a_combobox list("cboList");
    list.setParent(&window);
    list.setGeometry(10, 100, 200, 25);
    window.show();
    list.showPopup();
    EXPECT_EQ(list.maxVisibleItems(), 20);
    list.hidePopup();
    list.move(10, 550);
    list.showPopup();
    EXPECT_EQ(list.maxVisibleItems(), 7);
    list.hidePopup();
    for (int row = 0; row < 20; ++row)
        list.add("Assets - Fixed");
    list.showPopup();
    EXPECT_EQ(list.maxVisibleItems(), 22);  // above it
    list.hidePopup();
}

TEST(PickLists, ComeFromTheSelectedClient) {
    core::SelectedClient& client = core::selectedClient();
    const core::SelectedClient before = client;
    client.gnNO_BOOKS = 2;
    client.gcBT[2] = "BK";
    client.gcBTD[2] = "FINANCIAL STATEMENTS";
    client.gdYr_End = QDate(2024, 12, 31);
    client.gcPYPrompt[10] = "2014";

    a_books books("cboBook");
    EXPECT_EQ(books.count(), 2);
    EXPECT_EQ(books.id(), 1);
    books.setId(2);
    EXPECT_EQ(books.currentText(), "BK - FINANCIAL STATEMENTS");

    a_period periods("cboPeriod");
    EXPECT_EQ(periods.currentText(), "12/31/2024");
    EXPECT_EQ(periods.itemText(9), "Prior Year #9");
    EXPECT_EQ(periods.itemText(10), "2014");
    client = before;
}

}  // namespace classes
