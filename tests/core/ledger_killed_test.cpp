// Two workstations save, change and delete entries in one client file, and are killed again and again.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <unistd.h>

#include <atomic>
#include <map>
#include <random>
#include <set>
#include <sstream>
#include <thread>

#include "small_books.h"
#include "support/processes.h"
#include "tables/cursor.h"
#include "tables/storage/table_file.h"

namespace core {

using tables::Cursor;
using tables::Money;
using tables::Table;

namespace {

constexpr EntryKind Kinds[] = {EntryKind::Receipt, EntryKind::Disbursement,
                               EntryKind::JournalEntry};

// What the workstations tell; it outlives them.
struct Tally {
    std::atomic<int> added, changed, removed, refused;
    int done() const { return added + changed + removed; }
    char trouble[400];
};

class Workstation {
   public:
    Workstation(const QString& stem, unsigned seed, Tally& told)
        : ledger_(stem), random_(seed), told_(told) {}

    void work() {
        const EntryKind kind = Kinds[below(3)];
        const tables::RecordNumber count = ledger_.headers(kind).recordCount();
        if (count == 0 || below(3) == 0) {
            Entry entry = anyEntry(kind);
            return note(ledger_.add(entry), told_.added);
        }
        // Mostly the latest ones, so that both work on the same.
        const StoredEntry stored =
            ledger_.read(kind, count - tables::RecordNumber(below(std::min(count, 20u))));
        if (below(2) == 0) return note(ledger_.remove(stored), told_.removed);
        Entry entry = anyEntry(kind);
        note(ledger_.replace(stored, entry), told_.changed);
    }

   private:
    unsigned below(unsigned limit) { return unsigned(random_() % limit); }

