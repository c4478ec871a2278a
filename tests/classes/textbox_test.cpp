#include <gtest/gtest.h>

#include <QApplication>
#include <QClipboard>
#include <QTest>
#include <QVBoxLayout>

#include "classes/controls/a_cntdatepicker.h"
#include "classes/controls/a_textbox.h"
#include "core/client/selected_client.h"
#include "support/answers.h"
#include "support/composing.h"
#include "support/pasting.h"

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
    // "<" is Backspace, ">" is Delete, "[" is Home, "{" the left arrow, ";" the comma of a numeric keypad.
    void type(const QString& keys) {
        for (QChar key : keys) {
            if (key == '<')
                QTest::keyClick(&first, Qt::Key_Backspace);
            else if (key == '>')
                QTest::keyClick(&first, Qt::Key_Delete);
            else if (key == '[')
                QTest::keyClick(&first, Qt::Key_Home);
            else if (key == '{')
                QTest::keyClick(&first, Qt::Key_Left);
            else if (key == ';')
                QTest::keyClick(&first, ',', Qt::KeypadModifier);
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
        {"99-999", "102<0", "10-0", "10-0"},
        {"99-999", "1020[9", "91-020", "91-020"},
        {"99-999", "10200[7>", "70-200", "70-200"},
        // An account number that ends early, as it has always been stored.
        {"99-99-99", "12", "12", "12-  -"},
        {"99-999", "-", "", ""},
        {"AA9X", "ab1c", "AB1C", "AB1C"},
        {"AA9X", "a1b1 ", "AB1 ", "AB1"},
        {"XXXX", "1-a", "1-A", "1-A"},
        {"(999)999-9999", "8005550100", "(800)555-0100", "(800)555-0100"},
        // Where an X stands, a hyphen is the number's own.
        {"XXXX-XX", "10-20", "10-2-0", "10-2-0"},
        {"XXXX-XX", "12345[9", "9123-45", "9123-45"},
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
    Answers answers;
    answers.expect("INVALID ENTRY!");
    answers.expect("INVALID ENTRY!");
    const std::pair<const char*, const char*> pasted[] = {
        {"  10-200", "10-200"}, {"10-200-5", "11-111"}, {"1-0200", "11-111"}};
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
    answers.expect("ACCOUNT NUMBER TOO LONG!");
    EXPECT_FALSE(boxes.first.leave(LeftBy::Tab));
    EXPECT_TRUE(boxes.first.leave(LeftBy::Tab));  // he has seen it
    boxes.type("12345<");
    EXPECT_EQ(boxes.first.text(), "1234");  // the 5 is gone, which never stood there
    EXPECT_TRUE(boxes.first.leave(LeftBy::Tab));
    boxes.first.selectAll();
    boxes.type("12345[");
    QTest::keyClick(&boxes.first, Qt::Key_Delete);  // 2345, but for the 5
    answers.expect("ACCOUNT NUMBER TOO LONG!");
    EXPECT_FALSE(boxes.first.leave(LeftBy::Tab));

    // Letters among the figures do not make another number of them.
    core::selectedClient().gcACPIC = "9999";
    boxes.first.setAccountNumbers();
    for (const auto& [typed, left] :
         {std::pair("10o2", "10"), {"Sales", "1091"}, {"s1002", "1091"}}) {
        boxes.first.setText("1091");
        boxes.first.selectAll();
        boxes.type(typed);
        answers.expect("ACCOUNT NUMBER NOT TAKEN AS TYPED!");
        EXPECT_FALSE(boxes.first.leave(LeftBy::Tab)) << typed;
        EXPECT_EQ(boxes.first.text(), left);
    }
    core::selectedClient().gcACPIC = "A999";  // a letter, but not there
    boxes.first.setAccountNumbers();
    boxes.first.setText({});
    boxes.type("AB12");
    answers.expect("ACCOUNT NUMBER NOT TAKEN AS TYPED!");
    EXPECT_FALSE(boxes.first.leave(LeftBy::Tab));
    core::selectedClient() = {};
}

TEST(TextBox, CtrlWithHomeAndEndLeadsToTheEndsOfItsLine) {
    Boxes<a_textbox> boxes;
    boxes.first.setText("accrual");
    boxes.first.selectAll();
    for (const auto& [key, typed] : {std::pair(Qt::Key_End, "s"), {Qt::Key_Home, "2 "}}) {
        QTest::keyClick(&boxes.first, key, Qt::ControlModifier);
        QTest::keyClicks(&boxes.first, typed);
    }
    EXPECT_EQ(boxes.first.text(), "2 accruals");
}

TEST(TextBox, WhatIsTypedAndNotTakenIsTold) {
    struct {
        const char *mask, *typed, *shown, *told;
    } const cases[] = {
        {a_numberbox::Amount, "1.234.56", "1.23", "4.56"},
        {a_numberbox::Amount, "1.23.56", "1.23", ".56"},
        {a_numberbox::Amount, "1.234,56", "1.23", "4,56"},
        {a_numberbox::Amount, "1.23.", "1.23", nullptr},
        {a_numberbox::Amount, "5.000", "5.00", "0"},  // thousands?
        {a_numberbox::Amount, "5.0000", "5.00", nullptr},
        {a_numberbox::Amount, "5.0000[1", "15.00", nullptr},
        {a_numberbox::Amount, "812.877<", "812.87", nullptr},
        {a_numberbox::Amount, "812.877<<5", "812.85", nullptr},
        // What is corrected in front of it does not bring it back.
        {a_numberbox::Amount, "1.234,56[5", "51.23", "4,56"},
        {a_numberbox::Amount, "812.877[5", "5,812.87", "7"},
        {a_numberbox::Amount, "0,812.877[51", "510,812.87", "7"},
        // Commas that part no thousands: a digit is missing, and can still be typed.
        {a_numberbox::Amount, "0,125.50", "125.50", ","},
        {a_numberbox::Amount, "0,125", "125.00", ","},
        {a_numberbox::Amount, ",125.50", "125.50", ","},
        {a_numberbox::Amount, "30,15.50", "3,015.50", ","},
        {a_numberbox::Amount, "-0,125.507", "-125.50", ",7"},
        {a_numberbox::Amount, "0,125.50[3", "30,125.50", nullptr},
        {a_numberbox::Amount, "-0,125.50[3", "-30,125.50", nullptr},
        {a_numberbox::Amount, "0,125.50-[3", "-30,125.50", nullptr},
        {a_numberbox::Amount, "0,000.00[6", "60,000.00", nullptr},
        {a_numberbox::Amount, "0,500,250[61", "610,500,250.00", nullptr},
        {a_numberbox::Amount, ",125.50[3", "3,125.50", nullptr},
        {a_numberbox::Amount, "30,15.50{{{{2", "30,125.50", nullptr},
        {a_numberbox::Amount, "0,125.50<<<<<<<<9", "9.00", nullptr},
        {a_numberbox::Amount, "12,50.", "12.50", nullptr},
        {a_numberbox::Amount, "12,.5", "12.50", nullptr},
        {a_numberbox::Amount, "1,,250", "1,250.00", nullptr},
        {a_numberbox::Amount, "1,2500", "12,500.00", ","},
        {a_numberbox::Amount, "1,250,000<", "125,000.00", ","},
        {"999,999,999", "0,125[3", "30,125", nullptr},
        {a_numberbox::Amount, "50+30", "50.00", "30"},
        {a_numberbox::Amount, "50-30", "-50.00", "30"},
        {a_numberbox::Amount, "45-", "-45.00", nullptr},
        {a_numberbox::Amount, "50*3", "50.00", "*3"},
        {a_numberbox::Amount, "50*<1", "501.00", nullptr},
        {a_numberbox::Amount, "Suite 17", "7.77", "Suite 17"},
        // A letter in front is text for another box. A sign there is not.
        {a_numberbox::Amount, "x1.5", "7.77", "x1.5"},
        {a_numberbox::Amount, "A1/26", "7.77", "A1/26"},
        {a_numberbox::Amount, "x<1.5", "1.50", nullptr},
        {a_numberbox::Amount, "#12", "12.00", nullptr},
        {a_numberbox::Amount, "$ 1,234.50 -", "-1,234.50", nullptr},
        {a_numberbox::Amount, "999999999999", "99,999,999,999.00", "9"},
        {a_numberbox::Amount, "99999999999-", "99,999,999,999.00", "-"},
        {a_numberbox::Percent, "33.33333", "33.3333", "3"},
        {"999,999,999", "1250.00", "1,250", nullptr},
        {"999,999,999", "1250.75", "1,250", "75"},
    };
    for (const auto& [mask, typed, shown, told] : cases) {
        Answers answers;
        if (told) answers.expect("NUMBER NOT TAKEN AS TYPED!");
        Boxes<a_numberbox> boxes(mask);
        boxes.first.setNumber(Decimal(777, 2));
        boxes.first.selectAll();
        boxes.type(typed);
        EXPECT_EQ(boxes.first.leave(LeftBy::Tab), !told) << typed;
        EXPECT_TRUE(!told || answers.texts.back().contains(QString("here:  %1\n").arg(told)))
            << typed;
        EXPECT_TRUE(boxes.first.leave(LeftBy::Tab));
        EXPECT_EQ(boxes.first.text(), shown) << typed;
        if (mask != QString(a_numberbox::Amount)) continue;
        boxes.first.setNumber(Decimal(777, 2));  // of the next entry
        boxes.first.selectAll();
        boxes.type("1234.45");
        EXPECT_TRUE(boxes.first.leave(LeftBy::Tab));
        EXPECT_EQ(boxes.first.text(), "1,234.45") << "behind " << typed;
    }
}

TEST(TextBox, ATextThatIsLongerThanItsBoxIsTold) {
    struct {
        const char *typed, *then, *shown;
        bool isTold;
    } const cases[] = {{"Rent for May", "", "Rent for May", false},
                       {"Rent for May-June", "<e", "Rent for Maye", true},
                       {"Rent for May   ", "", "Rent for May ", false},
                       {"Rent for Mays ab<<", "", "Rent for Mays", false},
                       {"Rent for Mays ab<<<<", "", "Rent for May", false},
                       {"Rent for Mays ab[May ", "", "Rent for Mays", true},
                       // What had no room is put in where some is made behind it.
                       {"Rent for Mays{k>", "x", "Rent for Mayk", false},
                       {"Rent for Mays{{kl>", "", "Rent for Maks", true},
                       {"Rent for Mays{{kl>>", "", "Rent for Makl", false},
                       {"Rent for Mays{kl<>", "", "Rent for Mayk", false}};
    for (const auto& [typed, then, shown, isTold] : cases) {
        Answers answers;
        if (isTold) answers.expect("TEXT TOO LONG!");
        Boxes<a_textbox> boxes(13);
        boxes.type(typed);
        EXPECT_EQ(boxes.first.leave(LeftBy::Tab), !isTold) << typed;
        boxes.type(then);  // goes on, and replaces nothing
        EXPECT_EQ(boxes.first.text(), shown) << typed;
    }
    for (const char* typed : {"102009", "10200[7", "10200[<7"}) {
        Answers answers;
        answers.expect("TEXT TOO LONG!");
        Boxes<a_textbox> boxes;
        boxes.first.setMask("99-999");
        boxes.type(typed);
        EXPECT_FALSE(boxes.first.leave(LeftBy::Tab)) << typed;
        EXPECT_EQ(boxes.first.selectedText(), "10-200") << typed;
    }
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
        {a_numberbox::Amount, "#1..5", "1.50"},
        {a_numberbox::Amount, "999999999999", "99,999,999,999.00"},
        {a_numberbox::Amount, "-99999999999", "-9,999,999,999.00"},  // the minus takes a place
        {a_numberbox::Amount, "1<", "0.00"},
        {a_numberbox::Amount, "-", "0.00"},
        {a_numberbox::Percent, "33.33333", "33.3333"},
        {"999,999,999", "1234.5", "1,234"},  // what follows a point is no whole unit
        {"999,999,999", "1250;00", "1,250"},
        {"999,999,999", "1250,00", "1,250"},
        {"999,999,999", "5000[1.00", "1"},
        {a_numberbox::Amount, "12;50", "12.50"},
        {a_numberbox::Amount, "12,50", "12.50"},  // no thousands
        {a_numberbox::Amount, ",5", "0.50"},
        {a_numberbox::Amount, "1,250,000.5", "1,250,000.50"},
        // What is taken back at the end leaves the text that was there before.
        {a_numberbox::Amount, "12,505<", "12.50"},
        {a_numberbox::Amount, "12,505{>", "12.50"},
        {a_numberbox::Amount, "12,5055<<", "12.50"},
        {a_numberbox::Amount, "12;505<", "12.50"},
        {a_numberbox::Amount, "1,250<", "1.25"},
        {a_numberbox::Amount, "1,250<7", "1,257.00"},
        {a_numberbox::Amount, "1,2500<", "1,250.00"},
        {a_numberbox::Amount, "1,250.75<<<", "1,250.00"},
        // Elsewhere the digits move, and the commas go.
        {a_numberbox::Amount, "12,345{{{>", "1,245.00"},
        {a_numberbox::Amount, "1,250[>", "250.00"},
        {a_numberbox::Amount, "12,50.", "12.50"},
        {a_numberbox::Amount, "12345[1.5", "1.50"},
        {a_numberbox::Percent, "33,333", "33.3330"},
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

TEST(TextBox, ATypedPointLeadsToTheDecimalsWhereverTheCursorIs) {
    struct {
        std::int64_t cents;
        int from, marked;
        const char *typed, *shown;
    } const cases[] = {
        {0, 0, 0, "12.50", "12.50"},
        {0, 1, 0, "12.50", "12.50"},
        {0, 2, 0, "12.50", "12.50"},
        {0, 4, 0, "12;50", "12.50"},
        {0, 0, 0, "-12,50", "-12.50"},
        {0, 4, 0, ".5", "0.50"},
        {50, 0, 0, "12.5", "12.50"},
        {-50, 1, 0, "12", "-12.50"},
        {400075, 0, 5, "12.5", "12.50"},
        {400075, 0, 5, "12.", "12.75"},
        {400000, 0, 5, "12,50", "12.50"},
        {400000, 0, 5, "12,500", "12,500.00"},
        {400075, 8, 0, ".1", "4,000.10"},
        {400075, 6, 0, ".1", "4,000.10"},
        // Between the whole digits it ends them, and full decimals are typed over.
        {1200000, 2, 0, ".", "12.00"},
        {1200000, 0, 0, "79.95", "79.95"},
        {800000, 6, 0, "55", "8,000.55"},
        {800000, 7, 0, "5", "8,000.05"},
        {400075, 0, 5, "12.-", "-12.75"},
    };
    for (const auto& [cents, from, marked, typed, shown] : cases) {
        Boxes<a_numberbox> boxes;
        boxes.first.setMoney(Money::fromCents(cents));
        boxes.first.setCursorPosition(from);
        if (marked) boxes.first.setSelection(from, marked);
        boxes.type(typed);
        boxes.second.setFocus();
        EXPECT_EQ(boxes.first.text(), shown) << cents << ' ' << from << ' ' << typed;
    }
}

TEST(TextBox, TypingReplacesWhatTheProgramHasFilledIn) {
    Boxes<a_textbox> boxes;
    boxes.first.setText("Rent for May");
    boxes.type("Rent");
    EXPECT_EQ(boxes.first.text(), "Rent");
    boxes.first.setText("RENT");  // of what the person is typing
    boxes.type("s");
    EXPECT_EQ(boxes.first.text(), "RENTs");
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

TEST(TextBox, DigitsThatGaveWayToOthersStandBehindTheCursor) {
    struct {
        std::int64_t cents;
        const char *typed, *shown;
    } const cases[] = {
        {1299, "{{5", "12.59"},
        {1299, "{{5>", "12.59"},
        {1299, "{{5>>", "12.50"},
        {1299, "{{50", "12.50"},
        {1299, "{{50>>", "12.50"},
        {1234, "{{5>", "12.54"},
        {1234, "{{50<", "12.54"},
        {1234, "{{50<7", "12.57"},
        {1234, "{{50<<", "12.34"},
        {1234, "{{501<<<", "12.34"},  // the 1 had no room
        {6034, "{9<", "60.34"},
        {6034, "{9<<", "60.40"},
        {-123456789, "{{5>", "-1,234,567.59"},
        // Not once the cursor was elsewhere.
        {1234, "{{5{>", "12.40"},
        {1234, "{9{<", "12.90"},
        // Before the point as well.
        {50, "[1>", "1.50"},
        {50, "[12>", "12.50"},
        {50, "[12<", "1.50"},
        {9999999999900, "{{{5<", "99,999,999,999.00"},
        {9999999999900, "[5>", "59,999,999,999.00"},
    };
    for (const auto& [cents, typed, shown] : cases) {
        Boxes<a_numberbox> boxes;
        boxes.first.setMoney(Money::fromCents(cents));
        boxes.first.end(false);
        boxes.type(typed);
        EXPECT_TRUE(boxes.first.leave(LeftBy::Tab));
        EXPECT_EQ(boxes.first.text(), shown) << cents << ' ' << typed;
    }
}

TEST(TextBox, ACommaThatNobodyHasTypedIsNoPoint) {
    Boxes<a_numberbox> boxes;
    boxes.first.setMoney(Money::fromCents(125000));
    boxes.first.end(false);
    boxes.type("<<<<");
    EXPECT_EQ(boxes.first.text(), "125");
    EXPECT_EQ(boxes.first.money(), Money::fromCents(12500));
    boxes.first.selectAll();
    boxes.type("1,250");
    QTest::keyClick(&boxes.first, Qt::Key_Backspace, Qt::ControlModifier);
    EXPECT_EQ(boxes.first.text(), "");  // a number is one word
}

TEST(TextBox, AmountsArePastedFromElsewhere) {
    struct {
        const char* text;
        std::int64_t cents;  // 700: as it was
        int from = 0, marked = 4;
    } const cases[] = {
        {" $1,234.50 \n", 123450}, {"(1,234.50)", -123450},
        {"0,125.50", 12550},       {"1.234,50", 123450},
        {"1,234.50-", -123450},    {"12.345", 1235},
        {"-12.345", -1235},        {"12.3449", 1234},
        {"USD 1,234.50", 123450},  {"1\u00a0234,50 \u20ac", 123450},
        {"12,50", 1250},           {" $ -   ", 0},
        {"12", 1200, 4, 0},  // behind the old amount
        {"12", 712, 2, 2},   // into a part of it
        {"$12", 1200, 0, 1},       {"twelve", 700},
        {"100\t200", 700},         {"600-10", 700},
        {"12-31-2024", 700},       {"123456789012", 700},
    };
    for (const auto& [text, cents, from, marked] : cases) {
        Answers answers;
        if (cents == 700) answers.expect("INVALID ENTRY!");
        Boxes<a_numberbox> boxes;
        boxes.first.setMoney(Money::fromCents(700));
        boxes.first.setCursorPosition(from);
        if (marked) boxes.first.setSelection(from, marked);
        QApplication::clipboard()->setText(text);
        QTest::keySequence(&boxes.first, QKeySequence::Paste);
        EXPECT_EQ(boxes.first.money().cents(), cents) << text;
    }
}

TEST(TextBox, DecimalsArePastedBehindATypedPoint) {
    struct {
        const char *typed, *pasted, *shown;
    } const cases[] = {
        {"1250.", "99", "1,250.99"}, {"1,250.", "5\n", "1,250.50"}, {"-1250.", "99", "-1,250.99"},
        {"1250;", "99", "1,250.99"}, {"12,", "50", "12.50"},        {"1250.", "1234", "1,234.00"},
        {"1250.", "99.50", "99.50"}, {"1250.", "-99", "-99.00"},    {"1250", "99", "99.00"},
        {"1250.{", "99", "99.00"},   {".", "99", "0.99"},
    };
    for (const auto& [typed, pasted, shown] : cases) {
        Boxes<a_numberbox> boxes;
        boxes.type(typed);
        QApplication::clipboard()->setText(pasted);
        QTest::keySequence(&boxes.first, QKeySequence::Paste);
        EXPECT_TRUE(boxes.first.leave(LeftBy::Tab));
        EXPECT_EQ(boxes.first.text(), shown) << typed << ' ' << pasted;
    }
}

TEST(TextBox, APercentageIsPastedWithItsSign) {
    Answers answers;
    Boxes<a_numberbox> boxes(a_numberbox::Percent);
    boxes.first.selectAll();
    QApplication::clipboard()->setText("39.5 %\r\n");
    QTest::keySequence(&boxes.first, QKeySequence::Paste);
    EXPECT_EQ(boxes.first.number(), Decimal(395, 1));
}

TEST(TextBox, WhatIsPastedStandsOnOneLine) {
    struct {
        const char *mask, *pasted, *text;
    } const cases[] = {
        {nullptr, "Miller\r\n", "Miller"},
        {nullptr, "\nMiller\n\n", "Miller"},
        {nullptr, "Miller\r\n& Sons\t12\n", "Miller & Sons 12"},
        {nullptr, "\n", "old"},
        {"", "inv-17\n", "INV-17"},
        {"99-999", "10200\r\n", "10-200"},
        {"XXXX", "10a\n", "10A"},
    };
    for (const auto& [mask, pasted, text] : cases) {
        for (bool isByMenu : {false, true}) {
            Boxes<a_textbox> boxes;
            if (mask) boxes.first.setMask(mask, true);
            boxes.first.setText("old");
            boxes.first.selectAll();
            QApplication::clipboard()->setText(pasted);
            if (isByMenu)
                pasteByMenu(boxes.first);
            else
                QTest::keySequence(&boxes.first, QKeySequence::Paste);
            EXPECT_EQ(boxes.first.text(), text) << pasted << isByMenu;
        }
    }
}

TEST(TextBox, WhatIsPastedAndHasNoRoomIsTold) {
    const struct {
        const char *before, *pasted, *after;
        bool isTold;
    } cases[] = {{"", "Rent for May", "Rent for Max", false},
                 {"", "Rent for May and June", "Rent for May x", true},
                 {"Invoice ", "17 of May", "Invoice 17 ofx", true},
                 {"Invoice ", "17 of   \n", "Invoice 17 ofx", false}};
    for (const auto& [before, pasted, after, isTold] : cases) {
        Answers answers;
        if (isTold) answers.expect("TEXT TOO LONG!");
        Boxes<a_textbox> boxes(14);
        boxes.first.setText(before);
        boxes.first.end(false);
        QApplication::clipboard()->setText(pasted);
        QTest::keySequence(&boxes.first, QKeySequence::Paste);
        boxes.type("<x");
        EXPECT_EQ(boxes.first.text(), after);
    }
}

TEST(TextBox, OnlyWhatIsTypedOrPastedBecomesCapitals) {
    Boxes<a_textbox> boxes;
    boxes.first.setCapitals();
    boxes.first.setText("Prepaid ");
    boxes.first.end(false);
    boxes.type("rent");
    QApplication::clipboard()->setText(" May");
    QTest::keySequence(&boxes.first, QKeySequence::Paste);
    EXPECT_EQ(boxes.first.text(), "Prepaid RENT MAY");
}

TEST(TextBox, ComposedLettersAreTypedLikeOthers) {
    Boxes<a_textbox> boxes;
    boxes.first.setCapitals();
    typeComposed(boxes.first, "\u00e9");
    boxes.type("a");
    EXPECT_EQ(boxes.first.text(), QString("\u00c9A"));

    Boxes<a_numberbox> amounts;
    amounts.first.setCursorPosition(0);  // before 0.00
    typeComposed(amounts.first, "12.50");
    EXPECT_EQ(amounts.first.money(), Money::fromCents(1250));
}

TEST(TextBox, OnEntryByAKeyTheWholeTextIsSelected) {
    Boxes<a_textbox> boxes;
    boxes.second.setText("Miller");
    QTest::keyClick(&boxes.first, Qt::Key_Tab);
    EXPECT_EQ(boxes.second.selectedText(), "Miller");
}

TEST(TextBox, ABoxThatNobodyHasTouchedIsUnchanged) {
    a_textbox text("txtText");
    a_numberbox number("txtNumber");
    a_datebox date("txtDate");
    for (a_textbox* box : std::initializer_list<a_textbox*>{&text, &number, &date}) {
        box->changed = [box] { ADD_FAILURE() << box->objectName().toStdString(); };
        EXPECT_TRUE(box->leave(LeftBy::Tab));
    }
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
