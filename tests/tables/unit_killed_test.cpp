// A posting process that is killed: afterwards an entry is there whole or not at all.
#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>
#include <random>
#include <thread>

#include "client_file.h"
#include "neighbour.h"
#include "small_table.h"
#include "support/processes.h"
#include "tables/cursor.h"
#include "tables/file.h"

namespace tables {
using namespace std::chrono_literals;

namespace {

struct UnitKilled : testing::Test {
    WithClientRules rules;
    QTemporaryDir folder;
    const QString path = folder.path();
};

std::string faultsAfterOpening(const QString& path) {
    ClientFile client(path);
    return faultsOf(client);
}

void killAt(int change) {
    File::onChange = [left = change](const File::Change&) mutable {
        if (--left == 0) kill(getpid(), SIGKILL);
    };
}

// An entry as ClientFile::post() makes it, written step by step by a program of another kind.
void postElsewhere(ForeignProgram& accounts, ForeignProgram& headers, ForeignProgram& lines,
                   unsigned seed) {
    const auto next = [](const ForeignProgram& table, const char* field) {
        int highest = 0;
        for (RecordNumber i = 1; i <= table.count(); ++i)
            if (const std::string record = table.read(i); record[0] != '*')
                highest = std::max(highest, table.text(record, field).toInt());
        return QString("%1").arg(highest + 1, 5, 10, QChar('0'));
    };
    const Money amounts[] = {Money::fromCents(100 + seed % 1000), Money::fromCents(7 + seed % 90)};
    std::string header = headers.emptyRecord();
    const QString htno = next(headers, "HTNO");
    headers.set(header, "HTNO", htno);
    headers.set(header, "JCODE", "02");
    headers.set(header, "DATE", QString("202603%1").arg(1 + seed % 28, 2, 10, QChar('0')));
    headers.set(header, "AMT", (amounts[0] + amounts[1]).toString());
    headers.set(header, "DESC", QString("Entry %1").arg(seed));
    headers.append(header);
    for (int i = 0; i < 3; ++i) {
        const RecordNumber number = 1 + (seed + unsigned(i) * 13) % Accounts;
        const Money amount = i < 2 ? amounts[i] : -(amounts[0] + amounts[1]);
        std::string account = accounts.read(number);
        std::string line = lines.emptyRecord();
        lines.set(line, "HTNO", htno);
        lines.set(line, "DTNO", next(lines, "DTNO"));
        lines.set(line, "ACNO", accounts.text(account, "ACNO"));
        lines.set(line, "AMT", amount.toString());
        lines.append(line);
        accounts.add(account, "TR1", amount);
        accounts.add(account, "EB1", amount);
        accounts.write(number, account);
    }
}

std::chrono::microseconds timeForEntries(const QString& path, unsigned entries) {
    ClientFile client(path);
    const auto start = std::chrono::steady_clock::now();
    for (unsigned seed = 0; seed < entries; ++seed)
        client.post(seed);
    const auto time = std::chrono::steady_clock::now() - start;
    return std::min(std::chrono::duration_cast<std::chrono::microseconds>(time), 20'000us);
}

struct UnitKilledAtAnyMoment : UnitKilled, testing::WithParamInterface<unsigned> {};

TEST_P(UnitKilledAtAnyMoment, LeavesWholeEntries) {
    makeClientFile(path);
    Neighbour neighbour(path);
    std::mt19937 random(GetParam());
    const auto longest = timeForEntries(path, 3);  // on a slow machine, too
    int broken = 0;
    for (int round = 0; round < 60; ++round) {
        int started[2];
        ASSERT_EQ(pipe(started), 0);
        const pid_t poster = startProcess([&] {
            File::withoutFlush =
                round % 2;  // half of them die while they write, half while they wait
            ClientFile client(path);
            EXPECT_EQ(write(started[1], "!", 1), 1);
            for (unsigned seed = random();; ++seed)
                client.post(seed);
        });
        char byte;
        ASSERT_EQ(read(started[0], &byte, 1), 1);
        close(started[0]);
        close(started[1]);
        std::this_thread::sleep_for(std::chrono::microseconds(random() % longest.count()));
        kill(poster, SIGKILL);
        EXPECT_FALSE(endedWell(poster));

        broken += QFileInfo::exists(sideFileOf(path));
        if (round % 3 == 0) {
            ASSERT_EQ(faultsAfterOpening(path), "") << "round " << round;
        }
        ASSERT_EQ(neighbour.postAndCheck(random()), "") << "round " << round;
        ASSERT_EQ(faultsAfterOpening(path), "") << "round " << round;
    }
    EXPECT_GE(broken, 3) << "hardly any of them was killed in the middle of an entry";
}

INSTANTIATE_TEST_SUITE_P(Seeds, UnitKilledAtAnyMoment, testing::Range(1u, 5u));

// One after the other, each write is the last that the process gets to.
struct UnitKilledAtEachChange : UnitKilled {
    UnitKilledAtEachChange() { File::withoutFlush = true; }
    ~UnitKilledAtEachChange() override { File::withoutFlush = false; }

    using Work = std::function<void(ClientFile&, unsigned)>;
    // False when the work came to its end before.
    bool isKilledAt(int change, const Work& work) {
        return !runInProcess([&] {
            ClientFile client(path);
            killAt(change);
            work(client, unsigned(change));
        });
    }
    bool isBroken() const { return QFileInfo::exists(sideFileOf(path)); }

    void check(const Work& work) {
        makeClientFile(path);
        Neighbour neighbour(path);
        ASSERT_EQ(neighbour.postAndCheck(0), "");
        int broken = 0;
        for (int change = 1; isKilledAt(change, work); ++change) {
            broken += isBroken();
            if (change % 2) {
                ASSERT_EQ(faultsAfterOpening(path), "") << "change " << change;
            }
            ASSERT_EQ(neighbour.postAndCheck(unsigned(change)), "") << "change " << change;
        }
        EXPECT_GE(broken, 10);
    }
};

TEST_F(UnitKilledAtEachChange, OfAPostedEntry) {
    check([](ClientFile& client, unsigned seed) { client.post(seed); });
}

TEST_F(UnitKilledAtEachChange, OfARemovedEntry) {
    check([](ClientFile& client, unsigned) { client.removeFirstEntry(); });
}

// Whoever undoes the entry is killed as well, each time one write later.
TEST_F(UnitKilledAtEachChange, OfTheUndoing) {
    makeClientFile(path);
    int undoings = 0;
    for (int change = 1;; ++change) {
        const bool isKilled =
            isKilledAt(change, [](ClientFile& client, unsigned seed) { client.post(seed); });
        if (!isKilled) break;
        for (int last = 1; isBroken(); ++last) {
            ++undoings;
            runInProcess([&] {
                killAt(last);
                ClientFile client(path);
            });
        }
        ASSERT_EQ(faultsAfterOpening(path), "") << "change " << change;
    }
    EXPECT_GE(undoings, 100);
}

// Other programs write after the kill and before anybody undoes the entry: what they wrote stays.
TEST_F(UnitKilledAtEachChange, WithAForeignProgramInBetween) {
    makeClientFile(path);
    Neighbour neighbour(path);
    int entries = 0, foreignEntries = 0;
    for (int change = 1;; ++change) {
        const unsigned seed = unsigned(change);
        const RecordNumber headersBefore = ForeignProgram(path + "/CLIENT.B4").count();
        if (!isKilledAt(change, [](ClientFile& client, unsigned seed) { client.post(seed); }))
            break;
        // The foreign program does not keep the indexes: it may write where they are built anew.
        QFile side(sideFileOf(path));
        const QByteArray note = side.open(QIODevice::ReadWrite) ? side.readAll() : QByteArray();
        if (note.size() < 9 || note[8] != 'O') continue;
        {
            ForeignProgram accounts(path + "/CLIENT.B2"), headers(path + "/CLIENT.B4"),
                lines(path + "/CLIENT.B5");
            std::string account = accounts.read(1 + seed % Accounts);
            accounts.set(account, "ACNA", QString("Renamed %1").arg(seed));
            accounts.write(1 + seed % Accounts, account);
            // The accountant enters there, after a minute, what seems to be lost. Only if the process
            // died just between the mark and the new count can his header not be told from its own.
            const bool isUndecided = note.endsWith("A--") && headers.count() == headersBefore;
            postElsewhere(accounts, headers, lines, seed + isUndecided);
            ++foreignEntries;
            side.setFileTime(QDateTime::currentDateTime().addSecs(-60),
                             QFile::FileModificationTime);
        }
        if (change % 2) {
            ASSERT_EQ(faultsAfterOpening(path), "") << "change " << change;
        }
        ASSERT_EQ(neighbour.postAndCheck(seed), "") << "change " << change;

        ClientFile client(path);
        const Record account = client.accounts.record(1 + seed % Accounts);
        EXPECT_EQ(account.text(client.accounts.field("ACNA")), QString("Renamed %1").arg(seed));
        // The foreign entry and the neighbour's; the killed one if all of it had been written.
        const int added = liveEntries(client) - entries;
        ASSERT_TRUE(added == 2 || added == 3) << added << " entries, change " << change;
        entries += added;
    }
    EXPECT_GE(foreignEntries, 10);
}

// Drops the deleted records, as older releases do on some occasions.
void pack(const QString& path) {
    std::string packed;
    {
        const ForeignProgram table(path);
        for (RecordNumber i = 1; i <= table.count(); ++i)
            if (const std::string record = table.read(i); record[0] != '*') packed += record;
    }
    const auto layout = Layout::read(*File::open(path));
    const auto count = std::uint32_t(packed.size() / std::size_t(layout->recordLength()));
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(layout->headerBytes(count, false));
    file.write((packed + '\x1A').data(), qint64(packed.size()) + 1);
    QFile::remove(path + "X");
}

TEST_F(UnitKilledAtEachChange, FromATableThatIsPackedAfterwards) {
    int broken = 0;
    for (int change = 1;; ++change) {
        for (const char* name : {"/CLIENT.B2", "/CLIENT.B4", "/CLIENT.B5"})
            for (const char* index : {"", "X"})
                QFile::remove(path + name + index);
        makeClientFile(path);
        {
            ClientFile client(path);
            for (unsigned seed = 1; seed < 4; ++seed)
                client.post(seed);
            client.removeFirstEntry();
            erase(client.accounts, 20);
        }
        if (!isKilledAt(change, [](ClientFile& client, unsigned) { client.post(22); })) break;
        broken += isBroken();
        for (const char* name : {"/CLIENT.B2", "/CLIENT.B4", "/CLIENT.B5"})
            pack(path + name);
        ClientFile client(path);
        ASSERT_EQ(faultsOf(client), "") << "change " << change;
        ASSERT_GE(liveEntries(client), 2);
    }
    EXPECT_GE(broken, 10);
}

// A table that belongs to no set, and has a memo file.
TEST_F(UnitKilledAtEachChange, OfATableAlone) {
    setTableRules(nullptr);
    const QString notes =
        makeTable(path + "/NOTES.DBF", "NAME C(10), TEXT M", {row("")}, {{"NAME", "UPPER(NAME)"}});
    const auto rename = [&](const QString& name) {
        const Table table(notes);
        Record after = table.record(1);
        for (const char* field : {"NAME", "TEXT"})
            after.set(table.field(field), name);
        change(table, table.record(1), after);
    };
    rename("OLD");
    int kept = 0;
    for (int last = 1; kept == last - 1; ++last) {
        runInProcess([&] {
            killAt(last);
            rename("NEW");
        });
        const Table table(notes);
        const QString name = table.record(1).text(table.field("NAME"));
        EXPECT_EQ(table.record(1).text(table.field("TEXT")), name);
        EXPECT_TRUE(Cursor(table, "NAME").seekWhole(name));
        kept += name == "OLD";
    }
    EXPECT_GE(kept, 5);
    EXPECT_EQ(QDir(path).entryList({"*unit"}, QDir::Files | QDir::Hidden), QStringList());
}

}  // namespace
}  // namespace tables
