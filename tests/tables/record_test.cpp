// Records as bytes: what is written must be what other programs write, and what they write must be
// read.
#include "tables/record.h"

#include <gtest/gtest.h>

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

}  // namespace
}  // namespace tables
