#include "tables/text.h"

#include <gtest/gtest.h>

#include "tables/value.h"

namespace tables {
namespace {

TEST(Text, IsTheSameOrBeginsWithAnotherWhateverTheTrailingBlanks) {
    EXPECT_TRUE(sameText(u"G1", u"G1   "));
    EXPECT_FALSE(sameText(u"G1", u"G10"));
    EXPECT_FALSE(sameText(u"g1", u"G1"));
    EXPECT_FALSE(sameText(u" G1", u"G1"));
    EXPECT_TRUE(beginsWith(u"G10", u"G1  "));
    EXPECT_FALSE(beginsWith(u"G1", u"G10"));
    EXPECT_TRUE(beginsWith(u"G1", u""));
}

TEST(CodePage, GoesThereAndBack) {
    const struct {
        int mark;
        const char* bytes;
        const char* text;
        const char* upper;
    } cases[] = {
        {0x00, "caf\xE9 \x80\xFF", "café €ÿ", "CAF\xC9 \x80\x9F"},
        {0x03, "\x9C\x9E\xDF\xF7", "œžß÷", "\x8C\x8E\xDF\xF7"},
        {0x01, "\x81\x82\x85", "üéà", "\x9A\x90\x85"},
        {0x02, "\x84\xD0\xB5", "äðÁ", "\x8E\xD1\xB5"},
        {0x64, "\x88\xA5\x9F", "łąč", "\x9D\xA4\xAC"},
        {0x65, "\xA4\xF1\x8F", "дёП", "\x84\xF0\x8F"},
        {0x66, "\x9B\x86", "øå", "\x9D\x8F"},
        {0x7D, "\xE0\xFA", "את", "\xE0\xFA"},
        {0xC8, "\xB3\xE6", "łć", "\xA3\xC6"},
        {0xC9, "\xE6\xB8", "жё", "\xC6\xA8"},
        {0xCA, "\xFE\xF0", "şğ", "\xDE\xD0"},
        {0xCB, "\xE1\xF9", "αω", "\xC1\xD9"},
    };
    for (const auto& one : cases) {
        const CodePage& page = CodePage::byMark(std::uint8_t(one.mark));
        EXPECT_EQ(page.toText(one.bytes), one.text) << one.mark;
        EXPECT_EQ(page.toBytes(QString(one.text)), one.bytes) << one.mark;
        QByteArray upper = one.bytes;
        for (char& byte : upper)
            byte = char(page.upper(std::uint8_t(byte)));
        EXPECT_EQ(upper, one.upper) << one.mark;
        // Every byte survives, those without a character of their own too.
        std::string all;
        for (int byte = 0; byte < 256; ++byte)
            all += char(byte);
        bool lost;
        EXPECT_EQ(page.toBytes(page.toText(all), &lost).toStdString(), all) << one.mark;
        EXPECT_FALSE(lost);
    }
}

TEST(CodePage, ShowsWhatItLacks) {
    bool lost;
    EXPECT_EQ(CodePage::windows().toBytes(u"10 → 20", &lost), "10 ? 20");
    EXPECT_TRUE(lost);
    EXPECT_FALSE(CodePage::windows().has(u"Łódź"));
    EXPECT_TRUE(CodePage::windows().has(u"Málaga"));
}

TEST(Value, HasAnOrder) {
    const std::vector<Value> rising = {
        {},  // missing
        QString(), QString("ABC"), QString("ABC D"), QString("B"), Decimal(-5, 2),
        1.25,      Decimal(13, 1),
    };
    for (std::size_t i = 0; i < rising.size(); ++i)
        for (std::size_t k = 0; k < rising.size(); ++k)
            EXPECT_TRUE(compare(rising[i], rising[k]) == (i <=> k)) << i << ' ' << k;
    EXPECT_TRUE(compare(QString("A  "), QString("A")) == 0);
    EXPECT_TRUE(compare(Decimal(125, 2), 1.25) == 0);
}

}  // namespace
}  // namespace tables
