// Opening, sharing and writing tables; what other programs see of it.
#include "tables/table.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include "elsewhere.h"
#include "small_table.h"
#include "support/refusal.h"
#include "tables/cursor.h"
#include "tables/storage/table_file.h"

namespace tables {

namespace {

constexpr char Fields[] = "ACNO C(8), BB1 N(12,2)";

class TableTest : public testing::Test {
   protected:
    QString path(const char* name) const { return folder_.filePath(name); }
    QString makeAccounts(const char* name = "ledger.dbf", const std::vector<TagSpec>& tags = {}) {
        return makeTable(path(name), Fields,
                         {row("1000", Money::fromCents(150)), row("2000", 0), row("1500", 7)},
                         tags);
    }

    QTemporaryDir folder_;
};

// Changes to any file while it lives.
class WritesCounted {
   public:
    WritesCounted() {
        File::onChange = [this](const auto&) { ++count_; };
    }
    ~WritesCounted() { File::onChange = nullptr; }
    int count() const { return count_; }

   private:
    int count_ = 0;
};

QStringList accountsIn(const Table& table, const char* tag) {
    QStringList numbers;
    Cursor cursor(table, tag);
    while (cursor.next())
        numbers += cursor.text(table.field("ACNO"));
    return numbers;
}

// Does a program that tries once get this byte?
bool isByteFree(const QString& path, std::int64_t byte) {
    return elsewhere([&] {
        const auto file = File::open(path);
        return bool(file->tryLock(byte, 1, File::LockKind::Exclusive));
    });
}

Record account(const Table& table, const char* number) {
    Record record = table.newRecord();
    record.set(table.field("ACNO"), number);
    return record;
}

}  // namespace

TEST_F(TableTest, OneFileInTheProcessWhateverThePathIsCalled) {
    const Table first(makeAccounts());
    const QString link = path("link.dbf");
    ASSERT_TRUE(QFile::link(first.path(), link));
    for (const QString& other : {first.path(), path("LEDGER.Dbf"), path("./ledger.dbf"), link}) {
        EXPECT_EQ(&Table(other).file(), &first.file()) << other.toStdString();
        EXPECT_EQ(refusal([&] { Table(other, {.exclusive = true}); }), Trouble::InUse);
    }
    EXPECT_FALSE(Table::isFree(first.path()));
}

TEST_F(TableTest, LinksThatLeadInACircleAreRefused) {
    for (const auto& [link, target] :
         {std::pair("a.dbf", "b.dbf"), {"b.dbf", "c.dbf"}, {"c.dbf", "a.dbf"}})
        ASSERT_TRUE(QFile::link(path(target), path(link)));
    EXPECT_EQ(refusal([&] { Table(path("a.dbf")); }), Trouble::Failed);
}

TEST_F(TableTest, ExclusiveOpeningKeepsEverybodyOut) {
    const QString name = makeAccounts();
    EXPECT_TRUE(Table::isFree(name));
    const auto isFreeElsewhere = [&] { return elsewhere([&] { return Table::isFree(name); }); };
    {
        const Table mine(name, {.exclusive = true});
        EXPECT_FALSE(isFreeElsewhere());
        EXPECT_EQ(refusal([&] { Table again(name); }), Trouble::InUse);
    }
    EXPECT_TRUE(isFreeElsewhere());
    {
        const Table shared(name);
        EXPECT_FALSE(isFreeElsewhere());
        EXPECT_TRUE(elsewhere([&] { return Table(name).recordCount() == 3; }));
    }
    EXPECT_TRUE(isFreeElsewhere());
}

TEST_F(TableTest, AllTablesOrNone) {
    const QStringList names{makeAccounts("a.dbf"), makeAccounts("b.dbf"), makeAccounts("c.dbf")};
    {
        const Table taken(names[1]);
        EXPECT_EQ(refusal([&] { Table::openAll(names, {.exclusive = true}); }), Trouble::InUse);
        EXPECT_TRUE(Table::isFree(names[0]));
    }
    const auto all = Table::openAll(names, {.exclusive = true});
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(all[2].path(), names[2]);
}

TEST_F(TableTest, OpeningAndClosingLeavesTheFilesAlone) {
    const QString name = makeAccounts("ledger.dbf", {{"ACNO", "UPPER(ACNO)"}});
    const WritesCounted writes;
    {
        const Table table(name);
        EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1500", "2000"}));
        table.lastWrite();
    }
    EXPECT_EQ(writes.count(), 0);
}

// Bytes as other programs lock them: own family by record number from 0x7FFFFFFE down, older tables
// by the record's place from 0x40000000 up, and both where programs disagree.
TEST_F(TableTest, LocksAreThoseOfOtherPrograms) {
    struct {
        const char* name;
        Layout::Kind kind;
        bool indexed;
        std::vector<std::int64_t> record2, header;
    } const cases[] = {
        {"own.dbf", Layout::Kind::Own, true, {0x7FFFFFFC}, {0x7FFFFFFE}},
        {"old.dbf", Layout::Kind::Plain, false, {0x40000000 + 97 + 21}, {0x40000000}},
        {"oldindexed.dbf", Layout::Kind::Plain, true, {0x7FFFFFFC}, {0x7FFFFFFE}},
        {"own.B4",
         Layout::Kind::Own,
         false,
         {0x7FFFFFFC, 0x40000000 + 360 + 21},
         {0x7FFFFFFE, 0x40000000}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.name);
        const QString name =
            makeTable(path(one.name), Fields, {row("1"), row("2"), row("3")},
                      one.indexed ? std::vector<TagSpec>{{"ACNO", "ACNO"}} : std::vector<TagSpec>{},
                      one.kind);
        const Table table(name);
        const auto areTaken = [&](const std::vector<std::int64_t>& bytes) {
            int taken = 0;
            for (const std::int64_t byte : bytes)
                taken += !isByteFree(name, byte);
            return taken == int(bytes.size()) ? 1 : taken == 0 ? 0 : -1;
        };
        {
            const auto lock = table.file().lockRecords(2, 1);
            EXPECT_EQ(areTaken(one.record2), 1);
            EXPECT_EQ(areTaken(one.header), 0);
        }
        {
            const auto lock = table.file().lockRecords(1, 3);
            EXPECT_EQ(areTaken(one.record2), 1);
            EXPECT_EQ(areTaken(one.header), 0);
        }
        {
            const auto lock = table.file().lockHeader();
            EXPECT_EQ(areTaken(one.record2), 0);
            EXPECT_EQ(areTaken(one.header), 1);
        }
        EXPECT_EQ(areTaken(one.record2), 0);
        EXPECT_EQ(areTaken(one.header), 0);
    }
}

TEST_F(TableTest, AppendingKeepsTheFileWhole) {
    const QString name = makeAccounts("ledger.dbf", {{"ACNO", "ACNO"}});
    {
        QFile file(name);  // another program died while appending
        ASSERT_TRUE(file.open(QFile::Append));
        file.write(QByteArray(50, 'x'));
    }
    Table table(name);
    append(table.file(), account(table, "1200"));
    EXPECT_EQ(table.recordCount(), 4u);
    EXPECT_EQ(table.record(4).text(table.field("ACNO")), "1200");
    EXPECT_EQ(QFile(name).size(), table.layout().headerLength() + 4 * 21 + 1);
    QFile file(name);
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_TRUE(file.readAll().endsWith('\x1A'));
    EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1200", "1500", "2000"}));
}

TEST_F(TableTest, AFullDiskChangesNothing) {
    const QString name = makeAccounts();
    const Table table(name);
    const auto bytes = [&] {
        QFile file(name);
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    };
    const QByteArray before = bytes();
    int writes = 0;
    File::onChange = [&](const File::Change& change) {
        if (std::string_view(change.what) == "write" && ++writes == 2)
            throw TableError(Trouble::Full, name, "no room");
    };
    EXPECT_EQ(refusal([&] { append(table.file(), account(table, "9")); }), Trouble::Full);
    File::onChange = nullptr;
    EXPECT_GE(writes, 2);
    EXPECT_EQ(bytes(), before);
}

TEST_F(TableTest, AnUnannouncedIndexIsMadeAndKept) {
    const IndexRules rules(".B2", ".B2X", {{"ACNO", "UPPER(ACNO)"}, {"BB1", "BB1"}});
    const QString name = makeAccounts("client.B2");
    {
        const Table table(name);  // missing
        EXPECT_TRUE(QFile::exists(path("client.B2X")));
        const WritesCounted writes;
        EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1500", "2000"}));
        EXPECT_EQ(accountsIn(table, "BB1"), QStringList({"2000", "1000", "1500"}));
        EXPECT_EQ(writes.count(), 0) << "it is built once";
    }
    {
        setTableRules(nullptr);  // a program that does not know of the index
        const Table table(name);
        EXPECT_TRUE(table.tags().empty());
        append(table.file(), account(table, "1200"));
        setTableRules(&rules);
    }
    {
        const Table table(name);  // stale
        EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1200", "1500", "2000"}));
    }
    {
        QFile index(path("client.B2X"));  // no index at all
        ASSERT_TRUE(index.open(QFile::WriteOnly));
        index.write("rubbish");
    }
    EXPECT_EQ(accountsIn(Table(name), "ACNO"), QStringList({"1000", "1200", "1500", "2000"}));
    {
        const IndexRules newer(".B2", ".B2X", {{"ACNO", "BB1"}});  // another key under the name
        const Table table(name);
        EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"2000", "1200", "1000", "1500"}));
        Record record = account(table, "1300");
        record.set(table.field("BB1"), 1);
        append(table.file(), record);
        EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"2000", "1200", "1300", "1000", "1500"}));
    }
}

