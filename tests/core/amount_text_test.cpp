#include "core/amount_text.h"

#include <gtest/gtest.h>

namespace core {

TEST(AmountText, NumbersFromElsewhereAreUnderstood) {
    const std::pair<const char*, const char*> cases[] = {
        {"1234.5", "1234.5"},
        {" $1,234.50 \r\n", "1234.5"},
        {"(1,234.50)", "-1234.5"},
        {"$ (1,234.50)", "-1234.5"},
        {"1,234.50-", "-1234.5"},
        {"\u22121234.50", "-1234.5"},
        {"500.00 CR", "-500"},
        {"500.00 Dr", "500"},
        {"12.345", "12.345"},
        {"=.5", "0.5"},
        {"1.23457E+11", "123457000000"},
        {"5.82077E-11", "0.0000000000582077"},
        {" $ -   ", "0"},
        // Other currencies and separators.
        {"USD 1,234.50", "1234.5"},
        {"1 234,50 \u20ac", "1234.5"},
        {"1\u00a0234\u202f567,5 kr.", "1234567.5"},
        {"CHF 1\u2019234.50", "1234.5"},
        {"R$1.234,50", "1234.5"},
        {"Br1,234.50", "1234.5"},
        {"Rs.100", "100"},
        {"25,00,000.00", "2500000"},
        {"98.906.104,87", "98906104.87"},
        {"1.234.567", "1234567"},
        {"12,50", "12.5"},
        {"0,500", "0.5"},
        {"1,250", "1250"},
        // No numbers, or nobody knows which.
        {"", nullptr},
        {"twelve", nullptr},
        {"INV100", nullptr},
        {"5K", nullptr},
        {"12/31/2024", nullptr},
        {"12-31-2024", nullptr},
        {"600-10", nullptr},
        {"100\t200", nullptr},
        {"100\n200", nullptr},
        {"1,23.4,5", nullptr},
        {"1234,567", nullptr},
        {"1.23.456", nullptr},
        {"12345678901234567890", nullptr},
    };
    for (const auto& [text, number] : cases) {
        const auto found = numberFrom(QString::fromUtf8(text));
        ASSERT_EQ(found.has_value(), number != nullptr) << text;
        if (number) EXPECT_EQ(*found, tables::Decimal::parse(QString(number))) << text;
    }
    EXPECT_FALSE(numberFrom(QString(1'000'000, 'a')));
}

}  // namespace core
