#include "core/client/auto_archive.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>

#include "core/client/client_files.h"
#include "core/client/selection.h"
#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"
#include "support/processes.h"
#include "tables/memory_file.h"
#include "tables/unit.h"

namespace core {

namespace {

class AutoArchive : public testing::Test {
   protected:
    AutoArchive() {
        MAKE_CFG();
        settings().glAutoArc = true;
        stopClockAt(QDateTime(QDate(2026, 3, 5), QTime(17, 0)));
    }
    ~AutoArchive() {
        tables::File::onChange = {};
        stopClockAt({});
    }

    // As if the file had been written a while later, each time later still.
    void touch(const QString& path) {
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        ASSERT_TRUE(file.setFileTime(written = written.addSecs(5), QFile::FileModificationTime));
    }
    void renameCompany(const QString& stem, const QString& name) {
        setField(stem, Member::COPRO, 1, "COMPANY", name);
        touch(memberPath(stem, Member::COPRO));
    }
    static QStringList archived() { return QDir(settings().gcArcDir).entryList(QDir::Files); }
    static QString originalOf(const QString& copy) {
        return tables::MemoryFile::read(copy + ".BA").text("lcUnArcFile");
    }

    NewUser user;
    Answers answers;
    QDateTime written = QDateTime::currentDateTime();
    const QString abc = user.makeClient("ABC"), other = user.makeClient("OTHER");
    const QString copy = settings().gcArcDir + "ABC_03_05_2026";
};

}  // namespace

TEST_F(AutoArchive, TellsByTheTablesWhetherAClientHasChanged) {
    const struct {
        const char* extension;
        bool counts;
    } tables[] = {{".B1", true}, {".B2", true}, {".B3", true}, {".B4", false}, {".B5", true},
                  {".B6", true}, {".B7", true}, {".B8", true}, {".B11", false}};
    for (const auto& table : tables) {
        SELECT_FILE(abc, false);
        SAVE_BA_TIMES();
        EXPECT_FALSE(NEED_TO_ARCHIVE(abc));
        touch(abc + table.extension);
        EXPECT_EQ(NEED_TO_ARCHIVE(abc), table.counts) << table.extension;
    }
    SAVE_BA_TIMES();
    ASSERT_TRUE(QFile::remove(abc + ".B3"));
    EXPECT_TRUE(NEED_TO_ARCHIVE(abc));
    SAVE_BA_TIMES();
    EXPECT_FALSE(NEED_TO_ARCHIVE(abc));
    Make_B(Member::LUPS, abc);
    EXPECT_TRUE(NEED_TO_ARCHIVE(abc));

    // Who does not know makes a copy.
    SAVE_BA_TIMES();
    writeFile(settings().gcSysFiles + "AUTOARC.DBF", "damaged");
    EXPECT_TRUE(NEED_TO_ARCHIVE(abc));
    SAVE_BA_TIMES();
    SAVE_BA_TIMES();
    EXPECT_FALSE(NEED_TO_ARCHIVE(abc));
}

TEST_F(AutoArchive, CopiesAChangedClientWhenTheUserLeavesIt) {
    writeFile(abc + ".AJE", "1");
    writeFile(abc + ".XLS", "the accountant's own");
    SELECT_FILE(abc, false);
    SELECT_FILE(other, false);
    EXPECT_EQ(archived(), QStringList());

    SELECT_FILE(abc, false);
    renameCompany(abc, "First");
    SELECT_FILE(abc, false);
    EXPECT_EQ(archived(), QStringList());
    SELECT_FILE(other, false);
    EXPECT_EQ(originalOf(copy), abc);
    EXPECT_EQ(companyOf(copy), "First");
    EXPECT_TRUE(QFile::exists(copy + ".B2X"));
    EXPECT_TRUE(QFile::exists(copy + ".AJE"));
    EXPECT_FALSE(QFile::exists(copy + ".XLS"));

    // Later on that day.
    QFile::remove(abc + ".AJE");
    SELECT_FILE(abc, false);
    renameCompany(abc, "Second");
    SELECT_FILE(other, false);
    EXPECT_EQ(companyOf(copy), "Second");
    EXPECT_FALSE(QFile::exists(copy + ".AJE"));

    // A copy is not copied in its turn.
    const QStringList before = archived();
    SELECT_FILE(copy, false, false);
    renameCompany(copy, "Third");
    SELECT_FILE(other, false);
    EXPECT_EQ(archived(), before);

    settings().glAutoArc = false;
    SELECT_FILE(abc, false);
    renameCompany(abc, "Fourth");
    SELECT_FILE(other, false);
    EXPECT_EQ(companyOf(copy), "Third");
}

TEST_F(AutoArchive, LeavesTheCopyOfAnotherClientOfThatNameAlone) {
    QDir(user.folder.path()).mkdir("elsewhere");
    const QString namesake = user.makeClient("../elsewhere/ABC", "Namesake");
    selectedClient().gcFileSelected = abc;
    AUTO_ARCHIVE();
    selectedClient().gcFileSelected = namesake;
    answers.expect("UNABLE TO AUTO ARCHIVE FILE!");
    AUTO_ARCHIVE();
    EXPECT_TRUE(answers.texts.last().contains(namesake));
    EXPECT_EQ(originalOf(copy), abc);
    EXPECT_EQ(companyOf(copy), "Miller & Sons");

    // A client file that bears no mark may be anybody's.
    QFile::remove(copy + ".BA");
    selectedClient().gcFileSelected = abc;
    answers.expect("UNABLE TO AUTO ARCHIVE FILE!");
    AUTO_ARCHIVE();
}

TEST_F(AutoArchive, TheMarksTellWhoseTheCopiesAre) {
    const auto archiveOn = [&](const QString& client, int day) {
        stopClockAt(QDateTime(QDate(2026, 3, day), QTime(17, 0)));
        selectedClient().gcFileSelected = client;
        AUTO_ARCHIVE();
    };
    QDir(user.folder.path()).mkdir("elsewhere");
    const QString namesake = user.makeClient("../elsewhere/ABC", "Namesake");
    archiveOn(abc, 3), archiveOn(abc, 4), archiveOn(namesake, 6);
    const QStringList his = {"ABC_03_03_2026", "ABC_03_04_2026"};
    EXPECT_EQ(archiveCopiesOf(abc), his);
    EXPECT_EQ(archiveCopiesOf(namesake), QStringList("ABC_03_06_2026"));

    renameClientFile(abc, "NEW");
    const QString renamed = settings().gcDataDir + "NEW";
    markArchiveCopies(his, renamed);
    EXPECT_EQ(archiveCopiesOf(renamed), his);
    user.makeClient("ABC", "Who got the name");
    EXPECT_EQ(archiveCopiesOf(abc), QStringList());

    // They name a path that has gone: only his name tells who it was.
    markArchiveCopies(his, "Z:\\FORMERLY\\ABC");
    EXPECT_EQ(archiveCopiesOf(renamed), QStringList());
    EXPECT_EQ(archiveCopiesOf(abc), his);
    answers.expect("UNABLE TO AUTO ARCHIVE FILE!");
    archiveOn(abc, 4);
}

TEST_F(AutoArchive, KeepsTheEarlierCopyWhenANewOneFails) {
    selectedClient().gcFileSelected = abc;
    AUTO_ARCHIVE();
    const QStringList before = archived();
    renameCompany(abc, "Second");

    QString whatFails = "the archive folder " + settings().gcArcDir.toUpper() +
                        " can NOT be accessed at this time.";
    const auto fails = [&](const char* why) {
        SCOPED_TRACE(why);
        answers.expect("UNABLE TO AUTO ARCHIVE FILE!");
        AUTO_ARCHIVE();
        EXPECT_TRUE(answers.texts.last().startsWith(
            "NOTE - Auto archiving is turned ON; however, " + whatFails));
        EXPECT_EQ(answers.standingNotice, "");
        EXPECT_EQ(archived(), before);
        EXPECT_EQ(companyOf(copy), "Miller & Sons");
        EXPECT_EQ(originalOf(copy), abc);
    };
    for (const char* extension : {".B1", ".B8", ".tmp"}) {  // the mark comes last
        tables::File::onChange = [&](const tables::File::Change& change) {
            if (change.what == std::string("write") && change.path.endsWith(extension))
                throw tables::TableError(tables::Trouble::Full, change.path, "no room");
        };
        fails(extension);
    }
    tables::File::onChange = {};
    whatFails = "the file " + abc + " was NOT archived.";
    {
        const tables::Table held = openMember(abc, Member::COA, {.exclusive = true});
        fails("in use");
    }
    QFile::rename(abc + ".B3", abc + ".OLD");
    fails("a table is missing");
    QFile::rename(abc + ".OLD", abc + ".B3");
    // An older release, which knows nothing of our locks.
    tables::File::onChange = [&](const tables::File::Change& change) {
        if (change.what == std::string("create") && change.path.endsWith(".B5")) touch(abc + ".B2");
    };
    fails("written all the time");
    tables::File::onChange = {};

    // None of this keeps the user from another client.
    const QString folder = settings().gcArcDir;
    settings().gcArcDir = user.path("gone/");
    selectedClient().glFileSelected = true;
    answers.expect("UNABLE TO AUTO ARCHIVE FILE!");
    EXPECT_EQ(SELECT_FILE(other, false), other);
    settings().gcArcDir = folder;
}

TEST_F(AutoArchive, CopiesWhileColleaguesHaveTheClientOpen) {
    renameCompany(abc, "Second");
    selectedClient().gcFileSelected = abc;
    const tables::Table accounts = openMember(abc, Member::COA);
    // One of them writes once, with an older release.
    bool isWritten = false;
    tables::File::onChange = [&](const tables::File::Change& change) {
        if (isWritten || change.what != std::string("create") || !change.path.endsWith(".B5"))
            return;
        isWritten = true;
        writeFile(abc + ".AJE", "1");
    };
    AUTO_ARCHIVE();
    EXPECT_TRUE(isWritten);
    EXPECT_EQ(companyOf(copy), "Second");
    EXPECT_TRUE(QFile::exists(copy + ".AJE"));
}

TEST_F(AutoArchive, KnowsItsCopyOfAClientInAFolderOfAnyLetters) {
    QDir(user.folder.path()).mkdir(QString::fromUtf8("Иван Петров"));
    selectedClient().gcFileSelected = user.makeClient(QString::fromUtf8("../Иван Петров/ABC"));
    AUTO_ARCHIVE();
    renameCompany(selectedClient().gcFileSelected, "Second");
    AUTO_ARCHIVE();
    EXPECT_EQ(companyOf(copy), "Second");
}

TEST_F(AutoArchive, ColleaguesMayLeaveTheSameClientAtTheSameTime) {
    selectedClient().gcFileSelected = abc;
    std::vector<pid_t> colleagues;
    for (int i = 0; i < 4; ++i)
        colleagues.push_back(tables::startProcess([&] {
            AUTO_ARCHIVE();
            if (!answers.messages.empty())
                throw std::runtime_error(answers.texts.last().toStdString());
        }));
    for (const pid_t colleague : colleagues)
        EXPECT_TRUE(tables::endedWell(colleague));
    EXPECT_EQ(originalOf(copy), abc);
}

TEST_F(AutoArchive, MakesACopyThatFailedTheNextTime) {
    SELECT_FILE(abc, false);
    renameCompany(abc, "Second");
    {
        const tables::Table held = openMember(abc, Member::JRLS, {.exclusive = true});
        answers.expect("UNABLE TO AUTO ARCHIVE FILE!");
        SELECT_FILE(other, false);
    }
    SELECT_FILE(abc, false);
    SELECT_FILE(other, false);
    EXPECT_EQ(companyOf(copy), "Second");
    EXPECT_FALSE(NEED_TO_ARCHIVE(other));
}

TEST_F(AutoArchive, TellsThatAClientOutOfReachWasNotArchived) {
    const QString share = user.path("share"), away = user.path("away");
    ASSERT_TRUE(QDir().mkdir(share));
    const QString client = user.makeClient("../share/XYZ");
    SELECT_FILE(client, false);
    renameCompany(client, "Second");
    ASSERT_TRUE(QDir().rename(share, away));
    answers.expect("UNABLE TO AUTO ARCHIVE FILE!");
    SELECT_FILE(abc, false);
    EXPECT_TRUE(answers.texts.last().contains(client + " was NOT archived."));

    ASSERT_TRUE(QDir().rename(away, share));
    SELECT_FILE(client, false);
    SELECT_FILE(abc, false);
    EXPECT_EQ(companyOf(settings().gcArcDir + "XYZ_03_05_2026"), "Second");
}

TEST_F(AutoArchive, WarnsBeforeWorkInACopy) {
    selectedClient().gcFileSelected = "";
    EXPECT_TRUE(IS_BA());
    selectedClient().gcFileSelected = abc;
    EXPECT_TRUE(IS_BA());
    AUTO_ARCHIVE();
    selectedClient().gcFileSelected = copy;
    answers.expect("FILE_ARCHIVE_TEMP_MSG", Button::No);
    EXPECT_FALSE(IS_BA());
    answers.expect("FILE_ARCHIVE_TEMP_MSG", Button::Yes);
    EXPECT_TRUE(IS_BA());
}

}  // namespace core