TEST_F(TableTest, RecordsThatTheIndexLacksAreNotBuriedByOthers) {
    const IndexRules rules(".B2", ".B2X", {{"ACNO", "UPPER(ACNO)"}});
    const QString name = makeAccounts("client.B2");
    Table table(name);
    const auto appendWithoutIndex = [&](const char* number) {
        return elsewhere([&] {
            setTableRules(nullptr);
            const Table theirs(name);
            append(theirs.file(), account(theirs, number));
            return true;
        });
    };
    ASSERT_TRUE(appendWithoutIndex("1200"));
    append(table.file(), account(table, "1700"));
    EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1200", "1500", "1700", "2000"}));
    EXPECT_FALSE(table.mendIndex("ACNO"));

    // An older release does bury them.
    const auto bury = [&](const char* number) {
        ASSERT_TRUE(appendWithoutIndex(number));
        const Record next = account(table, "1050");
        table.file().append(1, next.bytes().data());
        const IndexFile::Change change{table.recordCount(), nullptr, next.bytes().data()};
        table.file().indexes().front()->update({&change, 1});
        EXPECT_FALSE(Cursor(table, "ACNO").seekWhole(number));
    };
    bury("1300");
    EXPECT_TRUE(table.mendIndex("ACNO"));
    EXPECT_TRUE(Cursor(table, "ACNO").seekWhole("1300"));
    bury("9000");
    table.close();
    table = Table(name);
    Cursor last(table, "ACNO");
    ASSERT_TRUE(last.last());
    EXPECT_EQ(last.text(table.field("ACNO")), "9000");
}

