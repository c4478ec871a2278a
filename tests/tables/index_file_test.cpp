// Compound indexes: to the byte what other programs write, and in order after every change.
#include "tables/index_file.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <algorithm>
#include <random>

#include "table_bytes.h"
#include "tables/error.h"

namespace tables {
namespace {

// Records in memory, all of one layout.
class Records : public IndexFile::Source {
   public:
    bool next(RecordNumber& number, const char*& bytes) override {
        if (at_ == all.size()) return false;
        bytes = all[at_].data();
        number = RecordNumber(++at_);
        return true;
    }
    void rewind() { at_ = 0; }

    std::vector<std::string> all;

   private:
    std::size_t at_ = 0;
};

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

// Every record that belongs into a tag, in its order, with the key that its fields give.
using Entries = std::vector<std::pair<std::string, RecordNumber>>;
template <class Table>
Entries expected(const IndexFile::Tag& tag, Table&& recordAt, RecordNumber count) {
    Entries entries;
    for (RecordNumber number = 1; number <= count; ++number) {
        const char* record = recordAt(number);
        if (tag.filter && !tag.filter->isTrue(record)) continue;
        std::string key(std::size_t(tag.keyLength), '\0');
        tag.key->evaluate(record, key.data());
        entries.emplace_back(key, number);
    }
    std::sort(entries.begin(), entries.end());
    return entries;
}

Entries stored(IndexFile& index, int tag) {
    Entries entries;
    TagWalk walk(index, tag);
    for (bool more = walk.first(); more; more = walk.next())
        entries.emplace_back(walk.key(), walk.record());
    return entries;
}

std::unique_ptr<IndexFile> openCopy(const QTemporaryDir& folder, const QString& path,
                                    const std::shared_ptr<const Layout>& layout) {
    const QString copy = folder.filePath(QFileInfo(path).fileName());
    QFile::copy(path, copy);
    QFile::setPermissions(copy, QFile::ReadOwner | QFile::WriteOwner);
    return IndexFile::open(File::open(copy), layout);
}

QByteArray contentOf(const QString& path) {
    QFile file(path);
    file.open(QFile::ReadOnly);
    return file.readAll();
}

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
    put(0x0400, "0300 0200 ffffffff ffffffff dc01 ffff0000 0f0f100404 03 000660 000c71");
    put(0x05fa, "4d54 41434e4f");
    put(0x0600, "000a0000 00000000 00000000 0600 60 01");
    put(0x07f8, "0c00 0100 0000 0c00 5550504552 28 41434e4f 29");
    put(0x0a00, "0300 0300 ffffffff ffffffff dd01 03000000 0707020303 01 42 45 4f");
    put(0x0bf8, "41 313030 31303530");
    put(0x0c00, "00100000 00000000 00000000 0800 68 01");
    put(0x0df6, "0100 0400 0700 0000 0400 414d54 00 414d543c3e30");
    put(0x1000, "0300 0200 ffffffff ffffffff d901 ff000000 0f0f080404 02 0100 0350");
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

struct Foreign {
    const char* table;
    const char* index;
    int tags;
};

class ForeignIndex : public testing::TestWithParam<Foreign> {};

TEST_P(ForeignIndex, HoldsTheKeysThatWeCompute) {
    const QString path = QString(SHARED_SAMPLES "/") + GetParam().table;
    if (!QFile::exists(path)) GTEST_SKIP() << "no samples here";
    const TableBytes table(path);
    const QTemporaryDir folder;
    const auto index =
        openCopy(folder, QString(SHARED_SAMPLES "/") + GetParam().index, table.layout);
    index->check();
    ASSERT_EQ(int(index->tags().size()), GetParam().tags);
    const auto recordAt = [&](RecordNumber number) { return table.record(number); };
    for (int tag = 0; tag < GetParam().tags; ++tag) {
        const IndexFile::Tag& found = index->tags()[std::size_t(tag)];
        ASSERT_TRUE(found.isUnderstood()) << found.spec.key.toStdString();
        Entries entries = expected(found, recordAt, table.count);
        if (found.spec.unique)
            entries.erase(
                std::unique(entries.begin(), entries.end(),
                            [](const auto& a, const auto& b) { return a.first == b.first; }),
                entries.end());
        EXPECT_EQ(stored(*index, tag), entries) << found.spec.name.toStdString();
    }
}

INSTANTIATE_TEST_SUITE_P(
    Samples, ForeignIndex,
    testing::Values(Foreign{"perl-dbd-xbase/rooms.dbf", "perl-dbd-xbase/rooms.cdx", 5},
                    Foreign{"codebase-for-dbf/CB6DEMO.DBF", "codebase-for-dbf/CHARTAGS.CDX", 2},
                    Foreign{"codebase-for-dbf/CB6DEMO.DBF", "codebase-for-dbf/NUMTAGS.CDX", 5},
                    Foreign{"codebase-for-dbf/INFO.DBF", "codebase-for-dbf/INFO.CDX", 3}));

// Random work on a table in memory and on its index, compared with a sorted list after each batch.
class RandomWork {
   public:
    explicit RandomWork(unsigned seed)
        : random_(seed),
          layout_(Layout::parse("TEXT C(240), AMT N(12,2), DAY D, AT T, OPEN L, NO I, RATE Y")) {}

