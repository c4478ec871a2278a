#include "core/client/client_files.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>
#include <chrono>
#include <functional>
#include <optional>
#include <random>
#include <thread>
#include <utility>

#include "core/client/client_archives.h"
#include "core/files.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"
#include "support/processes.h"
#include "support/stopped_machine.h"
#include "tables/cursor.h"
#include "tables/error.h"
#include "tables/memory_file.h"
#include "tables/set_lock.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {
namespace {

using tables::File;
using tables::TableError;
using tables::Trouble;

std::string namesOf(const Content& content) {
    std::string names;
    for (const auto& [name, bytes] : content)
        names += name.toStdString() + ' ';
    return names;
}

struct ClientFiles : testing::Test {
    ~ClientFiles() override { File::onChange = nullptr; }

    QString at(const QString& name) const { return settings().gcDataDir + name; }
    Content content() const { return contentOf(settings().gcDataDir); }

    Quickly quickly;
    NewUser user;
    Answers answers;
};

TEST_F(ClientFiles, ANewOneHasItsTablesItsIndexesAndThreeJournals) {
    Make_ZRV_Files(at("ABC"));
    EXPECT_EQ(namesOf(content()),
              "ABC.B1 ABC.B11 ABC.B2 ABC.B2X ABC.B3 ABC.B3X ABC.B4 ABC.B4X ABC.B5 ABC.B5X "
              "ABC.B6 ABC.B6X ABC.B7 ABC.B7X ABC.B8 ABC.B8X ");
    std::string journals;
    const tables::Table table = openMember(at("ABC"), Member::JRLS);
    for (tables::Cursor journal(table); journal.next();)
        journals += (journal.text(table.field("JCODE")) + ' ' + journal.text(table.field("DESC")) +
                     ' ' + journal.text(table.field("TYPE")) + ", ")
                        .toStdString();
    EXPECT_EQ(journals, "01 JOURNAL ENTRIES 3, 02 CASH RECEIPTS 1, 03 CASH DISBURSEMENTS 2, ");
    EXPECT_EQ(answers.texts,
              QStringList({" STEP 1 - CREATING DATA FILES ", " STEP 2 - CREATING INDEX FILES "}));
    EXPECT_EQ(answers.standingNotice, "");
}

TEST_F(ClientFiles, ACopyTakesThePlaceOfTheOldMembersAndOfNothingElse) {
    const QString abc = user.makeClient("ABC"), xyz = user.makeClient("XYZ", "Old Company");
    ASSERT_TRUE(QFile::rename(abc + ".B4", at("abc.b4")));  // as another system has written it
    writeFile(abc + ".VTB", "filter");
    writeFile(abc + ".XLS", "the accountant's own");
    writeFile(xyz + ".LST", "a choice of the old one");
    writeFile(xyz + ".XLS", "another one of his");
    const QDateTime longAgo(QDate(2025, 3, 5), QTime(12, 34, 56));
    QFile accounts(abc + ".B2");
    ASSERT_TRUE(accounts.open(QIODevice::ReadWrite));
    accounts.setFileTime(longAgo, QFile::FileModificationTime);
    accounts.close();

    copyClientFile(abc, at("xyz"));
    EXPECT_EQ(companyOf(xyz), "Miller & Sons");
    EXPECT_EQ(QFileInfo(xyz + ".B2").lastModified(), longAgo);
    const Content now = content();
    EXPECT_EQ(now.at("XYZ.VTB"), "filter");
    EXPECT_EQ(now.at("XYZ.XLS"), "another one of his");
    EXPECT_EQ(now.at("XYZ.B4"), now.at("abc.b4"));
    EXPECT_FALSE(now.contains("XYZ.LST"));
    EXPECT_EQ(now.size(), 2 * 18u);

    for (const QString& same : {abc, at("abc"), settings().gcDataDir + "../ZRVDATA/ABC"})
        EXPECT_THROW(copyClientFile(abc, same), TableError) << same.toStdString();
    EXPECT_EQ(content(), now);
}

TEST_F(ClientFiles, TheSelectedClientIsReadAgain) {
    const QString abc = user.makeClient("ABC"), xyz = user.makeClient("XYZ", "New Company");
    selectClient(abc);
    copyClientFile(xyz, at("OTHER"));
    EXPECT_EQ(selectedClient().gcCompany, "Miller & Sons");
    copyClientFile(xyz, abc);
    EXPECT_EQ(selectedClient().gcCompany, "New Company");
}

TEST_F(ClientFiles, WhatWeMayOnlyReadCanBeCopied) {
    const QString abc = user.makeClient("ABC");
    const auto readOnly = QFile::ReadOwner | QFile::ReadUser | QFile::ReadGroup | QFile::ReadOther;
    for (const QString& file : filesOf(abc))
        ASSERT_TRUE(QFile::setPermissions(file, readOnly));
    const QString folder = user.path("shared/");
    ASSERT_TRUE(QDir().mkpath(folder));
    for (const QString& open : {user.folder.path(), folder})
        QFile::setPermissions(open, QFile::Permissions(0x7777));
    EXPECT_TRUE(tables::runInProcess([&] {
        constexpr uid_t Nobody = 65534;
        if (geteuid() == 0 && seteuid(Nobody) != 0) throw std::runtime_error("still the owner");
        copyClientFile(abc, folder + "ABC");
    }));
    EXPECT_EQ(companyOf(folder + "ABC"), "Miller & Sons");
    EXPECT_EQ(contentOf(folder), content());
}

// Colleagues come to one client file by links, under another name, and by its own.
TEST_F(ClientFiles, WhatLinksLeadToIsReplacedInItsOwnFolder) {
    const QString abc = user.makeClient("ABC"), next = user.makeClient("NEXT", "Next Year");
    const QString link = user.path("MILLER");
    for (const QString& file : filesOf(abc))
        ASSERT_TRUE(QFile::link(file, link + file.sliced(abc.size())));
    const auto setAt = [](const QString& stem) {
        const tables::TableSet set = tables::setOf(memberPath(stem, Member::CTH));
        return set.owner + ' ' + set.sideFile;
    };
    EXPECT_EQ(setAt(link), setAt(abc));

    copyClientFile(next, link);
    EXPECT_EQ(companyOf(abc), "Next Year");
    Make_B(Member::CTH, link);
    Make_CDX(Member::CTH, link);
    tables::packTable(memberPath(link, Member::COA));
    for (const QString& file : filesOf(link))
        EXPECT_TRUE(QFileInfo(file).isSymbolicLink()) << file.toStdString();

    // What is done to the names leaves the files alone, wherever it ends.
    const Content before = content();
    EXPECT_TRUE(tables::runInProcess([&] {
        int renamed = 0;
        File::onChange = [&](const File::Change& change) {
            if (change.what == std::string_view("rename") && ++renamed == 5) _exit(0);
        };
        renameClientFile(link, "SMITH");
    }));
    const QString smith = user.path("SMITH");
    EXPECT_EQ(companyOf(smith), "Next Year");
    EXPECT_EQ(filesOf(smith).size(), filesOf(abc).size());
    eraseClientFile(smith);
    EXPECT_TRUE(filesOf(smith).isEmpty());
    EXPECT_EQ(content(), before);
}

TEST_F(ClientFiles, ColleaguesOfAGroupGoOnWithWhatOneOfThemHasReplaced) {
    // Only the administrator may give files away.
    const bool isRoot = geteuid() == 0;
    const uid_t maker = isRoot ? 65534 : geteuid();
    const gid_t Accountants = isRoot ? 4711 : getegid();
    const QString abc = user.makeClient("ABC"), next = user.makeClient("NEXT", "Next Year");
    writeFile(next + ".VTB", "the old one lacks it");
    for (const QString& file : filesOf(abc))
        ASSERT_EQ(chown(qPrintable(file), maker, Accountants) + chmod(qPrintable(file), 0660), 0);
    const auto expectShared = [&](const char* after) {
        for (const QString& file : filesOf(abc)) {
            const QFileInfo now(file);
            EXPECT_EQ(now.groupId(), Accountants) << after << ' ' << file.toStdString();
            EXPECT_EQ(now.permissions() & QFile::Permissions(0xFFF), QFile::Permissions(0x660))
                << after << ' ' << file.toStdString();
        }
    };
    writeFile(abc + ".LST", "his alone, by an older release"),
        chmod(qPrintable(abc + ".LST"), 0600);
    writeFile(next + ".LST", "");
    copyClientFile(next, abc);
    expectShared("a copy");
    tables::packTable(memberPath(abc, Member::COA));
    Make_CDX(Member::JTH, abc);
    expectShared("packing and indexing");
    QFile::remove(abc + ".B4X");
    openMember(abc, Member::CTH);
    expectShared("a lost index");
    for (const mode_t hidden : {0022, 0077}) {
        const mode_t before = umask(hidden);
        const auto restored = qScopeGuard([&] { umask(before); });
        QFile::remove(abc + ".B11");
        Make_B(Member::ACCLOSE, abc);
        expectShared("a missing table");
        QFile::remove(abc + ".B9");
        tables::createTable(abc + ".B9", *tables::Layout::parse("FILENAME C(40)"));
        expectShared("a consolidation");
        writeFile(abc + ".VTB", "his alone, by an older release"),
            chmod(qPrintable(abc + ".VTB"), 0600);
        tables::MemoryFile().write(abc + ".VTB");
        tables::MemoryFile().write(abc + ".LST");
        expectShared("a filter");
    }
    int removed = 0;
    File::onChange = [&](const File::Change& change) {
        if (change.what != std::string_view("remove") || change.path != sideFileOf(abc)) return;
        ++removed;
        EXPECT_EQ(QFileInfo(change.path).groupId(), Accountants);
    };
    setField(abc, Member::COPRO, 1, "COMPANY", "Smith");
    EXPECT_EQ(removed, 1);
}

TEST_F(ClientFiles, CopiesAndBackupsAreForWhoeverMayWorkWithTheClient) {
    const QString data = settings().gcDataDir;
    const QString abc = user.makeClient("ABC"), own = user.makeClient("OWN");
    for (const QString& file : filesOf(abc))
        chmod(qPrintable(file), 0660);
    for (const QString& file : filesOf(own))
        chmod(qPrintable(file), 0600);
    const auto rights = [](const QString& path) {
        struct stat status;
        return stat(qPrintable(path), &status) == 0 ? int(status.st_mode & 07777) : -1;
    };
    const struct {
        mode_t hidden;
        int folder, inFolder, newClient;
    } cases[] = {{0022, 0770, 0770, 0664}, {0077, 0770, 0770, 0600}, {0022, 0755, 0755, 0644}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.hidden + one.folder);
        const mode_t before = umask(one.hidden);
        const auto restored = qScopeGuard([&] { umask(before); });
        chmod(qPrintable(data), mode_t(one.folder));
        QDir(at("BACKUPS")).removeRecursively(), eraseClientFile(at("NEW"));
        ASSERT_TRUE(makeFolder(at("BACKUPS/")) && makeFolder(at("BACKUPS")));
        EXPECT_EQ(rights(at("BACKUPS")), one.inFolder);
        Make_ZRV_Files(at("NEW"));
        EXPECT_EQ(rights(at("NEW.B2")), one.newClient);
        for (const QString& client : {abc, own}) {
            const int its = client == abc ? 0660 : 0600;
            const QString copy = at("BACKUPS/COPY"), zip = at("BACKUPS/A.ZIP");
            copyClientFile(client, copy);
            EXPECT_EQ(rights(copy + ".B1"), its);
            EXPECT_EQ(rights(copy + ".B4X"), its);
            eraseClientFile(copy);
            packFiles(zip, filesNamed(client));
            EXPECT_EQ(rights(zip), its);
            QFile::remove(zip);
        }
    }
}