TEST_F(TableTest, ATagThatCouldNotBeMendedIsStillKnownToBeStale) {
    const Table table(makeAccounts("ledger.dbf", {{"BB1", "BB1"}, {"ACNO", "UPPER(ACNO)"}}));
    const Record last = table.record(3), other = account(table, "3000");
    const IndexFile::Change lost{3, last.bytes().data(), other.bytes().data()};
    table.file().indexes().front()->update({&lost, 1});
    File::onChange = [](const File::Change& change) {
        throw TableError(Trouble::Full, change.path, "no room");
    };
    EXPECT_EQ(refusal([&] { Cursor(table, "ACNO"); }), Trouble::Full);
    File::onChange = nullptr;
    EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1500", "2000"}));
}

TEST_F(TableTest, NoRecordIsFoundByAKeyThatItHasNoMore) {
    const IndexRules rules(".B2", ".B2X", {{"ACNO", "UPPER(ACNO)"}});
    const QString name = makeAccounts("client.B2");
    const auto renumber = [&](const char* from, const char* to) {
        const Table table(name);
        Cursor cursor(table);
        while (cursor.next() && cursor.text(table.field("ACNO")) != from) {
        }
        Record record = cursor.record();
        record.set(table.field("ACNO"), to);
        change(table.file(), record);
    };
    for (const bool readOnly : {false, true}) {
        SCOPED_TRACE(readOnly);
        const char *old = readOnly ? "1100" : "1000", *fresh = readOnly ? "1200" : "1100";
        Table(name).rebuildIndexes();
        setTableRules(nullptr);  // a program that does not know of the index
        renumber(old, fresh);
        setTableRules(&rules);
        const Table table(name, {.readOnly = readOnly});
        Cursor account(table, "ACNO");
        EXPECT_FALSE(account.seekWhole(old));
        EXPECT_TRUE(account.seekWhole(fresh));
        EXPECT_EQ(account.text(table.field("ACNO")), fresh);
    }

    // One that does know of it, while this one still has the record as it was.
    const Table table(name);
    Cursor account(table, "ACNO");
    ASSERT_TRUE(account.seekWhole("1500"));
    ASSERT_TRUE(elsewhere([&] { return renumber("1500", "1600"), true; }));
    const WritesCounted writes;
    EXPECT_TRUE(account.seekWhole("1600"));
    EXPECT_FALSE(account.seekWhole("1500"));
    EXPECT_EQ(writes.count(), 0) << "the index is as it should be";
}

