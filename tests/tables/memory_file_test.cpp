#include "tables/memory_file.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include "folders.h"
#include "tables/error.h"

namespace tables {
namespace {

using testing::ElementsAre;

QByteArray bytesOf(const QString& path) {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

class MemoryFileTest : public testing::Test {
   protected:
    QString path(const QString& name = "TEST.MEM") const { return folder_.filePath(name); }

    QByteArray written() const { return bytesOf(path()); }

    QTemporaryDir folder_;
};

QByteArray record(const QByteArray& name, char type, int size, const QByteArray& value) {
    QByteArray bytes = name.leftJustified(11, '\0') + type + QByteArray(4, '\0');
    bytes.append(char(size & 0xFF)).append(char(size >> 8)).append(14, '\0');
    return bytes + value;
}

MemoryFile example() {
    MemoryFile memory;
    memory.set("lcUnArcFile", R"(C:\DATA\ABC)");
    memory.set("lnScreenMax", 2);
    memory.set("llNoUpdate", true);
    memory.set("ltUpdate", QDateTime(QDate(2026, 3, 5), QTime(14, 30)));
    memory.set("VTB_FIELD", 7);
    memory.set("VTB_VALUE", "CASH");
    memory.set("ldDate", QDate(2026, 3, 5));
    return memory;
}

TEST_F(MemoryFileTest, IsWrittenIntoAFolderOfAnyName) {
    ASSERT_TRUE(QDir(folder_.path()).mkdir("100%1 %2"));
    example().write(path("100%1 %2/TEST.MEM"));
    EXPECT_EQ(MemoryFile::read(path("100%1 %2/TEST.MEM")).text("VTB_VALUE"), "CASH");
}

TEST_F(MemoryFileTest, WritesTheWorkedExampleToTheByte) {
    example().write(path());
    const QByteArray expected = bytesOf(TEST_DATA "/variables.mem");
    EXPECT_EQ(written().toHex(' '), expected.toHex(' '));
}

TEST_F(MemoryFileTest, ReadsWhatItWroteWhateverTheLetterCase) {
    MemoryFile memory = example();
    const QString longText(700, 'q'), longest(65533, 'z');
    memory.set("long_text", longText);
    memory.set("a_text_under_a_long_name", longest);
    memory.set("exactly255", QString(254, 'x'));
    memory.set("accents", "Café €5 – «Ünal»");
    memory.set("gcAL_Filter", Money::fromCents(-123456789012345));
    memory.set("half", 0.5);
    memory.set("empty", "");
    memory.set("noDate", QDate());
    memory.set("noTime", QDateTime());
    memory.write(path());

    const MemoryFile read = MemoryFile::read(path());
    EXPECT_EQ(read.text("LCUNARCFILE"), R"(C:\DATA\ABC)");
    EXPECT_EQ(read.number("lnscreenmax"), 2);
    EXPECT_TRUE(read.flag("llNoUpdate"));
    EXPECT_EQ(read.time("ltUpdate"), QDateTime(QDate(2026, 3, 5), QTime(14, 30)));
    EXPECT_EQ(read.date("ldDate"), QDate(2026, 3, 5));
    EXPECT_EQ(read.text("long_text"), longText);
    EXPECT_EQ(read.text("a_text_under_a_long_name"), longest);
    EXPECT_EQ(read.text("exactly255").size(), 254);
    EXPECT_EQ(read.text("accents"), "Café €5 – «Ünal»");
    EXPECT_EQ(read.money("gcAL_Filter"), Money::fromCents(-123456789012345));
    EXPECT_EQ(read.number("half"), 0.5);
    ASSERT_TRUE(read.find("empty") && read.find("noDate") && read.find("noTime"));
    EXPECT_EQ(read.text("empty", "other"), "");
    EXPECT_FALSE(read.date("noDate").isValid());
    EXPECT_FALSE(read.time("noTime").isValid());
}

TEST_F(MemoryFileTest, KeepsTheCallersValueForWhatIsMissingOrOfAnotherType) {
    const MemoryFile memory = example();
    EXPECT_EQ(memory.text("VTB_FIELD", "mine"), "mine");
    EXPECT_EQ(memory.number("VTB_VALUE", 5), 5);
    EXPECT_TRUE(memory.flag("llAbsent", true));
    EXPECT_FALSE(memory.date("ltUpdate").isValid());
}

TEST_F(MemoryFileTest, ReadsOlderFiles) {
    const MemoryFile memory = MemoryFile::parse(bytesOf(TEST_DATA "/classic.mem"));
    EXPECT_EQ(memory.text("EE"), QString(700, 'q'));
    EXPECT_EQ(memory.date("DD"), QDate(2026, 3, 5));
    EXPECT_TRUE(memory.flag("CC"));
    EXPECT_EQ(memory.money("BB"), Money::fromCents(123450));
    EXPECT_EQ(memory.text("AA"), "text");
}

TEST_F(MemoryFileTest, FindsLongNamesThatOlderFilesHaveCut) {
    const QByteArray classicText =
        record("LCUNARCFIL", char('C' | 0x80), 4, QByteArray("ABC\0", 4));
    EXPECT_EQ(MemoryFile::parse(classicText + "\x1A").text("lcUnArcFile"), "ABC");

    const QByteArray first = record("PWD_MASTER", char('C' | 0x80), 2, QByteArray("1\0", 2));
    const QByteArray second = record("PWD_MASTER", char('C' | 0x80), 2, QByteArray("2\0", 2));
    const MemoryFile two = MemoryFile::parse(first + second + "\x1A");
    EXPECT_EQ(two.text("pwd_master1", "nobody knows"), "nobody knows");

    const QByteArray modern = record("LCUNARCFIL", 'C', 4, QByteArray("ABC\0", 4));
    EXPECT_EQ(MemoryFile::parse(modern + "\x1A").text("lcUnArcFile", "another"), "another");
}

TEST_F(MemoryFileTest, GivesTheVariablesBeforeTheDamage) {
    const QByteArray good = record("GOOD", 'C', 3, QByteArray("ok\0", 3));
    const QByteArray behind = record("BEHIND", 'L', 1, QByteArray(1, '\1'));
    const QByteArray element = record("ITEM", 'L', 1, QByteArray(1, '\1'));
    const struct {
        const char* what;
        QByteArray damaged;
        bool behindIsRead;
    } cases[] = {
        {"an array, which is passed over",
         record("LIST", 'A', 0, QByteArray("\2\0\2\0", 4) + element.repeated(4)), true},
        {"an array under a long name",
         record("LISTOFMANY", 'a', 0,
                QByteArray("\15\0LISTOFMANYXYZ\2\0\0\0", 19) + element.repeated(2)),
         true},
        {"the other way to store a long text",
         record("LONG", 'C', 0, QByteArray(599, 'x') + '\0')
             .replace(15, 2, QByteArray("\x02\x58", 2)),
         true},
        {"a text that ends behind the file", record("BAD", 'C', 900, "x"), false},
        {"a text without its end", record("BAD", 'C', 3, "xyz"), false},
        {"a text of no length", record("BAD", 'C', 0, ""), false},
        {"a currency value", record("BAD", 'Y', 0, QByteArray(8, '\0')), false},
        {"an unknown type", record("BAD", 'Q', 0, QByteArray(8, '\0')), false},
        {"a name that is none", record("B D", 'L', 1, QByteArray(1, '\1')), false},
        {"no name", record("", 'L', 1, QByteArray(1, '\1')), false},
        {"a long name that ends behind the file",
         record("BADBADBADB", 'l', 1,
                "\xFF\xFF"
                "x"),
         false},
        {"an array of more than there is", record("BAD", 'A', 0, "\xFF\xFF\xFF\xFF"), false},
        {"an array within itself", record("BAD", 'A', 0, QByteArray("\1\0\1\0", 4)).repeated(1000),
         false},
        {"a number that is none", record("BAD", 'N', 10, QByteArray("\0\0\0\0\0\0\xF8\x7F", 8)),
         false},
    };
    for (const auto& test : cases) {
        const MemoryFile memory = MemoryFile::parse(good + test.damaged + behind + "\x1A");
        EXPECT_EQ(memory.text("GOOD"), "ok") << test.what;
        EXPECT_EQ(memory.flag("BEHIND"), test.behindIsRead) << test.what;
    }
}

TEST_F(MemoryFileTest, ReadsFilesCutAnywhere) {
    example().write(path());
    const QByteArray whole = written();
    std::size_t last = 0;
    for (qsizetype length = 0; length <= whole.size(); ++length) {
        const MemoryFile memory = MemoryFile::parse(whole.first(length));
        std::size_t found = 0;
        for (const char* name : {"lcUnArcFile", "lnScreenMax", "llNoUpdate", "ltUpdate",
                                 "VTB_FIELD", "VTB_VALUE", "ldDate"})
            found += memory.find(name) != nullptr;
        EXPECT_GE(found, last) << "cut after " << length;
        last = found;
    }
    EXPECT_EQ(last, 7u);
}

TEST_F(MemoryFileTest, WritesWholeFilesOrNone) {
    example().write(path());
    const QByteArray before = written();

    MemoryFile memory;
    memory.set("name", "Łódź");
    EXPECT_THROW(memory.write(path()), TableError);
    memory.set("name", QString(65534, 'x'));
    EXPECT_THROW(memory.write(path()), TableError);
    EXPECT_EQ(written(), before);

    memory.set("name", "short");
    memory.write(path("test.mem"));  // the file that is there keeps its name
    EXPECT_EQ(MemoryFile::read(path()).text("name"), "short");
    EXPECT_THAT(QDir(folder_.path()).entryList(QDir::Files | QDir::Hidden),
                ElementsAre("TEST.MEM"));

    EXPECT_THROW(MemoryFile::read(path("ABSENT.MEM")), TableError);
    EXPECT_THROW(memory.set("no name", 1), TableError);
    EXPECT_THROW(memory.set(QByteArray(129, 'x'), 1), TableError);
}

}  // namespace
}  // namespace tables
