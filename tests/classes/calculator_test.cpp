#include "classes/calculator.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QClipboard>
#include <QLabel>
#include <QTest>

#include "support/answers.h"

namespace classes {

TEST(Calculation, DoesWhatADeskCalculatorDoes) {
    const struct {
        const char* keys;
        const char* shown;
    } cases[] = {
        {"", "0"},
        {"1234567.50", "1,234,567.50"},
        {"0.1+0.2=", "0.3"},
        {"12+3*2=", "30"},
        {"5+=", "10"},
        {"2*3===", "54"},
        {"8+2-", "10"},
        {"8+-2=", "6"},
        {"200+5%=", "210"},
        {"200*5%=", "10"},
        {"1/3*3=", "1"},
        {"2/3=", "0.666666666666667"},
        {"99999999.99*99999999.99=", "9,999,999,998,000,000"},
        {"7n*6=", "-42"},
        {"12bb5", "5"},
        {"9+4e5=", "14"},
        {"9+4c5=", "5"},
        {"1/0=", "Error"},
        {"1/0=7", "7"},
        {"999999999999999*999999999999999=", "Error"},
        {".5+.25=", "0.75"},
        {"12,50", "12,50"},
        {"12,50*2=", "25"},
        {"1,250,000*2=", "2,500,000"},
        {"0,125*2=", "0.25"},
        {"12,50.", "12.50"},
        {"1234567890123456789", "123,456,789,012,345"},
    };
    for (const auto& each : cases) {
        Calculation calculation;
        for (const char* key = each.keys; *key; ++key)
            calculation.press(*key);
        EXPECT_EQ(calculation.shown(), each.shown) << each.keys;
    }
}

TEST(Calculation, IsExactToTheLastDigit) {
    using tables::Decimal;
    const struct {
        Decimal a;
        char operation;
        Decimal b;
        Decimal result;
    } cases[] = {
        {{99999999999999, 2}, '+', {1, 2}, {100000000000000, 2}},
        {{999999999999999999, 0}, '-', {999999999999999998, 0}, {1, 0}},
        {{1234567, 2}, '*', {987654321, 4}, {1219325432114007, 6}},
        {{1, 0}, '/', {7, 0}, {142857142857142857, 18}},
        {{-100, 0}, '/', {8, 0}, {-125, 1}},
    };
    for (const auto& each : cases) {
        const auto result = calculate(each.a, each.operation, each.b);
        EXPECT_TRUE(result && *result == each.result) << result->toString().toStdString();
    }
}

TEST(Calculator, IsUsedByKeys) {
    Calculator calculator(nullptr);
    calculator.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&calculator));
    QTest::keyClicks(&calculator, "1250*4");
    QTest::keyClick(&calculator, Qt::Key_Return);
    const auto* number = calculator.findChild<QLabel*>("txtNumber");
    EXPECT_EQ(number->text(), "5,000");
    QApplication::clipboard()->setText("$1,234.50");
    QTest::keySequence(&calculator, QKeySequence::Paste);
    EXPECT_EQ(number->text(), "1,234.5");
    Answers answers;
    for (const char* text : {"1234567890123456789", "12/31/2024"}) {
        answers.expect("INVALID ENTRY!");
        QApplication::clipboard()->setText(text);
        QTest::keySequence(&calculator, QKeySequence::Paste);
        EXPECT_EQ(number->text(), "1,234.5");
    }
    QTest::keyClick(&calculator, Qt::Key_Escape);
    QTest::keyClick(&calculator, '2');
    QTest::keyClick(&calculator, ',', Qt::KeypadModifier);
    QTest::keyClick(&calculator, '5');
    EXPECT_EQ(number->text(), "2.5");
    QTest::keySequence(&calculator, QKeySequence::Copy);
    QTest::keyClicks(&calculator, "11+3");
    calculator.hide();
    calculator.show();
    QTest::keyClicks(&calculator, "20");
    QTest::keyClick(&calculator, Qt::Key_Return);
    EXPECT_EQ(number->text(), "31");
}

}  // namespace classes