// As when the tables of a client are copied without their indexes, or a program without them renumbers.
TEST_F(TableTest, AnIndexWhoseKeysAreThoseOfAnotherTableIsNotUsed) {
    const IndexRules rules(".B2", ".B2X", {{"BB1", "BB1"}, {"ACNO", "UPPER(ACNO)"}});
    const QString name = makeAccounts("client.B2");
    Table(name).rebuildIndexes();
    setTableRules(nullptr);
    {
        const Table table(name);
        Record first = table.record(1);
        first.set(table.field("ACNO"), "9000");
        change(table.file(), first);
    }
    setTableRules(&rules);
    EXPECT_EQ(accountsIn(Table(name), "ACNO"), QStringList({"1500", "2000", "9000"}));
}

// A program was killed after it had brought the first tag up to date.
TEST_F(TableTest, ATagThatWasLeftBehindIsMadeAnewWhenItIsUsed) {
    const std::vector<TagSpec> tags{{"ACNO", "ACNO"}, {"BB1", "BB1"}};
    const QString name = makeAccounts("ledger.dbf", tags);
    const auto rootOf = [](const File& index, std::uint32_t header) {
        std::uint32_t root;
        index.read(header, &root, sizeof root);
        return root;
    };
    char page[512];
    std::uint32_t root;
    {
        const Table table(name);
        IndexFile& index = *table.file().indexes()[0];
        root = rootOf(index.file(), index.tags()[1].header);
        index.file().read(root, page, sizeof page);
        append(table.file(), account(table, "1200"));
    }
    File::open(path("ledger.cdx"))->write(root, page, sizeof page);
    const Table table(name);
    EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1200", "1500", "2000"}));
    EXPECT_EQ(accountsIn(table, "BB1"), QStringList({"2000", "1200", "1000", "1500"}));
}

TEST_F(TableTest, ATableThatMayNotBeWrittenHasItsOrdersToo) {
    const IndexRules rules(".B2", ".B2X", {{"ACNO", "ACNO"}});
    const QString name = makeAccounts("client.B2");
    ASSERT_EQ(chmod(QFile::encodeName(folder_.path()), 0555), 0);
    ASSERT_EQ(chmod(QFile::encodeName(name), 0444), 0);
    EXPECT_TRUE(elsewhere([&] {
        constexpr uid_t Nobody = 65534;
        if (geteuid() == 0 && setuid(Nobody) != 0) return false;
        EXPECT_EQ(refusal([&] { Table table(name); }), Trouble::Denied);
        const Table table(name, {.readOnly = true});
        EXPECT_TRUE(table.isReadOnly());
        EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1500", "2000"}));
        return !testing::Test::HasFailure();
    }));
    ASSERT_EQ(chmod(QFile::encodeName(folder_.path()), 0755), 0);
}

