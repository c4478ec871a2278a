// Indexes that change: by ourselves at random, by others at the same time, and as a whole.
#include <gtest/gtest.h>

#include <QTemporaryDir>
#include <chrono>
#include <functional>
#include <random>
#include <set>

#include "foreign_index.h"
#include "support/processes.h"
#include "tables/error.h"
#include "tables/index/index_file.h"
#include "tables/index/index_page.h"
#include "tables/index/key_collector.h"

namespace tables {
namespace {

// A table in memory whose records are appended and changed at random, together with its index.
class RandomWork {
   public:
    RandomWork(unsigned seed, std::function<std::string(RandomWork&)> newRecord)
        : random_(seed), newRecord_(std::move(newRecord)) {}

    int below(int limit) { return std::uniform_int_distribution(0, limit - 1)(random_); }
    Records& records() { return records_; }
    const char* record(RecordNumber number) const { return records_.all[number - 1].data(); }
    RecordNumber count() const { return RecordNumber(records_.all.size()); }
    void append() { records_.all.push_back(newRecord_(*this)); }

    void batch(IndexFile& index, int size) {
        std::vector<std::string> kept;
        kept.reserve(std::size_t(size) * 2);
        std::vector<IndexFile::Change> changes;
        for (int i = 0; i < size; ++i) {
            const char* before = nullptr;
            RecordNumber number = count() + 1;
            if (number > 1 && below(2)) {
                number = RecordNumber(below(int(count()))) + 1;
                before = kept.emplace_back(records_.all[number - 1]).data();
                records_.all[number - 1] = newRecord_(*this);
            } else {
                append();
            }
            changes.push_back({number, before, kept.emplace_back(records_.all[number - 1]).data()});
        }
        index.update(changes);
    }

    void compare(IndexFile& index) const {
        for (std::size_t i = 0; i < index.tags().size(); ++i) {
            const IndexFile::Tag& tag = index.tags()[i];
            Entries wanted = expected(
                tag, [this](RecordNumber number) { return record(number); }, count());
            const Entries found = stored(index, int(i));
            if (!tag.spec.unique) {
                ASSERT_EQ(found, wanted) << tag.spec.key.toStdString();
                continue;
            }
            // Which record stands for a key depends on what came first.
            std::set<std::string> keys;
            for (const auto& entry : found) {
                ASSERT_TRUE(std::ranges::binary_search(wanted, entry));
                ASSERT_TRUE(keys.insert(entry.first).second);
            }
        }
    }

