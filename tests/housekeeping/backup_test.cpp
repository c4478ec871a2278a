// Backups, and all the ways by which a client file comes back, with what can go wrong on them.
#include <QDir>

#include "at_housekeeping.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_archives.h"
#include "core/client/selection.h"
#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "core/files.h"
#include "housekeeping/backup/backup_ask.h"
#include "housekeeping/backup/backup_contents.h"
#include "housekeeping/backup/file_backrest_wizard.h"
#include "housekeeping/backup/file_backup_option.h"
#include "housekeeping/backup/file_backup_restore_option.h"
#include "printing/preview.h"
#include "support/full_disk.h"
#include "support/other_programs.h"
#include "support/processes.h"
#include "support/sizes.h"

namespace housekeeping {
namespace {

using core::Button;
using core::Member;
using core::selectedClient;
using core::settings;
using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

using Steps = std::function<void()>;

struct Backups : AtHousekeeping {
    Backups() { core::stopClockAt(QDate(2025, 3, 4).startOfDay()); }
    ~Backups() override { core::stopClockAt({}); }

    void backUp(const Steps& steps = [] {}) {
        run("file_backrest_wizard", {{"FILE_BACKUP_1", [&] { press("cmdNext"); }},
                                     {"FILE_BACKUP_OPTION", [&] { steps(), press("cmdNext"); }}});
    }
    // Into the data folder. Answers are expected in `steps`.
    Visit restoring(const QString& archive, const Steps& steps) {
        return {"FILE_BACKUP_RESTORE_OPTION", [=, this] {
                    answers.expect("Select Backup File", archive);
                    press("cmdSource"), press("opgRestoreFolder_2");
                    steps();
                    press("cmdNext");
                }};
    }
    void restoreFrom(const QString& archive, const Steps& steps) {
        run("FILE_BACKUP_RESTORE_OPTION", {restoring(archive, steps)});
    }
    void expectRestored(bool overwrites, Button lists = Button::No) {
        if (overwrites) answers.expect("OVERWRITE CLIENT FILES?", Button::Yes);
        answers.expect("RESTORE COMPLETED!");
        answers.expect("ADD FILES TO FILE LISTING?", lists);
    }
    QString copyOfSample(const char* name) {
        core::copyClientFile(stem, data + name);
        return data + name;
    }
    static std::vector<std::string> namesIn(const QString& archive) {
        std::vector<std::string> names;
        for (const auto& row : contentsOf(platform::ZipArchive(archive)))
            names.push_back(row.text("FILENAME").toStdString());
        return names;
    }
    // With Python's zipfile as `z`, which stores any name.
    static void addTo(const QString& archive, const QString& statement) {
        const auto answer = other_programs::run(
            other_programs::interpreter("python3"),
            {"-c", "import sys, zipfile\nwith zipfile.ZipFile(sys.argv[1], 'a') as z: " + statement,
             archive});
        ASSERT_TRUE(answer.isFine) << answer.errors;
    }

