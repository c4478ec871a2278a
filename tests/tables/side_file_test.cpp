// Side files that cannot be removed, or that are read more than once; and what older releases do
// meanwhile, which know nothing of them.
#include "tables/units/side_file.h"

#include <gtest/gtest.h>

#include <QFileInfo>
#include <QTemporaryDir>
#include <future>
#include <thread>

#include "small_table.h"
#include "support/every_write.h"
#include "support/processes.h"
#include "support/refusal.h"
#include "tables/set_lock.h"
#include "tables/storage/on_read.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace tables {
namespace {

class SideFileTest : public testing::Test {
   protected:
    ~SideFileTest() override { File::onChange = nullptr; }
    QString path(const char* name) const { return folder_.filePath(name); }
    static QString sideFileOf(const QString& table) { return setOf(table).sideFile; }
    // Somebody looks at each side file when it is to be removed.
    void keepSideFiles() {
        File::onChange = [](const File::Change& change) {
            if (std::string_view(change.what) == "remove")
                throw TableError(Trouble::InUse, change.path, "somebody has it open");
        };
    }
    static void write(const Table& table, RecordNumber number, const char* field,
                      std::string_view bytes) {
        const Layout& layout = table.layout();
        File::open(table.path())
            ->write(layout.headerLength() + std::int64_t(number - 1) * layout.recordLength() +
                        layout.field(field).offset,
                    bytes.data(), bytes.size());
    }
    static std::string shown(const Table& table, const char* field) {
        std::string all;
        for (RecordNumber i = 1; i <= table.recordCount(); ++i) {
            const Record record = table.record(i);
            all +=
                record.text(table.field(field)).toStdString() + (record.isDeleted() ? "* " : " ");
        }
        return all;
    }

