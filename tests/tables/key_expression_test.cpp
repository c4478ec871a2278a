// Key texts: understood as other programs understand them, and turned into the same bytes.
#include "tables/index/key_expression.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "folders.h"
#include "table_bytes.h"
#include "tables/index/key_bytes.h"
#include "tables/record.h"

namespace tables {
namespace {

std::string hex(std::string_view bytes) {
    return QByteArray(bytes.data(), qsizetype(bytes.size())).toHex().toStdString();
}

class KeyExpressions : public testing::Test {
   protected:
    KeyExpressions()
        : layout(Layout::parse("ACNO C(6), ACNA C(20), ACTNO N(3), AMT N(17,2), DAY D, AT T, OK L, "
                               "NO I, PRICE Y, RATE B(2), YR_END D, FOLDER C(8), FILENAME C(8)")),
          record(layout) {}

    const Field& field(const char* name) const { return layout->field(name); }
    std::string key(const char* text) const {
        const auto expression = KeyExpression::compile(text, layout);
        if (!expression) return "not understood";
        std::string key(std::size_t(expression->length()), '?');
        expression->evaluate(record.bytes().data(), key.data());
        return key;
    }

    std::shared_ptr<const Layout> layout;
    Record record;
};

TEST_F(KeyExpressions, GiveTheBytesOfOtherPrograms) {
    const auto number = [](double value) {
        char key[8];
        putNumberKey(value, key);
        return hex({key, 8});
    };
    EXPECT_EQ(number(0), "8000000000000000");
    EXPECT_EQ(number(-0.0), "8000000000000000");
    EXPECT_EQ(number(1), "bff0000000000000");
    EXPECT_EQ(number(-1), "400fffffffffffff");

    EXPECT_EQ(hex(key("AMT")), "8000000000000000") << "a blank counts as 0";
    record.set(field("AMT"), Money::fromCents(1050));
    EXPECT_EQ(hex(key("AMT")), "c025000000000000");
    record.set(field("AMT"), Money::fromCents(-2550));
    EXPECT_EQ(hex(key("AMT")), "3fc67fffffffffff");
    record.set(field("DAY"), QDate(2026, 3, 5));
    EXPECT_EQ(hex(key("DAY")), "c142c6d880000000");
    EXPECT_EQ(hex(key("YR_END")), "8000000000000000");
    record.set(field("AT"), QDateTime(QDate(2026, 3, 5), QTime(12, 0)));
    EXPECT_EQ(hex(key("AT")), number(2461105.5));
    record.set(field("NO"), -2);
    EXPECT_EQ(hex(key("NO")), "7ffffffe");
    EXPECT_EQ(hex(key("NO+1")), number(-1));
    record.set(field("PRICE"), Decimal(15, 1));
    EXPECT_EQ(hex(key("PRICE")), "8000000000003a98");
    record.set(field("RATE"), Decimal(25, 2));
    EXPECT_EQ(hex(key("RATE")), number(0.25));
    EXPECT_EQ(key("OK"), "F");
    record.set(field("OK"), true);
    EXPECT_EQ(key("ok"), "T");
}

// A double that is not the nearest one is not found in another program's file.
TEST(KeyBytes, NumbersAreRoundedOnce) {
    for (const char* text : {"0.1", "-0.35", "1.005", "99999999999999.99", "90071992547409.93",
                             "9007199254740993", "  12345678901234.5", "1.2E+10", ".50", "-.5",
                             "72057594037927945", "0.000000000000000001", "+7"}) {
        const QByteArray padded = QByteArray(text).rightJustified(20, ' ');
        const double expected = QByteArray(text).trimmed().toDouble();
        EXPECT_EQ(nearestDouble(padded.data(), int(padded.size())), expected) << text;
        if (const auto exact = Decimal::parse(QString(text).trimmed())) {
            EXPECT_EQ(nearestDouble(exact->units(), exact->decimals()), expected) << text;
        }
    }
    for (const char* unreadable : {"********", "12,5", "nan", "", "  "})
        EXPECT_EQ(nearestDouble(unreadable, int(std::strlen(unreadable))), 0) << unreadable;
}

TEST(KeyBytes, DaysAreCountedAsTheCalendarDoes) {
    for (QDate day(1, 1, 1); day < QDate(9999, 11, 1); day = day.addDays(59)) {
        char text[8];
        putDayText(int(day.toJulianDay()), text);
        ASSERT_EQ(std::string(text, 8), day.toString("yyyyMMdd").toStdString());
        ASSERT_EQ(dayNumber(text), day.toJulianDay());
    }
    for (const char* none : {"20260230", "00000000", "        ", "2026 101", "20261301"})
        EXPECT_EQ(dayNumber(none), 0) << none;
}

TEST_F(KeyExpressions, UnderstandTheTextsOfStoredIndexes) {
    record.set(field("ACNO"), "10a");
    record.set(field("ACNA"), "  Café rent ");
    record.set(field("ACTNO"), 7);
    record.set(field("DAY"), QDate(2026, 3, 5));
    record.set(field("FOLDER"), "one");
    record.set(field("FILENAME"), "Two");
    record.set(field("AMT"), Money::fromCents(-125));
    const std::pair<const char*, const char*> texts[] = {
        {"ACNO", "10a   "},
        {"UPPER(ACNO)", "10A   "},
        {"UPPER(ACNA+ACNO)", "  CAF\xC9 RENT         10A   "},
        {"UPPER(LEFT(ACNA,5))", "  CAF"},
        {"UPPER(STR(ACTNO,5)+ACNO)", "    710A   "},
        {"UPPER(ALLTRIM(ACNA))", "CAF\xC9 RENT           "},
        {"Upper(AllTrim(folder)+AllTrim(FileName))", "ONETWO          "},
        {"UPPER(ACNO)+DTOS(YR_END)", "10A           "},
        {"DTOS(DAY)", "20260305"},
        {"DTOC(DAY,1)", "20260305"},
        {"DTOS(DAY+30)", "20260404"},
        {"FOLDER+FILENAME", "one     Two     "},
        {"FOLDER-FILENAME", "oneTwo          "},
        {"SUBSTR(FILENAME,2,2)", "wo"},
        {"RIGHT(TRIM(ACNO),2)", "0a"},
        {"LTRIM(ACNA)", "Caf\xE9 rent           "},
        {"LOWER(FILENAME)+'x'+[y]", "two     xy"},
        {"STR(AMT)", "        -1"},
        {"STR(AMT,6,1)", "  -1.3"},
        {"STR(AMT,3,2)", " -1"},
        {"STR(AMT,1)", "*"},
    };
    for (const auto& [text, expected] : texts)
        EXPECT_EQ(key(text), expected) << text;

    for (const char* unknown :
         {"", "SOUNDEX(ACNA)", "NOFIELD", "UPPER(ACNO", "UPPER(ACNO))", "ACNO+ACTNO", "DTOC(DAY)",
          "LEFT(ACNO,ACTNO)", "UPPER(AMT)", "ACNO=5", "'open", "STR(ACNO)", "ACNA+ACNA+ACNA+"})
        EXPECT_EQ(key(unknown), "not understood") << unknown;
    EXPECT_EQ(key(std::string(200, '(').c_str()), "not understood");
}

TEST_F(KeyExpressions, TellWhichRecordsATagHolds) {
    record.set(field("ACNO"), "1100");
    record.set(field("ACTNO"), 110);
    record.set(field("DAY"), QDate(2026, 3, 5));
    record.set(field("OK"), true);
    const std::pair<const char*, bool> filters[] = {
        {"ACTNO<130", true},      {"ACTNO>=110.and..not.deleted()", true},
        {".NOT.DELETED()", true}, {"!OK", false},
        {"AMT<>0", false},        {"EMPTY(AMT).AND.EMPTY(ACNA).AND..NOT.EMPTY(DAY)", true},
        {"ACNO='11'", true},  // no further than the second text reaches
        {"ACNO=='11'", false},    {"TRIM(ACNO)==\"1100\"", true},
        {"'11'=ACNO", false},     {"ACNO#'12'", true},
        {"'00'$ACNO", true},      {"ACTNO=5.OR.(OK.AND.ACTNO=110)", true},
        {"DAY>YR_END", true},     {"OK=.F.", false},
    };
    for (const auto& [text, expected] : filters) {
        const auto filter = KeyExpression::compile(text, layout);
        ASSERT_TRUE(filter) << text;
        EXPECT_EQ(filter->isTrue(record.bytes().data()), expected) << text;
    }
}

TEST_F(KeyExpressions, KnowWhatTheyRead) {
    const auto name = KeyExpression::compile("UPPER(LEFT(ACNA,3))", layout);
    const auto live = KeyExpression::compile("OK.AND..NOT.DELETED()", layout);
    Record other = record;
    other.set(field("ACNA"), "   rest");
    other.set(field("AMT"), Money::fromCents(5));
    const char* a = record.bytes().data();
    EXPECT_TRUE(name->readsSame(a, other.bytes().data()));
    EXPECT_TRUE(live->readsSame(a, other.bytes().data()));
    std::string deleted = record.bytes();
    deleted[0] = '*';
    EXPECT_FALSE(live->readsSame(a, deleted.data()));
    other.set(field("ACNA"), "  x");
    EXPECT_FALSE(name->readsSame(a, other.bytes().data()));
}

TEST_F(KeyExpressions, TurnWhatIsSoughtIntoKeys) {
    const auto sought = [this](const char* text, const Value& value) -> std::string {
        const auto found = KeyExpression::compile(text, layout)->keyFor(value);
        return found ? found->toStdString() : "nothing";
    };
    EXPECT_EQ(sought("UPPER(ACNO)", QString("10a")), "10A");
    EXPECT_EQ(sought("ACNO", QString("10a")), "10a");
    EXPECT_EQ(sought("ACNO", QString("10a         ")), "10a   ");
    EXPECT_EQ(sought("ACNO", QString("longer than any")), "longer than any");
    EXPECT_EQ(sought("UPPER(LEFT(ACNA,4))", QString("Cash in bank")), "CASH");
    EXPECT_EQ(sought("ACNO", QString(QChar(0x4E00))), "nothing");
    EXPECT_EQ(sought("ACNO", Decimal(5, 0)), "nothing");
    EXPECT_EQ(sought("DTOS(DAY)", QDate(2026, 3, 5)), "20260305");
    EXPECT_EQ(sought("UPPER(STR(ACTNO,5)+ACNO)", Decimal(7, 0)), "    7");
    EXPECT_EQ(hex(sought("AMT", Decimal(105, 1))), "c025000000000000");
    EXPECT_EQ(hex(sought("AMT", 10.5)), "c025000000000000");
    EXPECT_EQ(hex(sought("DAY", QDate(2026, 3, 5))), "c142c6d880000000");
    EXPECT_EQ(hex(sought("NO", Decimal(-2, 0))), "7ffffffe");
    EXPECT_EQ(hex(sought("PRICE", Decimal(15, 1))), "8000000000003a98");
    EXPECT_EQ(sought("OK", true), "T");
    EXPECT_EQ(sought("AMT", QString("5")), "nothing");
}

// Other programs write integers as numbers, or shorter texts: the key length in the file tells.
TEST_F(KeyExpressions, FitTheLengthThatIsStored) {
    record.set(field("NO"), 1);
    record.set(field("ACNA"), "Cash in bank");
    const auto key = [this](const char* text, int length) -> std::string {
        const auto expression = KeyExpression::compile(text, layout, length);
        if (!expression) return "impossible";
        std::string bytes(std::size_t(expression->length()), '?');
        expression->evaluate(record.bytes().data(), bytes.data());
        return bytes;
    };
    EXPECT_EQ(hex(key("NO", 4)), "80000001");
    EXPECT_EQ(hex(key("NO", 8)), "bff0000000000000");
    EXPECT_EQ(key("ALLTRIM(ACNA)", 6), "Cash i");
    EXPECT_EQ(key("ALLTRIM(ACNA)", 14), "Cash in bank  ");
    EXPECT_EQ(key("AMT", 10), "impossible");
}

// Another program's table with fields that may be null; the bits for it stand in a hidden field.
TEST(NullableKeys, BeginWithAMarkOrAreAllZeros) {
    const QString path = SHARED_SAMPLES "/php-xbase/all-types.dbf";
    if (!QFile::exists(path)) GTEST_SKIP() << "no samples here";
    const TableBytes table(path);
    const auto& fields = table.layout->fields();
    const auto field = std::ranges::find_if(
        fields, [](const Field& field) { return field.nullBit >= 0 && field.type == 'C'; });
    ASSERT_NE(field, fields.end());
    const auto key = KeyExpression::compile(field->name.toStdString(), table.layout);
    ASSERT_TRUE(key);
    EXPECT_TRUE(key->mayBeNull());
    ASSERT_EQ(key->length(), field->width + 1);

    std::string record(table.record(1), std::size_t(table.layout->recordLength()));
    char& flags = record[std::size_t(table.layout->nullFlags()->offset + field->nullBit / 8)];
    std::string bytes(std::size_t(key->length()), '?');
    flags = char(flags & ~(1 << field->nullBit % 8));
    key->evaluate(record.data(), bytes.data());
    EXPECT_EQ(bytes, '\x80' + record.substr(std::size_t(field->offset), std::size_t(field->width)));
    flags = char(flags | 1 << field->nullBit % 8);
    key->evaluate(record.data(), bytes.data());
    EXPECT_EQ(bytes, std::string(bytes.size(), '\0'));
}

}  // namespace
}  // namespace tables
