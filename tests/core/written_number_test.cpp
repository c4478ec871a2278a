#include "core/written_number.h"

#include <gtest/gtest.h>

namespace core {
namespace {

std::string shown(const std::optional<tables::Decimal>& number) {
    return number ? number->rounded(2)->toString().toStdString() : "-";
}

TEST(WrittenNumbers, AreReadAsTheyWereMeant) {
    struct {
        const char *text, *withPoint, *withComma = "-";
    } const cases[] = {
        {"  125.5", "125.50"},
        {"500", "500.00", "500.00"},
        {"(1,500.)", "-1500.00"},
        {"1,234,567.89", "1234567.89"},
        {"98.906.104,87", "-", "98906104.87"},
        {"1.234", "1.23", "1234.00"},
        {"1,234", "1234.00", "1.23"},
        {"0,123", "-", "0.12"},
        {"12,50", "-", "12.50"},
        {"1234,567", "-", "1234.57"},
        {"25,00,000.00", "2500000.00"},
        {"1,2345.5", "12345.50"},
        {"1 201,50", "-", "1201.50"},
        {"1\u00A0201\u202F300.5", "1201300.50"},
        {"1’201.50", "1201.50"},
        {"5.82077E-11", "0.00"},
        {"1.23457E+11", "123457000000.00"},
        {"1,5e3", "-", "1500.00"},
        {"=-1234.5", "-1234.50"},
        {"£1,234.50", "1234.50"},
        {"-$.5", "-0.50"},
        {"$ (1,000.10)", "-1000.10"},
        {"(US$ 7.10)", "-7.10"},
        {"1.234,50- €", "-", "-1234.50"},
        {"Br 99.9", "99.90"},
        {"Rs.500.25", "500.25"},
        {"+7 usd", "7.00", "7.00"},
        {"250.50CR", "-250.50"},
        {"5 Dr.", "5.00", "5.00"},
        {"CR$100.00", "-100.00"},
        {"Cr 1.5", "-1.50"},
        {"1.5 (CR)", "-1.50"},
        {"$1.5 credit", "-1.50"},
        {"1.234,50 H", "-", "-1234.50"},
        {"5.5 D", "5.50"},
        {"C$5.5", "5.50"},
        {"\"1,234.50\"", "1234.50"},
        {"\u22121.5", "-1.50"},
        {"\u00AD1.5", "-1.50"},
        {".00-", "0.00"},
        {"'-200.75", "-200.75"},
        {"\u200E-₪1,234.50\u200F", "-1234.50"},
        // No amounts as a whole, or no one knows which.
        {"12/31/2024", "-"},
        {"31.12.2024", "-"},
        {"2024-12-31", "-"},
        {"12-34", "-"},
        {"500.00 300.00", "-"},
        {"12 34", "-"},
        {"100\t200", "-"},
        {"1.234.567,89,1", "-"},
        {"5.82E", "-"},
        {"5K", "-"},
        {"5%", "-"},
        {"5 CRATES", "-"},
        {"Total 5", "-"},
        {"(500.00", "-"},
        {"500.-", "-"},
        {"-5 Dr", "-"},
        {"5 Dr Cr", "-"},
        {"C5", "-"},
        {"--5", "-"},
        {"-", "-"},
        {"", "-"},
    };
    for (const auto& [text, withPoint, withComma] : cases) {
        const WrittenNumber number = writtenNumber(QString(text));
        EXPECT_EQ(shown(number.withPoint), withPoint) << text;
        EXPECT_EQ(shown(number.withComma), withComma) << text;
    }
    EXPECT_EQ(shown(writtenNumber(u"12,50").value()), "12.50");
    EXPECT_TRUE(writtenNumber(u"1.234,50").isClear);
    EXPECT_FALSE(writtenNumber(u"12,50").isClear);
    EXPECT_FALSE(writtenNumber(QString(40, '9')).value());
}

}  // namespace
}  // namespace core