TEST_F(ClientFiles, ARenamedOneTakesItsArchivesAlong) {
    const QString abc = user.makeClient("ABC");
    const QString archives = at("UNRESETS/");
    ASSERT_TRUE(QDir().mkpath(archives));
    for (const char* name : {"ABC_2019.ZIP", "abc_2020.zip", "ABCD_2019.ZIP", "ABC_LAST.ZIP"})
        writeFile(archives + name, name);
    writeFile(archives + "NEW_2019.ZIP", "another client's");
    writeFile(at("ABC_31-Dec-2024__.ZRX"), "to un-reset him");
    writeFile(at("taken_31-dec-2024__.zrx"), "another client's");
    const Content before = content();
    EXPECT_THROW(renameClientFile(abc, "TAKEN"), TableError);
    EXPECT_EQ(content(), before);
    QFile::remove(at("taken_31-dec-2024__.zrx"));

    renameClientFile(abc, "NEW");
    EXPECT_FALSE(IS_DATA_FILE(abc + ".B1"));
    EXPECT_EQ(companyOf(at("NEW")), "Miller & Sons");
    EXPECT_TRUE(QFile::exists(at("NEW_31-Dec-2024__.ZRX")));
    EXPECT_FALSE(QFile::exists(at("ABC_31-Dec-2024__.ZRX")));
    EXPECT_EQ(namesOf(contentOf(archives)),
              "ABCD_2019.ZIP ABC_2019.ZIP ABC_LAST.ZIP NEW_2019.ZIP NEW_2020.zip ");
    EXPECT_THROW(renameClientFile(at("NEW"), "new"), TableError);

    writeFile(at("NEW_2_31-Dec-2024__.ZRX"), "another client's");
    eraseClientFile(at("NEW"));  // a new client of that name has none
    EXPECT_EQ(namesOf(content()), "NEW_2_31-Dec-2024__.ZRX ");

    const QString taken = at("TAKEN"), year = taken + "_31-Dec-2024__.ZRX";
    const QString laptop = user.path("laptop/");
    ASSERT_TRUE(QDir().mkpath(laptop));
    const struct {
        std::function<void()> replace;
        bool keepsYears;
    } cases[] = {{[&] { Make_ZRV_Files(taken); }, false},
                 {[&] { copyClientFile(user.makeClient("XYZ"), taken); }, false},
                 {[&] { copyClientFile(taken, laptop + "Taken"); }, true},
                 {[&] { copyClientFile(laptop + "Taken", taken); }, true}};  // he comes home
    for (const auto& one : cases) {
        writeFile(year, "to un-reset him");
        one.replace();
        EXPECT_EQ(QFile::exists(year), one.keepsYears) << &one - cases;
        EXPECT_TRUE(IS_DATA_FILE(taken + ".B1"));
    }
}

