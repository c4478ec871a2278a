// The reset's rules, without a window.
#include "housekeeping/new_year/year_end.h"

#include <QThread>
#include <set>

#include "at_housekeeping.h"
#include "core/client/client_archives.h"
#include "core/client/follow_profile.h"
#include "core/files.h"
#include "core/ledger/archived_entries.h"
#include "core/ledger/stored_entries.h"
#include "housekeeping/new_year/unreset_archives.h"
#include "support/processes.h"
#include "support/refusal.h"
#include "tables/cursor.h"

namespace housekeeping {
namespace {

using core::Member;
using tables::Money;
using tables::Table;
using tables::Trouble;
using testing::ElementsAre;

struct ClosingTheYear : testing::Test {
    void reset(const ResetOptions& options = {.carriesForward = true}) const {
        core::followProfile();  // as each command does when it begins
        YearEnd year(stem, options);
        ASSERT_TRUE(year.writeArchive());
        year.beginNextYear();
        core::followProfile();
    }
    void unreset(const QDate& yearEnd) const {
        ASSERT_TRUE(putBackClientFile(platform::ZipArchive(unresetArchiveOf(stem, yearEnd)), "ABC",
                                      stem, core::NewClientFile::Others::Stay));
        core::followProfile();
    }
    void closeInto(const std::vector<std::pair<const char*, int>>& shares) const {
        core::Make_B(Member::ACCLOSE, stem);
        const Table ACCLOSE = openMember(stem, Member::ACCLOSE);
        for (tables::Cursor old(ACCLOSE); old.next();)
            tables::erase(ACCLOSE, old.number());
        for (const auto& [ACNO, PCT] : shares) {
            tables::Record row = ACCLOSE.newRecord();
            row.set(ACCLOSE.field("ACNO"), ACNO);
            row.set(ACCLOSE.field("PCT"), PCT);
            tables::append(ACCLOSE, row);
        }
    }