    QTemporaryDir folder_;
};

TEST_F(SideFileTest, AFinishedUnitStaysThoughItsNoteDoes) {
    const QString name = makeTable(path("a.dbf"), "TEXT C(5)", {row("old")});
    {
        const Table table(name);
        Record record = table.newRecord();
        record.set(table.field("TEXT"), "line");
        keepSideFiles();
        EXPECT_EQ(Unit::run(table,
                            [&](Unit& unit) {
                                unit.put(table, 1, table.field("TEXT"), QString("new"));
                                unit.append(table, record);
                            }),
                  Written::Done);
        File::onChange = nullptr;
        EXPECT_TRUE(QFileInfo::exists(sideFileOf(name)));
        write(table, 1, "TEXT", "old  ");
    }
    EXPECT_EQ(shown(Table(name), "TEXT"), "old line ");
    EXPECT_FALSE(QFileInfo::exists(sideFileOf(name)));
}

TEST_F(SideFileTest, AUnitIsTakenBackThoughItsNoteStays) {
    const QString name = makeTable(path("a.dbf"), "TEXT C(5)", {row("old")});
    const Table table(name);
    File::onChange = [&](const File::Change& change) {
        const std::string_view what = change.what;
        if (change.path != sideFileOf(name)) return;
        if (what == "create") write(table, 1, "TEXT", "other");
        if (what == "remove")
            throw TableError(Trouble::Denied, change.path, "somebody has it open");
    };
    EXPECT_EQ(refusal([&] {
                  Unit::run(table, [&](Unit& unit) {
                      unit.put(table, 1, table.field("TEXT"), QString("mine"));
                  });
              }),
              Trouble::Denied);
    File::onChange = nullptr;
    EXPECT_EQ(shown(table, "TEXT"), "other ");
}

TEST_F(SideFileTest, AFailedPackIsNotFinishedOverLaterEntries) {
    const QString name = makeTable(path("a.dbf"), "TEXT C(5)", {row("one")});
    File::onChange = [&](const File::Change& change) {
        if (std::string_view(change.what) == "rename")
            throw TableError(Trouble::InUse, change.path, "somebody came in");
    };
    EXPECT_EQ(refusal([&] { packTable(name); }), Trouble::InUse);
    File::onChange = nullptr;
    EXPECT_FALSE(QFileInfo::exists(sideFileOf(name)));
    EXPECT_EQ(shown(Table(name), "TEXT"), "one ");
}

// Between its closing and its removal another process could make its own of that name.
TEST_F(SideFileTest, NobodyElseGetsToItBeforeItIsGone) {
    const QString name = makeTable(path("a.dbf"), "TEXT C(5)", {row("old")});
    const Table table(name);
    int removed = 0;
    File::onChange = [&](const File::Change& change) {
        if (std::string_view(change.what) != "remove" || change.path != sideFileOf(name)) return;
        ++removed;
        EXPECT_EQ(refusal([&] { SideFile::open(change.path); }), Trouble::InUse);
    };
    Unit::run(table, [&](Unit& unit) { unit.put(table, 1, table.field("TEXT"), QString("new")); });
    EXPECT_EQ(removed, 1);
}

// Records may be on the disk as soon as the note is.
TEST_F(SideFileTest, MemosAreOnTheDiskBeforeTheNote) {
    const QString name = makeTable(path("a.dbf"), "TEXT C(5), NOTE M", {});
    const Table table(name);
    std::vector<QString> flushed;
    File::onChange = [&](const File::Change& change) {
        if (std::string_view(change.what) == "flush") flushed.push_back(change.path);
    };
    Record record = table.newRecord();
    record.set(table.field("NOTE"), "Stock counted by the owner");
    append(table, record);
    File::onChange = nullptr;
    ASSERT_GE(flushed.size(), 2u);
    EXPECT_EQ(flushed[0], path("a.fpt"));
    EXPECT_EQ(flushed[1], sideFileOf(name));
}

// They append an empty record first and fill it while they hold its lock.
TEST_F(SideFileTest, ANumberThatAnotherProgramIsWritingIsTaken) {
    const QString name = makeTable(path("a.dbf"), "HTNO C(5)", {row("00010"), row("")});
    const Table table(name);
    const auto other = File::open(name);
    File::Lock filling = other->lock(0x7FFFFFFE - 2, 1, File::LockKind::Exclusive);
    std::promise<void> looked;
    onRead = [&, isFirst = true](const QString&) mutable {
        if (std::exchange(isFirst, false)) looked.set_value();
    };
    std::thread older([&] {
        looked.get_future().wait();
        other->write(table.layout().headerLength() + table.layout().recordLength() + 1, "00011", 5);
        filling.release();
    });
    std::int64_t drawn = 0;
    Unit::run(table, [&](Unit& unit) {
        drawn = unit.highest(table, table.field("HTNO"), Unit::Deleted::Ignore) + 1;
    });
    older.join();
    onRead = nullptr;
    EXPECT_EQ(drawn, 12);
}

// A unit is killed before it has appended its line; the accountant enters the line once more with an
// older release; and the first undoing meets a busy record.
TEST_F(SideFileTest, WhatWasEnteredAgainSurvivesASecondUndoing) {
    struct Rules : TableRules {
        std::optional<TableSet> setOf(const QString& table) const override {
            const QString folder = QFileInfo(table).path();
            return TableSet{folder + "/a.dbf", folder + "/.unit"};
        }
    };
    static const Rules rules;
    setTableRules(&rules);
    const QString accounts = makeTable(path("a.dbf"), "TR1 N(9,2)", {row(0)});
    const QString lines = makeTable(path("b.dbf"), "TEXT C(9)", {});
    const QString side = path(".unit"), aside = path("aside");
    runInProcess([&] {
        const Table account(accounts), line(lines);
        File::onChange = [&](const File::Change& change) {
            if (change.path == side && change.bytes == "C") _exit(0);
        };
        Unit::run(account, [&](Unit& unit) {
            unit.add(account, 1, account.field("TR1"), Money::fromUnits(5));
            Record record = line.newRecord();
            record.set(line.field("TEXT"), "line");
            unit.append(line, record);
        });
    });
    ASSERT_TRUE(QFile::rename(side, aside));
    {
        const Table line(lines);
        Record record = line.newRecord();
        record.set(line.field("TEXT"), "line");
        append(line, record);
    }
    ASSERT_TRUE(QFile::rename(aside, side));
    for (const QString& old : {side, accounts}) {
        QFile file(old);
        ASSERT_TRUE(file.open(QFile::ReadWrite));
        file.setFileTime(QDateTime::currentDateTime().addSecs(-3600),
                         QFileDevice::FileModificationTime);
    }
    {
        const auto other = File::open(accounts);
        const File::Lock busy = other->lock(0x7FFFFFFE - 1, 1, File::LockKind::Exclusive);
        EXPECT_EQ(refusal([&] { Table table(accounts, {.ask = false}); }), Trouble::InUse);
    }
    EXPECT_EQ(shown(Table(lines), "TEXT"), "line ");
    EXPECT_FALSE(QFileInfo::exists(side));
    setTableRules(nullptr);
}

TEST_F(SideFileTest, RecordsBehindTheCountAreNeitherCutNorWrittenOver) {
    const QString name = makeTable(path("a.dbf"), "TEXT C(5)",
                                   {row("a"), row("b"), row("c"), row("d"), row("e"), row("f")});
    File::open(name)->write(4, "\1", 1);
    {
        const Table table(name);
        EXPECT_FALSE(table.isWhole());
        Record record = table.newRecord();
        EXPECT_EQ(refusal([&] { append(table, record); }), Trouble::Damaged);
    }
    EXPECT_EQ(refusal([&] { packTable(name); }), Trouble::Damaged);
    File::open(name)->write(4, "\6", 1);
    EXPECT_EQ(shown(Table(name), "TEXT"), "a b c d e f ");

    // An older release that was stopped while it appended.
    File::open(name)->write(4, "\5", 1);
    const Table table(name);
    EXPECT_TRUE(table.isWhole());
    Record record = table.newRecord();
    EXPECT_EQ(append(table, record), Written::Done);
}

TEST_F(SideFileTest, FillingBehindTheRecordsIsNoDamage) {
    for (const char filling : {'\x1A', '\0'}) {
        const QString name = makeTable(path(filling ? "a.dbf" : "b.dbf"), "TEXT C(5)", {row("a")});
        const std::string many(5000, filling);
        File::open(name)->write(QFileInfo(name).size(), many.data(), many.size());
        const Table table(name);
        EXPECT_TRUE(table.isWhole());
        Record record = table.newRecord();
        record.set(table.field("TEXT"), "b");
        EXPECT_EQ(append(table, record), Written::Done);
        EXPECT_EQ(shown(table, "TEXT"), "a b ");
    }
}

TEST_F(SideFileTest, WhatAUnitHasPutBehindTheCountIsNoDamage) {
    const QString name = makeTable(path("a.dbf"), "TEXT C(5)", {row("a")});
    const auto appendMany = [&] {
        const Table table(name);
        Unit::run(table, [&](Unit& unit) {
            for (int i = 0; i < 20; ++i)
                unit.append(table, table.newRecord());
        });
    };
    expectAllOrNothing(
        folder_.path(), [&] { return toldBy(appendMany); },
        [&] {
            const Table table(name);
            return std::to_string(table.liveCount()) + (table.isWhole() ? "" : " damaged");
        });

    // For a colleague who has had the table open all the while.
    const Table table(name);
    runInProcess([&] {
        TableFile::forgetOpenFiles();
        File::onChange = [&](const File::Change& change) {
            if (change.path == name && change.offset == 1) _exit(0);
        };
        appendMany();
    });
    ASSERT_TRUE(QFileInfo::exists(sideFileOf(name)));
    EXPECT_TRUE(table.isWhole());
}

TEST_F(SideFileTest, SomebodyWhoLooksAtItForAMomentStopsNoEntry) {
    const QString name = makeTable(path("a.dbf"), "TEXT C(5)", {row("old")});
    const Table table(name);
    std::unique_ptr<File> looking = File::create(sideFileOf(name));
    int looks = 0;
    onRead = [&](const QString& path) {
        if (path == sideFileOf(name) && ++looks == 3) looking.reset();
    };
    Record record = table.newRecord();
    EXPECT_NO_THROW(append(table, record));
    onRead = nullptr;
    EXPECT_FALSE(looking);
}

}  // namespace
}  // namespace tables