TEST_F(ClientFiles, ANameMayHoldAFullStop) {
    const QString abc = user.makeClient("ABC.OLD"), smith = user.makeClient("SMITH CO. 2024");
    EXPECT_THROW(renameClientFile(smith, "ABC.OLD"), TableError);
    renameClientFile(smith, "SMITH");
    EXPECT_EQ(content().size(), 2 * 16u);
    EXPECT_TRUE(IS_DATA_FILE(at("SMITH.B1")));
}

TEST_F(ClientFiles, OneThatSomebodyElseMakesMeanwhileIsNotReplaced) {
    const QString abc = user.makeClient("ABC"), xyz = user.makeClient("XYZ", "Old Company");
    const QString wanted = at("NEW");
    const std::function<void()> makers[] = {[&] { Make_ZRV_Files(wanted); },
                                            [&] { copyClientFile(xyz, wanted); },
                                            [&] { renameClientFile(xyz, "NEW"); }};
    for (const auto& make : makers) {
        bool isTaken = false;
        File::onChange = [&](const File::Change& change) {
            if (change.path != sideFileOf(wanted) || std::exchange(isTaken, true)) return;
            EXPECT_TRUE(tables::runInProcess([&] { copyClientFile(abc, wanted); }));
        };
        EXPECT_THROW(make(), TableError);
        File::onChange = nullptr;
        EXPECT_EQ(companyOf(wanted), "Miller & Sons");
        EXPECT_EQ(companyOf(xyz), "Old Company");
        EXPECT_EQ(answers.standingNotice, "");
        eraseClientFile(wanted);
    }
}

