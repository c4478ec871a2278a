#include "classes/controls.h"

#include <gtest/gtest.h>

#include <QHBoxLayout>
#include <QRadioButton>
#include <QTest>

#include "classes/controls/a_searchbox.h"
#include "classes/controls/a_textbox_numeric.h"

namespace classes {

namespace {

template <class Control>
void showAlone(Control& control) {
    control.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&control));
    control.setFocus();
}

}  // namespace

TEST(Controls, AnAccessKeyBeginsASearchAnew) {
    QWidget window;
    auto* const box = new a_searchbox("txtSearch");
    auto* const caption = new a_label("&Search");
    auto* const line = new QHBoxLayout(&window);
    line->addWidget(caption), line->addWidget(box);
    caption->setBuddy(box);
    box->setFieldLength(20);
    showAlone(window);
    for (const char* sought : {"PHONE", "LEGAL"}) {
        QTest::keyClick(&window, Qt::Key_S, Qt::AltModifier);
        QTest::keyClicks(box, sought);
        EXPECT_EQ(box->text(), sought);
    }
}

// The books of a new client are switched on by it. A 1 may still become a 12.
TEST(Controls, ANumberCountsAsSoonAsNothingCanFollowIt) {
    for (const auto& [most, counts] : {std::pair(3, true), {20, false}}) {
        a_spinner spinner("spnNO_BOOKS", 1, most);
        int number = 1;
        spinner.changed = [&] { number = spinner.value(); };
        showAlone(spinner);
        QTest::keyClicks(&spinner, "3");
        EXPECT_EQ(number, counts ? 3 : 1);
        spinner.leave(LeftBy::Tab);
        EXPECT_EQ(number, 3);
    }
}

TEST(Controls, OfTheProgramsOwnChangesNoneCounts) {
    int changes = 0;
    const auto count = [&] { ++changes; };

    a_spinner spinner("spnLength", 1, 20);
    spinner.changed = count;
    spinner.setValue(15);
    spinner.setRange(1, 10);
    EXPECT_EQ(spinner.value(), 10);

    a_checkbox box("chkPrint", "Print");
    box.changed = count;
    box.setEntry(true);
    EXPECT_EQ(box.entry(), tables::Value(true));

    a_listbox list("lstReports");
    list.changed = count;
    list.setTexts({"One", "Two"});
    list.setEntry(QString("Two"));
    EXPECT_EQ(list.currentRow(), 1);

    a_optiongroup options("optSort", {"Number", "Name"});
    options.changed = count;
    options.choose(2);

    a_editbox notes("edtNotes");
    notes.changed = count;
    notes.setText("Paid\nmonthly");
    notes.leave(LeftBy::Tab);
    EXPECT_EQ(changes, 0);

    showAlone(spinner);
    QTest::keyClick(&spinner, Qt::Key_Down);
    EXPECT_EQ(changes, 1);
    QTest::keyClicks(&spinner, "5");
    spinner.selectAll();
    QTest::keyClicks(&spinner, "7");
    spinner.leave(LeftBy::Other);
    EXPECT_EQ(spinner.value(), 7);
    EXPECT_EQ(changes, 2);
    showAlone(box);
    QTest::keyClick(&box, Qt::Key_Space);
    EXPECT_EQ(changes, 3);
    showAlone(list);
    QTest::keyClick(&list, Qt::Key_Up);
    EXPECT_EQ(changes, 4);
    showAlone(notes);
    QTest::keyClicks(&notes, "x");
    notes.leave(LeftBy::Enter);  // a new line
    EXPECT_EQ(changes, 4);
    notes.leave(LeftBy::Tab);
    EXPECT_EQ(changes, 5);
}

// Such a move tells the box nothing, and the cursor seems to be back from the message.
TEST(Controls, WhatWasEnteredBeforeTheCursorMovedBehindAMessageStays) {
    QWidget screen;
    auto* text = new a_textbox("txtWPREF1", 10);
    auto* last = new a_textbox("txtG1", 10);
    for (a_textbox* box : {text, last})
        box->setParent(&screen);
    screen.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&screen));
    text->setFocus();
    QTest::keyClicks(text, "i");
    last->setFocus();
    QWidget message;
    message.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&message));
    text->setFocus();
    message.close();
    screen.activateWindow();
    ASSERT_TRUE(QTest::qWaitFor([&] { return text->hasFocus(); }));
    EXPECT_FALSE(text->takeBack());
}

TEST(Controls, WhatFollowsAPointIsNoPartOfAWholeNumber) {
    a_spinner spinner("spnPctLimit", 2, 100);
    showAlone(spinner);
    for (const char* typed : {"2.5", "2,5", "2"}) {
        spinner.setValue(10);
        spinner.selectAll();
        QTest::keyClicks(&spinner, typed);
        spinner.leave(LeftBy::Other);
        EXPECT_EQ(spinner.text(), "2") << typed;
    }
}

TEST(Controls, OptionsAreChosenDisabledAndTakenBack) {
    a_optiongroup options("optSort", {"Number", "Name", "Group"});
    int changes = 0;
    options.changed = [&] { ++changes; };
    options.setOptionEnabled(2, false);
    EXPECT_EQ(options.chosen(), 1);
    for (int none : {0, 9}) {
        options.choose(none);
        EXPECT_EQ(options.chosen(), 0);
        EXPECT_TRUE(options.option(1)->focusPolicy() & Qt::TabFocus);
    }
    options.choose(1);
    options.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&options));
    auto* first = options.findChild<QRadioButton*>("optSort_1");
    QTest::mouseClick(first, Qt::LeftButton, {}, {5, 5});
    EXPECT_EQ(changes, 0);
    first->setFocus();
    QTest::keyClick(first, Qt::Key_Down);
    EXPECT_EQ(options.chosen(), 3);
    EXPECT_EQ(changes, 1);
}

TEST(Controls, TheAddingMachineTakesDigitsFromTheRight) {
    struct {
        const char *mask, *typed, *shown;
    } const cases[] = {
        {"999,999.99", "1234", "12.34"},
        {"999,999.99", "1234-", "-12.34"},
        {"999,999.99", "1234-+", "12.34"},
        {"999,999.99", "-5", "-0.05"},
        {"999,999.99", "1.2,3", "1.23"},
        {"999,999.99", "1234~", "1.23"},  // Delete takes the last digit
        {"999", "12", "12"},
    };
    for (const auto& [mask, typed, shown] : cases) {
        a_textbox_numeric box("txtMachine", mask);
        box.setNumber(tables::Decimal(4560, 2));
        showAlone(box);
        for (char key : std::string_view(typed))
            key == '~' ? QTest::keyClick(&box, Qt::Key_Delete) : QTest::keyClick(&box, key);
        EXPECT_EQ(box.text(), QString(shown)) << typed;
    }
}

TEST(Controls, CaptionsFollowFromTheirLetter) {
    a_flexible_commandbutton button("cmdOne", "b");
    EXPECT_EQ(button.text(), "&Browse");
    button.button_type = "P";
    button.change_button();
    EXPECT_EQ(button.text(), "Command1");
}

}  // namespace classes