   private:
    std::mt19937 random_;
    std::function<std::string(RandomWork&)> newRecord_;
    Records records_;
};

const auto layout = Layout::parse("TEXT C(240), AMT N(12,2), DAY D, AT T, OPEN L, NO I, RATE Y");

std::string randomRecord(RandomWork& work) {
    const auto field = [&](const char* name) -> const Field& { return layout->field(name); };
    const auto below = [&](int limit) { return work.below(limit); };
    Record record(layout);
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
    return record.bytes();
}

std::unique_ptr<IndexFile> buildAndOpen(const QString& path, const std::vector<TagSpec>& tags,
                                        Records& records) {
    records.rewind();
    IndexFile::build(*File::create(path), layout, tags, records);
    return IndexFile::open(File::open(path), layout);
}

class KeyLengths : public testing::TestWithParam<int> {};

TEST_P(KeyLengths, StayInOrderThroughRandomChanges) {
    RandomWork work(unsigned(GetParam()), randomRecord);
    std::vector<TagSpec> tags = {{"AMT", "AMT"},         {"DAY", "DAY", "OPEN"},
                                 {"AT", "AT", "", true}, {"OPEN", "OPEN", "AMT<>0.OR.EMPTY(TEXT)"},
                                 {"NO", "NO"},           {"RATE", "RATE", ".NOT.OPEN"}};
    for (int length = GetParam(); length <= 240; length += 20)
        tags.push_back({"T" + QByteArray::number(length),
                        "UPPER(LEFT(TEXT," + QByteArray::number(length) + "))"});
    for (int i = work.below(300); i > 0; --i)
        work.append();

    const QTemporaryDir folder;
    const auto index = buildAndOpen(folder.filePath("random.cdx"), tags, work.records());
    work.compare(*index);
    for (int size : {1, 1, 5, 300, 40, 1, 9, 8, 100, 1000, 2, 30}) {
        work.batch(*index, size);
        work.compare(*index);
        ASSERT_EQ(index->check(), 0);
        if (HasFatalFailure()) return;
    }
}

INSTANTIATE_TEST_SUITE_P(All, KeyLengths, testing::Range(1, 21));

// Harbour writes a wrong parent key when it splits a leaf with entries of two bytes.
TEST(Leaves, GetEntriesOfThreeBytesAtLeast) {
    RandomWork work(1, randomRecord);
    work.append();
    const QTemporaryDir folder;
    const QString path = folder.filePath("short.cdx");
    const auto index = buildAndOpen(path, {{"SHORT", "LEFT(TEXT,2)"}}, work.records());
    const auto file = File::open(path);
    const std::int64_t leaf = file->size() - PageSize;
    char page[PageSize];
    file->read(leaf, page, sizeof page);
    ASSERT_TRUE(PageHead::isLeaf(page));
    ASSERT_EQ(page[23], 3);

    // The same leaf as it was written formerly: record 1, and the trailing count behind 12 + 2 bits.
    const int trailing = std::uint8_t(page[26]) >> 6;
    ++page[12], page[15] = 0x0F, page[16] = 0, page[20] = 12, page[23] = 2;
    page[25] = char(trailing << 6), page[26] = 0;
    file->write(leaf, page, sizeof page);
    const auto older = IndexFile::open(File::open(path), layout);
    work.compare(*older);
    work.append();
    const IndexFile::Change added{2, nullptr, work.record(2)};
    older->update({&added, 1});
    work.compare(*older);
    file->read(leaf, page, sizeof page);
    EXPECT_EQ(page[23], 3);
}

TEST(KeyCollector, GivesTheKeysInOrder) {
    RandomWork work(3, randomRecord);
    for (int i = 0; i < 3000; ++i)
        work.append();
    const QTemporaryDir folder;
    const auto file = File::create(folder.filePath("large.cdx"));
    const std::vector<TagSpec> tags = {
        {"TEXT", "TEXT"}, {"NO", "NO"}, {"FIRST", "LEFT(TEXT,2)", "AMT>0", false, true}};
    KeyCollector keys(*file, layout, tags);
    keys.read(work.records());
    for (std::size_t tag = 0; tag < tags.size(); ++tag) {
        Entries order;
        keys.inOrder(tag, [&](const char* key, RecordNumber record) {
            order.emplace_back(std::string(key, std::size_t(keys.keyLength(tag))), record);
        });
        EXPECT_TRUE(std::ranges::is_sorted(order));
        if (!tags[tag].unique) {
            EXPECT_EQ(order.size(), 3000u);
            continue;
        }
        EXPECT_EQ(std::ranges::adjacent_find(order, {}, &Entries::value_type::first), order.end());
        EXPECT_FALSE(order.empty());
    }
}

// Other programs pack keys by rules of their own and keep notes in the headers.
struct ChangedForeignIndex : ForeignIndex {};
INSTANTIATE_TEST_SUITE_P(Samples, ChangedForeignIndex, testing::ValuesIn(ForeignIndexes));

TEST_P(ChangedForeignIndex, StaysRight) {
    const auto headers = [&] {
        std::string bytes;
        for (const IndexFile::Tag& tag : index->tags()) {
            char header[1024];
            index->file().read(tag.header, header, sizeof header);
            bytes.append(header, sizeof header);
        }
        return bytes;
    };
    const std::string headersBefore = headers();
    const int lostBefore = index->check();

    RandomWork work(1, [&](RandomWork& self) {
        std::string record(table->record(RecordNumber(self.below(int(table->count))) + 1),
                           std::size_t(table->layout->recordLength()));
        if (self.below(10) == 0) record[1 + std::size_t(self.below(8))] = 'Q';
        return record;
    });
    for (RecordNumber number = 1; number <= table->count; ++number)
        work.records().all.emplace_back(table->record(number),
                                        std::size_t(table->layout->recordLength()));
    for (int i = 0; i < 60; ++i) {
        work.batch(*index, i % 7 ? 1 + i % 3 : 50);
        work.compare(*index);
        ASSERT_EQ(index->check(), lostBefore);
        if (HasFatalFailure()) return;
    }
    EXPECT_EQ(headers(), headersBefore);
}

// Two openings of one file stand for two programs: their locks exclude each other.
class SharedIndex : public testing::Test {
   protected:
    SharedIndex() : work(1, randomRecord) {
        for (int i = 0; i < 500; ++i)
            work.append();
        mine = buildAndOpen(path(), tags, work.records());
        others = IndexFile::open(File::open(path()), layout);
    }
    QString path() const { return folder.filePath("shared.cdx"); }