// An entry of one header and two lines, as a unit of work.
void post(const QString& stem) {
    const tables::Table headers = openMember(stem, Member::JTH),
                        lines = openMember(stem, Member::JTD);
    const auto numbered = [](const tables::Table& table, const char* field, std::int64_t number) {
        tables::Record record = table.newRecord();
        record.set(table.field(field), QString("%1").arg(number, 5, 10, QChar('0')));
        return record;
    };
    tables::Unit::run(headers, [&](tables::Unit& unit) {
        unit.append(headers, numbered(headers, "HTNO", headers.recordCount() + 1));
        for (int line = 1; line <= 2; ++line)
            unit.append(lines, numbered(lines, "DTNO", lines.recordCount() + line));
    });
}

TEST_F(ClientFiles, ACopyHoldsWholeEntriesWhateverOthersPostMeanwhile) {
    const QString abc = user.makeClient("ABC"), copy = at("COPY");
    const auto liveRecords = [&](Member member) { return openMember(copy, member).liveCount(); };
    for (int round = 0; round < 5; ++round) {
        const pid_t poster = tables::startProcess([&] {
            for (;;)
                try {
                    post(abc);
                } catch (const TableError& error) {  // it is being copied
                    if (error.trouble != Trouble::InUse) throw;
                }
        });
        while (openMember(abc, Member::JTH).recordCount() == 0)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        for (int copies = 0; copies < 3;) {
            try {
                copyClientFile(abc, copy);
                ++copies;
                ASSERT_EQ(liveRecords(Member::JTD), 2 * liveRecords(Member::JTH));
            } catch (const TableError& error) {
                ASSERT_EQ(error.trouble, Trouble::InUse) << error.what();
            }
        }
        kill(poster, SIGKILL);  // in the middle of an entry, sometimes
        EXPECT_FALSE(tables::endedWell(poster));
        copyClientFile(abc, copy);
        ASSERT_EQ(liveRecords(Member::JTD), 2 * liveRecords(Member::JTH));
        ASSERT_GT(liveRecords(Member::JTH), 0u);
    }
}

