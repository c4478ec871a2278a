#include "tables/layout.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>
#include <QtEndian>

#include "support/refusal.h"
#include "tables/file.h"
#include "tables/record.h"

namespace tables {
namespace {

// Fields as name, type, width, decimals, flags.
struct Descriptor {
    const char* name;
    char type;
    int width;
    int decimals = 0;
    int flags = 0;
};

QByteArray header(int version, const std::vector<Descriptor>& fields, int recordLength,
                  const QByteArray& end = QByteArray(1, 0x0D)) {
    QByteArray bytes(32, '\0');
    bytes[0] = char(version);
    bytes[1] = 26, bytes[2] = 3, bytes[3] = 5;
    for (const Descriptor& field : fields) {
        QByteArray descriptor = QByteArray(field.name).leftJustified(32, '\0');
        descriptor[11] = field.type;
        descriptor[16] = char(field.width);
        descriptor[17] = char(field.decimals);
        descriptor[18] = char(field.flags);
        bytes += descriptor;
    }
    bytes += end;
    qToLittleEndian<quint16>(quint16(bytes.size()), bytes.data() + 8);
    qToLittleEndian<quint16>(quint16(recordLength), bytes.data() + 10);
    return bytes;
}

class LayoutTest : public testing::Test {
   protected:
    std::shared_ptr<const Layout> read(const QByteArray& bytes) {
        QFile::remove(path);  // overwriting would wait for the disk
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
        file.close();
        return Layout::read(*File::open(path, File::Access::Read));
    }
    QTemporaryDir folder;
    QString path = folder.filePath("t.dbf");
};

TEST_F(LayoutTest, IsReadBackAsItWasWritten) {
    const auto made = Layout::parse("pk N(5), SETUP D, ACNO C(20), BB1 N(17,2), NOTE M");
    const auto found = read(made->headerBytes(0, true));
    EXPECT_EQ(found->headerLength(), 296 + 5 * 32);
    EXPECT_EQ(found->recordLength(), 1 + 5 + 8 + 20 + 17 + 4);
    EXPECT_TRUE(found->hasStructuralIndex());
    EXPECT_TRUE(found->hasMemos());
    EXPECT_EQ(found->headerBytes(0, true), made->headerBytes(0, true));
    EXPECT_EQ(found->field("bb1").offset, 34);
    EXPECT_EQ(found->field("BB1").decimals, 2);
    EXPECT_EQ(found->find("BB"), nullptr);
}

TEST_F(LayoutTest, OlderVariantHasNothingThatItsReadersDoNotKnow) {
    const auto plain = Layout::parse("ACNO C(6), AMT N(9,2)", Layout::Kind::Plain);
    QByteArray expected =
        header(0x03, {{"ACNO", 'C', 6}, {"AMT", 'N', 9, 2}}, 16).replace(4, 1, QByteArray(1, 7));
    QByteArray written = plain->headerBytes(7, false);
    EXPECT_EQ(written.size(), 33 + 2 * 32);
    expected.replace(1, 3, written.mid(1, 3));
    EXPECT_EQ(written, expected);
    EXPECT_EQ(refusal([] { Layout::parse("AT T", Layout::Kind::Plain); }), Trouble::DoesNotFit);
}

TEST_F(LayoutTest, RefusesFieldsThatNoTableCanHave) {
    const std::string tooMany = [] {
        std::string list = "F0 L";
        for (int i = 1; i < 256; ++i)
            list += ", F" + std::to_string(i) + " L";
        return list;
    }();
    for (const std::string& list :
         {std::string(), std::string("A"), std::string("A C(255)"), std::string("A C"),
          std::string("A N(21)"), std::string("A N(5,4)"), std::string("A X(1)"),
          std::string("ELEVENCHARS L"), std::string("A-B L"), std::string("A L, a D"), tooMany})
        EXPECT_EQ(refusal([&] { Layout::parse(list); }), Trouble::DoesNotFit) << list;
}

TEST_F(LayoutTest, TellsOtherFilesFromDamagedTables) {
    const QByteArray good = header(0x03, {{"A", 'C', 5}}, 6);
    const auto with = [&](int at, int value) {
        QByteArray bytes = good;
        bytes[at] = char(value);
        return bytes;
    };
    const struct {
        const char* what;
        QByteArray bytes;
        Trouble trouble;
    } cases[] = {
        {"empty", {}, Trouble::NotATable},
        {"a text", QByteArray("0123456789, a list of numbers as text. ").repeated(999),
         Trouble::NotATable},
        {"a picture", "\x89PNG\r\n\x1A\n" + QByteArray(400, '\x03'), Trouble::NotATable},
        {"oldest layout", with(0, 0x02), Trouble::UnknownKind},
        {"level 7", with(0, 0x04), Trouble::UnknownKind},
        {"level 7 with memos", with(0, 0x8C), Trouble::UnknownKind},
        {"an unknown field", with(32 + 11, 'X'), Trouble::UnknownKind},
        {"a cut header", good.left(50), Trouble::Damaged},
        {"fields longer than the record", with(10, 5), Trouble::Damaged},
        {"a date of three bytes", header(0x03, {{"A", 'D', 3}}, 4), Trouble::Damaged},
    };
    for (const auto& one : cases)
        EXPECT_EQ(refusal([&] { read(one.bytes); }), one.trouble) << one.what;
}

TEST_F(LayoutTest, TakesWidthsAsTheyAddUp) {
    // 300 characters, the 256 in the byte of the decimals; beside it a field with rubbish there.
    EXPECT_EQ(read(header(0x03, {{"A", 'C', 44, 1}, {"B", 'L', 1}}, 302))->field("B").offset, 301);
    EXPECT_EQ(read(header(0x03, {{"A", 'C', 44, 1}, {"B", 'L', 1}}, 46))->field("B").offset, 45);
    EXPECT_EQ(read(header(0x03, {{"A", 'C', 44}}, 60))->recordLength(), 60);
}

TEST_F(LayoutTest, NullsAndLengthsAreCountedInFieldOrder) {
    const auto layout = read(header(0x32,
                                    {{"A", 'C', 2, 0, 2},
                                     {"B", 'N', 3},
                                     {"C", 'V', 4, 0, 2},
                                     {"D", 'V', 4},
                                     {"_NullFlags", '0', 1, 0, 5}},
                                    15, QByteArray(1, 0x0D) + QByteArray(263, '\0')));
    ASSERT_EQ(layout->fields().size(), 4u);
    const auto value = [&](const char* bytes, const char* field) {
        const Record record(layout, 1, std::string_view(bytes, 15));
        const Value value = record.value(layout->field(field));
        return isMissing(value) ? "null" : record.text(layout->field(field)).toStdString();
    };
    EXPECT_EQ(value(" xx 12abcdefg\x03\x08", "A"), "xx");
    EXPECT_EQ(value(" xx 12abcdefg\x03\x08", "B"), "12");
    EXPECT_EQ(value(" xx 12abcdefg\x03\x08", "C"), "abcd");
    EXPECT_EQ(value(" xx 12abcdefg\x03\x08", "D"), "efg");
    EXPECT_EQ(value(" xx 12abcdefg\x03\x05", "A"), "null");
    EXPECT_EQ(value(" xx 12abcdefg\x03\x05", "C"), "null");

    Record record(layout, 1, std::string_view(" xx 12abcdefg\x03\x0D", 15));
    record.set(layout->field("A"), "y");
    record.set(layout->field("C"), "long");
    record.set(layout->field("D"), "x");
    EXPECT_EQ(record.bytes(), std::string(" y  12longx  \x01\x08", 15));
    EXPECT_EQ(Record(layout).text(layout->field("D")), "");
}

}  // namespace
}  // namespace tables
