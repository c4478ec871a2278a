#include "tables/money.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

namespace tables {
namespace {

constexpr std::int64_t Largest = 9'223'372'036'854'775'807;

TEST(Decimal, ReadsWhatOtherProgramsStore) {
    const struct {
        const char* text;
        const char* number;  // null: unreadable
    } cases[] = {
        {"12.50", "12.50"},
        {"  -25.5 ", "-25.5"},
        {"+3", "3"},
        {".50", "0.50"},
        {"-.5", "-0.5"},
        {"7.", "7"},
        {"-0.00", "0.00"},
        {"1.2E+10", "12000000000"},
        {"1.25e-3", "0.00125"},
        {"-2.5E-19", "0.000000000000000000"},
        {"7.5E-18", "0.000000000000000008"},
        {"999999999999999999", "999999999999999999"},
        {"0.1234567890123456789", "0.123456789012345679"},
        {"", nullptr},
        {"   ", nullptr},
        {"-", nullptr},
        {".", nullptr},
        {"********", nullptr},
        {"12,50", nullptr},
        {"1.2.3", nullptr},
        {"1 2", nullptr},
        {"12a", nullptr},
        {"1E", nullptr},
        {"1E99", nullptr},
        {"99999999999999999999", nullptr},
    };
    for (const auto& one : cases) {
        const std::optional<Decimal> number = Decimal::parse(std::string_view(one.text));
        EXPECT_EQ(number ? number->toString() : QString(), one.number) << one.text;
    }
}

TEST(Decimal, RoundsHalvesAwayFromZeroOnTheDecimalValue) {
    const struct {
        Decimal number;
        int decimals;
        const char* rounded;
    } cases[] = {
        {{1005, 3}, 2, "1.01"},  {{-1005, 3}, 2, "-1.01"}, {{1004999, 6}, 2, "1.00"},
        {{-4, 3}, 2, "0.00"},    {{-5, 1}, 0, "-1"},       {{5, 0}, 2, "5.00"},
        {{Largest, 18}, 0, "9"}, {{Largest, 0}, 1, ""},    {{-5, 18}, 17, "-0.00000000000000001"},
    };
    for (const auto& one : cases) {
        const std::optional<Decimal> rounded = one.number.rounded(one.decimals);
        EXPECT_EQ(rounded ? rounded->toString() : QString(), one.rounded) << one.rounded;
    }
}

TEST(Decimal, ComparesByValue) {
    EXPECT_EQ(Decimal(15, 1), Decimal(1500, 3));
    EXPECT_LT(Decimal(-1, 18), Decimal(0, 0));
    EXPECT_LT(Decimal(-Largest, 0), Decimal(-Largest, 18));
    EXPECT_LT(Decimal(Largest, 18), Decimal(Largest, 0));
    EXPECT_GT(Decimal(101, 2), Decimal(1, 0));
}

// Index keys are made of these doubles: one wrong bit, and a key is not found again.
TEST(Decimal, GivesTheDoubleOfItsText) {
    std::mt19937_64 random(7);
    for (int i = 0; i < 20'000; ++i) {
        const Decimal number(std::int64_t(random()) >> (random() % 60), int(random() % 19));
        ASSERT_EQ(number.toDouble(), std::strtod(number.toString().toLatin1(), nullptr))
            << number.toString().toStdString();
    }
}

TEST(Money, ShareIsExactThoughTheProductExceeds64Bits) {
    const struct {
        std::int64_t cents;
        Decimal percent;
        std::int64_t share;
    } cases[] = {
        {10000, {333333, 4}, 3333},
        {9999999999999999, {999999, 4}, 9999989999999999},
        {-9999999999999999, {333333, 4}, -3333330000000000},
        {9999999999999999, {-1000000, 4}, -9999999999999999},
        {Largest, {100, 0}, Largest},
        {922337203685477580, {99999999999, 10}, 92233720367625421},
        {123456789012345, {123456789012345678, 16}, 15241578753239},
        {5, {100000, 4}, 1},
        {-5, {500000, 4}, -3},
        {1, {49999999, 6}, 0},
        {1, {50000000, 6}, 1},
        {-1, {499999, 4}, 0},
    };
    for (const auto& one : cases)
        EXPECT_EQ(Money::fromCents(one.cents).share(one.percent).cents(), one.share)
            << one.cents << " * " << one.percent.toString().toStdString();
    EXPECT_THROW(Money::fromCents(Largest).share(Decimal(101, 0)), std::overflow_error);
}

TEST(Money, IsRoundedToUnits) {
    EXPECT_EQ(Money::fromCents(-150).roundedToUnits(), Money::fromUnits(-2));
    EXPECT_EQ(Money::fromCents(149).roundedToUnits(), Money::fromUnits(1));
}

}  // namespace
}  // namespace tables
