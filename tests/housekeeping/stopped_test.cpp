// What changes a client file here, stopped at each write and by a full disk.
#include "accounts/behind_account.h"
#include "at_housekeeping.h"
#include "core/client/auto_archive.h"
#include "core/client/client_archives.h"
#include "core/client/follow_profile.h"
#include "core/clock.h"
#include "core/ledger/account_numbers.h"
#include "core/ledger/balances.h"
#include "core/ledger/ledger.h"
#include "core/ledger/repost.h"
#include "housekeeping/archives/archive_copies.h"
#include "housekeeping/backup/restore.h"
#include "housekeeping/new_year/unreset_archives.h"
#include "housekeeping/new_year/year_end.h"
#include "support/every_write.h"
#include "support/full_disk.h"
#include "support/processes.h"
#include "support/random_client.h"

namespace housekeeping {
namespace {

using core::Member;

struct HousekeepingStopped : testing::Test {
    void expectOldOrNew(const std::function<void()>& command) {
        const QString folder = core::settings().gcDataDir;
        const Content files = contentOf(folder);
        const std::string before = stateOf(stem);
        expectAllOrNothing(
            folder, [&] { return toldBy(command); }, [&] { return stateOf(stem); });
        const std::string after = stateOf(stem);
        EXPECT_NE(after, before);

        int refusals = 0;
        for (const qint64 room : {0, 100, 1000, 10'000, 30'000}) {
            restore(folder, files);
            const Told told = (FullDisk(room), toldBy(command));
            refusals += told != Told::Done;
            const std::string state = stateOf(stem);
            EXPECT_TRUE((state == before && told != Told::Done) ||
                        (state == after && told != Told::NothingChanged))
                << room;
        }
        EXPECT_GT(refusals, 0);
    }
    void change() const {
        addEntry(stem, "LATER", {{"1000-01", units(5)}, {"1001-02", units(-5)}});
    }