    const std::vector<TagSpec> tags = {{"NO", "NO"}, {"TEXT", "UPPER(LEFT(TEXT,20))"}};
    QTemporaryDir folder;
    RandomWork work;
    std::unique_ptr<IndexFile> mine, others;
};

TEST_F(SharedIndex, EachProgramSeesWhatTheOtherWrote) {
    for (int i = 0; i < 40; ++i) {
        work.batch(i % 2 ? *mine : *others, 1 + i % 20);
        work.compare(i % 2 ? *others : *mine);
        if (HasFatalFailure()) return;
    }
    EXPECT_EQ(mine->check(), 0);
}

// Readers do without the lock where they can; what they find must be whole all the same.
TEST_F(SharedIndex, IsInOrderForReadersWhileOthersWrite) {
    mine.reset();
    others.reset();
    const auto forAWhile = [] {
        return [end = std::chrono::steady_clock::now() + std::chrono::milliseconds(400)] {
            return std::chrono::steady_clock::now() < end;
        };
    };
    std::vector<pid_t> processes;
    for (int writer = 0; writer < 2; ++writer)
        processes.push_back(startProcess([&] {
            // The first 100 records keep their keys; each writer changes 200 others.
            const auto index = IndexFile::open(File::open(path()), layout);
            for (const auto goesOn = forAWhile(); goesOn();) {
                const int number = 101 + writer * 200 + work.below(200);
                const std::string before = work.records().all[std::size_t(number) - 1];
                const std::string after = randomRecord(work);
                const IndexFile::Change change{RecordNumber(number), before.data(), after.data()};
                index->update({&change, 1});
                work.records().all[std::size_t(number) - 1] = after;
            }
        }));
    processes.push_back(startProcess([&] {
        const auto index = IndexFile::open(File::open(path()), layout);
        TagWalk walk(*index, index->find("TEXT"));
        for (const auto goesOn = forAWhile(); goesOn();) {
            const RecordNumber number = RecordNumber(work.below(100)) + 1;
            std::string key(20, ' ');
            index->tags()[1].key->evaluate(work.record(number), key.data());
            if (!walk.findFrom(key, number) || walk.record() != number)
                throw std::runtime_error("a key is not found");
            for (auto last = std::pair(key, number); walk.next();) {
                const auto next = std::pair(std::string(walk.key()), walk.record());
                if (next <= last) throw std::runtime_error("keys are out of order");
                last = next;
            }
        }
    }));
    for (const pid_t process : processes)
        EXPECT_TRUE(endedWell(process));
    EXPECT_EQ(IndexFile::open(File::open(path()), layout)->check(), 0);
}

TEST_F(SharedIndex, WalkMeetsWhatIsWrittenOnItsWay) {
    TagWalk walk(*mine, 0);
    ASSERT_TRUE(walk.first());
    const auto append = [&](IndexFile& index, int no) {
        Record record(layout);
        record.set(layout->field("NO"), no);
        work.records().all.push_back(record.bytes());
        const IndexFile::Change change{work.count(), nullptr, work.record(work.count())};
        index.update({&change, 1});
        return change.number;
    };
    // At once when it was written here, after the copy has aged when it was written elsewhere.
    const RecordNumber here = append(*mine, -1000);
    EXPECT_TRUE(walk.previous());
    EXPECT_EQ(walk.record(), here);
    EXPECT_FALSE(walk.previous());
    EXPECT_EQ(walk.record(), here);

    ASSERT_TRUE(walk.last());
    const RecordNumber there = append(*others, 1000);
    EXPECT_TRUE(walk.next());
    EXPECT_EQ(walk.record(), there);
    EXPECT_FALSE(walk.next());

    // What the place stood on may have gone: the walk goes on from where it was.
    const std::string moved = work.records().all[there - 1];
    Record changed(layout);
    const IndexFile::Change change{there, moved.data(), changed.bytes().data()};
    mine->update({&change, 1});
    EXPECT_FALSE(walk.next());
    EXPECT_TRUE(walk.previous());
    EXPECT_NE(walk.record(), there);
}

TEST_F(SharedIndex, IsBuiltAnewWhileOthersUseIt) {
    TagWalk walk(*others, others->find("TEXT"));
    ASSERT_TRUE(walk.first());
    const std::int64_t size = mine->file().size();
    for (int i = 0; i < 4; ++i) {
        for (int appended = 0; appended < 20; ++appended)
            work.append();  // behind the index's back
        work.records().rewind();
        mine->rebuild(tags, work.records());
        EXPECT_EQ(mine->check(), 0);
        work.compare(*others);
        work.batch(*others, 10);
        work.compare(*mine);
        if (HasFatalFailure()) return;
        EXPECT_TRUE(walk.next());
    }
    EXPECT_LT(mine->file().size(), 3 * size) << "the pages of old trees are used again";
}

TEST_F(SharedIndex, NobodyAddsKeysWhileItIsBuiltAnew) {
    class Watched : public IndexFile::Source {
       public:
        Watched(IndexFile::Source& records, File& others) : records_(records), others_(others) {}
        bool next(RecordNumber& number, const char*& bytes) override {
            EXPECT_FALSE(others_.tryLock(0x7FFFFFFE, 1, File::LockKind::Exclusive));
            return !testing::Test::HasFailure() && records_.next(number, bytes);
        }

       private:
        IndexFile::Source& records_;
        File& others_;
    };
    work.records().rewind();
    Watched records(work.records(), others->file());
    mine->rebuild(tags, records);
    work.compare(*others);
}

// The disk is full, or the program killed, at each write in turn.
TEST_F(SharedIndex, PagesThatChangedCountAsChangedWhereverAWriteBreaksOff) {
    const auto bytes = [this] {
        std::string all(std::size_t(mine->file().size()), '\0');
        mine->file().read(0, all.data(), all.size());
        return all;
    };
    for (int allowed = 0;; ++allowed) {
        const std::string before = bytes();
        int writes = 0;
        File::onChange = [&](const File::Change& change) {
            if (writes++ >= allowed) throw TableError(Trouble::Full, change.path, "no room");
        };
        bool isDone = true;
        try {
            work.batch(*mine, 60);
        } catch (const TableError&) {
            isDone = false;
        }
        File::onChange = nullptr;
        const std::string after = bytes();
        constexpr std::size_t Head = 12;
        const bool isSame = after.compare(Head, before.size() - Head, before, Head) == 0;
        EXPECT_TRUE(isSame || after.compare(4, 8, before, 4, 8) != 0) << allowed;
        if (isDone) break;
        ASSERT_LT(allowed, 100);
        work.records().rewind();
        mine->rebuild(tags, work.records());
    }
    work.compare(*others);
}

TEST_F(SharedIndex, OtherTagsAreFoundByProgramsThatHaveItOpen) {
    TagWalk walk(*others, others->find("TEXT"));
    ASSERT_TRUE(walk.first());
    work.records().rewind();
    mine->rebuild({{"DAY", "DTOS(DAY)"}, {"TEXT", "UPPER(LEFT(TEXT,20))"}, {"AMT", "AMT"}},
                  work.records());
    EXPECT_EQ(mine->check(), 0);
    EXPECT_TRUE(walk.last());
    work.batch(*others, 100);
    EXPECT_EQ(others->tags().size(), 3u);
    EXPECT_EQ(others->find("NO"), -1);
    work.compare(*others);
    work.compare(*mine);
}

TEST_F(SharedIndex, OutOfStepIsNoticedAndNothingIsWritten) {
    const std::string before = work.records().all[6];
    Record other(layout), another(layout);
    other.set(layout->field("TEXT"), "not in the index");
    const IndexFile::Change change{7, other.bytes().data(), another.bytes().data()};
    try {
        mine->update({&change, 1});
        FAIL() << "the old key is not there";
    } catch (const TableError& error) {
        EXPECT_EQ(error.trouble, Trouble::Damaged);
    }
    work.compare(*mine);
    work.compare(*others);
    EXPECT_TRUE(mine->holds(7, before.data()));
    EXPECT_FALSE(mine->holds(7, other.bytes().data()));
}

// Keys in the order of a language are weights, not texts: the tag must be built anew.
TEST_F(SharedIndex, AnotherLanguagesOrderIsNotUsed) {
    char order[8] = {'G', 'E', 'N', 'E', 'R', 'A', 'L', ' '};
    const std::uint32_t header = mine->tags()[1].header;
    mine->file().write(header + 494, order, sizeof order);
    const auto found = IndexFile::open(File::open(path()), layout);
    EXPECT_TRUE(found->tags()[0].isUnderstood());
    EXPECT_FALSE(found->tags()[1].isUnderstood());
    EXPECT_THROW(TagWalk(*found, 1), TableError);
    EXPECT_THROW(work.batch(*found, 1), TableError);
    work.records().rewind();
    found->rebuild(tags, work.records());
    work.compare(*found);
    EXPECT_TRUE(found->tags()[1].isUnderstood());
}

TEST_F(SharedIndex, TimesAreFoundWithinHalfASecond) {
    // Another program's last bits: a time is moved by a hundredth of a second.
    Records one;
    Record record(layout);
    record.set(layout->field("AT"), QDateTime(QDate(2026, 3, 5), QTime(14, 30, 1)));
    one.all = {record.bytes()};
    const auto index = buildAndOpen(folder.filePath("times.cdx"), {{"AT", "AT"}}, one);
    std::string moved = record.bytes();
    char& millisecond = moved[std::size_t(layout->field("AT").offset) + 4];
    millisecond = char(millisecond + 10);
    EXPECT_TRUE(index->holds(1, moved.data()));
    TagWalk walk(*index, 0);
    const auto key = index->tags()[0].key->keyFor(QDateTime(QDate(2026, 3, 5), QTime(14, 30, 1)));
    EXPECT_TRUE(walk.findFirst({key->data(), std::size_t(key->size())}));
    EXPECT_TRUE(walk.findLast({key->data(), std::size_t(key->size())}));
}

}  // namespace
}  // namespace tables