TEST_F(ClientFiles, TwoThatAreGivenOneNameAtTheSameTimeDoNotMix) {
    const QString stems[] = {user.makeClient("ABC"), user.makeClient("XYZ", "Old Company")};
    post(stems[0]);
    for (int round = 0; round < 30; ++round) {
        pid_t processes[2];
        for (int i = 0; i < 2; ++i)
            processes[i] = tables::startProcess([&] {
                try {
                    copyClientFile(stems[i], at("NEW"));
                } catch (const TableError& error) {
                    if (error.trouble != Trouble::InUse && error.trouble != Trouble::Failed) throw;
                }
            });
        for (const pid_t process : processes)
            ASSERT_TRUE(tables::endedWell(process));
        const bool isFirst = companyOf(at("NEW")) == "Miller & Sons";
        ASSERT_EQ(openMember(at("NEW"), Member::JTD).recordCount(), isFirst ? 2u : 0u);
        ASSERT_EQ(content().size(), 3 * 16u);
        eraseClientFile(at("NEW"));
    }
}

// Each operation, on a folder with ABC, XYZ and a file of the accountant's.
struct Operation {
    const char* name;
    std::function<void(const QString& folder)> run;
};
void PrintTo(const Operation& operation, std::ostream* out) { *out << operation.name; }

const Operation Operations[] = {
    {"Create", [](const QString& folder) { Make_ZRV_Files(folder + "NEW"); }},
    {"CreateOver", [](const QString& folder) { Make_ZRV_Files(folder + "XYZ"); }},
    {"Copy", [](const QString& folder) { copyClientFile(folder + "ABC", folder + "NEW"); }},
    {"CopyOver", [](const QString& folder) { copyClientFile(folder + "ABC", folder + "XYZ"); }},
    {"Rename", [](const QString& folder) { renameClientFile(folder + "XYZ", "NEW"); }},
    {"Erase", [](const QString& folder) { eraseClientFile(folder + "XYZ"); }},
    {"Replace",
     [](const QString& folder) {
         NewClientFile made(folder + "XYZ");
         Make_B(Member::COA, made.stem());
         Make_B(Member::JTD, made.stem());
         made.putInPlace(NewClientFile::Others::Stay);
     }},
};

struct EachOperation : ClientFiles, testing::WithParamInterface<Operation> {
    EachOperation() {
        user.makeClient("ABC");
        const QString xyz = user.makeClient("XYZ", "Old Company");
        const tables::Table accounts = openMember(xyz, Member::COA);
        tables::Record account = accounts.newRecord();
        tables::append(accounts, account);
        writeFile(xyz + ".LST", "a choice");
        writeFile(xyz + "_31-Dec-2024__.ZRX", "a closed year");
        writeFile(xyz + ".XLS", "the accountant's own");
        old = content();
    }
    void run() const { GetParam().run(settings().gcDataDir); }

    // Somebody looks for one of the client files, in his own letters.
    void checkNextOpening() {
        const QStringList names = {"xyz", "new", "abc"};
        for (int i = 0; i < 3; ++i)
            IS_DATA_FILE(at(names[(i + undone + finished) % 3]));
        const Content now = content();
        ASSERT_TRUE(now == old || now == wanted)
            << "after " << undone + finished << " changes: " << namesOf(now);
        ++(now == old ? undone : finished);
    }

    Content old, wanted;
    int undone = 0, finished = 0;
};

