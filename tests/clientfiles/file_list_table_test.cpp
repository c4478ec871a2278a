#include <gmock/gmock.h>
#include <sys/inotify.h>

#include <QScopeGuard>

#include "clientfiles/listed_clients.h"
#include "core/clock.h"
#include "support/every_write.h"
#include "tables/structure.h"

namespace clientfiles {
namespace {

using core::Button;
using core::Member;
using testing::ElementsAre;
using testing::IsEmpty;

struct FileList : ListedClients {
    static void refresh(bool agrees = true) {
        FileListTable().FL_REFRESH(
            FileListTable::Folders::All,
            {[=](const QString&) { return agrees; }, [=](const ListedFile&) { return agrees; }});
    }
    static void addAccounts(const QString& stem, int many) {
        const tables::Table chart = core::openMember(stem, Member::COA);
        for (int i = 0; i < many; ++i) {
            tables::Record account = chart.newRecord();
            tables::append(chart, account);
        }
    }
    const QDateTime later = QDateTime::currentDateTime().addSecs(3600);
};

TEST_F(FileList, IsFilledFromTheDataFolderAtFirst) {
    const QString abc = user.makeClient("ABC", QString(50, 'z'));
    addAccounts(abc, 3);
    tables::erase(core::openMember(abc, Member::COA), 2);
    setField(abc, Member::COPRO, 1, "ENTITY", "S");
    setWritten(abc + ".B2", QDateTime({2024, 3, 5}, {14, 30, 15}));
    // An older release, whose profile lacks most fields; in small letters.
    tables::createTable(data + "old.b1",
                        *tables::Layout::parse("COMPANY C(48), A C(225), B C(225), "
                                               "C C(225), D C(225)"));
    writeFile(data + ".~HALF.B1", "is being written");

    answers.expect("CHART OF ACCOUNTS FILE MISSING!");
    const tables::RowList rows = openFileList()->rows("FILENAME");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(ListedFile::of(rows[0]).stem(), abc);
    EXPECT_EQ(rows[0].text("COMPANY"), QString(40, 'z'));
    EXPECT_EQ(rows[0].date("YR_END"), QDate(2025, 12, 31));
    const tables::Table table(FileListTable::path());
    EXPECT_EQ(table.record(1).time(table.field("TIMESTAMP")),
              QDateTime({2024, 3, 5}, {14, 30, 15}));
    EXPECT_THAT(listed("VERSION"), ElementsAre("6.0", "1.0"));
    EXPECT_THAT(listed("ENTITY"), ElementsAre("Sub S Corp", ""));
    EXPECT_THAT(listed("NO_BOOKS"), ElementsAre("2", ""));
    EXPECT_THAT(listed("ACCOUNTS"), ElementsAre("2", "-2"));
    EXPECT_EQ(rows[1].date("LAST_MODI"), core::today());
    EXPECT_EQ(table.layout().recordLength(), 467);
    EXPECT_TRUE(isAlwaysRefreshed());
    EXPECT_EQ(answers.standingNotice, "");
}

TEST_F(FileList, OnlyDamagedFilesAreCalledCorrupt) {
    for (const char* name : {"A", "B", "C", "D", "E"})
        user.makeClient(name, name);
    openFileList();
    writeFile(data + "A.B1", "no table");
    writeFile(data + "B.B2", "no table");
    for (const char* name : {"C", "D"}) {
        setField(data + name, Member::COPRO, 1, "COMPANY", "Changed");
        setWritten(data + name + ".B2", later);
    }
    {
        const Colleague one(data + "C.B1", {.exclusive = true});
        const Colleague other(data + "D.B2", {.exclusive = true});
        const Colleague third(data + "E.B2");
        answers.expect("CHART OF ACCOUNTS FILE CORRUPT!");
        refresh();
        FileListTable().FL_QUICKREFRESH();
        EXPECT_THAT(listed("COMPANY"), ElementsAre("File is corrupted!", "B", "C", "D", "E"));
        EXPECT_THAT(listed("ACCOUNTS"), ElementsAre("0", "-1", "0", "0", "0"));
    }
    FileListTable().FL_QUICKREFRESH();
    EXPECT_THAT(listed("COMPANY").mid(2), ElementsAre("Changed", "Changed", "E"));
}

TEST_F(FileList, AClientInUseAtTheFirstFillIsReadLater) {
    user.makeClient("ABC", "Miller");
    {
        const Colleague colleague(data + "ABC.B1", {.exclusive = true});
        openFileList();
        EXPECT_THAT(listed("COMPANY"), ElementsAre(""));
    }
    FileListTable().FL_QUICKREFRESH();
    EXPECT_THAT(listed("COMPANY"), ElementsAre("Miller"));
}

TEST_F(FileList, TheQuickRefreshOpensOnlyClientsWhoseChartWasWritten) {
    for (const char* name : {"A", "B", "C"})
        user.makeClient(name);
    QFile::rename(data + "B.B2", data + "b.b2");
    openFileList();
    QFile::remove(data + "C.B2");

    const auto openedByRefresh = [&] {
        const int watch = inotify_init1(IN_NONBLOCK);
        EXPECT_GE(inotify_add_watch(watch, QFile::encodeName(data), IN_OPEN), 0);
        openFileList()->FL_QUICKREFRESH();
        alignas(inotify_event) char events[4096];
        QStringList opened;
        for (ssize_t at = 0, end = read(watch, events, sizeof events); at < end;) {
            const auto* event = reinterpret_cast<const inotify_event*>(events + at);
            if (event->len) opened += event->name;
            at += ssize_t(sizeof *event + event->len);
        }
        close(watch);
        return opened;
    };
    EXPECT_THAT(openedByRefresh(), IsEmpty());
    // An hour back: another time zone, or the clock was set.
    for (const char* accounts : {"2", "4"}) {
        addAccounts(data + "B", 2);
        setWritten(data + "b.b2", *accounts == '2' ? later : later.addSecs(-3600));
        EXPECT_THAT(openedByRefresh(), ElementsAre("B.B1", "b.b2"));
        EXPECT_THAT(listed("ACCOUNTS"), ElementsAre("0", accounts, "0"));
        EXPECT_THAT(openedByRefresh(), IsEmpty());
    }
}

TEST_F(FileList, TheQuickRefreshTellsOneSecondInAnyTimeZone) {
    const QString abc = user.makeClient("ABC");
    const auto zone = qScopeGuard([] { qunsetenv("TZ"), tzset(); });
    openFileList();
    for (const char* name : {"EST5EDT,M3.2.0,M11.1.0", "IST-5:30"}) {
        qputenv("TZ", name), tzset();
        const QDateTime written({2024, 7, 5}, {23, 59, 59, 900});
        setWritten(abc + ".B2", written);
        refresh();
        setField(abc, Member::COPRO, 1, "COMPANY", name);
        FileListTable().FL_QUICKREFRESH();
        EXPECT_NE(listed("COMPANY").first(), name);
        setWritten(abc + ".B2", written.addMSecs(100));
        FileListTable().FL_QUICKREFRESH();
        EXPECT_EQ(listed("COMPANY").first(), name);
    }
}

TEST_F(FileList, AFullRefreshAsksAboutNewFilesAndAboutThoseGoneFromOtherFolders) {
    for (const char* name : {"GONE", "REMOVED", "STAYS"})
        user.makeClient(name);
    const QString away = makeIn(folder("other"), "AWAY");
    openFileList()->ADD_FILE(away + ".B1");
    FileListTable().remove(data + "removed");
    core::eraseClientFile(data + "GONE");
    core::eraseClientFile(away);
    user.makeClient("NEW");

    refresh(false);
    EXPECT_THAT(listed(), ElementsAre("AWAY", "REMOVED", "STAYS"));
    refresh(true);
    EXPECT_THAT(listed(), ElementsAre("NEW", "REMOVED", "STAYS"));
}

TEST_F(FileList, ADataFolderOutOfReachKeepsItsRows) {
    user.makeClient("ABC");
    openFileList();
    ASSERT_TRUE(QDir().rename(data, user.path("unplugged")));
    answers.expect("DATA FOLDER NOT AVAILABLE!");
    refresh();
    EXPECT_THAT(listed(), ElementsAre("ABC"));
}

TEST_F(FileList, WhatAColleagueListsDuringARefreshStaysAndIsNotListedTwice) {
    openFileList();
    user.makeClient("ABC");
    const auto meanwhile = [&](const QString&) {
        ADD_FILE(data + "ABC.B1");
        ADD_FILE(user.makeClient("XYZ") + ".B1");
        return true;
    };
    FileListTable().FL_REFRESH(FileListTable::Folders::Data, {meanwhile, {}});
    EXPECT_THAT(listed(), ElementsAre("ABC", "XYZ"));
}

TEST_F(FileList, FilesAreKnownByFolderAndNameInAnyLetters) {
    const QString other = folder("Łódź é");
    const QString ab = makeIn(other, "Ab");
    makeIn(other, "Abc");
    FileListTable list = *openFileList();
    EXPECT_EQ(list.HOWMANY_UM(other), 2);
    list.ADD_FILE(other + "Abc.B1");
    EXPECT_FALSE(list.IN_FILELIST(ab + ".B1"));
    EXPECT_TRUE(list.IN_FILELIST(user.path("ŁÓDź É/ABC.b1")));
    list.ADD_FILE(other + "ABC.B1");
    EXPECT_EQ(list.HOWMANY_UM(other), 1);
    list.ADD_FOLDER(other);
    EXPECT_THAT(listed(), ElementsAre("Ab", "Abc"));
    EXPECT_THAT(listed("FOLDER"), ElementsAre(other, other));
}

TEST_F(FileList, NamesAndFoldersWithoutRoomAreNotListed) {
    const QString forty(40, 'A');
    user.makeClient(forty);
    user.makeClient(forty + 'B');
    answers.expect("FILE CAN NOT BE LISTED!");
    FileListTable list = *openFileList();
    EXPECT_TRUE(answers.messages.back().text.contains(data + forty + 'B'));
    EXPECT_FALSE(list.IN_FILELIST(data + forty + "B.B1"));
    answers.expect("FILE CAN NOT BE LISTED!");
    list.ADD_FILE(makeIn(folder(QString(80, 'f')), "ABC") + ".B1");
    answers.expect("FILE CAN NOT BE LISTED!");
    list.ADD_FILE(makeIn(folder(QString(31, QChar(u'ж'))), "ABC") + ".B1");
    EXPECT_TRUE(answers.messages.back().text.contains("counts as six characters"));
    EXPECT_THAT(listed(), ElementsAre(forty));
}

TEST_F(FileList, MindsNoLetterCaseInAnyAlphabet) {
    for (const char* name : {"Zed", "acme", "ABC", "Dvořák"})
        user.makeClient(name);
    FileListTable list = *openFileList();
    EXPECT_THAT(listed(), ElementsAre("ABC", "acme", "Dvořák", "Zed"));
    // Windows lists a new client in capitals, and its folder then tells the name as it was typed.
    list.rename(data + "Dvořák", "DVOŘÁK");
    EXPECT_TRUE(list.IN_FILELIST(data + "Dvořák.B1"));
    refresh(false);
    EXPECT_THAT(listed(), ElementsAre("ABC", "acme", "DVOŘÁK", "Zed"));
}

TEST_F(FileList, RemovedRowsArePackedAwayWhenNobodyElseHasTheList) {
    user.makeClient("A"), user.makeClient("B");
    openFileList()->remove(data + "A");
    const auto records = [] { return tables::Table(FileListTable::path()).recordCount(); };
    {
        const Colleague colleague(FileListTable::path());
        FL_PACKFILE();
        FileListTable list;
        answers.expect("UNABLE TO CLEAN FILE!");
        EXPECT_FALSE(list.FL_CLEANUP());
        EXPECT_EQ(list.FL_COUNT(), 1);
        EXPECT_TRUE(list.llPackFile);
        EXPECT_EQ(records(), 2u);
    }
    FileListTable list;
    EXPECT_TRUE(list.FL_CLEANUP());
    EXPECT_EQ(records(), 1u);
    EXPECT_TRUE(list.IN_FILELIST(data + "B.B1"));
    answers.expect("CLEAN-UP COMPLETED!");
    EXPECT_TRUE(list.FL_CLEANUP());
}

TEST_F(FileList, AChangeThatIsCutShortLeavesAListThatIsNotDamaged) {
    user.makeClient("A"), user.makeClient("B");
    openFileList();
    expectAllOrNothing(
        core::settings().gcSysFiles,
        [&] { return toldBy([&] { FileListTable().rename(data + "A", "ZED"); }); },
        [] { return (listed() + listed("FILENAME", "FOLDFILE")).join(' ').toStdString(); });
}

TEST_F(FileList, OnlyADamagedListIsOfferedToBeMadeAnew) {
    user.makeClient("ABC");
    openFileList();
    {
        const Colleague colleague(FileListTable::path(), {.exclusive = true});
        EXPECT_THROW(openFileList(), tables::TableError);  // after the question to try again
    }
    const QString file = FileListTable::path(),
                  index = core::settings().gcSysFiles + "ZRV_FILES.CDX";
    const std::function<void()> damages[] = {
        [&] { writeFile(file, "damaged"); }, [&] { writeFile(index, "damaged"); },
        [&] { QFile::remove(index); },
        [&] { tables::changeFields(file, tables::parseFields("FOLDER C(120), FILENAME C(60)")); },
        [&] { writeFile(file, readFile(file).replace(4, 1, "\4")); }};  // its last rows are gone
    for (const auto& damage : damages) {
        SCOPED_TRACE(&damage - damages);
        damage();
        const QByteArray damaged = readFile(file);
        ADD_FILE(data + "ABC.B1");
        answers.expect("FILE LIST TABLE CORRUPTED!", Button::No);
        answers.expect("ABORT RE-CREATE FILE LIST TABLE!");
        EXPECT_FALSE(openFileList());
        EXPECT_EQ(readFile(file), damaged);
        answers.expect("FILE LIST TABLE CORRUPTED!", Button::Yes);
        EXPECT_TRUE(openFileList());
        EXPECT_THAT(listed(), ElementsAre("ABC"));
    }
}

}  // namespace
}  // namespace clientfiles