TEST_F(TableTest, ReadingOnlyWritesNothing) {
    const IndexRules rules(".B2", ".B2X", {{"ACNO", "ACNO"}});
    const QString name = makeAccounts("client.B2");
    {
        const Table table(name, {.readOnly = true});
        EXPECT_TRUE(table.isReadOnly());
        EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1500", "2000"}));
        EXPECT_FALSE(QFile::exists(path("client.B2X")));
        // The same table opened for writing in the same process.
        const Table writable(name);
        EXPECT_FALSE(writable.isReadOnly());
        Cursor reader(table);
        ASSERT_TRUE(reader.last());
        append(writable.file(), account(writable, "1200"));
        EXPECT_TRUE(reader.next());
    }
    EXPECT_TRUE(Table::isFree(name));
}

TEST_F(TableTest, TwoCursorsMeetTheSameDamageWhereNothingMayBeWritten) {
    Rows rows;
    for (int i = 0; i < 2000; ++i)
        rows.push_back(row(QString::number(10000 + i), i));
    const QString name = makeTable(path("many.dbf"), Fields, rows, {{"ACNO", "ACNO"}});
    const Table table(name, {.readOnly = true});
    Cursor a(table, "ACNO"), b(table, "ACNO");
    ASSERT_TRUE(a.first() && b.first());
    {
        const auto index = File::open(path("many.cdx"));
        std::string bytes(std::size_t(index->size()), '\0');
        index->read(0, bytes.data(), bytes.size());
        constexpr std::size_t Page = 512;
        for (std::size_t leaf = 5 * Page; leaf < bytes.size(); leaf += Page)
            if (bytes[leaf] & 2) std::fill_n(bytes.begin() + std::ptrdiff_t(leaf) + 12, 500, 'U');
        ++bytes[11];  // the change counter
        index->write(0, bytes.data(), bytes.size());
    }
    for (Cursor* cursor : {&a, &b}) {
        int many = 1;
        while (cursor->next())
            ++many;
        EXPECT_EQ(many, 2000);
    }
}

TEST_F(TableTest, WhatCannotBeOpenedSaysWhy) {
    EXPECT_EQ(refusal([&] { Table table(path("none.dbf")); }), Trouble::NotFound);
    QFile text(path("text.dbf"));
    ASSERT_TRUE(text.open(QFile::WriteOnly));
    text.write("To whom it may concern: this is a letter, not a table of anything.");
    text.close();
    EXPECT_EQ(refusal([&] { Table table(path("text.dbf")); }), Trouble::NotATable);
    ASSERT_EQ(mkfifo(qPrintable(path("pipe.dbf")), 0666), 0);
    for (const bool readOnly : {false, true})
        EXPECT_EQ(refusal([&] { Table(path("pipe.dbf"), {.readOnly = readOnly}); }),
                  Trouble::NotATable);
    EXPECT_EQ(refusal([&] { Table(makeAccounts()).record(4); }), Trouble::NotFound);
}

TEST_F(TableTest, AMissingMemoFileLeavesTheRestReadable) {
    const QString name = makeTable(path("notes.dbf"), "ACNO C(8), NOTE M", {row("1000")});
    ASSERT_TRUE(QFile::remove(path("notes.fpt")));
    const Table table(name);
    EXPECT_TRUE(table.isMemoFileMissing());
    EXPECT_TRUE(table.isReadOnly());
    EXPECT_EQ(table.record(1).text(table.field("ACNO")), "1000");
    EXPECT_EQ(table.record(1).text(table.field("NOTE")), "");
}

TEST_F(TableTest, CountsWithAndWithoutDeletedRecords) {
    const Table table(makeAccounts());
    std::string bytes = table.record(2).bytes();
    bytes[0] = '*';
    table.file().write(2, 1, bytes.data());
    EXPECT_EQ(table.recordCount(), 3u);
    EXPECT_EQ(table.liveCount(), 2u);
}

TEST_F(TableTest, AnIndexThatIsOutOfStepIsMendedByTheNextWrite) {
    const QString name = makeAccounts("ledger.dbf", {{"ACNO", "ACNO"}});
    const Table table(name);
    // Another program has changed a key without the index.
    std::string bytes = table.record(2).bytes();
    bytes.replace(1, 4, "0500");
    table.file().write(2, 1, bytes.data());

    Record record = table.record(2);
    record.set(table.field("ACNO"), "3000");
    change(table.file(), record);
    EXPECT_EQ(accountsIn(table, "ACNO"), QStringList({"1000", "1500", "3000"}));
}

}  // namespace tables
