// The list of archive copies.
#include <QDir>

#include "at_housekeeping.h"
#include "core/client/auto_archive.h"
#include "core/client/client_files.h"
#include "core/client/selection.h"
#include "core/clock.h"
#include "core/files.h"
#include "housekeeping/archives/file_archive_temp_msg.h"
#include "housekeeping/archives/file_arclist.h"
#include "housekeeping/archives/file_arclist_maintenance.h"
#include "support/processes.h"
#include "support/sizes.h"
#include "tables/memory_file.h"

namespace housekeeping {
namespace {

using core::Button;
using core::Member;
using core::selectedClient;
using testing::HasSubstr;

struct Archives : AtHousekeeping {
    // Three copies of ABC; the one of March has an account length of 5.
    Archives() {
        archiveOn({2024, 2, 1});
        setField(stem, Member::COPRO, 1, "ACLEN", 5);
        inMarch = stateOf(stem);
        archiveOn({2024, 3, 14});
        setField(stem, Member::COPRO, 1, "ACLEN", 4);
        addEntry(stem, "LATER", {{"6014", units(5)}, {"2001", units(-5)}});
        archiveOn({2025, 1, 5});
    }
    ~Archives() override { core::stopClockAt({}); }

    static void archiveOn(const QDate& day) {
        core::stopClockAt(day.startOfDay());
        core::AUTO_ARCHIVE();
    }
    void mark(const QString& copy, const QString& original) const {
        tables::MemoryFile mark;
        mark.set("lcUnArcFile", original);
        mark.write(copy + ".BA");
    }
    QStringList copies() const {
        return QDir(folder).entryList({"*.B1"}).replaceInStrings(".B1", "");
    }
    void inList(int row, const std::function<void()>& steps, std::vector<Visit> others = {}) {
        others.insert(others.begin(), {"FILE_ARCLIST", [&] {
                                           control<classes::a_grid>("grdArchives")->goToRow(row);
                                           steps();
                                       }});
        run("file_arclist", others);
    }
    Visit deletesBefore(const QDate& date) {
        return {"FILE_ARCLIST_MAINTENANCE", [=, this] {
                    auto* picker = control<classes::a_cntdatepicker>("cntDate");
                    EXPECT_EQ(picker->date(), core::today().addDays(-14));
                    picker->setDate(date), press("cmdDelete");
                }};
    }