TEST_P(EachOperation, IsWholeOrNothingWhereverTheProgramIsKilled) {
    std::vector<Content> left;
    File::onChange = [&](const File::Change&) { left.push_back(content()); };
    run();
    File::onChange = nullptr;
    wanted = content();
    for (const Content& files : left) {
        restore(settings().gcDataDir, files);
        checkNextOpening();
    }
    EXPECT_GE(undone, 3);
    EXPECT_GE(finished, 3);
}

TEST_P(EachOperation, IsWholeOrNothingWhereverTheMachineStops) {
    File::withoutFlush = false;
    std::optional<tables::Recorder> recorder(settings().gcDataDir);
    run();
    File::onChange = nullptr;
    File::withoutFlush = true;
    wanted = content();
    std::mt19937 random(1);
    for (std::size_t change = 0; change <= recorder->changes(); ++change) {
        recorder->stopAfter(change, random, settings().gcDataDir);
        checkNextOpening();
    }
    EXPECT_GE(undone, 3);
    EXPECT_GE(finished, 3);
}

TEST_P(EachOperation, LeavesAloneWhatIsPutBackAfterTheProgramWasKilled) {
    if (std::string_view(GetParam().name) == "Replace")
        GTEST_SKIP() << "tables that came back cannot be told from those that were to be replaced";
    std::vector<Content> left;
    File::onChange = [&](const File::Change&) { left.push_back(content()); };
    run();
    File::onChange = nullptr;
    for (const Content& files : left) {
        restore(settings().gcDataDir, files);
        IS_DATA_FILE(at("NEW.B1"));
        for (const auto& [name, bytes] : old)
            if (name.startsWith("XYZ")) writeFile(at(name), bytes);
        Content wanted = content();
        std::erase_if(wanted, [](const auto& file) { return file.first.startsWith('.'); });
        for (const char* client : {"XYZ.B1", "NEW.B1"})
            IS_DATA_FILE(at(client));
        const Content now = content();
        ASSERT_TRUE(now == wanted) << namesOf(files) << "\nbecame\n" << namesOf(now);
    }
}

TEST_P(EachOperation, ChangesNothingOnAFullDisk) {
    int refused = 0;
    for (int last = 1;; last += 1 + last / 8) {
        restore(settings().gcDataDir, old);
        File::onChange = [left = last](const File::Change& change) mutable {
            const std::string_view what = change.what;
            if ((what == "write" || what == "create") && --left == 0)
                throw TableError(Trouble::Full, change.path, "no room");
        };
        try {
            run();
            break;
        } catch (const TableError& error) {
            ASSERT_EQ(error.trouble, Trouble::Full) << error.what();
        }
        File::onChange = nullptr;
        const Content now = content();
        ASSERT_EQ(namesOf(now), namesOf(old)) << "write " << last;
        ASSERT_TRUE(now == old) << "write " << last;
        ++refused;
    }
    EXPECT_GE(refused, 2);
}

TEST_P(EachOperation, NamesAFileThatSomebodyHasOpenAndTouchesNothing) {
    const bool usesXyz = std::string_view(GetParam().name) != "Create" &&
                         std::string_view(GetParam().name) != "Copy";
    for (const char* extension : {".B1", ".B5", ".B4X"}) {
        const QString busy = at(usesXyz ? "XYZ" : "ABC") + extension;
        if (std::string_view(GetParam().name) == "Create") break;
        int opened[2], over[2];
        ASSERT_TRUE(pipe(opened) == 0 && pipe(over) == 0);
        const pid_t other = tables::startProcess([&] {
            const auto file = File::open(busy);
            close(over[1]);
            char byte = 0;
            if (write(opened[1], &byte, 1) == 1 && read(over[0], &byte, 1) < 0) _exit(1);
        });
        char byte;
        ASSERT_EQ(read(opened[0], &byte, 1), 1);
        try {
            restore(settings().gcDataDir, old);
            run();
            ADD_FAILURE() << "not refused: " << extension;
        } catch (const TableError& error) {
            EXPECT_EQ(error.trouble, Trouble::InUse);
            EXPECT_EQ(error.file, busy);
        }
        for (const int end : {opened[0], opened[1], over[0], over[1]})
            close(end);
        EXPECT_TRUE(tables::endedWell(other));
        EXPECT_TRUE(content() == old) << extension << ": " << namesOf(content());
    }
}

INSTANTIATE_TEST_SUITE_P(, EachOperation, testing::ValuesIn(Operations),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
}  // namespace core
