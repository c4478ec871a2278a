// The wizards that lead into the next year and back.
#include "at_housekeeping.h"
#include "core/client/auto_archive.h"
#include "core/client/client_files.h"
#include "core/client/conversion.h"
#include "housekeeping/new_year/housekeeping_reset_new_yr.h"
#include "housekeeping/new_year/housekeeping_reset_new_yr_info.h"
#include "housekeeping/new_year/housekeeping_unreset_prior_yr.h"
#include "support/full_disk.h"
#include "support/processes.h"
#include "support/sizes.h"

namespace housekeeping {
namespace {

using core::Button;
using core::Member;
using core::selectedClient;
using testing::HasSubstr;

const QString ResetName = "HOUSEKEEPING_RESET_NEW_YR",
              UnresetName = "HOUSEKEEPING_UNRESET_PRIOR_YR";

struct NewYear : AtHousekeeping {
    // Up to the last question, which she answers with Yes.
    void reset(
        const char* outcome, const std::function<void()>& meanwhile = [] {}) {
        answers.expect("WORKPAPER REFERENCE NUMBERS");
        answers.expect("RESET FOR NEXT YEAR?", Button::Yes);
        answers.expect(outcome);
        run(ResetName, {skipsBackup(), {ResetName, [&] { meanwhile(), press("cmdNext"); }}});
    }
    void unreset(const std::vector<const char*>& outcome) {
        answers.expect("OK TO UNRESET?", Button::Yes);
        for (const char* title : outcome)
            answers.expect(title, QString(title) == "FILE_ASK2UPDATE" ? Button::Yes : Button::Ok);
        run(UnresetName, {{UnresetName, [&] { press("cmdNext"); }}, skipsBackup()});
    }
    Visit closesEditor() {
        return {"ACCLOSE_ALLOCATIONS", [this] { press("cmdOK"); }};
    }
    std::string closingAccounts() const {
        QStringList accounts;
        for (tables::Cursor row(openMember(stem, Member::ACCLOSE)); row.next();)
            accounts += row.text(row.table().field("ACNO")) + ' ' +
                        row.text(row.table().field("PCT")).trimmed();
        return accounts.join(", ").toStdString();
    }
    const QString archive = stem + "_31-Dec-2024__.ZRX";
};

TEST_F(NewYear, ItsScreensHaveRoom) {
    writeFile(archive, "");
    classes::Wizard wizard(1);
    expectRoomForAll([&] { return std::make_unique<HOUSEKEEPING_RESET_NEW_YR>(wizard); });
    expectRoomForAll([] { return std::make_unique<HOUSEKEEPING_RESET_NEW_YR_INFO>(); });
    expectRoomForAll([&] { return std::make_unique<HOUSEKEEPING_UNRESET_PRIOR_YR>(wizard); });
}

TEST_F(NewYear, TheResetWaitsForItsCautionAndItsLastQuestion) {
    const Content before = dataFiles();
    run(ResetName, {{"BACKUP_ASK", [&] {
                         EXPECT_EQ(text("lblOption"), "RESET FOR NEW YEAR");
                         key(Qt::Key_Escape);
                     }}});
    answers.expect("NO BACKUP WAS MADE!");
    answers.expect("DO NOT CARRY OVER BEGINNING BALANCES!", Button::No);
    answers.expect("DO NOT CARRY OVER BEGINNING BALANCES!", Button::Yes);
    answers.expect("RESET FOR NEXT YEAR?", Button::No);
    answers.expect("RESET ABORTED!");
    run(ResetName, {{"BACKUP_ASK", [&] { press("cmdBackup"); }},
                    {"FILE_BACKUP_1", [&] { press("cmdCancel"); }},
                    {ResetName, [&] {
                         for (const bool staysTicked : {true, false}) {
                             press("chkSaveBB");
                             EXPECT_EQ(control<QCheckBox>("chkSaveBB")->isChecked(), staysTicked);
                         }
                         press("chkRemoveWPRef"), press("cmdNext");
                     }}});
    EXPECT_TRUE(dataFiles() == before);
}

TEST_F(NewYear, TheClosingAccountsAreChecked) {
    const Visit cancels = {ResetName, [&] {
                               EXPECT_FALSE(control("cmdNext")->isEnabled());
                               press("cmdCancel");
                           }};
    setField(stem, Member::ACCLOSE, 1, "PCT", tables::Decimal(999999, 4));
    answers.expect("Percentages entered for all closing accounts do not equal 100%.");
    answers.expect("Percentages assigned to closing accounts do not equal 100%.");
    run(ResetName, {skipsBackup(), closesEditor(), cancels});

    setField(stem, Member::ACCLOSE, 1, "PCT", 100);
    for (const auto& [ACNO, told] : {std::pair("30", "before proceeding:\n\n30"),
                                     {"4001", "NOT balance sheet accounts:\n\n4001 - Sales\n"}}) {
        setField(stem, Member::ACCLOSE, 1, "ACNO", ACNO);
        answers.expect("WORKPAPER REFERENCE NUMBERS");
        answers.expect("INVALID ACCOUNTS!");
        run(ResetName, {skipsBackup(),
                        {ResetName,
                         [&] {
                             press("cmdNext");
                             EXPECT_EQ(cursor(), "cmdNext");
                             press("cmdCancel");
                         }},
                        closesEditor()});
        EXPECT_THAT(lastMessage(), HasSubstr(told));
    }
    // Nothing is closed into them without the carry-forward.
    answers.expect("DO NOT CARRY OVER BEGINNING BALANCES!", Button::Yes);
    reset("RESET COMPLETED!", [&] { press("chkSaveBB"); });
    EXPECT_EQ(accountIn(stem, "1001", "BB1 PY11"), "0.00 29000.00");
    EXPECT_EQ(selectedClient().gdYr_End, QDate(2025, 12, 31));
    EXPECT_EQ(selectedClient().gcPYPrompt[1], "12/31/2024");
    EXPECT_TRUE(answers.texts.contains(" STEP 6 OF 6 - INCREMENTING THE YEAR-END "));
}

// The files stand in the office's folder; his own has links to them.
TEST_F(NewYear, ComesToFilesThatAreReachedByLinks) {
    const QString office = user.path("office/");
    ASSERT_TRUE(QDir().mkpath(office));
    for (const QString& file : core::filesOf(stem)) {
        const QString own = office + QFileInfo(file).fileName();
        ASSERT_TRUE(QFile::rename(file, own) && QFile::link(own, file));
    }
    const auto yearEnd = [&] {
        for (const QString& file : core::filesOf(stem))
            EXPECT_TRUE(QFileInfo(file).isSymbolicLink()) << file.toStdString();
        const tables::Record profile = core::profileOf(office + "ABC");
        return profile.date(profile.layout().field("YR_END"));
    };
    const QFile::Permissions shared(0x6660);
    ASSERT_TRUE(QFile::setPermissions(office + "ABC.B1", shared));
    reset("RESET COMPLETED!");
    EXPECT_EQ(yearEnd(), QDate(2025, 12, 31));
    EXPECT_EQ(QFile::permissions(office + "ABC_31-Dec-2024__.ZRX"), shared);
    // There is no link to the entries of closed years yet.
    const auto archived = [&] { return archivedRows(office + "ABC").size(); };
    const std::size_t closed = archived();
    addEntry(stem, "LATER",
             {{.ACNO = "1001", .AMT = units(5)}, {.ACNO = "6011", .AMT = units(-5)}});
    EXPECT_EQ(core::filesNamed(stem).filter("B6A").size(), 1);
    reset("RESET COMPLETED!");
    EXPECT_GT(archived(), closed);
    EXPECT_EQ(yearEnd(), QDate(2026, 12, 31));
    unreset({"UNRESET TO PRIOR YEAR COMPLETED!", "FILE_CLIENT_INFORMATION"});
    EXPECT_EQ(yearEnd(), QDate(2025, 12, 31));
}

TEST_F(NewYear, AResetThatIsStoppedChangesNothing) {
    writeFile(archive, "the older one");
    const Content before = dataFiles();
    reset("RESET ABORTED!", [&] { thenCancelWorkAt(30); });
    EXPECT_THAT(lastMessage(), HasSubstr("cancelled"));
    std::optional<FullDisk> full;
    reset("RESET ABORTED!", [&] { full.emplace(4000); });
    full.reset();
    const tables::ForeignProgram colleague(stem + ".B5");
    reset("Unable to Open File Exclusively!");
    EXPECT_THAT(lastMessage(), HasSubstr("ABC.B5"));
    EXPECT_TRUE(dataFiles() == before);
    EXPECT_EQ(selectedClient().gdYr_End, QDate(2024, 12, 31));
}

TEST_F(NewYear, AYearThatAColleagueHasClosedIsNotClosedAgain) {
    Content after;
    reset("THE YEAR-END HAS CHANGED!", [&] {
        {
            YearEnd year(stem, {.carriesForward = true});
            year.writeArchive();
            year.beginNextYear();
        }
        after = dataFiles();
    });
    EXPECT_TRUE(dataFiles() == after);
    EXPECT_EQ(selectedClient().gdYr_End, QDate(2025, 12, 31));
}

TEST_F(NewYear, AYearThatAColleagueHasGoneBackToIsNotOverwritten) {
    reset("RESET COMPLETED!");
    Content after;
    answers.expect("OK TO UNRESET?", Button::Yes), answers.expect("THE YEAR-END HAS CHANGED!");
    run(UnresetName, {{UnresetName,
                       [&] {
                           core::putBackClientFile(platform::ZipArchive(archive), "ABC", stem,
                                                   core::NewClientFile::Others::Stay);
                           core::selectedClient().gdYr_End = QDate(2025, 12, 31);  // as she saw it
                           setField(stem, Member::COPRO, 1, "COMPANY", "Entered late");
                           after = dataFiles();
                           press("cmdNext");
                       }},
                      skipsBackup()});
    EXPECT_TRUE(dataFiles() == after);
}

TEST_F(NewYear, NeitherIsWhatAColleagueEntersWhileTheUnResetAsks) {
    Content after;
    reset("RESET COMPLETED!");
    answers.meanwhile = [&] {
        addEntry(stem, "LATE", {{"6014", units(5)}, {"2001", units(-5)}});
        after = dataFiles();
    };
    unreset({"UNRESET ABORTED!"});
    EXPECT_TRUE(dataFiles() == after);
}

// What she agrees to lose is what her backup holds, or a restore has brought, or was there when the caution came.
TEST_F(NewYear, NorIsWhatAColleagueEntersFromTheCautionOn) {
    reset("RESET COMPLETED!");
    const Content start = dataFiles();
    const QString backup = core::settings().gcBU_Dest + "FIRST.ZIP";
    const auto colleague = [&] {
        addEntry(stem, "LATE", {{"6014", units(5)}, {"2001", units(-5)}});
    };
    const auto unresetAfter = [&](std::vector<Visit> visits,
                                  const std::vector<const char*>& outcome = {"UNRESET ABORTED!"}) {
        answers.expect("OK TO UNRESET?", Button::Yes);
        for (const char* title : outcome)
            answers.expect(title);
        visits.insert(visits.begin(), {UnresetName, [&] { press("cmdNext"); }});
        run(UnresetName, visits);
    };
    const auto backsUp = [&](const std::function<void()>& meanwhile) -> std::vector<Visit> {
        answers.meanwhile = meanwhile;
        answers.expect("BACKUP COMPLETED!");
        return {{"BACKUP_ASK", [&] { press("cmdBackup"); }},
                {"FILE_BACKUP_1", [&] { press("cmdNext"); }},
                {"FILE_BACKUP_OPTION", [&] {
                     control<QLineEdit>("txtZipFile")->setText("FIRST");
                     press("cmdNext");
                 }}};
    };
    const auto expectRefused = [&] {
        EXPECT_THAT(lastMessage(), HasSubstr("Another user has changed"));
        EXPECT_THAT(stateOf(stem), HasSubstr("LATE"));
        restore(core::settings().gcDataDir, start);
    };
    unresetAfter(backsUp(colleague));
    expectRefused();

    answers.meanwhile = [&] { answers.meanwhile = colleague; };
    answers.expect("Select Backup File", backup);
    answers.expect("OVERWRITE CLIENT FILES?", Button::Yes);
    answers.expect("EXISTING FILES WERE KEPT");
    answers.expect("RESTORE COMPLETED!"), answers.expect("ADD FILES TO FILE LISTING?", Button::No);
    unresetAfter({{"BACKUP_ASK", [&] { press("cmdBackup"); }},
                  {"FILE_BACKUP_1", [&] { press("opgOpt_2"), press("cmdNext"); }},
                  {"FILE_BACKUP_RESTORE_OPTION",
                   [&] { press("cmdSource"), press("opgRestoreFolder_2"), press("cmdNext"); }}});
    expectRefused();

    unresetAfter({{"BACKUP_ASK", [&] { colleague(), press("cmdSkip"); }}});
    expectRefused();

    // The date of the backup is no colleague's change.
    QFile::remove(backup);
    unresetAfter(backsUp({}), {"UNRESET TO PRIOR YEAR COMPLETED!", "FILE_CLIENT_INFORMATION"});
    EXPECT_EQ(profileIn(stem, "YR_END"), "20241231");
}

TEST_F(NewYear, NorAfterABackupHasLoadedHisYearEnd) {
    YearEnd(stem, {.carriesForward = true}).beginNextYear();
    answers.expect("BACKUP COMPLETED!"), answers.expect("THE YEAR-END HAS CHANGED!");
    run(ResetName, {{"BACKUP_ASK", [&] { press("cmdBackup"); }},
                    {"FILE_BACKUP_1", [&] { press("cmdNext"); }},
                    {"FILE_BACKUP_OPTION", [&] { press("cmdNext"); }}});
    EXPECT_EQ(profileIn(stem, "YR_END"), "20251231");
}

TEST_F(NewYear, OnlyTheClientsOwnArchivesAreOffered) {
    for (const char* rest :
         {"D_31-Dec-2011__.ZRX", ".ZRX", "_31-Feb-2011__.ZRX", "_X_5-Jan-2012__.ZRX"})
        writeFile(stem + rest, "");
    answers.expect("UNRESET FILE NOT FOUND!");
    run(UnresetName);

    for (const char* name :
         {"ABC_5-Jan-2012__.ZRX", "abc_31-DEC-2011__.zrx", "ABC_31-dec-2010__.ZRX"})
        writeFile(core::settings().gcDataDir + name, "");
    answers.expect("OK TO UNRESET?", Button::No);
    answers.expect("UNRESET ABORTED!");
    run(UnresetName, {{UnresetName,
                       [&] {
                           EXPECT_EQ(control<QComboBox>("cboYear")->count(), 3);
                           EXPECT_EQ(control<QComboBox>("cboYear")->currentText(), "5-Jan-2012");
                           pick("cboYear", 1), press("cmdNext");
                       }},
                      skipsBackup()});
    EXPECT_TRUE(answers.texts.contains("OK TO PROCEED WITH UNRESETTING TO 31-DEC-2011 ?"));
}

TEST_F(NewYear, TheYearThatWasClosedLastIsProposed) {
    for (const char* date : {"31-Dec-2022", "31-Dec-2023", "31-Dec-2024", "5-Jan-2023"})
        writeFile(stem + '_' + date + "__.ZRX", "");
    // In the year that ends then; from the first one only a later one is left.
    const std::pair<int, const char*> cases[] = {{2025, "31-Dec-2024"},
                                                 {2024, "31-Dec-2023"},  // taken back before
                                                 {2022, "31-Dec-2024"}};
    for (const auto& [year, proposed] : cases) {
        selectedClient().gdYr_End = QDate(year, 12, 31);
        run(UnresetName, {{UnresetName, [&, proposed = proposed] {
                               EXPECT_EQ(control<QComboBox>("cboYear")->itemText(0), "31-Dec-2022");
                               EXPECT_EQ(control<QComboBox>("cboYear")->currentText(), proposed);
                               press("cmdCancel");
                           }}});
    }
}

// Under the name that the client has now, whatever he was called then.
TEST_F(NewYear, ARenamedClientIsTakenBack) {
    const std::string closed = stateOf(stem);
    reset("RESET COMPLETED!");
    const Content after = dataFiles();
    const QByteArray year = readFile(archive);
    const auto packs = [&](const QStringList& clients) {
        QStringList files;
        for (const QString& client : clients)
            for (const QString& file : core::filesOf(stem)) {
                files += user.path(client + file.sliced(stem.size()));
                writeFile(files.back(), readFile(file));
            }
        platform::writeZip(archive, files);
    };
    for (const bool isByHand : {false, true}) {
        restore(core::settings().gcDataDir, after);
        const QString name = isByHand ? "Miller [new]" : "WHEELS",
                      renamed = core::settings().gcDataDir + name;
        if (isByHand) QFile::remove(archive);
        core::renameClientFile(stem, name);
        if (isByHand) writeFile(renamed + "_31-DEC-2024__.zrx", year);
        selectClient(renamed);
        unreset({"UNRESET TO PRIOR YEAR COMPLETED!", "FILE_CLIENT_INFORMATION"});
        EXPECT_THAT(stateOf(renamed), testing::StartsWith(closed));  // then the archived entries
        EXPECT_EQ(selectedClient().gcFileSelected, renamed);
        EXPECT_FALSE(core::exists(stem + ".B1"));
    }

    restore(core::settings().gcDataDir, after);
    selectClient(stem);
    const std::pair<std::function<void()>, const char*> refused[] = {
        {[&] {
             packs({"ABC", "XYZ"});
         },
         "several client files in it: ABC, XYZ"},
        {[&] { platform::writeZip(archive, {stem + ".B2"}); }, "no client file"}};
    for (const auto& [pack, told] : refused) {
        pack();
        const Content before = dataFiles();
        unreset({"UNRESET ABORTED!"});
        EXPECT_THAT(lastMessage(), HasSubstr(told));
        EXPECT_TRUE(dataFiles() == before);
    }
    packs({"abc", "abc.old"});  // the second is one of his other files
    unreset({"UNRESET TO PRIOR YEAR COMPLETED!", "FILE_CLIENT_INFORMATION"});
}

TEST_F(NewYear, AnOlderReleasesArchiveIsConvertedAndTheAccountantsFilesStay) {
    const Content current = dataFiles();
    EXPECT_EQ(closingAccounts(), "3003 100.0000");
    setField(stem, Member::COPRO, 1, "ACCLOSE", "3005");
    makeProfileOlder(stem);
    QFile::remove(stem + ".B11");
    ASSERT_EQ(core::GetVersionB1(stem), "5.0");
    writeFile(stem + ".XLSX", "last year's");
    platform::writeZip(user.path("old.zrx"), core::filesOf(stem) + QStringList(stem + ".XLSX"));
    restore(core::settings().gcDataDir, current);
    reset("RESET COMPLETED!");
    writeFile(archive, readFile(user.path("old.zrx")));
    writeFile(stem + ".XLSX", "this year's");

    unreset({"UNRESET TO PRIOR YEAR COMPLETED!", "FILE_ASK2UPDATE", "FILE_CLIENT_INFORMATION"});
    EXPECT_EQ(core::GetVersionB1(stem), "6.0");
    EXPECT_EQ(selectedClient().gcFileSelected, stem);
    EXPECT_EQ(selectedClient().gdYr_End, QDate(2024, 12, 31));
    EXPECT_EQ(closingAccounts(), "3005 100.0000");
    EXPECT_EQ(readFile(stem + ".XLSX"), "this year's");
}

}  // namespace
}  // namespace housekeeping