    const std::shared_ptr<const Layout>& layout() const { return layout_; }
    Records& records() { return records_; }
    int below(int limit) { return std::uniform_int_distribution(0, limit - 1)(random_); }

    std::string newRecord() {
        Record record(layout_);
        change(record);
        return record.bytes();
    }

    void change(Record& record) {
        const auto field = [&](const char* name) -> const Field& { return layout_->field(name); };
        // Few letters and many blanks: long common beginnings, short texts, equal keys.
        QString text;
        for (int i = below(4) ? below(12) : below(240); i > 0; --i)
            text += QChar(" ABab"[below(5)]);
        if (below(3) == 0) text = QString(below(240), 'x') + text;
        record.set(field("TEXT"), text.left(240));
        if (below(5)) record.set(field("AMT"), Money::fromCents(below(2000) - 1000));
        if (below(5)) record.set(field("DAY"), QDate(2020, 1, 1).addDays(below(1000)));
        if (below(5)) record.set(field("AT"), QDateTime(QDate(2020, 1, 1), QTime(below(24), 1)));
        record.set(field("OPEN"), below(2) == 0);
        record.set(field("NO"), below(300) - 150);
        record.set(field("RATE"), Decimal(below(300) - 150, 1));
    }

    // Appends and changes some records, in the table and in the index.
    void batch(IndexFile& index, int size) {
        std::vector<std::string> kept;
        kept.reserve(std::size_t(size) * 2);
        std::vector<IndexFile::Change> changes;
        for (int i = 0; i < size; ++i) {
            const char* before = nullptr;
            RecordNumber number = RecordNumber(records_.all.size()) + 1;
            if (number > 1 && below(2)) {
                number = RecordNumber(below(int(number) - 1)) + 1;
                before = kept.emplace_back(records_.all[number - 1]).data();
            } else {
                records_.all.emplace_back();
            }
            records_.all[number - 1] = newRecord();
            changes.push_back({number, before, kept.emplace_back(records_.all[number - 1]).data()});
        }
        index.update(changes);
    }

    void compare(IndexFile& index) {
        ASSERT_EQ(index.check(), 0);
        const auto recordAt = [&](RecordNumber number) { return records_.all[number - 1].data(); };
        for (std::size_t tag = 0; tag < index.tags().size(); ++tag)
            ASSERT_EQ(stored(index, int(tag)),
                      expected(index.tags()[tag], recordAt, RecordNumber(records_.all.size())))
                << index.tags()[tag].spec.key.toStdString();
    }

   private:
    std::mt19937 random_;
    std::shared_ptr<const Layout> layout_;
    Records records_;
};

class KeyLengths : public testing::TestWithParam<int> {};

TEST_P(KeyLengths, StayInOrderThroughRandomChanges) {
    RandomWork work{unsigned(GetParam())};
    std::vector<TagSpec> tags = {{"AMT", "AMT"},         {"DAY", "DAY", "OPEN"},
                                 {"AT", "AT", "", true}, {"OPEN", "OPEN", "AMT<>0.OR.EMPTY(TEXT)"},
                                 {"NO", "NO"},           {"RATE", "RATE", ".NOT.OPEN"}};
    for (int length = GetParam(); length <= 240; length += 20)
        tags.push_back({"T" + QByteArray::number(length),
                        "UPPER(LEFT(TEXT," + QByteArray::number(length) + "))"});
    for (int i = work.below(300); i > 0; --i)
        work.records().all.push_back(work.newRecord());

    const QTemporaryDir folder;
    const QString path = folder.filePath("random.cdx");
    IndexFile::build(*File::create(path), work.layout(), tags, work.records());
    const auto index = IndexFile::open(File::open(path), work.layout());
    work.compare(*index);
    for (int size : {1, 1, 5, 300, 40, 1, 9, 8, 100, 1000, 2, 30}) {
        work.batch(*index, size);
        work.compare(*index);
        if (HasFatalFailure()) return;
    }
}

INSTANTIATE_TEST_SUITE_P(All, KeyLengths, testing::Range(1, 21));

}  // namespace
}  // namespace tables