    const Quickly quickly;
    NewUser user;
    const QString stem = selectRandomClient(user, {.accounts = 22, .entries = 5});
    const QString name = QFileInfo(stem).fileName();
};

TEST_F(HousekeepingStopped, Reset) {
    change();
    expectOldOrNew([&] {
        YearEnd(stem, {.carriesForward = true, .removesReferences = true}).beginNextYear();
    });
}

TEST_F(HousekeepingStopped, TheArchiveOfAReset) {
    const QString archive = unresetArchiveOf(stem, QDate(2025, 12, 31));
    writeFile(archive, "the older one");
    const Content before = contentOf(core::settings().gcDataDir);
    const auto members = std::size_t(core::filesOf(stem).size());
    const auto check = [&](const Stopped& stopped) {
        for (const QString& file : core::filesOf(stem))
            EXPECT_TRUE(readFile(file) == before.at(QFileInfo(file).fileName()));
        if (stopped.told != Told::Done && readFile(archive) == "the older one") return;
        EXPECT_EQ(platform::ZipArchive(archive).members().size(), members);
    };
    atEveryWrite(
        core::settings().gcDataDir,
        [&] { return toldBy([&] { YearEnd(stem, {}).writeArchive(); }); }, check);
}

TEST_F(HousekeepingStopped, UnReset) {
    YearEnd(stem, {}).writeArchive();
    YearEnd(stem, {}).beginNextYear();
    expectOldOrNew([&] {
        putBackClientFile(platform::ZipArchive(unresetArchiveOf(stem, QDate(2025, 12, 31))), name,
                          stem, core::NewClientFile::Others::Stay);
    });
}

TEST_F(HousekeepingStopped, Restore) {
    core::packFiles(user.path("B.ZIP"), core::filesNamed(stem));
    change();
    expectOldOrNew([&] {
        for (const auto& refusal :
             Restore(user.path("B.ZIP"), core::settings().gcDataDir).run().refused)
            throw refusal.error;
    });
}

// The power fails in the middle of a save, and takes a table with it.
TEST_F(HousekeepingStopped, ARestoreMendsWhatNoRecoveryCan) {
    const QString folder = core::settings().gcDataDir;
    const std::string packed = stateOf(stem);
    core::packFiles(user.path("B.ZIP"), core::filesNamed(stem));
    const Content whole = contentOf(folder);
    for (int change = 1;
         restore(folder, whole), tables::isKilledAt(change, [&] { this->change(); }); change += 4) {
        const Content left = contentOf(folder);
        for (const QString& lost : {stem + ".B2", stem + ".B7", core::sideFileOf(stem)})
            for (const bool isGone : {false, true}) {
                SCOPED_TRACE(qPrintable(QString("%1 %2 %3").arg(change).arg(lost).arg(isGone)));
                restore(folder, left);
                if (isGone)
                    QFile::remove(lost);
                else
                    writeFile(lost, QByteArray(3000, 'x'));
                for (const auto& refusal : Restore(user.path("B.ZIP"), folder).run().refused)
                    FAIL() << refusal.error.what();
                ASSERT_EQ(stateOf(stem), packed);
            }
    }
}

TEST_F(HousekeepingStopped, UnArchive) {
    Answers answers;
    core::AUTO_ARCHIVE();
    change();
    const ArchiveCopies copies;
    ASSERT_EQ(copies.ARCLIST.size(), 1u);
    const QString copy = copies.ARCLIST[0].text("FILENAME");
    expectOldOrNew([&] { copies.unarchive(copy); });
}

TEST_F(HousekeepingStopped, RepostOfJournalEntries) {
    change();
    setField(stem, Member::JTD, openMember(stem, Member::JTD).recordCount(), "AMT", units(6));
    expectOldOrNew([&] { core::repost(stem, core::EntryKind::JournalEntry); });
}

TEST_F(HousekeepingStopped, RepostOfCash) {
    for (const char* ACNO : {"1000-01", "1001-02"})
        setField(stem, Member::COA, recordOf(stem, ACNO), "TR1", units(1));
    expectOldOrNew([&] { core::repost(stem, core::EntryKind::Receipt); });
}

TEST_F(HousekeepingStopped, AccountLength) {
    expectOldOrNew([&] { core::AccountNumbers(stem).changeLength(6, "9999-9"); });
}

TEST_F(HousekeepingStopped, AccountNumber) {
    change();
    const tables::RecordNumber bank = recordOf(stem, "1000-01");
    expectOldOrNew([&] { core::AccountNumbers(stem).change(bank, "0999-01"); });
}

// What other rooms and screens write into a client file, each by one call.
struct Command {
    const char* what;
    std::function<void(const QString& stem)> run;
};
tables::Table chartOf(const QString& stem) { return openMember(stem, Member::COA); }
const Command Commands[] = {
    {"a book is added", [](const QString& stem) { setNumberOfBooks(stem, 3); }},
    {"an account is deleted",
     [](const QString& stem) {
         tables::Cursor account(chartOf(stem), "ACNO");
         while (account.next() && !accounts::eraseAccount(account.table(), account.number())) {
         }
     }},
    {"balances are copied into another book",
     [](const QString& stem) {
         core::Balances(chartOf(stem), 2).copy({1, 2, core::Balances::Kind::AdjustedTrial});
     }},
    {"a journal's entries go through another bank",
     [](const QString& stem) { core::Ledger(stem).moveBankLines("02", "1000-01", "1001-02"); }},
};
struct OtherCommands : HousekeepingStopped, testing::WithParamInterface<Command> {};
INSTANTIATE_TEST_SUITE_P(HousekeepingStopped, OtherCommands, testing::ValuesIn(Commands));

TEST_P(OtherCommands, LeaveTheOldClientFileOrTheNew) {
    SCOPED_TRACE(GetParam().what);
    change();
    setField(stem, Member::COA, 1, "JE3", 7);  // posted anew when the book comes back
    setField(stem, Member::COPRO, 1, "NO_BOOKS", 2);
    core::followProfile();
    const std::string before = stateOf(stem);
    expectAllOrNothing(
        core::settings().gcDataDir, [&] { return toldBy([&] { GetParam().run(stem); }); },
        [&] { return stateOf(stem); });
    EXPECT_NE(stateOf(stem), before);
}

}  // namespace
}  // namespace housekeeping
