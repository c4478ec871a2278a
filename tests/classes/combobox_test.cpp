#include <gtest/gtest.h>

#include <QAbstractItemView>
#include <QDialog>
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

    list.setCurrentIndex(0);
    typeComposed(list, "l");
    EXPECT_EQ(list.currentIndex(), 2);

    list.setCurrentIndex(0);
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

// ~ is a long pause.
void type(QWidget& receiver, const QString& text, quint64& now, int pause) {
    for (const QChar letter : text) {
        now += quint64(letter == '~' ? 1500 : pause);
        if (letter == '~') continue;
        if (letter.isUpper()) QTest::keyPress(&receiver, Qt::Key_Shift);
        press(receiver, letter.toUpper().unicode(), now, letter);
    }
}

}  // namespace

// The pauses are those between the keys as they were typed: they may be handled all at once.
TEST(ComboBox, ATypedWordIsSoughtAsAWhole) {
    const QStringList types = {"Assets - Current",       "Assets - Inventory",
                               "Assets - Other",         "Equity - Partners Capital",
                               "Equity - Capital Stock", "Equity - Paid-in Capital",
                               "Income - Sales",         "Cost of Goods Sold - Purchases",
                               "Expenses - Operating",   "Expenses - Other",
                               "Income Taxes - Federal"};
    const QStringList journals = {"01 - Receipts", "02 - Payroll", "04 - Checks", "010 - Cash"};
    const QStringList years = {"Prior Year 10", "Prior Year 1"};
    a_combobox list("cboList");
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    const struct {
        const QStringList& entries;
        const char *current, *typed, *found;
    } cases[] = {
        {types, "Assets - Current", "exp", "Expenses - Operating"},
        {types, "Expenses - Other", "Income", "Income - Sales"},
        // Wherever one is.
        {types, "Expenses - Other", "exp", "Expenses - Operating"},
        {types, "Income Taxes - Federal", "Income -", "Income - Sales"},
        {years, "Prior Year 10", "Prior Year 1", "Prior Year 1"},
        // The same letter goes on to the next one.
        {types, "Income - Sales", "eeee", "Expenses - Operating"},
        {types, "Equity - Capital Stock", "Assets ~Exp", "Expenses - Operating"},
        // What fits none changes nothing.
        {types, "Assets - Other", "Xyz", "Assets - Other"},
        {types, "Income - Sales", "Exq~Ass", "Assets - Current"},
        {journals, "02 - Payroll", "01~04", "04 - Checks"},
        {journals, "04 - Checks", "00", "01 - Receipts"},
    };
    quint64 now = 100'000;
    for (const bool isOpen : {false, true})
        for (const auto& [entries, current, typed, found] : cases) {
            list.clear();
            list.addItems(entries);
            list.clearFocus();
            list.setFocus();
            list.setEntry(QString(current));
            if (isOpen) list.showPopup();
            QWidget* const receiver = isOpen ? static_cast<QWidget*>(list.view()) : &list;
            now += 5000;
            type(*receiver, typed, now, 100);
            const QString entry =
                isOpen ? list.view()->currentIndex().data().toString() : list.currentText();
            EXPECT_EQ(entry.toStdString(), found) << current << ", " << typed << ", " << isOpen;
            if (isOpen) QTest::keyClick(receiver, Qt::Key_Escape);
            if (isOpen) EXPECT_EQ(list.currentText(), current);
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

TEST(ComboBox, AWholeWordCountsWhenTheBoxIsLeft) {
    a_combobox list("cboList", {"One", "Two", "Three"});
    QStringList changes;
    list.changed = [&] { changes += list.currentText(); };
    list.takesWholeWords = true;
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    list.setFocus();
    QTest::keyClicks(&list, "thr");
    EXPECT_EQ(changes.join(' '), "");
    list.leave(LeftBy::Enter);
    EXPECT_EQ(changes.join(' '), "Three");
    QTest::keyClick(&list, Qt::Key_Up);  // the arrows go from row to row
    list.leave(LeftBy::Enter);
    EXPECT_EQ(changes.join(' '), "Three Two");
}

TEST(ComboBox, WhatKeysHaveChosenInTheOpenListIsTakenHoweverItCloses) {
    QWidget window;
    window.resize(300, 400);
    a_combobox list("cboList", {"One", "Two", "Three"});
    list.setParent(&window);
    QStringList changes;
    list.changed = [&] { changes += list.currentText(); };
    window.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
    list.setFocus();
    const struct {
        const char* by;
        std::function<void()> close;
        const char* taken;
    } cases[] = {
        {"Enter", [&] { QTest::keyClick(list.view(), Qt::Key_Return); }, "Three"},
        {"Tab", [&] { QTest::keyClick(list.view(), Qt::Key_Tab); }, "Three"},
        {"F4", [&] { QTest::keyClick(list.view(), Qt::Key_F4); }, "Three"},
        {"Esc", [&] { QTest::keyClick(list.view(), Qt::Key_Escape); }, ""},
        {"a click beside it",
         [&] {
             // The mouse has passed over another row on its way.
             list.view()->setCurrentIndex(list.model()->index(1, 0));
             QTest::mouseClick(list.view()->window()->windowHandle(), Qt::LeftButton, {},
                               {-50, -50});
         },
         "Three"},
        {"a click on another row",
         [&] {
             const QRect row = list.view()->visualRect(list.model()->index(1, 0));
             list.view()->setCurrentIndex(list.model()->index(1, 0));
             QTest::mouseClick(list.view()->viewport(), Qt::LeftButton, {}, row.center());
         },
         "Two"},
    };
    for (const auto& [by, close, taken] : cases) {
        SCOPED_TRACE(by);
        list.setEntry(QString("One"));
        changes.clear();
        list.showPopup();
        QTest::keyClicks(list.view(), "thr");
        EXPECT_EQ(changes.join(' '), "");
        close();
        EXPECT_FALSE(list.view()->isVisible());
        EXPECT_EQ(changes.join(' '), taken);
        EXPECT_EQ(list.currentText(), *taken ? taken : "One");
    }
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