    const Quickly quickly;
    NewUser user;
    const QString stem = selectSampleClient();
};

TEST_F(ClosingTheYear, TwelveTimesWithThreeBooksAndThreeClosingAccounts) {
    setField(stem, Member::COPRO, 1, "NO_BOOKS", 3);
    closeInto({{"3003", 25}, {"3004", 35}, {"3005", 20}, {"3003", 20}});
    reset({});  // all begins at zero

    // Each year has a profit or a loss of so many times 10.01. Worked out here in cents.
    std::vector<std::string> states;
    std::vector<std::int64_t> sales;
    std::map<QString, std::vector<std::int64_t>> equity{
        {"3003", {0}}, {"3004", {0}}, {"3005", {0}}};
    for (int year = 1; year <= 12; ++year) {
        const std::int64_t result = (year % 3 ? -1001 : 1001) * year;
        addEntry(stem, "AJE001",
                 {{"1001", Money::fromCents(-result)}, {"4001", Money::fromCents(result)}});
        states.push_back(stateOf(stem));
        reset();
        sales.push_back(result);
        const auto share = [&](int percent) {
            return std::llround(double(result * percent) / 100);
        };
        const std::int64_t left = result - share(45) - share(35) - share(20);
        equity["3003"].push_back(equity["3003"].back() + share(45) + (left > 0 ? left : 0));
        equity["3004"].push_back(equity["3004"].back() + share(35));
        equity["3005"].push_back(equity["3005"].back() + share(20) + (left < 0 ? left : 0));

        const auto cents = [](std::int64_t all) {
            return Money::fromCents(all).toString().toStdString();
        };
        for (const QByteArray book : {"1", "2", "3"}) {
            const Table COA = openMember(stem, Member::COA);
            EXPECT_TRUE(core::netIncome(COA, COA.field("EB" + book)).isInBalance()) << year;
            for (const auto& [ACNO, begins] : equity)
                EXPECT_EQ(accountIn(stem, ACNO, "BB" + book), cents(begins.back())) << year;
            for (int back = 1; back <= std::min(year, 10); ++back) {
                const QByteArray PY = "PY" + QByteArray::number(back) + book;
                const auto then = std::size_t(year - back);
                EXPECT_EQ(accountIn(stem, "4001", PY), cents(sales[then])) << year;
                EXPECT_EQ(accountIn(stem, "3005", PY), cents(equity["3005"][then])) << year;
            }
        }
    }
    EXPECT_EQ(profileIn(stem, "YR_END PY1PROMPT PY10PROMPT"), "20371231 12/31/2036 12/31/2027");
    EXPECT_EQ(archivedRows(stem).size(), 4u + 24u);
    for (int year = 1; year <= 12; ++year) {
        unreset(QDate(2024 + year, 12, 31));
        EXPECT_EQ(stateOf(stem), states[std::size_t(year - 1)]) << year;
    }
}

TEST_F(ClosingTheYear, LeavesOtherBooksAndKeepsReferencesUnlessAsked) {
    const tables::RecordNumber cash = recordOf(stem, "1001");
    for (const char* field : {"BB3", "PY13"})
        setField(stem, Member::COA, cash, field, units(7));
    for (const char* field : {"WPREF1", "WPREF3"})
        setField(stem, Member::COA, cash, field, "A-1");
    reset({});
    EXPECT_EQ(accountIn(stem, "1001", "BB1 TR1 EB1 PY11 PY21 BB3 PY13 WPREF1 WPREF3"),
              "0.00 0.00 0.00 29000.00 12000.00 7.00 7.00 A-1 A-1");
    reset({.removesReferences = true});
    EXPECT_EQ(accountIn(stem, "1001", "WPREF1 WPREF3"), " ");
}

TEST_F(ClosingTheYear, MovesLabelsAndTheYearEnd) {
    setField(stem, Member::COPRO, 1, "YR_END", QDate(2023, 2, 28));
    int slot = 0;
    for (const char* label : {"A", " prior year 2", "C", "Prior Year 4", "Prior Year 5"})
        setField(stem, Member::COPRO, 1, "PY" + QByteArray::number(++slot) + "PROMPT", label);
    reset();
    EXPECT_EQ(profileIn(stem, "YR_END PY1PROMPT PY2PROMPT PY3PROMPT PY4PROMPT PY5PROMPT"),
              "20240229 02/28/2023 A C C Prior Year 5");
    reset();
    EXPECT_EQ(profileIn(stem, "YR_END"), "20250228");
    EXPECT_TRUE(core::exists(stem + "_29-Feb-2024__.ZRX"));
}

TEST_F(ClosingTheYear, ArchivesEachEntryOnceWithItsLinesTogether) {
    addEntry(stem, "AJE003", {{"6014", units(5)}, {"2001", units(-5)}});
    // Lines that lie apart, an entry that is not posted, a line without a header.
    setField(stem, Member::JTD, 6, "HTNO", "00001");
    setField(stem, Member::JTH, 2, "STATUS", false);
    setField(stem, Member::JTD, 5, "HTNO", "99999");
    reset();
    const std::vector<std::string> first = archivedRows(stem);
    EXPECT_THAT(first,
                ElementsAre("AJE001 6003 4000.00", "AJE001 1056 -4000.00", "AJE001 2001 -5.00",
                            "AJE002 9001 500.00", "AJE002 2091 -500.00"));
    EXPECT_EQ(Table(stem + ".B6A").layout().recordLength(), 368);

    unreset(QDate(2024, 12, 31));
    reset();
    EXPECT_EQ(archivedRows(stem), first);

    unreset(QDate(2024, 12, 31));
    setField(stem, Member::JTD, 4, "ACNO", "2001");
    setField(stem, Member::JTH, 2, "POST2BOOK", "100");
    reset();
    ASSERT_EQ(archivedRows(stem).size(), 7u);
    EXPECT_EQ(archivedRows(stem).back(), "AJE002 2001 -500.00");
    reset();
    const std::vector<core::EntryLine> latest = {{"9001", units(500)}, {"2001", units(-500)}};
    EXPECT_EQ(core::archivedEntries(stem, "01").back().lines, latest);
}

TEST_F(ClosingTheYear, ArchivesTheDepreciationOfTwoCarsWhole) {
    const std::vector<core::EntryLine> cars = {
        {"6003", units(5)}, {"1056", units(-5)}, {"6003", units(3)}, {"1056", units(-3)}};
    for (const char* which : {"in the first year that is archived", "in a later one"}) {
        addEntry(stem, "CARS", cars);
        reset();
        EXPECT_EQ(core::archivedEntries(stem, "01").back().lines, cars) << which;
        addEntry(stem, "CARS", {{"6003", units(1)}, {"1056", units(-1)}});
        reset();
        EXPECT_EQ(core::archivedEntries(stem, "01").back().lines.size(), 2u) << which;
    }
}

TEST_F(ClosingTheYear, IsRefusedBeforeTheOlderArchiveIsTouched) {
    writeFile(unresetArchiveOf(stem, QDate(2024, 12, 31)), "the older one");
    const auto refusal = [&] {
        const Content before = contentOf(core::settings().gcDataDir);
        const Trouble trouble = tables::refusal([&] { reset(); });
        EXPECT_TRUE(contentOf(core::settings().gcDataDir) == before);
        return trouble;
    };
    for (const core::MemberTable& member : core::memberTables()) {
        const tables::ForeignProgram colleague(memberPath(stem, member.member));
        EXPECT_EQ(refusal(), Trouble::InUse) << member.alias;
    }
    closeInto({{"4001", 100}});
    EXPECT_EQ(refusal(), Trouble::NotFound);
    closeInto({});
    EXPECT_EQ(refusal(), Trouble::Failed);
}

// Does each account hold what the stored lines post to it?
void expectBalancesOfLines(const QString& stem) {
    std::map<QString, Money> posted;
    const core::StoredEntries entries(stem, core::EntryKind::JournalEntry);
    for (const auto& [entry, line] : entries.linesOfBook(1))
        posted[line->ACNO] += line->AMT;
    for (const char* ACNO : {"6014", "2001"})
        EXPECT_EQ(accountIn(stem, ACNO, "JE1"), posted[ACNO].toString().toStdString());
}

TEST_F(ClosingTheYear, LosesNothingThatAColleagueSavesMeanwhile) {
    const QString end = user.path("end"), saved = user.path("saved");
    const pid_t colleague = tables::startProcess([&] {
        for (int count = 0; !QFile::exists(end); QThread::msleep(3)) {
            try {
                addEntry(stem, QString("C%1").arg(count + 1),
                         {{"6014", units(1)}, {"2001", units(-1)}});
                writeFile(saved, QByteArray(++count, '.'));
            } catch (
                const tables::TableError&) {  // he is told, and tries again, in the new year too
                core::followProfile();
            }
        }
    });
    const auto waitForEntries = [&] {
        for (const qint64 enough = QFileInfo(saved).size() + 3; QFileInfo(saved).size() < enough;)
            QThread::msleep(1);
    };
    waitForEntries();
    EXPECT_TRUE(core::packFiles(user.path("BACKUP.ZIP"), core::filesNamed(stem)));
    for (bool isReset = false; !isReset;) {
        try {
            reset();
            isReset = true;
        } catch (const tables::TableError& error) {
            EXPECT_EQ(error.trouble, Trouble::InUse) << error.what();
            isReset = error.trouble != Trouble::InUse;
        }
    }
    waitForEntries();
    writeFile(end, "");
    ASSERT_TRUE(tables::endedWell(colleague));

    std::multiset<QString> found;
    const auto count = [&] {
        const core::StoredEntries entries(stem, core::EntryKind::JournalEntry);
        for (const core::Entry& entry : entries.entries())
            if (entry.REFNO.startsWith('C')) found.insert(entry.REFNO);
        expectBalancesOfLines(stem);
    };
    count();
    unreset(QDate(2024, 12, 31));
    count();
    EXPECT_EQ(qint64(found.size()), QFileInfo(saved).size());
    EXPECT_EQ(std::set(found.begin(), found.end()).size(), found.size());

    ASSERT_TRUE(putBackClientFile(platform::ZipArchive(user.path("BACKUP.ZIP")), "ABC", stem,
                                  core::NewClientFile::Others::Go));
    expectBalancesOfLines(stem);
}

}  // namespace
}  // namespace housekeeping