    Entry anyEntry(EntryKind kind) {
        static const char* const Accounts[] = {"1500", "2000", "3000", "4000", "6000", "A100"};
        static const char* const Books[] = {"100", "010", "110", "111", "000"};
        std::vector<EntryLine> lines(below(5));
        Money sum;
        for (EntryLine& line : lines) {
            line = {Accounts[below(6)], Money::fromCents(std::int64_t(below(200'000)) - 100'000)};
            sum += line.AMT;
        }
        const char* const books = Books[below(5)];
        if (kind == EntryKind::JournalEntry) {
            lines.push_back({"1000", -sum});
            Entry entry = journalEntry("AJE001", lines, books);
            entry.STATUS = below(4) != 0;
            return entry;
        }
        const QByteArray amount = sum.toString().toLatin1();
        return kind == EntryKind::Receipt ? receipt("R1", amount, lines, books)
                                          : disbursement("C1", amount, lines, books);
    }

    void note(const std::optional<Objection>& objection, std::atomic<int>& done) {
        if (!objection)
            ++done;
        else if (objection->message.title == "CHANGED BY ANOTHER USER!")
            ++told_.refused;
        else
            qstrncpy(told_.trouble, qPrintable(objection->message.text), sizeof told_.trouble);
    }

    Ledger ledger_;
    std::mt19937 random_;
    Tally& told_;
};

// Adds the lines of all posted entries to the totals, and tells which entries are not whole.
void addUp(const QString& stem, Member headerTable, Member lineTable, const char* total,
           std::map<QString, Money>& totals, std::ostream& faults) {
    const Table headers = openMember(stem, headerTable), lines = openMember(stem, lineTable);
    struct Whole {
        QString books;
        Money sum;
    };
    std::map<QString, Whole> entries;
    std::set<QString> numbers;
    for (Cursor header(headers); header.next();) {
        const QString HTNO = header.text(headers.field("HTNO"));
        const tables::Field* status = headers.findField("STATUS");
        const bool isPosted = !status || header.flag(*status);
        const QString books = isPosted ? header.text(headers.field("POST2BOOK")) : "000";
        if (!entries.insert({HTNO, {books, {}}}).second)
            faults << total << ": header " << HTNO.toStdString() << " twice\n";
    }
    for (Cursor line(lines); line.next();) {
        const QString DTNO = line.text(lines.field("DTNO"));
        if (!numbers.insert(DTNO).second)
            faults << total << ": line " << DTNO.toStdString() << " twice\n";
        const auto entry = entries.find(line.text(lines.field("HTNO")));
        if (entry == entries.end()) {
            faults << total << ": line " << DTNO.toStdString() << " without a header\n";
            continue;
        }
        const Money amount = line.money(lines.field("AMT"));
        entry->second.sum += amount;
        for (int book = 0; book < 3; ++book)
            if (entry->second.books[book] == '1')
                totals[line.text(lines.field("ACNO")) + total + QString::number(book + 1)] +=
                    amount;
    }
    for (const auto& [HTNO, entry] : entries)
        if (!entry.sum.isZero())
            faults << total << ": entry " << HTNO.toStdString() << " in part\n";
    for (const Table* table : {&headers, &lines})
        for (const auto& index : table->file().indexes())
            index->check();
}

std::string faultsOf(const QString& stem) {
    std::ostringstream faults;
    std::map<QString, Money> totals;
    addUp(stem, Member::CTH, Member::CTD, "TR", totals, faults);
    addUp(stem, Member::JTH, Member::JTD, "JE", totals, faults);
    const Table chart = openMember(stem, Member::COA);
    for (Cursor account(chart, "ACNO"); account.next();)
        for (const char* book : {"1", "2", "3"}) {
            const auto balance = [&](const char* name) {
                return account.money(chart.field(QByteArray(name) + book));
            };
            const QString ACNO = account.text(chart.field("ACNO"));
            for (const char* total : {"TR", "JE"})
                if (balance(total) != totals[ACNO + total + book])
                    faults << ACNO.toStdString() << ": " << total << book << " is wrong\n";
            if (balance("EB") != balance("BB") + balance("TR") + balance("JE"))
                faults << ACNO.toStdString() << ": EB" << book << " is wrong\n";
        }
    return faults.str();
}

}  // namespace

TEST(LedgerKilled, LeavesWholeEntriesAndRightBalances) {
    const Quickly quickly;
    NewUser user;
    const QString stem = makeBooks(user, 3);
    Tally& told = *static_cast<Tally*>(
        mmap(nullptr, sizeof(Tally), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    std::mt19937 random(2025);
    const auto start = [&] {
        return tables::startProcess([&told, &stem, seed = random()] {
            for (Workstation workstation(stem, unsigned(seed), told);;)
                workstation.work();
        });
    };
    const auto stop = [](std::initializer_list<pid_t> workstations) {
        for (const pid_t workstation : workstations)
            kill(workstation, SIGKILL);
        for (const pid_t workstation : workstations)
            tables::endedWell(workstation);
    };

    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(5);
    const auto wait = [&](const auto& until) {
        while (!until()) {
            ASSERT_LT(std::chrono::steady_clock::now(), end) << told.done() << " saves";
            std::this_thread::sleep_for(std::chrono::microseconds(random() % 500));
        }
    };
    int brokenOff = 0;
    for (int round = 1; round <= 10; ++round) {
        pid_t first = start(), second = start();
        for (int kills = 1; kills <= 5; ++kills) {
            wait([&] { return told.done() >= 300 * (round - 1) + 60 * kills; });
            stop({first});
            // The other one goes on from whatever was left.
            first = std::exchange(second, start());
        }
        wait([&] { return QFile::exists(sideFileOf(stem)); });
        stop({first, second});
        brokenOff += QFile::exists(sideFileOf(stem));
        ASSERT_EQ(faultsOf(stem), "") << "round " << round;
    }
    EXPECT_STREQ(told.trouble, "");
    for (const std::atomic<int>* done : {&told.added, &told.changed, &told.removed, &told.refused})
        EXPECT_GE(*done, 100);
    EXPECT_GE(brokenOff, 1);
}

}  // namespace core