    const QString data = settings().gcDataDir;
    const QString proposed = settings().gcBU_Dest + "ZRV_BACKUP_03_04_2025.ZIP";
    const QString zip = user.path("B.ZIP");
};

TEST_F(Backups, TheirScreensHaveRoom) {
    BackupChoices choices;
    classes::Wizard wizard(2);
    expectRoomForAll([&] { return std::make_unique<FILE_BACKUP_1>(wizard, choices); });
    wizard.lnFormNo = 2;
    expectRoomForAll([&] { return std::make_unique<FILE_BACKUP_OPTION>(wizard, choices); });
    expectRoomForAll([&] { return std::make_unique<FILE_BACKUP_RESTORE_OPTION>(wizard, choices); });
    expectRoomForAll([] {
        return std::make_unique<BACKUP_ASK>(
            "Change Account Length",
            "Changing the account length could result in significant changes to your data file.  "
            "We strongly recommend that you make a backup before proceeding!");
    });
}

TEST_F(Backups, ThreeClientsComeBackAfterADisaster) {
    const QString erased = copyOfSample("ERASED"), rubbish = copyOfSample("RUBBISH");
    const std::string packed = stateOf(stem);
    writeFile(data + "LETTER.DOCX", "Dear Sir"), writeFile(data + "older.zip", "an older backup");
    answers.expect("BACKUP COMPLETED!");
    backUp();
    EXPECT_TRUE(other_programs::run("unzip", {"-t", proposed}).isFine);
    EXPECT_THAT(namesIn(proposed),
                testing::AllOf(Contains("LETTER.DOCX"), Not(Contains("OLDER.ZIP"))));
    for (const QString& client : {stem, erased, rubbish})
        EXPECT_EQ(profileIn(client, "LAST_BU"), "20250304");
    EXPECT_EQ(selectedClient().gdLast_BU, core::today());

    const QString gone = copyOfSample("GONE");
    clientfiles::openFileList()->remove(erased);
    core::eraseClientFile(gone), core::eraseClientFile(erased);
    writeFile(rubbish + ".B2", QByteArray(5000, 'x')), QFile::remove(rubbish + ".B7");
    addEntry(stem, "LATER", {{"6014", units(5)}, {"2001", units(-5)}});
    setField(stem, Member::COPRO, 1, "ACLEN", 9), core::loadProfileOf(stem);
    writeFile(stem + ".VTB", "a later filter"), writeFile(data + "LETTER.DOCX", "Dear Madam");

    const Content broken = dataFiles();
    restoreFrom(proposed, [&] { answers.expect("OVERWRITE CLIENT FILES?", Button::No); });
    EXPECT_THAT(lastMessage(), HasSubstr("\nABC, RUBBISH\n"));
    EXPECT_EQ(answers.messages.back().preferred, Button::No);
    EXPECT_TRUE(dataFiles() == broken);

    restoreFrom(proposed, [&] {
        answers.expect("OVERWRITE CLIENT FILES?", Button::Yes);
        answers.expect("EXISTING FILES WERE KEPT");
        expectRestored(false, Button::Yes);
    });
    EXPECT_EQ(selectedClient().gnACLEN, 4);
    EXPECT_FALSE(core::exists(stem + ".VTB"));
    EXPECT_EQ(readFile(data + "LETTER.DOCX"), "Dear Madam");
    QStringList listed;
    for (const auto& row : clientfiles::FileListTable().rows("FILENAME"))
        if (row.integer("ACCOUNTS") > 0) listed += row.text("FILENAME");
    EXPECT_EQ(listed, QStringList({"ABC", "ERASED", "RUBBISH"}));
    for (const QString& client : {stem, erased, rubbish}) {
        EXPECT_EQ(stateOf(client), packed);
        EXPECT_EQ(core::SELECT_FILE(client, false), client);
    }
}

TEST_F(Backups, OneClientGoesWhereItIsWantedAndTheFolderIsRemembered) {
    const QString other = copyOfSample("ABC_12_01_2024"), folder = user.path("Łódź") + '/';
    QDir().mkpath(folder);
    writeFile(stem + ".XLSX", "hers");
    run("file_backrest_wizard",
        {{"FILE_BACKUP_1", [&] { press("cmdNext"); }},
         {"FILE_BACKUP_OPTION",
          [&] {
              press("opgFiles_2");
              EXPECT_EQ(text("txtZipFile"), "ABC_BACKUP_03_04_2025");
              control<QLineEdit>("txtZipFile")->setText("Before the audit");
              press("opgFiles_1"), press("opgFiles_2");
              EXPECT_EQ(text("txtZipFile"), "Before the audit");
              answers.expect("Backup Destination Drive and/or Directory?", folder);
              press("cmdBackTo");
              EXPECT_EQ(cursor(), "txtZipFile");
              for (const auto& [name, title] : {std::pair("", "BACKUP FILENAME NOT ENTERED!"),
                                                {"../X", "INVALID BACKUP FILENAME!"}}) {
                  control<QLineEdit>("txtZipFile")->setText(name);
                  answers.expect(title), press("cmdNext");
                  EXPECT_EQ(cursor(), "txtZipFile");
              }
              control<QLineEdit>("txtZipFile")->setText("X.OLD");
              press("cmdPrior");
          }},
         {"FILE_BACKUP_1", [&] { press("cmdNext"); }},
         {"FILE_BACKUP_OPTION", [&] {
              EXPECT_FALSE(control("cmdSource")->isEnabled());
              answers.expect("BACKUP COMPLETED!"), press("cmdNext");
          }}});
    EXPECT_THAT(lastMessage(), AllOf(HasSubstr((folder + "X.OLD.ZIP").toStdString()),
                                     HasSubstr("now the Backup Folder")));
    EXPECT_EQ(namesIn(folder + "X.OLD.ZIP").size(), std::size_t(core::filesOf(stem).size() + 1));
    EXPECT_EQ(profileIn(other, "LAST_BU"), "");
    settings().gcBU_Dest.clear();
    core::CFG_TO_MEM();
    EXPECT_EQ(settings().gcBU_Dest, folder);

    restoreFrom(folder + "X.OLD.ZIP", [&] { press("opgRestoreFolder_3"), expectRestored(false); });
    EXPECT_THAT(answers.texts.at(answers.texts.size() - 2).toStdString(),
                HasSubstr("were NOT changed:\n\nABC"));
    EXPECT_EQ(stateOf(folder + "ABC"), stateOf(other));
    EXPECT_EQ(readFile(folder + "ABC.XLSX"), "hers");
}

TEST_F(Backups, ABackupLeavesItselfOutAndStandsWithoutAStamp) {
    writeFile(data + "BAD.B1", "no table");
    copyOfSample("OLD");
    QFile::remove(data + "OLD.B2");
    settings().gcBU_Dest = data;
    for (const bool isThere : {false, true}) {
        if (isThere) answers.expect("OVERWRITE BACKUP FILE?", Button::Yes);
        answers.expect("DATE OF BACKUP NOT RECORDED!"), answers.expect("BACKUP COMPLETED!");
        backUp([&] { press("chkExcludeZips"); });
        EXPECT_EQ(namesIn(data + "ZRV_BACKUP_03_04_2025.ZIP").size(), dataFiles().size() - 1);
    }
    EXPECT_THAT(answers.messages.end()[-2].text.toStdString(),
                AllOf(HasSubstr("BAD.B1\n( "), HasSubstr("OLD.B1\n( OLD.B2:  ")));
    EXPECT_EQ(profileIn(stem, "LAST_BU"), "20250304");
}

// Or the lock that keeps an entry from being packed in part would be let go between its tables.
TEST_F(Backups, WhoeverKeepsTheOlderOneTypesAnotherName) {
    writeFile(proposed, "the older one");
    answers.expect("OVERWRITE BACKUP FILE?", Button::No), answers.expect("BACKUP COMPLETED!");
    backUp([&] {
        press("cmdNext");
        EXPECT_EQ(cursor(), "txtZipFile");
        control<QLineEdit>("txtZipFile")->setText("SECOND");
    });
    EXPECT_EQ(readFile(proposed), "the older one");
    EXPECT_THAT(namesIn(settings().gcBU_Dest + "SECOND.ZIP"), Contains("ABC.B1"));
}

TEST_F(Backups, TwoColleaguesDoNotReplaceEachOthers) {
    tables::File::onChange = [&](const tables::File::Change& change) {
        if (change.what != std::string_view("create") || QFile::exists(proposed)) return;
        QFile theirs(proposed);  // who chose the same new name at the same moment
        EXPECT_TRUE(theirs.open(QFile::WriteOnly) && theirs.write("theirs") > 0);
    };
    answers.expect("NO BACKUP WAS MADE!");
    backUp();
    tables::File::onChange = {};
    EXPECT_THAT(lastMessage(), HasSubstr("ZRV_BACKUP_03_04_2025.ZIP"));
    EXPECT_EQ(readFile(proposed), "theirs");
    EXPECT_EQ(contentOf(settings().gcBU_Dest).size(), 1u);
}

TEST_F(Backups, AClientsFilesArePackedTogetherWhateverTheirLetters) {
    copyOfSample("XYZ");
    ASSERT_TRUE(QFile::rename(stem + ".B7", data + "abc.b7"));
    core::packFiles(zip, core::filesIn(data));
    const platform::ZipArchive archive(zip);
    EXPECT_TRUE(std::ranges::is_partitioned(
        archive.members(), [](const auto& member) { return core::isNamed(member.path, "ABC"); }));
}

TEST_F(Backups, OneThatFailsLeavesTheOlderOneAndNoDate) {
    writeFile(proposed, "the older one");
    const Content before = dataFiles(), backups = contentOf(settings().gcBU_Dest);
    std::optional<FullDisk> full;
    tables::Table held;
    const std::pair<Steps, const char*> troubles[] = {
        {[&] { thenCancelWorkAt(30); }, "cancelled"},
        {[&] { full.emplace(3000); }, "ZRV_BACKUP_03_04_2025.ZIP"},
        {[&] { held = openMember(stem, Member::JTD, {.exclusive = true}); }, "ABC.B7"}};
    for (const auto& [trouble, told] : troubles) {
        answers.expect("OVERWRITE BACKUP FILE?", Button::Yes),
            answers.expect("NO BACKUP WAS MADE!");
        backUp(trouble);
        full.reset(), held.close();
        EXPECT_THAT(lastMessage(), HasSubstr(told));
        EXPECT_TRUE(dataFiles() == before && contentOf(settings().gcBU_Dest) == backups) << told;
    }
}

TEST_F(Backups, OneOfAnotherProgramInSmallLettersIsRestoredByItsName) {
    const std::string packed = stateOf(stem);
    QStringList files;
    for (const char* client : {"abc", "abd"})
        for (const QString& file : core::filesOf(stem)) {
            files += user.path(client + file.sliced(stem.size()).toLower());
            QFile::copy(file, files.back());
        }
    ASSERT_TRUE(other_programs::run("zip", QStringList{"-jq", zip} + files).isFine);
    addEntry(stem, "LATER", {{"6014", units(5)}, {"2001", units(-5)}});

    restoreFrom(zip, [&] {
        press("opgOneAll_2");
        answers.expect("FILE NAME TO RESTORE NOT ENTERED!"), press("cmdNext");
        type("AB.");
        answers.expect("FILENAME CONTAINS AN EXTENSION!"), press("cmdNext");
        control<QLineEdit>("txtOneFile")->setText("AB?");
        answers.expect("NOTHING WAS RESTORED!");
    });
    EXPECT_THAT(lastMessage(), HasSubstr("abc, abd"));  // he may have had another name then
    restoreFrom(zip, [&] { press("opgOneAll_2"), type("Abc"), expectRestored(true); });
    EXPECT_EQ(stateOf(stem), packed);
    EXPECT_EQ(dataFiles().size(), std::size_t(core::filesOf(stem).size()));
}

TEST_F(Backups, AClientInASubFolderOfTheArchiveComesBackAsAWholeToo) {
    const std::string packed = stateOf(stem);
    addTo(zip, "[z.write(f, 'Clients/' + f.split('/')[-1]) for f in ['" +
                   core::filesOf(stem).join("', '") + "']]");
    const QString below = data + "Clients/ABC";
    restoreFrom(zip, [&] { expectRestored(false, Button::Yes); });
    EXPECT_EQ(stateOf(below), packed);
    EXPECT_THAT(answers.texts.join('|').toStdString(),
                HasSubstr("but here:\n\n" + below.toStdString()));
    EXPECT_TRUE(clientfiles::openFileList()->IN_FILELIST(below + ".B1"));

    addEntry(below, "LATER", {{"6014", units(5)}, {"2001", units(-5)}});
    QFile::remove(below + ".B7");
    restoreFrom(zip, [&] { press("opgOneAll_2"), type("abc"), expectRestored(true); });
    EXPECT_EQ(stateOf(below), packed);
}

TEST_F(Backups, NothingIsRestoredThroughALinkedSubFolder) {
    const QString elsewhere = user.path("elsewhere/");
    QDir().mkpath(elsewhere);
    ASSERT_TRUE(QFile::link(elsewhere, data + "Clients"));
    addTo(zip, "z.writestr('Clients/ABC.TXT', 'x')");
    restoreFrom(zip, [&] { answers.expect("RESTORE NOT COMPLETED!"); });
    EXPECT_THAT(lastMessage(), HasSubstr("Clients/ABC.TXT"));
    EXPECT_TRUE(contentOf(elsewhere).empty());
}

TEST_F(Backups, WhatAKilledBackupHasLeftIsNeitherPackedNorKept) {
    const QString left = settings().gcBU_Dest + "ZRV06_1_0123456789ab.TMP",
                  busy = data + "ZRV06_2_0123456789ab.TMP";
    for (const QString& file : {left, busy})
        writeFile(file, "half");
    QFile old(left);
    ASSERT_TRUE(
        old.open(QFile::ReadWrite) &&
        old.setFileTime(QDateTime::currentDateTime().addDays(-1), QFile::FileModificationTime));
    old.close();
    backUp([&] { answers.expect("BACKUP COMPLETED!"), press("opgFiles_1"); });
    EXPECT_FALSE(QFile::exists(left));
    EXPECT_TRUE(QFile::exists(busy));
    EXPECT_THAT(namesIn(QDir(settings().gcBU_Dest).entryInfoList({"*.ZIP"}).value(0).filePath()),
                Not(Contains(HasSubstr("ZRV06_"))));
}

TEST_F(Backups, WhatCannotComeBackIsNamedAndTheRestComes) {
    const QString busy = copyOfSample("BUSY"), late = copyOfSample("LATE");
    core::packFiles(zip, core::filesIn(data));
    addTo(zip, "z.writestr('../EVIL.TXT', 'x'); z.writestr('papers/NOTE.TXT', 'kept')");
    const std::string packed = stateOf(stem);
    for (const QString& client : {stem, busy})
        addEntry(client, "LATER", {{"6014", units(5)}, {"2001", units(-5)}});
    const std::string changed = stateOf(busy);
    core::eraseClientFile(late);

    // A colleague makes a client while the question stands, which does not name him.
    answers.meanwhile = [&] { copyOfSample("LATE"); };
    answers.expect("Select Backup File", zip),
        answers.expect("OVERWRITE CLIENT FILES?", Button::Yes);
    answers.expect("RESTORE NOT COMPLETED!"),
        answers.expect("ADD FILES TO FILE LISTING?", Button::No);
    const tables::ForeignProgram colleague(busy + ".B6");
    run("FILE_BACKUP_RESTORE_OPTION", {{"FILE_BACKUP_RESTORE_OPTION", [&] {
                                            press("cmdSource"), press("opgRestoreFolder_2");
                                            press("cmdNext");
                                        }}});
    for (const char* told :
         {"were restored:  ABC\n", "BUSY was NOT", "LATE was NOT", "../EVIL.TXT"})
        EXPECT_THAT(answers.messages.end()[-2].text.toStdString(), HasSubstr(told));
    EXPECT_EQ(stateOf(stem), packed);
    EXPECT_EQ(stateOf(busy), changed);
    EXPECT_EQ(stateOf(late), changed);
    EXPECT_FALSE(core::exists(user.path("EVIL.TXT")));
    EXPECT_EQ(readFile(data + "papers/NOTE.TXT"), "kept");
}

TEST_F(Backups, WhatAColleagueEntersWhileTheQuestionStandsIsNotOverwritten) {
    core::packFiles(zip, core::filesNamed(stem));
    restoreFrom(zip, [&] {
        answers.meanwhile = [&] {
            addEntry(stem, "LATE", {{"6014", units(5)}, {"2001", units(-5)}});
        };
        answers.expect("OVERWRITE CLIENT FILES?", Button::Yes);
        answers.expect("RESTORE NOT COMPLETED!");
    });
    EXPECT_THAT(answers.messages.back().text.toStdString(), HasSubstr("Another user has changed"));
    EXPECT_THAT(stateOf(stem), HasSubstr("LATE"));
}

TEST_F(Backups, AnOptionEndsWhenItsCautionHasRestoredAnOlderRelease) {
    const Content current = dataFiles();
    makeProfileOlder(stem);
    core::packFiles(zip, core::filesNamed(stem));
    restore(data, current);
    run("HOUSEKEEPING_RESET_NEW_YR",
        {{"BACKUP_ASK", [&] { press("cmdBackup"); }},
         {"FILE_BACKUP_1", [&] { press("opgOpt_2"), press("cmdNext"); }},
         restoring(zip, [&] {
             answers.expect("OVERWRITE CLIENT FILES?", Button::Yes);
             answers.expect("RESTORE COMPLETED!"), answers.expect("NO FILE IS SELECTED NOW!");
             answers.expect("ADD FILES TO FILE LISTING?", Button::No);
         })});
    EXPECT_FALSE(selectedClient().glFileSelected);
}

TEST_F(Backups, BadArchivesAndRefusalsChangeNothing) {
    core::packFiles(zip, core::filesNamed(stem));
    const QByteArray good = readFile(zip);
    const auto packedWith = [&](const QStringList& options, const QStringList& files) {
        QFile::remove(zip);
        EXPECT_TRUE(other_programs::run("zip", options + QStringList{"-jq", zip} + files).isFine);
        return readFile(zip);
    };
    const auto without = [&](const char* extension) {
        QStringList files = core::filesOf(stem);
        files.removeAll(stem + extension);
        return packedWith({}, files);
    };
    QByteArray altered = good;
    altered[good.indexOf("ABC.B2") + 300] ^= 0x55;

    std::optional<FullDisk> full;
    std::optional<tables::ForeignProgram> colleague;
    const struct {
        const char* what;
        QByteArray archive;
        bool isReadable;
        Steps meanwhile = [] {};
    } cases[] = {{"empty", "", false},
                 {"no ZIP", QByteArray(900, 'x'), false},
                 {"cut off", good.first(good.size() / 2), false},
                 {"altered", altered, true},
                 {"encrypted", packedWith({"-P", "secret"}, core::filesOf(stem)), true},
                 {"a table is missing", without(".B7"), true},
                 {"the profile is missing", without(".B1"), true},
                 {"cancelled", good, true, [&] { thenCancelWorkAt(30); }},
                 {"disk full", good, true, [&] { full.emplace(20'000); }},
                 {"in use", good, true, [&] { colleague.emplace(stem + ".B4"); }}};
    addEntry(stem, "LATER", {{"6014", units(5)}, {"2001", units(-5)}});
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        writeFile(zip, one.archive), writeFile(stem + "_31-Dec-2023__.ZRX", one.archive);
        const Content before = dataFiles();
        const auto expectAsBefore = [&] {
            full.reset(), colleague.reset();
            EXPECT_THAT(lastMessage(), testing::ContainsRegex("cancelled|ABC|B.ZIP"));
            EXPECT_THAT(lastMessage(), Not(HasSubstr(".~")));
            EXPECT_TRUE(dataFiles() == before);
            EXPECT_TRUE(selectedClient().glFileSelected);
        };
        restoreFrom(zip, [&] {
            one.meanwhile();
            if (one.isReadable) answers.expect("OVERWRITE CLIENT FILES?", Button::Yes);
            answers.expect(one.isReadable ? "RESTORE NOT COMPLETED!" : "NOTHING WAS RESTORED!");
        });
        expectAsBefore();

        answers.expect("OK TO UNRESET?", Button::Yes), answers.expect("UNRESET ABORTED!");
        run("HOUSEKEEPING_UNRESET_PRIOR_YR",
            {{"HOUSEKEEPING_UNRESET_PRIOR_YR", [&] { one.meanwhile(), press("cmdNext"); }},
             skipsBackup()});
        expectAsBefore();
    }
}

TEST_F(Backups, TheirContentsAreListedFromBothSteps) {
    addTo(zip,
          "[z.writestr(zipfile.ZipInfo(n, t), 'x' * s) for n, t, s in ["
          "('b.txt', (1999, 1, 2, 0, 30, 0), 1234), ('C.B1', (2024, 5, 6, 13, 45, 0), 0),"
          "('A.B2', (2024, 12, 31, 12, 5, 0), 7)]]");
    ReportLines lines;
    const auto looks = [&] {
        thenInPreview([&](printing::Preview& preview) { lines = linesOf(preview.job.pages); });
    };
    const auto expectListing = [&] {
        EXPECT_THAT(std::exchange(lines, {}),
                    testing::IsSupersetOf({"A.B2 | 7 | 12/31/2024 | 12:05 PM",
                                           "B.TXT | 1,234 | 01/02/1999 | 12:30 AM",
                                           "C.B1 | 0 | 05/06/2024 | 01:45 PM"}));
    };
    run("file_backrest_wizard",
        {{"FILE_BACKUP_1",
          [&] {
              answers.expect("Select Backup File", stem + ".B1");
              answers.expect("NO READABLE CONTENTS!"), press("cmdView");
              answers.expect("Select Backup File", zip), looks(), press("cmdView");
              expectListing();
              press("opgOpt_2"), press("cmdNext");
          }},
         {"FILE_BACKUP_RESTORE_OPTION", [&] {
              answers.expect("NO BACKUP FILE SELECTED!"), press("opgRestoreFolder_3");
              EXPECT_TRUE(control("cmdDestination")->isEnabled());
              answers.expect("BACKUP FILE NOT SELECTED!"), press("cmdView");
              for (const auto& [file, title] : {std::pair(zip + 'X', "BACKUP FILE DOES NOT EXIST!"),
                                                {stem + ".B1", "BACKUP FILE NOT A ZIP FILE!"}}) {
                  answers.expect("Select Backup File", file), press("cmdSource");
                  answers.expect(title), press("cmdNext");
              }
              answers.expect("Select Backup File", zip), press("cmdSource");
              EXPECT_EQ(cursor(), "opgOneAll_1");
              looks(), press("cmdView");
              expectListing();
              press("cmdCancel");
          }}});
}

}  // namespace
}  // namespace housekeeping
