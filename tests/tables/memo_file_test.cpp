#include "tables/storage/memo_file.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "support/refusal.h"
#include "tables/file.h"

namespace tables {
namespace {

class MemoFileTest : public testing::Test {
   protected:
    MemoFile written(const QByteArray& bytes, MemoFile::Kind kind) {
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
        file.close();
        return MemoFile(File::open(path), kind);
    }
    QByteArray bytes() {
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::ReadOnly));
        return file.readAll();
    }
    QTemporaryDir folder;
    QString path = folder.filePath("t.fpt");
};

TEST_F(MemoFileTest, IsWrittenAsOtherProgramsWriteIt) {
    MemoFile::create(path);
    MemoFile memos(File::open(path), MemoFile::Kind::Fpt);
    EXPECT_EQ(memos.append("Hello"), 8u);
    const QByteArray header = QByteArray::fromHex("00000009 0000 0040").leftJustified(512, '\0');
    EXPECT_EQ(bytes(),
              header + QByteArray::fromHex("00000001 00000005 48656c6c6f").leftJustified(64, '\0'));

    EXPECT_EQ(memos.append(QByteArray(57, 'x')), 9u);  // one byte too many for one block
    EXPECT_EQ(memos.append("next"), 11u);
    EXPECT_EQ(memos.append(""), 0u);
    EXPECT_EQ(memos.read(8), "Hello");
    EXPECT_EQ(memos.read(9), QByteArray(57, 'x'));
    EXPECT_EQ(memos.read(11), "next");
    EXPECT_EQ(memos.read(0), "");
}

TEST_F(MemoFileTest, RefusesWhatPointsOutside) {
    const QByteArray header = QByteArray::fromHex("00000009 0000 0040").leftJustified(512, '\0');
    const MemoFile memos =
        written(header + QByteArray::fromHex("00000001 7fffffff 48656c6c6f"), MemoFile::Kind::Fpt);
    for (const std::uint32_t block : {1u, 7u, 8u, 9u, 0xFFFFFFFFu})
        EXPECT_EQ(refusal([&] { memos.read(block); }), Trouble::Damaged) << block;
    EXPECT_EQ(refusal([&] { written("short", MemoFile::Kind::Fpt); }), Trouble::Damaged);

    for (const char* next : {"00000000", "00000007", "0000ffff"}) {
        MemoFile lost = written(QByteArray::fromHex(next) + header.mid(4), MemoFile::Kind::Fpt);
        EXPECT_EQ(refusal([&] { lost.append("text"); }), Trouble::Damaged) << next;
        EXPECT_EQ(bytes().size(), 512);
    }
}

// A program that dies between the two writes leaves unused blocks, and no memo that is half another.
TEST_F(MemoFileTest, WritesTheTextBeforeTheHeader) {
    MemoFile::create(path);
    MemoFile memos(File::open(path), MemoFile::Kind::Fpt);
    int writes = 0;
    File::onChange = [&](const File::Change&) {
        if (++writes == 2) throw TableError(Trouble::Full, path, "no room");
    };
    EXPECT_EQ(refusal([&] { memos.append("lost"); }), Trouble::Full);
    File::onChange = nullptr;
    EXPECT_EQ(memos.append("kept"), 8u);
    EXPECT_EQ(memos.read(8), "kept");
}

TEST_F(MemoFileTest, ReadsOlderKinds) {
    const QByteArray first = QByteArray("old text\x1A\x1A rubbish").leftJustified(512);
    const MemoFile three = written(QByteArray(512, '\0') + first + QByteArray(600, 'y') + "\x1A",
                                   MemoFile::Kind::DbtThree);
    EXPECT_EQ(three.read(1), "old text");
    EXPECT_EQ(three.read(2), QByteArray(600, 'y'));
    EXPECT_EQ(refusal([&] { three.read(4); }), Trouble::Damaged);

    QByteArray header(512, '\0');
    header.replace(20, 2, QByteArray::fromHex("0002"));
    const MemoFile four = written(header + QByteArray::fromHex("ffff0800 0b000000") + "abcdef",
                                  MemoFile::Kind::DbtFour);
    EXPECT_EQ(four.read(1), "abc");
}

}  // namespace
}  // namespace tables
