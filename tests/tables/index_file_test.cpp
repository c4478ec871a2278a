// Compound indexes: to the byte what other programs write, and in order after every change.
#include "tables/index/index_file.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <algorithm>

#include "foreign_index.h"
#include "tables/error.h"

namespace tables {
namespace {

std::vector<RecordNumber> walked(IndexFile& index, int tag) {
    std::vector<RecordNumber> records;
    TagWalk walk(index, tag);
    for (bool more = walk.first(); more; more = walk.next())
        records.push_back(walk.record());
    return records;
}

std::vector<RecordNumber> walkedBack(IndexFile& index, int tag) {
    std::vector<RecordNumber> records;
    TagWalk walk(index, tag);
    for (bool more = walk.last(); more; more = walk.previous())
        records.push_back(walk.record());
    std::reverse(records.begin(), records.end());
    return records;
}

QByteArray contentOf(const QString& path) {
    QFile file(path);
    file.open(QFile::ReadOnly);
    return file.readAll();
}

// Page for page; only where the pages stand is our own choice.
TEST(IndexFile, IsWrittenAsOtherProgramsWriteIt) {
    const auto layout = Layout::parse("ACNO C(6), AMT N(9,2)");
    Records records;
    for (const auto& [number, cents] :
         std::vector<std::pair<const char*, int>>{{"1100", -2550}, {"1050", 0}, {"110A", 123450}}) {
        Record record(layout);
        record.set(layout->field("ACNO"), number);
        if (cents) record.set(layout->field("AMT"), Money::fromCents(cents));
        records.all.push_back(record.bytes());
    }
    const QTemporaryDir folder;
    const QString path = folder.filePath("example.cdx");
    IndexFile::build(*File::create(path), layout,
                     {{"ACNO", "UPPER(ACNO)"}, {"AMT", "AMT", "AMT<>0", true}}, records);

    QByteArray bytes(0x1200, '\0');
    const auto put = [&bytes](int at, const char* hex) {
        const QByteArray part = QByteArray::fromHex(hex);
        bytes.replace(at, part.size(), part);
    };
    put(0x0000, "00040000 00000000 00000002 0a00 e0 01");
    put(0x01f8, "0100 0100 0000 0100");
    put(0x0400, "0300 0200 ffffffff ffffffff dc01 ffff0000 0f0f100404 03 000660 000a71");
    put(0x05fa, "4d54 41434e4f");
    put(0x0600, "000e0000 00000000 00000000 0600 60 01");
    put(0x07f8, "0c00 0100 0000 0c00 5550504552 28 41434e4f 29");
    put(0x0a00, "00100000 00000000 00000000 0800 68 01");
    put(0x0bf6, "0100 0400 0700 0000 0400 414d54 00 414d543c3e30");
    put(0x0e00, "0300 0300 ffffffff ffffffff d701 ffff0300 0707120303 03 020040 010044 03004c");
    put(0x0ff8, "41 313030 31303530");
    put(0x1000, "0300 0200 ffffffff ffffffff d701 ffff0000 0f0f100404 03 010000 030050");
    put(0x11f5, "c0934a 3fc67fffffffffff");
    const QByteArray written = contentOf(path);
    ASSERT_EQ(written.size(), bytes.size());
    for (int page = 0; page < bytes.size(); page += 512)
        EXPECT_EQ(written.mid(page, 512).toHex(' ').toStdString(),
                  bytes.mid(page, 512).toHex(' ').toStdString())
            << "page " << page;
}

TEST(IndexFile, WalksInTheOrdersOfAnotherEngine) {
    const TableBytes table(TEST_DATA "/accounts.dbf");
    const QTemporaryDir folder;
    const auto index = openCopy(folder, TEST_DATA "/accounts.b2x", table.layout);
    EXPECT_EQ(index->check(), 0);
    EXPECT_TRUE(index->holds(table.count, table.record(table.count)));

    QFile orders(TEST_DATA "/accounts-orders.txt");
    ASSERT_TRUE(orders.open(QFile::ReadOnly));
    int tags = 0;
    for (; !orders.atEnd(); ++tags) {
        const QList<QByteArray> line = orders.readLine().trimmed().split(':');
        const int tag = index->find(line[0]);
        ASSERT_GE(tag, 0) << line[0].toStdString();
        std::vector<RecordNumber> order;
        for (const QByteArray& number : line[1].split(','))
            order.push_back(number.toUInt());
        const bool descending = index->tags()[std::size_t(tag)].spec.descending;
        if (descending) std::reverse(order.begin(), order.end());
        EXPECT_EQ(walked(*index, tag), order) << line[0].toStdString();
        EXPECT_EQ(walkedBack(*index, tag), order) << line[0].toStdString();
    }
    EXPECT_EQ(tags, int(index->tags().size()));
}

INSTANTIATE_TEST_SUITE_P(Samples, ForeignIndex, testing::ValuesIn(ForeignIndexes));

TEST_P(ForeignIndex, HoldsTheKeysThatWeCompute) {
    index->check();
    ASSERT_EQ(int(index->tags().size()), GetParam().tags);
    const auto recordAt = [&](RecordNumber number) { return table->record(number); };
    for (int tag = 0; tag < GetParam().tags; ++tag) {
        const IndexFile::Tag& found = index->tags()[std::size_t(tag)];
        ASSERT_TRUE(found.isUnderstood()) << found.spec.key.toStdString();
        Entries entries = expected(found, recordAt, table->count);
        if (found.spec.unique)
            entries.erase(
                std::unique(entries.begin(), entries.end(),
                            [](const auto& a, const auto& b) { return a.first == b.first; }),
                entries.end());
        EXPECT_EQ(stored(*index, tag), entries) << found.spec.name.toStdString();
    }
}

}  // namespace
}  // namespace tables
