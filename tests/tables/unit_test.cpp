#include "tables/unit.h"

#include <gtest/gtest.h>

#include <QFileInfo>
#include <QTemporaryDir>
#include <numeric>

#include "client_file.h"
#include "small_table.h"
#include "support/processes.h"
#include "support/reads.h"
#include "tables/cursor.h"
#include "tables/file.h"

namespace tables {
namespace {

struct UnitOfWork : testing::Test {
    UnitOfWork() { makeClientFile(path); }
    ~UnitOfWork() override {
        File::onChange = nullptr;
        File::withoutFlush = false;
    }
    WithClientRules rules;
    QTemporaryDir folder;
    const QString path = folder.path();
};

Money totalOf(const Table& accounts, RecordNumber number) {
    return accounts.record(number).money(accounts.field("TR1"));
}

void addWhenAUnitBegins(ForeignProgram& other, RecordNumber number, Money amount) {
    File::onChange = [=, &other, isAdded = false](const File::Change& change) mutable {
        if (change.what != std::string_view("create") || isAdded) return;
        isAdded = true;
        std::string account = other.read(number);
        other.add(account, "TR1", amount);
        other.write(number, account);
    };
}

TEST_F(UnitOfWork, SeesWhatItHasAskedForAndWritesItAtTheEnd) {
    ClientFile client(path);
    const Table& accounts = client.accounts;
    const Field &total = accounts.field("TR1"), &name = accounts.field("ACNA");
    const Written written = Unit::run(accounts, [&](Unit& unit) {
        unit.add(accounts, 3, total, Money::fromUnits(5));
        unit.add(accounts, 3, total, Money::fromUnits(2));
        unit.put(accounts, 3, name, QString("Bank"));
        EXPECT_EQ(unit.record(accounts, 3).money(total), Money::fromUnits(7));
        EXPECT_EQ(accounts.record(3).money(total), Money());

        Record added = accounts.newRecord();
        const RecordNumber number = unit.append(accounts, added);
        EXPECT_EQ(number, RecordNumber(Accounts + 1));
        unit.add(accounts, number, total, Money::fromUnits(1));
        EXPECT_EQ(accounts.recordCount(), RecordNumber(Accounts));
    });
    EXPECT_EQ(written, Written::Done);
    EXPECT_EQ(totalOf(accounts, 3), Money::fromUnits(7));
    EXPECT_EQ(accounts.record(3).text(name), "Bank");
    EXPECT_EQ(totalOf(accounts, Accounts + 1), Money::fromUnits(1));
    EXPECT_FALSE(QFileInfo::exists(sideFileOf(path)));
}

TEST_F(UnitOfWork, ReadsTheRightRecordsInAnyOrder) {
    ClientFile client(path);
    const Table& accounts = client.accounts;
    const auto last = RecordNumber(Accounts);
    std::vector<RecordNumber> all(last);
    std::iota(all.begin(), all.end(), 1);
    for (const std::vector<RecordNumber>& order :
         {all, {all.rbegin(), all.rend()}, {2, 3, 5, 4, 1, 6, last - 2, last - 1, last}})
        Unit::run(accounts, [&](Unit& unit) {
            for (const RecordNumber number : order)
                EXPECT_EQ(unit.record(accounts, number).bytes(), accounts.record(number).bytes());
            EXPECT_THROW(unit.record(accounts, 0), TableError);
            EXPECT_THROW(unit.record(accounts, last + 1), TableError);
        });
}

TEST_F(UnitOfWork, WorksOnTablesThatNobodyElseMayOpen) {
    const auto tables =
        Table::openAll({path + "/CLIENT.B2", path + "/CLIENT.B4"}, {.exclusive = true});
    Record header = tables[1].newRecord();
    EXPECT_EQ(append(tables[1], header), Written::Done);
    EXPECT_EQ(header.number(), 1u);
}

TEST_F(UnitOfWork, TellsWhatAnotherProgramDidMeanwhile) {
    ClientFile client(path);
    const Table& accounts = client.accounts;
    const Field &name = accounts.field("ACNA"), &notes = accounts.field("NOTES");
    const Record before = accounts.record(5);
    Record after = before;
    after.set(name, "Cash");

    ForeignProgram other(accounts.path());
    std::string record = other.read(5);
    other.set(record, "NOTES", "seen");
    other.write(5, record);
    EXPECT_EQ(change(accounts, before, after), Written::Done) << "another field is no matter";
    EXPECT_EQ(accounts.record(5).text(notes), "seen");

    // The name is another one now. Nothing else of the unit may be written either.
    const auto changeAll = [&](Unit& unit) {
        unit.add(accounts, 6, accounts.field("TR1"), Money::fromUnits(1));
        unit.change(accounts, before, after);
    };
    EXPECT_EQ(Unit::run(accounts, changeAll), Written::ChangedMeanwhile);
    EXPECT_EQ(totalOf(accounts, 6), Money());

    record = other.read(5);
    record[0] = '*';
    other.write(5, record);
    EXPECT_EQ(Unit::run(accounts, changeAll), Written::DeletedMeanwhile);
    EXPECT_EQ(erase(accounts, 5), Written::DeletedMeanwhile);
    EXPECT_EQ(totalOf(accounts, 6), Money());
}

// Such texts have their length in a bit of the hidden null flags and in their last byte.
TEST(TextWithALength, KeepsItWhenItIsChanged) {
    const QTemporaryDir folder;
    const QString path =
        makeTable(folder.filePath("v.dbf"), "TEXT C(8), _NULLFLAGS C(1)", {row("abcdefgh", "")});
    {
        const auto file = File::open(path);
        const auto put = [&](std::int64_t offset, char byte) { file->write(offset, &byte, 1); };
        put(32 + 11, 'V');
        put(64 + 11, '0');
        put(64 + 18, 5);
        put(Table(path).layout().headerLength() + 9, 0);
    }
    const Table table(path);
    const Record before = table.record(1);
    Record after = before;
    after.set(table.field("TEXT"), "abc");
    EXPECT_EQ(change(table, before, after), Written::Done);
    EXPECT_EQ(table.record(1).text(table.field("TEXT")), "abc");
}

TEST_F(UnitOfWork, LeavesNothingWhenTheWorkFails) {
    ClientFile client(path);
    const Table& accounts = client.accounts;
    const Field& total = accounts.field("TR1");
    const auto fail = [&](Unit& unit) {
        unit.add(accounts, 1, total, Money::fromUnits(1));
        throw std::runtime_error("no more");
    };
    EXPECT_THROW(Unit::run(accounts, fail), std::runtime_error);

    const auto overflow = [&](Unit& unit) {
        unit.add(accounts, 1, total, Money::fromUnits(1));
        for (int i = 0; i < 2; ++i)
            unit.add(accounts, 2, total, Money::fromUnits(90'000'000'000'000));
    };
    try {
        Unit::run(accounts, overflow);
        ADD_FAILURE() << "the sum has no room";
    } catch (const TableError& error) {
        EXPECT_EQ(error.trouble, Trouble::DoesNotFit);
    }
    EXPECT_THROW(Unit::run(accounts, [&](Unit&) { client.post(1); }), std::logic_error);
    EXPECT_EQ(faultsOf(client), "");
    EXPECT_EQ(client.post(1), Written::Done);
    EXPECT_EQ(faultsOf(client), "");
}

#ifndef Q_OS_WIN  // where an open file stays
TEST_F(UnitOfWork, WritesNothingWhenOneOfItsTablesHasGone) {
    ClientFile client(path);
    const Table headers(path + "/CLIENT.B4");
    ASSERT_TRUE(QFile::rename(headers.path(), path + "/gone"));
    const auto post = [&](Unit& unit) {
        unit.add(client.accounts, 3, client.accounts.field("TR1"), Money::fromUnits(5));
        Record header = headers.newRecord();
        unit.append(headers, header);
    };
    EXPECT_THROW(Unit::run(client.accounts, post), TableError);
    ASSERT_TRUE(QFile::copy(path + "/gone", headers.path()));  // another file of that name
    EXPECT_THROW(Unit::run(client.accounts, post), TableError);
    EXPECT_EQ(totalOf(client.accounts, 3), Money());
    EXPECT_FALSE(QFileInfo::exists(sideFileOf(path)));
}
#endif

TEST_F(UnitOfWork, DrawsNumbersThatNobodyHas) {
    ClientFile client(path);
    const Table &accounts = client.accounts, &headers = client.headers;
    const Field &pk = accounts.field("PK"), &htno = headers.field("HTNO");
    erase(accounts, Accounts);
    const auto header = [&](const char* number) {
        Record record = headers.newRecord();
        record.set(htno, number);
        return record;
    };
    Unit::run(accounts, [&](Unit& unit) {
        EXPECT_EQ(unit.highest(accounts, pk, Unit::Deleted::Count), Accounts);
        EXPECT_EQ(unit.highest(accounts, pk, Unit::Deleted::Ignore), Accounts - 1);
        EXPECT_EQ(unit.highest(headers, htno, Unit::Deleted::Ignore), 0);
        for (const char* number : {"00001", "00002", "00004", "SPARE", "99999"})
            unit.append(headers, header(number));
        EXPECT_EQ(unit.highest(headers, htno, Unit::Deleted::Ignore), 99999);
        EXPECT_EQ(unit.lowestFree(headers, htno, 99999), 3);
    });
    Unit::run(accounts, [&](Unit& unit) {
        EXPECT_EQ(unit.lowestFree(headers, htno, 99999), 3);
        unit.append(headers, header("00003"));
        EXPECT_EQ(unit.lowestFree(headers, htno, 99999), 5);
        unit.erase(headers, 2);
        EXPECT_EQ(unit.lowestFree(headers, htno, 99999), 2);
        unit.erase(headers, 5);
        EXPECT_EQ(unit.highest(headers, htno, Unit::Deleted::Ignore), 4);
        EXPECT_EQ(unit.highest(headers, htno, Unit::Deleted::Count), 99999);
        EXPECT_EQ(unit.lowestFree(headers, htno, 1), 0);
    });
}

// Another program appends a header after the unit has drawn its number, and changes an account after
// the unit has written some of its records: the unit takes them back and runs again.
TEST_F(UnitOfWork, RunsAgainWhenAnotherProgramWroteInBetween) {
    ClientFile client(path);
    client.post(1);
    const Field &htno = client.headers.field("HTNO"), &text = client.headers.field("DESC");
    ForeignProgram headers(client.headers.path()), accounts(client.accounts.path());
    int sideFiles = 0;
    bool isRenamed = false;
    File::onChange = [&](const File::Change& change) {
        const std::string_view what = change.what;
        if (what == "create" && ++sideFiles == 1) {
            std::string header = headers.read(1);
            headers.set(header, "HTNO", "00002");
            headers.set(header, "DESC", "Entered elsewhere");
            headers.append(header);
            client.headers.rebuildIndexes();  // as that program keeps them, too
        }
        if (what == "write" && change.path.endsWith(".B5") && sideFiles == 2 && !isRenamed) {
            std::string account = accounts.read(1 + 2);
            accounts.set(account, "ACNA", "Renamed");
            accounts.write(1 + 2, account);
            isRenamed = true;
        }
    };
    EXPECT_EQ(client.post(2), Written::Done);
    File::onChange = nullptr;
    EXPECT_EQ(sideFiles, 3);
    EXPECT_EQ(client.accounts.record(3).text(client.accounts.field("ACNA")), "Renamed");

    std::vector<std::string> live;
    for (RecordNumber i = 1; i <= client.headers.recordCount(); ++i)
        if (const Record header = client.headers.record(i); !header.isDeleted())
            live.push_back((header.text(htno) + ' ' + header.text(text)).toStdString());
    EXPECT_EQ(live, (std::vector<std::string>{"00001 Entry 1", "00002 Entered elsewhere",
                                              "00003 Entry 2"}));

    EXPECT_EQ(erase(client.headers, 2), Written::Done);  // it has no lines
    client.accounts.rebuildIndexes();
    EXPECT_EQ(faultsOf(client), "");
}

// A large unit is written in several blocks, and another program changes a record of the last one.
TEST(LargeUnit, TakesItsBlocksBackWhenAnotherProgramWroteInBetween) {
    const QTemporaryDir folder;
    constexpr int Many = 3'000;
    const QString name =
        makeTable(folder.filePath("large.dbf"), "CODE N(4), A C(250), B C(250), C C(250)",
                  Rows(Many, row(0)), {{"CODE", "CODE"}});
    const Table large(name);
    const Field &code = large.field("CODE"), &text = large.field("A");
    ForeignProgram other(name);
    int blocks = 0, runs = 0;
    File::onChange = [&](const File::Change& change) {
        if (change.bytes.size() < 100'000 || change.path != name || ++blocks != 2) return;
        std::string last = other.read(Many);
        other.set(last, "A", "Elsewhere");
        other.write(Many, last);
    };
    Unit::run(large, [&](Unit& unit) {
        ++runs;
        for (RecordNumber number = 1; number <= Many; ++number)
            unit.put(large, number, code, valueOf(unit.record(large, number).number() % 97 + 1));
    });
    File::onChange = nullptr;
    EXPECT_EQ(runs, 2);
    EXPECT_EQ(large.record(Many).text(text), "Elsewhere");
    int found = 0;
    std::int64_t before = 0;
    for (Cursor row(large, "CODE"); row.next(); ++found) {
        EXPECT_EQ(row.record().integer(code), row.number() % 97 + 1);
        EXPECT_GE(row.record().integer(code), std::exchange(before, row.record().integer(code)));
    }
    EXPECT_EQ(found, Many);
}

// On a network share each write takes its time. What lies between the records is somebody else's: he may
// keep it locked, and what he writes there counts.
TEST(LargeUnit, WritesScatteredRecordsTogether) {
    const QTemporaryDir folder;
    constexpr RecordNumber Many = 30'000, Changed = 3, Locked = 20'000, Others = 10'000;
    const QString name = makeTable(folder.filePath("lines.dbf"), "CODE N(5), TEXT C(40)",
                                   Rows(Many, row(0)), {{"CODE", "CODE"}});
    const Table lines(name);
    const Field &code = lines.field("CODE"), &text = lines.field("TEXT");
    ForeignProgram other(name), neighbour(name);
    int writes = 0, runs = 0;
    File::onChange = [&](const File::Change& change) {
        if (change.path != name || change.what != std::string_view("write") || ++writes != 1)
            return;
        std::string line = other.read(Others);
        other.set(line, "TEXT", "Elsewhere");
        other.write(Others, line);
    };
    const auto renumber = [&](int to) {
        writes = 0;
        Unit::run(lines, [&](Unit& unit) {
            ++runs;
            unit.each(lines, [&](const Record& line) {
                if (line.number() % Changed == 0) unit.put(lines, line.number(), code, valueOf(to));
            });
        });
    };
    renumber(1);
    EXPECT_LT(writes, 100);
    EXPECT_EQ(runs, 1);  // nothing that it writes to has changed
    ASSERT_TRUE(neighbour.holdRecord(Locked));
    renumber(2);
    File::onChange = nullptr;

    EXPECT_EQ(lines.record(Others).text(text), "Elsewhere");
    int found = 0;
    for (Cursor line(lines, "CODE"); line.next(); ++found)
        EXPECT_EQ(line.integer(code), line.number() % Changed == 0 ? 2 : 0);
    EXPECT_EQ(found, int(Many));
}

TEST(LargeUnit, ReadsScatteredRecordsTogether) {
    const QTemporaryDir folder;
    constexpr RecordNumber Many = 30'000;
    const Table lines(
        makeTable(folder.filePath("lines.dbf"), "CODE N(5), TEXT C(40)", Rows(Many, row(7))));
    const int reads = readsDuring([&] {
        Unit::run(lines, [&](Unit& unit) {
            for (const RecordNumber first : {Many - 1, Many - 2})  // also from the end on
                for (RecordNumber number = first; number > 3; number -= 3)
                    EXPECT_EQ(unit.record(lines, number).integer(lines.field("CODE")), 7);
        });
    });
    EXPECT_LT(reads, 200);
}

TEST_F(UnitOfWork, GoesThroughAllRecordsAsTheyAreAtItsEnd) {
    const Table accounts(path + "/CLIENT.B2");
    const Field& total = accounts.field("TR1");
    erase(accounts, 2);
    ForeignProgram other(accounts.path());
    addWhenAUnitBegins(other, 4, Money::fromCents(10));
    Unit::run(accounts, [&](Unit& unit) {
        unit.add(accounts, 1, total, Money::fromUnits(1));
        Money sum;
        int many = 0;
        unit.each(accounts, [&](const Record& account) { sum += account.money(total), ++many; });
        EXPECT_EQ(many, Accounts - 1);
        unit.put(accounts, 4, total, valueOf(sum));
    });
    EXPECT_EQ(totalOf(accounts, 4), Money::fromCents(110));
}

TEST_F(UnitOfWork, AddsToWhatAnotherProgramWroteInBetween) {
    const Table accounts(path + "/CLIENT.B2");
    ForeignProgram other(accounts.path());
    addWhenAUnitBegins(other, 1, Money::fromUnits(3));
    Unit::run(accounts, [&](Unit& unit) {
        unit.add(accounts, 1, accounts.field("TR1"), Money::fromUnits(5));
    });
    EXPECT_EQ(totalOf(accounts, 1), Money::fromUnits(8));
}

TEST_F(UnitOfWork, RunsAgainWhenWhatItLeavesTheSameHasChanged) {
    const Table accounts(path + "/CLIENT.B2");
    const Field& total = accounts.field("TR1");
    ForeignProgram other(accounts.path());
    int runs = 0;
    Unit::run(accounts, [&](Unit& unit) {
        const Money seen = unit.record(accounts, 1).money(total);
        if (++runs == 1) {
            std::string account = other.read(1);
            other.add(account, "TR1", Money::fromUnits(3));
            other.write(1, account);
        }
        for (const RecordNumber number : {1, 2})
            unit.put(accounts, number, total, valueOf(seen));
    });
    EXPECT_EQ(runs, 2);
    EXPECT_EQ(totalOf(accounts, 2), Money::fromUnits(3));
}

TEST_F(UnitOfWork, ReportsARecordThatSomebodyKeepsLocked) {
    ClientFile client(path);
    const std::string before = faultsOf(client);
    {
        ForeignProgram accounts(client.accounts.path());
        for (RecordNumber i = 1; i <= Accounts; ++i)
            ASSERT_TRUE(accounts.holdRecord(i));
        try {
            client.post(1);
            ADD_FAILURE() << "written in spite of the lock";
        } catch (const TableError& error) {
            EXPECT_EQ(error.trouble, Trouble::InUse);
        }
    }
    EXPECT_EQ(faultsOf(client), "");
    EXPECT_EQ(liveEntries(client), 0);
    EXPECT_EQ(client.post(1), Written::Done);
}

// From one write on, nothing that makes a file longer works any more; then there is room again.
TEST_F(UnitOfWork, LeavesNothingOnAFullDisk) {
    ClientFile client(path);
    for (unsigned seed = 0; seed < 30; ++seed)
        client.post(seed);
    int failed = 0;
    for (const bool staysFull : {false, true}) {
        for (int change = 1;; ++change) {
            const int entries = liveEntries(client);
            int made = 0;
            File::onChange = [&](const File::Change& what) {
                if (++made < change || (made > change && !staysFull)) return;
                const bool isLonger =
                    what.what == std::string_view("create") ||
                    (what.what == std::string_view("write") &&
                     what.offset + std::int64_t(what.bytes.size()) > QFileInfo(what.path).size());
                if (isLonger || (!staysFull && what.what == std::string_view("write")))
                    throw TableError(Trouble::Full, what.path, "no room");
            };
            bool isWritten = true;
            try {
                client.post(unsigned(change));
            } catch (const TableError& error) {
                isWritten = false;
                ++failed;
                EXPECT_EQ(error.trouble, Trouble::Full);
            }
            File::onChange = nullptr;
            recover(client.accounts.path());
            ASSERT_EQ(faultsOf(client), "") << "change " << change << (staysFull ? " and on" : "");
            ASSERT_EQ(liveEntries(client), entries + isWritten);
            if (made < change) break;
        }
    }
    EXPECT_GE(failed, 10);
}

// Flushing is left out here: 20,000 units would take half a minute.
TEST_F(UnitOfWork, LosesNothingWhenTwoProgramsAddAtOnce) {
    constexpr int Times = 10'000;
    File::withoutFlush = true;
    const auto addAll = [&] {
        const Table accounts(path + "/CLIENT.B2");
        const Field &total = accounts.field("TR1"), &end = accounts.field("EB1");
        for (int i = 0; i < Times; ++i)
            Unit::run(accounts, [&](Unit& unit) {
                unit.add(accounts, 1, total, Money::fromCents(1));
                unit.add(accounts, 2, end, Money::fromCents(3));
            });
    };
    const pid_t one = startProcess(addAll), other = startProcess(addAll);
    EXPECT_TRUE(endedWell(one));
    EXPECT_TRUE(endedWell(other));
    const Table accounts(path + "/CLIENT.B2");
    EXPECT_EQ(totalOf(accounts, 1), Money::fromCents(2 * Times));
    EXPECT_EQ(accounts.record(2).money(accounts.field("EB1")),
              Money::fromUnits(2) + Money::fromCents(6 * Times));
}

}  // namespace
}  // namespace tables
