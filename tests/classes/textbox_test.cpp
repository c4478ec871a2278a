#include <gtest/gtest.h>

#include <QApplication>
#include <QClipboard>
#include <QTest>
#include <QVBoxLayout>

#include "classes/controls/a_textbox.h"
#include "core/client/selected_client.h"

namespace classes {

using tables::Decimal;
using tables::Money;

namespace {

// Two boxes one below the other; the first one has the cursor.
template <class Box>
struct Boxes : QWidget {
    template <class... Arguments>
    explicit Boxes(const Arguments&... arguments)
        : first("txtFirst", arguments...), second("txtSecond") {
        auto* lines = new QVBoxLayout(this);
        lines->addWidget(&first);
        lines->addWidget(&second);
        show();
        EXPECT_TRUE(QTest::qWaitForWindowActive(this));
        first.setFocus();
    }
    // "<" is Backspace, "[" is Home.
    void type(const QString& keys) {
        for (QChar key : keys) {
            if (key == '<')
                QTest::keyClick(&first, Qt::Key_Backspace);
            else if (key == '[')
                QTest::keyClick(&first, Qt::Key_Home);
            else
                QTest::keyClicks(&first, key);
        }
    }
    Box first;
    a_textbox second;
};

}  // namespace

TEST(TextBox, TextsTakeTheShapeOfTheMask) {
    struct {
        const char *mask, *typed, *typing, *left;
    } const cases[] = {
        {"99-999", "10200", "10-200", "10-200"},
        {"99-999", "10-200", "10-200", "10-200"},
        {"99-999", "1a0 2", "10-2", "10-2"},
        {"99-999", "102009", "10-200", "10-200"},
        {"99-999", "102<0", "10-0", "10-0"},
        {"99-999", "10200[<7", "10-200", "10-200"},
        {"99-999", "1020[9", "91-020", "91-020"},
        // An account number that ends early, as it has always been stored.
        {"99-99-99", "12", "12", "12-  -"},
        {"99-999", "-", "", ""},
        {"AA9X", "ab1c", "AB1C", "AB1C"},
        {"AA9X", "a1b1 ", "AB1 ", "AB1"},
        {"XXXX", "1-a", "1-A", "1-A"},
        {"(999)999-9999", "8005550100", "(800)555-0100", "(800)555-0100"},
    };
    for (const auto& [mask, typed, typing, left] : cases) {
        Boxes<a_textbox> boxes;
        boxes.first.setMask(mask, true);
        boxes.type(typed);
        EXPECT_EQ(boxes.first.text(), typing) << mask << ' ' << typed;
        EXPECT_TRUE(boxes.first.leave(LeftBy::Tab));
        EXPECT_EQ(boxes.first.text(), left) << mask << ' ' << typed;
        EXPECT_EQ(boxes.first.isEmpty(), *left == '\0');
    }
}

TEST(TextBox, WhatIsStoredStaysAsItIsUntilItIsTypedOver) {
    Boxes<a_textbox> boxes;
    boxes.first.setMask("99-999");
    boxes.first.setText("1-2x ");
    boxes.first.changed = [] { ADD_FAILURE(); };
    QTest::keyClick(&boxes.first, Qt::Key_End);
    EXPECT_TRUE(boxes.first.leave(LeftBy::Tab));
    EXPECT_EQ(boxes.first.text(), "1-2x ");
}

TEST(TextBox, AnAccountNumberIsNeverCutShort) {
    Boxes<a_textbox> boxes;
    boxes.first.setMask("99-999");
    boxes.first.setText("10-200-5");  // from before the mask was changed
    EXPECT_EQ(boxes.first.text(), "10-200-5");
    const std::pair<const char*, const char*> pasted[] = {{"  10-200", "10-200"},
                                                          {"10-200-5", "11-111"}};
    for (const auto& [text, shown] : pasted) {
        boxes.first.setText("11-111");
        boxes.first.selectAll();
        QApplication::clipboard()->setText(text);
        boxes.first.paste();
        EXPECT_EQ(boxes.first.text(), shown);
    }
    core::selectedClient().gnACLEN = 4;
    core::selectedClient().gcACPIC.clear();
    boxes.first.setText({});
    boxes.first.setAccountNumbers();
    boxes.type("12345");
    EXPECT_EQ(boxes.first.text(), "1234");
    core::selectedClient() = {};
}

TEST(TextBox, NumbersAreTypedAsTheyCome) {
    struct {
        const char *mask, *typed, *shown;
    } const cases[] = {
        {a_numberbox::Amount, "1234.5", "1,234.50"},
        {a_numberbox::Amount, "1234567", "1,234,567.00"},
        {a_numberbox::Amount, "-.05", "-0.05"},
        {a_numberbox::Amount, "100-", "-100.00"},
        {a_numberbox::Amount, "23[1-4", "-1,423.00"},
        {a_numberbox::Amount, "-100+", "100.00"},
        {a_numberbox::Amount, "12<3.456", "13.45"},
        {a_numberbox::Amount, "1,250", "1,250.00"},
        {a_numberbox::Amount, "x1..5", "1.50"},
        {a_numberbox::Amount, "999999999999", "99,999,999,999.00"},
        {a_numberbox::Amount, "-99999999999", "-9,999,999,999.00"},  // the minus takes a place
        {a_numberbox::Amount, "1<", "0.00"},
        {a_numberbox::Amount, "-", "0.00"},
        {a_numberbox::Percent, "33.33333", "33.3333"},
        {"999,999,999", "1234.5", "12,345"},
    };
    for (const auto& [mask, typed, shown] : cases) {
        Boxes<a_numberbox> boxes(mask);
        boxes.first.setNumber(Decimal(777, 2));
        boxes.first.clearFocus();
        boxes.first.setFocus();
        boxes.type(typed);
        boxes.second.setFocus();
        EXPECT_EQ(boxes.first.text(), shown) << typed;
    }
}

TEST(TextBox, AnAmountIsChangedInItsMiddle) {
    Boxes<a_numberbox> boxes;
    boxes.first.setMoney(Money::fromCents(123456789));  // 1,234,567.89
    boxes.first.setCursorPosition(9);
    boxes.type("<");
    EXPECT_EQ(boxes.first.money(), Money::fromCents(12345689));
    boxes.type("0");
    EXPECT_EQ(boxes.first.money(), Money::fromCents(123456089));
    QTest::keyClick(&boxes.first, Qt::Key_Z, Qt::ControlModifier);
    QTest::keyClick(&boxes.first, Qt::Key_Z, Qt::ControlModifier);
    QTest::keyClick(&boxes.first, Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(boxes.first.money(), Money::fromCents(123456789));
}

TEST(TextBox, AmountsArePastedFromElsewhere) {
    struct {
        const char* text;
        std::int64_t cents;
    } const cases[] = {{" $1,234.50 \n", 123450}, {"(1,234.50)", -123450}, {"12,50", 700},
                       {"1.234,50", 700},         {"12.345", 700},         {"twelve", 700},
                       {"100\t200", 700},         {"600-10", 700},         {"12-31-2024", 700},
                       {"1,234.50-", -123450}};
    for (const auto& [text, cents] : cases) {
        Boxes<a_numberbox> boxes;
        boxes.first.setMoney(Money::fromCents(700));
        boxes.first.selectAll();
        QApplication::clipboard()->setText(text);
        boxes.first.paste();
        EXPECT_EQ(boxes.first.money().cents(), cents) << text;
    }
}

TEST(TextBox, OnEntryByAKeyTheWholeTextIsSelected) {
    Boxes<a_textbox> boxes;
    boxes.second.setText("Miller");
    QTest::keyClick(&boxes.first, Qt::Key_Tab);
    EXPECT_EQ(boxes.second.selectedText(), "Miller");
}

TEST(TextBox, OnlyThePersonsChangesCount) {
    Boxes<a_textbox> boxes;
    int changes = 0;
    boxes.first.changed = [&] { ++changes; };
    boxes.first.setText("by the program");
    boxes.first.leave(LeftBy::Tab);
    EXPECT_EQ(changes, 0);
    boxes.type("x");
    boxes.first.leave(LeftBy::Tab);
    boxes.first.leave(LeftBy::Mouse);
    EXPECT_EQ(changes, 1);
}

}  // namespace classes