    const QString folder = core::settings().gcArcDir, march = folder + "ABC_03_14_2024";
    static constexpr int March = 2;  // by name
    std::string inMarch;
};

TEST_F(Archives, TheirScreensHaveRoom) {
    ArchiveCopies list;
    expectRoomForAll([&] { return std::make_unique<FILE_ARCLIST>(list); });
    expectRoomForAll([&] { return std::make_unique<FILE_ARCLIST_MAINTENANCE>(list); });
    expectRoomForAll([] { return std::make_unique<FILE_ARCHIVE_TEMP_MSG>(); });
}

TEST_F(Archives, OnlyTheClientsCopiesAreListedWithTheirMarks) {
    for (const char* name :
         {"ABC", "ABCD_03_14_2024", "ABC_SUBSIDIARY", "ABC_02_30_2024", "abc_02_02_2024"})
        core::copyClientFile(stem, folder + name);
    writeFile(march + ".B2", "rubbish"), QFile::remove(folder + "ABC_02_01_2024.B2");
    QStringList rows;
    for (const auto& row : ArchiveCopies().ARCLIST)
        rows += QString("%1 %2 %3")
                    .arg(row.text("FILENAME"), row.text("NO_BOOKS"))
                    .arg(std::min<qint64>(row.integer("ACCOUNTS"), 1));
    EXPECT_EQ(rows, QStringList({"ABC_01_05_2025 2 1", "ABC_02_01_2024 2 -2", "abc_02_02_2024 2 1",
                                 "ABC_03_14_2024 2 -1"}));
    answers.expect("CHART OF ACCOUNTS FILE CORRUPT!"), answers.expect("CHART OF ACCOUNTS MISSING!");
    inList(0, [&] { key(Qt::Key_Escape); });

    selectClient(user.makeClient("XYZ"));
    answers.expect("NO ARCHIVED FILES FOUND!");
    run("file_arclist");
}

TEST_F(Archives, ACopyIsSelectedAfterTheWarningAndThenPutBack) {
    FILE_ARCHIVE_TEMP_MSG warning;
    in(warning, [&] {
        press("cmdOK");
        EXPECT_TRUE(warning.llCancel);
        press("chkRead"), press("cmdOK");
    });
    EXPECT_FALSE(warning.llCancel);

    inList(March, [&] {
        answers.expect("FILE_ARCHIVE_TEMP_MSG", Button::No), press("cmdSelect");
        EXPECT_EQ(selectedClient().gcFileSelected, stem);
        answers.expect("FILE_ARCHIVE_TEMP_MSG", Button::Yes),
            answers.expect("FILE_CLIENT_INFORMATION");
        press("cmdSelect");
    });
    EXPECT_EQ(selectedClient().gcFileSelected, march);
    EXPECT_EQ(core::settings().gcLastFile[1], "1. " + stem);

    run("file_arclist", {{"FILE_ARCLIST", [&] {
                              auto* list = control<classes::a_grid>("grdArchives");
                              EXPECT_EQ(list->currentRow(), March);
                              list->goToRow(1);
                              answers.expect("UNARCHIVE FILE?", Button::Yes);
                              answers.expect("FILE UNARCHIVED"), press("cmdUnArchive");
                          }}});
    EXPECT_EQ(selectedClient().gcFileSelected, stem);
    EXPECT_EQ(copies(), QStringList("ABC_02_01_2024"));
}

TEST_F(Archives, ALookAtACopyDoesNotReplaceTodaysWithWhatWentWrongSince) {
    core::settings().glAutoArc = true;
    const QString todays = folder + "ABC_01_05_2025";
    const std::string thisMorning = stateOf(todays);
    addEntry(stem, "WRONG", {{"6014", units(9)}, {"2001", units(-9)}});
    for (const QString& next : {march, stem, todays, stem})
        ASSERT_EQ(core::SELECT_FILE(next, false), next);
    EXPECT_EQ(stateOf(todays), thisMorning);

    core::SELECT_FILE(user.makeClient("XYZ"), false);
    EXPECT_EQ(stateOf(todays), stateOf(stem));
}

TEST_F(Archives, UnArchiveErasesNewerCopiesOfTheSameFileAlone) {
    const QString namesake = user.path("ABC");
    core::copyClientFile(stem, namesake);
    archiveOn({2024, 11, 2});
    mark(folder + "ABC_11_02_2024", namesake);
    writeFile(stem + ".VTB", "a later filter");
    answers.expect("UNARCHIVE FILE?", Button::Yes), answers.expect("FILE UNARCHIVED");
    inList(March, [&] { press("cmdUnArchive"); });
    EXPECT_EQ(stateOf(stem), inMarch);
    EXPECT_EQ(selectedClient().gnACLEN, 5);
    EXPECT_TRUE(core::exists(stem + ".VTB"));
    EXPECT_FALSE(core::isArchiveCopy(stem));
    EXPECT_EQ(copies(), QStringList({"ABC_02_01_2024", "ABC_03_14_2024", "ABC_11_02_2024"}));
}

TEST_F(Archives, ACopySavedUnderAnotherNameIsAClientOfItsOwn) {
    const QString saved = core::settings().gcDataDir + "ABC OLD";
    core::copyClientFile(march, saved);
    EXPECT_FALSE(core::exists(saved + ".BA"));
    mark(saved, stem);  // as earlier releases have left it there
    selectClient(saved);
    answers.expect("NO ARCHIVED FILES FOUND!");
    run("file_arclist");
    archiveOn({2025, 1, 6});
    EXPECT_EQ(core::archiveCopiesOf(saved), QStringList("ABC OLD_01_06_2025"));
}

TEST_F(Archives, ACopyOfAClientThatHasMovedIsOfferedToHisFileInTheDataFolder) {
    mark(march, "Z:\\FORMERLY\\ABC");
    answers.expect("UNARCHIVE FILE?", Button::Yes), answers.expect("FILE UNARCHIVED");
    inList(March, [&] { press("cmdUnArchive"); });
    EXPECT_EQ(answers.messages[answers.messages.size() - 2].preferred, Button::No);
    EXPECT_EQ(stateOf(stem), inMarch);
}

TEST_F(Archives, ARefusedUnArchiveChangesNothing) {
    const Content whole = contentOf(folder), client = dataFiles();
    std::optional<tables::ForeignProgram> colleague;
    const std::pair<std::function<void()>, const char*> troubles[] = {
        {[&] { QFile::remove(march + ".B7"); }, "B7"},
        {[&] { writeFile(march + ".B5", readFile(march + ".B5").chopped(500)); }, "B5"},
        {[&] { writeFile(march + ".B6", readFile(march + ".B4")); }, "B6"},
        {[&] { colleague.emplace(stem + ".B2"); }, "ABC.B2"}};
    answers.meanwhile = [&] { writeFile(stem + ".VTB", "saved by a colleague"); };
    answers.expect("UNARCHIVE FILE?", Button::Yes), answers.expect("FILE NOT UNARCHIVED!");
    inList(March, [&] { press("cmdUnArchive"), press("cmdCancel"); });
    EXPECT_THAT(lastMessage(), HasSubstr("Another user has changed"));
    QFile::remove(stem + ".VTB");
    for (const auto& [trouble, told] : troubles) {
        restore(folder, whole);
        trouble();
        const Content before = contentOf(folder);
        answers.expect("UNARCHIVE FILE?", Button::Yes), answers.expect("FILE NOT UNARCHIVED!");
        inList(March, [&] { press("cmdUnArchive"), press("cmdCancel"); });
        EXPECT_THAT(lastMessage(), HasSubstr(told));
        EXPECT_THAT(lastMessage(), testing::Not(HasSubstr(".~")));
        EXPECT_TRUE(contentOf(folder) == before && dataFiles() == client) << told;
    }
}

TEST_F(Archives, MaintenanceErasesOlderCopiesAndNothingElse) {
    for (const char* name : {"ABC_SUBSIDIARY", "ABC_02_01_2024_03_01_2024"})
        core::copyClientFile(stem, folder + name);
    const auto maintains = [&](const QDate& before, const std::vector<const char*>& told) {
        answers.expect("DELETE ARCHIVE FILES?", Button::Yes);
        for (const char* title : told)
            answers.expect(title);
        inList(0, [&] { press("cmdMaintenance"), press("cmdCancel"); }, {deletesBefore(before)});
    };
    maintains({2024, 2, 1}, {"NOTHING TO DELETE"});
    {
        const tables::ForeignProgram colleague(march + ".B2");
        maintains({2024, 3, 15}, {"ARCHVIE FILES DELETED", "SOME ARCHIVE FILES WERE NOT DELETED!"});
        EXPECT_TRUE(answers.texts.contains("There were 1 archive FILE(s) successfully deleted!"));
        EXPECT_THAT(lastMessage(), HasSubstr("ABC_03_14_2024"));
    }
    EXPECT_EQ(stateOf(march), inMarch);
    selectClient(march);
    maintains({2026, 1, 1}, {"ARCHVIE FILES DELETED"});
    EXPECT_EQ(copies(),
              QStringList({"ABC_02_01_2024_03_01_2024", "ABC_03_14_2024", "ABC_SUBSIDIARY"}));

    selectClient(stem);
    answers.expect("DELETE ARCHIVE FILES?", Button::Yes), answers.expect("ARCHVIE FILES DELETED");
    answers.expect("NO ARCHIVE SELECTED!");
    inList(0, [&] { press("cmdMaintenance"), press("cmdUnArchive"), press("cmdSelect"); },
           {deletesBefore({2026, 1, 1})});
    EXPECT_EQ(QDir(folder).entryList({"ABC_03_14_2024*"}), QStringList());
}

TEST_F(Archives, AfterMaintenanceNoCommandTurnsToACopyThatWasNotMarked) {
    const auto marked = [&] { return control<classes::a_grid>("grdArchives")->currentRow(); };
    answers.expect("DELETE ARCHIVE FILES?", Button::Yes), answers.expect("ARCHVIE FILES DELETED");
    inList(March,
           [&] {
               press("cmdMaintenance");
               EXPECT_EQ(marked(), 1);  // without February's
               press("cmdCancel");
           },
           {deletesBefore({2024, 3, 1})});
    answers.expect("DELETE ARCHIVE FILES?", Button::Yes), answers.expect("ARCHVIE FILES DELETED");
    inList(1,
           [&] {
               press("cmdMaintenance");
               for (const char* command : {"cmdUnArchive", "cmdSelect"})
                   answers.expect("NO ARCHIVE SELECTED!"), press(command);
               EXPECT_EQ(marked(), -1);
               press("cmdCancel");
           },
           {deletesBefore({2024, 4, 1})});
    EXPECT_EQ(copies(), QStringList("ABC_01_05_2025"));
}

}  // namespace
}  // namespace housekeeping
