// Records as bytes: what is written must be what other programs write, and what they write must be
// read.
#include "tables/record.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>
#include <random>

#include "support/refusal.h"
#include "tables/error.h"
#include "tables/file.h"
#include "tables/storage/memo_file.h"

namespace tables {
namespace {

TEST(Record, TableIsWrittenAsOtherProgramsWriteIt) {
    const auto layout = Layout::parse(
        "ACNO C(6), AMT N(9,2), SETUP D, OK L, QTY I, RATE B(2), PRICE Y, AT T, NOTE M");
    const auto field = [&](const char* name) -> const Field& { return layout->field(name); };
    Record first(layout), second(layout), third(layout);
    first.set(field("ACNO"), "1100");
    first.set(field("AMT"), Money::fromCents(-2550));
    first.set(field("SETUP"), QDate(2026, 3, 5));
    first.set(field("OK"), true);
    first.set(field("QTY"), -2);
    first.set(field("RATE"), Decimal(25, 2));
    first.set(field("PRICE"), Decimal(-15, 1));
    first.set(field("AT"), QDateTime(QDate(2026, 3, 5), QTime(14, 30)));
    first.setMemoBlock(field("NOTE"), 8);
    second.set(field("ACNO"), "1050");
    third.set(field("ACNO"), "110A");
    third.set(field("AMT"), Money::fromCents(123450));

    const auto hex = [](const char* text) { return QByteArray::fromHex(text); };
    const auto show = [](const QByteArray& bytes) { return bytes.toHex(' ').toStdString(); };
    QByteArray header =
        hex("30 1a0c1a 03000000 4802 3900").leftJustified(28, '\0') + hex("02030000");
    for (const char* descriptor : {"41434e4f00000000000000 43 01000000 06 00 00",
                                   "414d540000000000000000 4e 07000000 09 02 00",
                                   "5345545550000000000000 44 10000000 08 00 00",
                                   "4f4b000000000000000000 4c 18000000 01 00 00",
                                   "5154590000000000000000 49 19000000 04 00 04",
                                   "5241544500000000000000 42 1d000000 08 02 04",
                                   "5052494345000000000000 59 25000000 08 04 04",
                                   "4154000000000000000000 54 2d000000 08 00 04",
                                   "4e4f544500000000000000 4d 35000000 04 00 00"})
        header += hex(descriptor).leftJustified(32, '\0');
    header = (header + '\x0D').leftJustified(0x248, '\0');
    QByteArray written = layout->headerBytes(3, false);
    written.replace(1, 3, hex("1a0c1a"));  // the day of the example
    EXPECT_EQ(show(written), show(header));

    const auto bytes = [&](const Record& record) {
        return show(QByteArray::fromStdString(record.bytes()));
    };
    EXPECT_EQ(bytes(first),
              show(hex("20 313130302020 2020202d32352e3530 3230323630333035 54 feffffff"
                       "000000000000d03f 68c5ffffffffffff b18d250040821c03 08000000")));
    EXPECT_EQ(bytes(second), show(" 1050  " + QByteArray(18, ' ') + QByteArray(32, '\0')));
    EXPECT_EQ(bytes(third), show(" 110A    1234.50" + QByteArray(9, ' ') + QByteArray(32, '\0')));
}

TEST(Record, ReadsNumbersHoweverTheyWereStored) {
    const auto layout = Layout::parse("AMT N(10,2)");
    const Field& amount = layout->field("AMT");
    const struct {
        const char* stored;
        const char* money;  // null: unreadable
        bool isBlank = false;
    } cases[] = {
        {"    -25.50", "-25.50"},     {"1234567.89", "1234567.89"}, {"      0.00", "0.00"},
        {"          ", "0.00", true}, {"    -.5   ", "-0.50"},      {"        12", "12.00"},
        {"   1.2E+04", "12000.00"},   {"     1.005", "1.01"},       {"+12.50    ", "12.50"},
        {"**********", nullptr},      {"    -25,50", nullptr},      {"   - 25.50", nullptr},
        {"    2 5.50", nullptr},      {"   n/a    ", nullptr},      {"   1.2E+17", nullptr},
    };
    for (const auto& one : cases) {
        const Record record(layout, 1, std::string(" ") + one.stored);
        EXPECT_EQ(record.isReadable(amount), one.money != nullptr) << one.stored;
        EXPECT_EQ(record.isBlank(amount), one.isBlank) << one.stored;
        EXPECT_EQ(isMissing(record.readableValue(amount)), !one.money || one.isBlank) << one.stored;
        if (one.money) {
            EXPECT_EQ(record.money(amount).toString(), one.money) << one.stored;
            EXPECT_EQ(isMissing(record.value(amount)), one.isBlank) << one.stored;
        } else {
            EXPECT_EQ(refusal([&] { record.money(amount); }), Trouble::Damaged) << one.stored;
            EXPECT_EQ(refusal([&] { record.value(amount); }), Trouble::Damaged) << one.stored;
        }
    }
}

TEST(Record, SaysWhoseValueCannotBeRead) {
    const auto layout = Layout::parse("PK N(5), ACNO C(6), EB1 N(5,2)");
    try {
        Record(layout, 1, "     11100  *****").money(layout->field("EB1"));
        FAIL();
    } catch (const TableError& error) {
        EXPECT_EQ(error.detail, "EB1 of ACNO 1100: the stored value cannot be read");
    }
}

TEST(Record, WritesNumbersRoundedOrNotAtAll) {
    const auto layout = Layout::parse("N62 N(6,2), N31 N(3,1), N20 N(20,4), I I, Y Y, L L");
    const struct {
        const char* field;
        Decimal number;
        const char* stored;  // null: refused
    } cases[] = {
        {"N62", {1005, 3}, "  1.01"},
        {"N62", {-4, 3}, "  0.00"},
        {"N62", {7, 0}, "  7.00"},
        {"N62", {99999, 2}, "999.99"},
        {"N62", {999995, 3}, nullptr},
        {"N62", {-9999, 1}, nullptr},
        {"N31", {-5, 1}, "-.5"},
        {"N31", {-15, 1}, nullptr},
        {"N20", {999999999999999, 0}, "999999999999999.0000"},
        {"N20", {-1, 18}, "              0.0000"},
        {"I", {std::int64_t(1) << 31, 0}, nullptr},
        {"Y", {922337203685478, 0}, nullptr},
        {"L", {1, 0}, nullptr},
    };
    for (const auto& one : cases) {
        Record record(layout);
        const Field& field = layout->field(one.field);
        const std::string before = record.bytes();
        if (one.stored) {
            record.set(field, one.number);
            EXPECT_EQ(record.bytes().substr(std::size_t(field.offset), std::size_t(field.width)),
                      one.stored);
        } else {
            EXPECT_EQ(refusal([&] { record.set(field, one.number); }), Trouble::DoesNotFit)
                << one.field << ' ' << one.number.toString().toStdString();
            EXPECT_EQ(record.bytes(), before);
        }
    }
}

TEST(Record, RefusesTextsThatItsFieldCannotHold) {
    const auto layout = Layout::parse("NAME C(5), D D");
    const Field& name = layout->field("NAME");
    Record record(layout);
    record.set(name, "Müll   ");
    EXPECT_EQ(record.bytes().substr(1, 5), "M\xFCll ");
    for (const char* text : {"123456", "Łódź"})
        EXPECT_EQ(refusal([&] { record.set(name, text); }), Trouble::DoesNotFit);
    EXPECT_EQ(refusal([&] { record.set(layout->field("D"), "20260305"); }), Trouble::DoesNotFit);
    EXPECT_EQ(record.text(name), "Müll");
}

TEST(Record, ReadsDatesTimesAndFlagsOfOtherMakers) {
    const auto layout = Layout::parse("D D, L L, T T");
    const auto read = [&](std::string day, char flag, const char* time) {
        return Record(layout, 1, ' ' + day + flag + QByteArray::fromHex(time).toStdString());
    };
    const Field &d = layout->field("D"), &l = layout->field("L"), &t = layout->field("T");

    const Record full = read("20260305", 'y', "b18d2500 3f821c03");  // 52,199,999 ms
    EXPECT_EQ(full.date(d), QDate(2026, 3, 5));
    EXPECT_TRUE(full.flag(l));
    EXPECT_EQ(full.time(t), QDateTime(QDate(2026, 3, 5), QTime(14, 30)));

    const Record midnight = read("00000000", 'N', "b18d2500 ff5b2605");  // 86,399,999 ms
    EXPECT_TRUE(midnight.isBlank(d));
    EXPECT_FALSE(midnight.flag(l));
    EXPECT_FALSE(midnight.isBlank(l));
    EXPECT_EQ(midnight.time(t), QDateTime(QDate(2026, 3, 6), QTime(0, 0)));

    const Record wrong = read("20261345", '?', "ffffffff ffffffff");
    EXPECT_FALSE(wrong.date(d).isValid());
    EXPECT_FALSE(wrong.isReadable(d));
    EXPECT_TRUE(wrong.isBlank(l));
    EXPECT_FALSE(wrong.isReadable(t));

    const Record empty = read(std::string(8, '\0'), ' ', "0000000000000000");
    for (const Field* field : {&d, &l, &t})
        EXPECT_TRUE(isMissing(empty.value(*field)));
}

TEST(Record, HoldsMemosUntilTheirBlockIsKnown) {
    QTemporaryDir folder;
    const QString path = folder.filePath("notes.fpt");
    MemoFile::create(path);
    const auto memos = std::make_shared<MemoFile>(File::open(path), MemoFile::Kind::Fpt);
    const auto layout = Layout::parse("A M, B M");
    const Field &a = layout->field("A"), &b = layout->field("B");

    Record record(layout, 1, Record(layout).bytes(), memos);
    record.set(a, "two\nlines");
    EXPECT_EQ(record.text(a), "two\nlines");
    ASSERT_EQ(record.pendingMemos().size(), 1u);
    EXPECT_EQ(record.pendingMemos()[0].text, "two\r\nlines");
    record.setMemoBlock(a, memos->append(record.pendingMemos()[0].text));
    EXPECT_TRUE(record.pendingMemos().empty());
    EXPECT_EQ(record.text(a), "two\nlines");
    EXPECT_TRUE(record.isBlank(b));

    Record other(layout, 2, record.bytes(), memos);
    other.setMemoBlock(a, memos->append("two\r\nlines"));
    EXPECT_TRUE(sameValue(record, other, a));
    other.set(a, "one line");
    EXPECT_FALSE(sameValue(record, other, a));
    other.clear(a);
    EXPECT_TRUE(other.isBlank(a));
}

}  // namespace
}  // namespace tables
