#include "clientfiles/listing/filelist.h"

#include <gmock/gmock.h>

#include <QHeaderView>
#include <QMenu>
#include <QTest>
#include <QTimer>

#include "classes/queued_options.h"
#include "clientfiles/listed_clients.h"
#include "clientfiles/listing/filelist_add.h"
#include "clientfiles/listing/filelist_ask2add.h"
#include "clientfiles/listing/filelist_ask2remove.h"
#include "clientfiles/listing/filelist_refresh.h"
#include "clientfiles/listing/filelist_remove.h"
#include "clientfiles/listing/filelist_rename.h"
#include "clientfiles/listing/filelist_save_as.h"
#include "clientfiles/listing/listed_rows.h"
#include "core/client/auto_archive.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/files.h"
#include "support/sizes.h"
#include "tables/structure.h"

namespace clientfiles {
namespace {

using classes::a_form;
using core::Button;
using core::Member;
using testing::ElementsAre;
using testing::IsEmpty;

struct FileListingScreen : ListedClients {
    FileListingScreen() {
        setField(acme, Member::COPRO, 1, "YR_END", QDate(2024, 6, 30));
        setField(acme, Member::COPRO, 1, "ENTITY", "P");
    }

    // Runs the command, does this in its screen, and closes that if it is still open.
    void inListing(const std::function<void()>& steps) {
        then([&](a_form& screen) {
            listing = &dynamic_cast<FILELIST&>(screen);
            steps();
            listing->cancel();
        });
        filelist();
    }
    classes::a_grid& grid() { return *control<classes::a_grid>("grdFiles"); }
    QStringList shown(int column = FileNameColumn) {
        QStringList texts;
        for (int row = 0; row < grid().model()->rowCount(); ++row)
            texts += grid().model()->index(row, column).data().toString();
        return texts;
    }
    void goTo(const QString& name, int column = CompanyColumn) {
        grid().setCurrentIndex(grid().model()->index(int(shown().indexOf(name)), column));
    }
    void sortBy(int number) {
        auto* box = control<classes::a_combobox>("cboSortBy");
        box->setFocus();
        box->setId(number);
        box->changed();
        grid().setFocus();
    }
    QString highlighted() { return text("txtFileName"); }
    void yesTo(std::initializer_list<const char*> titles) {
        for (const char* title : titles)
            answers.expect(title, Button::Yes);
    }
    // In the next screen; Cancel when it stays.
    void enterName(const char* name) {
        then([=, this](a_form& screen) {
            type(name), press("cmdOK");
            stayed = !screen.isReleased();
            if (stayed) press("cmdCancel");
        });
    }

    const QString acme = user.makeClient("ACME", "Zeller & Daughters");
    const QString baker = user.makeClient("BAKER", "baker street");
    const QString cole = user.makeClient("COLE", "7 Seas");
    FILELIST* listing = nullptr;
    bool stayed = false;
};

TEST_F(FileListingScreen, EnterSelectsWithClientInformationAndADoubleClickWithout) {
    answers.expect("FILE_CLIENT_INFORMATION");
    inListing([&] {
        EXPECT_EQ(listing->windowTitle(), "Zorvane File Listing ( 3 files )");
        EXPECT_FALSE(answers.isStatusPanelShown);
        goTo("BAKER", EntityColumn), key(Qt::Key_Return);
        EXPECT_FALSE(listing->isReleased());
        goTo("BAKER"), key(Qt::Key_Return);
    });
    EXPECT_EQ(core::selectedClient().gcFileSelected, baker);
    EXPECT_TRUE(answers.isStatusPanelShown);

    inListing([&] {
        EXPECT_EQ(highlighted(), "BAKER");
        const QPoint cell = grid().visualRect(grid().model()->index(2, 0)).center();
        QTest::mouseClick(grid().viewport(), Qt::LeftButton, {}, cell);
        QTest::mouseDClick(grid().viewport(), Qt::LeftButton, {}, cell);
    });
    EXPECT_EQ(core::selectedClient().gcFileSelected, acme);
}

TEST_F(FileListingScreen, SortsAndGoesToTheRowThatBeginsAsTyped) {
    const struct {
        int sort;
        int column;
        const char* typed;
        const char* found;
    } cases[] = {{1, NotesColumn, "B", "BAKER"},    {1, CompanyColumn, "7", "COLE"},
                 {1, FolderColumn, "7", "COLE"},    {1, CompanyColumn, "x", "ACME"},
                 {1, EntityColumn, "baz", "BAKER"}, {7, CompanyColumn, "aco", "ACME"},
                 {2, CompanyColumn, "b", "ACME"},   {6, CompanyColumn, "c", "BAKER"},
                 {7, CompanyColumn, "c", "COLE"}};
    inListing([&] {
        EXPECT_THAT(shown(), ElementsAre("COLE", "BAKER", "ACME"));
        sortBy(3);
        EXPECT_THAT(shown(YearEndColumn), ElementsAre("30-Jun-2024", "31-Dec-2025", "31-Dec-2025"));
        EXPECT_EQ(highlighted(), "COLE");
        sortBy(2);
        EXPECT_EQ(shown().last(), "ACME");
        for (const auto& [sort, column, typed, found] : cases) {
            sortBy(sort), goTo("ACME", column), type(typed);
            EXPECT_EQ(highlighted(), found) << sort << ' ' << typed;
        }
        sortBy(6), goTo("COLE"), type("c");
        EXPECT_EQ(highlighted(), "BAKER");  // the first corporation, also from another one
    });
}

TEST_F(FileListingScreen, RemembersItsLayoutUntilTheDefaultsAreAskedFor) {
    core::settings().gnDefSS = 125;
    inListing([] {});
    EXPECT_EQ(ListLayout::load(), ListLayout::defaults());
    inListing([&] { grid().place(FolderColumn, {2, 150}), sortBy(7); });
    answers.expect("RESTORE DEFAULTS?", Button::Yes);
    answers.expect("RESTORE DEFAULTS!");
    inListing([&] {
        press("cmdDefaults");
        EXPECT_EQ(grid().placeOf(FolderColumn).position, 2);
        EXPECT_EQ(grid().placeOf(FolderColumn).width, 150);
        EXPECT_EQ(grid().placeOf(LastModifiedColumn).position, 3);
        EXPECT_THAT(shown(), ElementsAre("ACME", "BAKER", "COLE"));
        EXPECT_EQ(highlighted(), "COLE");  // the first company
    });
    EXPECT_EQ(ListLayout::load(), ListLayout::defaults());

    const QString file = core::settings().gcSysFiles + "ZRV_FILES.SET";
    inListing([&] { sortBy(8); });
    tables::changeFields(
        file, tables::parseFields("FL_FIELD C(25), FL_COL C(2), FL_ORD N(2), FL_SORT N(1)"));
    inListing([&] { grid().place(NotesColumn, {0, 99}); });
    inListing([&] { EXPECT_EQ(grid().placeOf(NotesColumn).width, 99); });
    EXPECT_EQ(ListLayout::load().FL_SORT, 8);
    writeFile(file, "damaged");
    inListing([&] { sortBy(6); });
    EXPECT_EQ(ListLayout::load().FL_SORT, 6);
}

TEST_F(FileListingScreen, OffersToListTheSelectedFileUnlessItIsAnArchiveCopy) {
    const QString away = makeIn(folder("other"), "AWAY");
    core::SELECT_FILE2(away);
    writeFile(away + ".BA", {});
    inListing([&] { EXPECT_EQ(highlighted(), "COLE"); });
    QFile::remove(away + ".BA");
    yesTo({"ADD FILE TO LISTING?"});
    inListing([&] { EXPECT_EQ(highlighted(), "AWAY"); });
}

TEST_F(FileListingScreen, AFileThatIsGoneIsOfferedForRemoval) {
    const QString other = folder("other");
    openFileList()->ADD_FILE(makeIn(other, "AWAY") + ".B1");
    QDir(other).removeRecursively();
    QFile::remove(acme + ".B2");
    inListing([&] {
        goTo("AWAY");
        for (const auto command : {&FILELIST::select, &FILELIST::FL_COPYFILE, &FILELIST::renameFile,
                                   &FILELIST::FL_DELETEFILE, &FILELIST::saveAs}) {
            answers.expect("FILE NOT FOUND! - REMOVE?", Button::No);
            (listing->*command)();
            EXPECT_TRUE(answers.texts.last().contains("NOTE:  The folder does NOT exist!"));
        }
        goTo("ACME"), yesTo({"FILE NOT FOUND! - REMOVE?"});
        listing->select();
        EXPECT_FALSE(answers.texts.last().contains("NOTE:"));
        EXPECT_EQ(highlighted(), "AWAY");  // the last one
    });
    EXPECT_EQ(tables::Table(FileListTable::path()).recordCount(), 3u);  // packed
}

TEST_F(FileListingScreen, NoCommandTurnsToAnotherFileWhenAColleagueHasRemovedTheHighlightedOne) {
    inListing([&] {
        const std::function<void()> rereads[] = {[&] { sortBy(7); },
                                                 [&] {
                                                     then([&](a_form&) { press("cmdOK"); });
                                                     listing->refresh_list();
                                                 }};
        for (const auto& reread : rereads) {
            goTo("BAKER"), openFileList()->remove(baker), reread();
            EXPECT_EQ(highlighted(), "");
            for (const auto& [command, title] :
                 {std::pair(&FILELIST::select, "UNABLE TO SELECT FILE!"),
                  {&FILELIST::FL_COPYFILE, "UNABLE TO COPY FILE!"},
                  {&FILELIST::FL_DELETEFILE, "UNABLE TO DELETE FILE!"}})
                answers.expect(title), (listing->*command)();
            openFileList()->ADD_FILE(baker + ".B1"), sortBy(1);
            EXPECT_EQ(highlighted(), "");
        }
        key(Qt::Key_Down);
        EXPECT_EQ(highlighted(), "COLE");
    });
}

TEST_F(FileListingScreen, AddsAFileAFolderOrOneWithItsSubfolders) {
    const QString other = folder("other");
    makeIn(other, "ONE"), makeIn(other, "TWO"), makeIn(folder("other/a"), "SUB");
    makeIn(folder("other/a/b"), "DEEP");
    inListing([&] {
        answers.expect("Select File to Add", other + "ONE.B11");
        answers.expect("ZORVANE DATA FILE NOT SELECTED!");
        answers.expect("Select File to Add", acme + ".B1");
        answers.expect("FILE ALREADY IN FILE LISTING!");
        answers.expect("NO FILE SELECTED!");
        answers.expect("Select File to Add", other + "ONE.B1");
        answers.expect("Select File to Add", Button::Cancel);  // keeps the first one
        yesTo({"OK TO ADD FILE?"});
        then([&](a_form& dialog) {
            press("cmdChoose"), press("cmdChoose"), press("cmdOK"), press("cmdChoose");
            EXPECT_EQ(dialog.focusWidget()->objectName(), "cmdOK");
            press("cmdChoose");
            dialog.close();
        });
        key(Qt::Key_A, Qt::AltModifier);
        EXPECT_TRUE(QTest::qWaitFor([&] { return shown().size() == 4; }));

        answers.expect("Select Folder to Add", other);
        answers.expect("ADD FILES FROM FOLDER?", Button::No);
        answers.expect("NO FOLDER SELECTED!");
        answers.expect("Select Folder to Add", other);
        yesTo({"ADD FILES FROM FOLDER AND SUBFOLDERS?"});
        then([&](a_form&) {
            press("opgOption_2"), press("cmdChoose");
            EXPECT_TRUE(answers.texts.last().contains("There are 1 unique files"));
            press("cmdOK"), press("opgOption_3"), press("cmdChoose");
        });
        listing->add();
        EXPECT_EQ(highlighted(), "COLE");
        EXPECT_EQ(listing->windowTitle(), "Zorvane File Listing ( 6 files )");
    });
    EXPECT_THAT(listed(), ElementsAre("ACME", "BAKER", "COLE", "ONE", "SUB", "TWO"));
}

TEST_F(FileListingScreen, RemovesARowOrThoseOfAFolderAndErasesOnlyAfterTwoYeses) {
    for (const QString& stem : {makeIn(folder("other"), "ONE"), makeIn(folder("other/a"), "SUB"),
                                makeIn(folder("others"), "STAYS", "Zz")})
        openFileList()->ADD_FILE(stem + ".B1");
    inListing([&] {
        const auto remove = [&](const char* name, Button confirmed) {
            yesTo({"REMOVE FILE?", "DELETE FILE FROM DISK?"});
            answers.expect("DELETE FILE FROM DISK?", confirmed);
            then([&](a_form&) { press("cmdOK"); });
            goTo(name), listing->remove();
        };
        remove("ACME", Button::No), remove("BAKER", Button::Yes);
        EXPECT_TRUE(core::IS_DATA_FILE(acme));
        EXPECT_THAT(core::filesOf(baker), IsEmpty());

        answers.expect("Select Folder to Remove", folder("other"));
        yesTo({"REMOVE FILES IN FOLDER?", "REMOVE FILES IN FOLDER?"});
        then([&](a_form&) {
            press("opgOption_2"), press("cmdChoose");
            EXPECT_TRUE(answers.texts.last().contains("There are 2 files"));
        });
        goTo("ONE"), listing->remove();
        EXPECT_THAT(shown(), ElementsAre("COLE", "STAYS"));
        EXPECT_EQ(highlighted(), "STAYS");
    });
}

TEST_F(FileListingScreen, AllAndNoneLastForOneFullRefresh) {
    const QString other = folder("other");
    makeIn(other, "GONE1"), makeIn(other, "GONE2");
    openFileList()->ADD_FOLDER(other);
    QDir(other).removeRecursively();
    for (const char* name : {"N1", "N2", "N3"})
        user.makeClient(name);
    inListing([&] {
        const auto refresh = [&](QByteArrayList buttons) {
            buttons.prepend("cmdOK");
            QTimer person;
            QObject::connect(&person, &QTimer::timeout, [&] {
                if (desk->top() == listing || desk->top()->isReleased()) return;
                if (buttons.first() == "cmdOK") press("opgOption_2");
                press(buttons.size() > 1 ? buttons.takeFirst() : std::exchange(buttons[0], "none"));
            });
            person.start();
            listing->refresh_list();
            EXPECT_EQ(buttons.first(), "none");
        };
        refresh({"cmdYes", "cmdNone", "cmdNone"});
        EXPECT_THAT(listed().mid(3), ElementsAre("GONE1", "GONE2", "N1"));
        refresh({"cmdAll", "cmdAll"});
        EXPECT_THAT(listed().mid(3), ElementsAre("N1", "N2", "N3"));
        EXPECT_EQ(shown().size(), 6);
    });
}

TEST_F(FileListingScreen, TheKeysOfTheQuestionToAddAnswerForOneFile) {
    for (const Qt::Key letter : {Qt::Key_A, Qt::Key_D}) {
        Ask ask = Ask::Each;
        FILELIST_ASK2ADD question(ask, "ACME.B1");
        in(question, [&] {
            key(letter, Qt::AltModifier);
            EXPECT_TRUE(QTest::qWaitFor([&] { return question.isReleased(); }));
        });
        EXPECT_EQ(question.llOk2Add(), letter == Qt::Key_A);
        EXPECT_EQ(ask, Ask::Each);
    }
}

TEST_F(FileListingScreen, ANewDataFolderStaysWhenTheRefreshIsCancelled) {
    core::MAKE_CFG();
    const QString other = folder("other");
    answers.expect("Default Data Folder", other);
    answers.expect("PERFORM FULL REFRESH?", Button::No);
    FILELIST_REFRESH dialog;
    in(dialog, [&] { press("cmdDataDir"), key(Qt::Key_Escape); });
    EXPECT_EQ(dialog.lnOption, 0);
    core::settings().gcDataDir.clear();
    core::CFG_TO_MEM();
    EXPECT_EQ(core::settings().gcDataDir, other);
}

TEST_F(FileListingScreen, CopiesToAnotherFolderAndShowsWhatNowLiesThere) {
    const QString other = folder("other"), old = makeIn(other, "Acme", "Another one");
    writeFile(old + ".B6A", "his entries"), writeFile(acme + ".VTB", "a filter");
    writeFile(acme + ".XLSX", "the accountant's own");
    openFileList()->ADD_FILE(old + ".B1");
    QFile::link(data, user.path("mapped"));
    inListing([&] {
        const auto copyTo = [&](const Answers::Answer& answer) {
            answers.expect("Copy File to Folder", answer);
        };
        goTo("ACME");
        copyTo(Button::Cancel), answers.expect("NO FOLDER SELECTED!");
        copyTo(user.path("mapped/")), answers.expect("INVALID FOLDER SELECTED!");
        copyTo(other), answers.expect("OVERWRITE FILE?", Button::No);
        for (int i = 0; i < 3; ++i)
            listing->FL_COPYFILE();
        EXPECT_EQ(companyOf(old), "Another one");
        writeFile(folder("third") + "ACME.B2", "what is left of a client");
        copyTo(folder("third")), answers.expect("OVERWRITE FILE?", Button::No);
        listing->FL_COPYFILE();

        copyTo(other), yesTo({"OVERWRITE FILE?"}), answers.expect("FILE SUCCESSFULLY COPIED!");
        yesTo({"ADD FILE TO FILE LISTING?"});
        listing->FL_COPYFILE();
        EXPECT_EQ(text("txtFolder"), other);
        EXPECT_THAT(shown(CompanyColumn).mid(2),
                    ElementsAre("Zeller & Daughters", "Zeller & Daughters"));
        EXPECT_TRUE(control("A_toolbar_button1")->isVisible());
    });
    EXPECT_TRUE(core::exists(old + ".VTB"));
    EXPECT_FALSE(core::exists(old + ".B6A") || core::exists(old + ".XLSX"));
}

TEST_F(FileListingScreen, AClientThatAColleagueHasOpenIsLeftWhole) {
    const QString other = folder("other");
    openFileList();
    const Content before = contentOf(data);
    const Colleague colleague(acme + ".B7");
    const auto refused = [&](const char* title, void (FILELIST::*command)()) {
        answers.expect(title);
        (listing->*command)();
        EXPECT_TRUE(answers.texts.last().contains("using the following file:\n\n" + acme + ".B7"));
    };
    inListing([&] {
        goTo("ACME");
        yesTo({"DELETE FILE?", "CONFIRM DELETION!"});
        refused("FILE NOT DELETED!", &FILELIST::FL_DELETEFILE);
        then([&](a_form&) { press("cmdOK"); });
        yesTo({"REMOVE FILE?", "DELETE FILE FROM DISK?", "DELETE FILE FROM DISK?"});
        refused("FILE NOT DELETED!", &FILELIST::remove);
        answers.expect("Copy File to Folder", other);
        refused("FILE NOT COPIED!", &FILELIST::FL_COPYFILE);
        enterName("NEW"), yesTo({"RENAME FILE?"});
        refused("FILE NOT RENAMED!", &FILELIST::renameFile);
        goTo("COLE"), enterName("ACME"), yesTo({"OVERWRITE FILE?", "SAVE AS (DUPLICATE) FILE?"});
        refused("FILE NOT COPIED!", &FILELIST::saveAs);
        EXPECT_THAT(shown(), ElementsAre("COLE", "BAKER", "ACME"));
    });
    EXPECT_EQ(contentOf(data), before);
    EXPECT_THAT(contentOf(other), IsEmpty());
}

TEST_F(FileListingScreen, ADeletedClientIsNotSelectedAnyMore) {
    core::SELECT_FILE2(baker);
    writeFile(baker + ".ZIP", "the accountant's own");
    inListing([&] {
        yesTo({"DELETE FILE?"}), answers.expect("CONFIRM DELETION!", Button::No);
        listing->FL_DELETEFILE();
        EXPECT_TRUE(core::IS_DATA_FILE(baker));
        yesTo({"DELETE FILE?", "CONFIRM DELETION!"}), answers.expect("FILE SUCCESSFULLY DELETED!");
        grid().setFocus();
        QContextMenuEvent menuKey(QContextMenuEvent::Keyboard, {}, {});
        QApplication::sendEvent(grid().viewport(), &menuKey);
        QTest::keyClick(QApplication::activePopupWidget(), 'd');
        QApplication::processEvents();
        EXPECT_EQ(highlighted(), "ACME");
    });
    EXPECT_FALSE(core::selectedClient().glFileSelected);
    EXPECT_THAT(core::filesOf(baker), IsEmpty());
    EXPECT_TRUE(core::exists(baker + ".ZIP"));

    // By somebody else, and the file that is chosen instead is refused.
    core::SELECT_FILE2(cole);
    setField(acme, Member::COPRO, 1, "READ_ONLY", true);
    answers.expect("SELECT CHECKED-OUT FILE?", Button::No);
    inListing([&] {
        core::eraseClientFile(cole);
        goTo("ACME"), listing->llShowClientInfoScreen = false, listing->select();
    });
    EXPECT_FALSE(core::selectedClient().glFileSelected);
    EXPECT_EQ(core::selectedClient().gcFileSelected, "");
}

TEST_F(FileListingScreen, RenamesAClientWithHisRowAndTheSelection) {
    user.makeClient("STALE");
    openFileList();
    core::eraseClientFile(data + "STALE");
    writeFile(data + "LEFT.B6A", "entries of somebody else");
    core::SELECT_FILE2(acme);
    core::MAKE_CFG();
    core::UPDATE_MRSF();
    core::AUTO_ARCHIVE();
    inListing([&] {
        for (const auto& [name, refusal] : {std::pair{" ", "NEW FILE NAME NOT ENTERED!"},
                                            {"acme", "FILE ALREADY EXISTS!"},
                                            {"left", "FILE ALREADY EXISTS!"},
                                            {"../x", "INVALID FILE NAME ENTERED!"}}) {
            answers.expect(refusal), enterName(name), listing->renameFile();
            EXPECT_TRUE(stayed);
        }
        answers.expect("NOTE:  FILE WILL BE SELECTED!"), yesTo({"RENAME FILE?"});
        answers.expect("FILE SUCCESSFULLY RENAMED!");
        enterName("stale"), listing->renameFile();
        EXPECT_EQ(highlighted(), "STALE");
        EXPECT_THAT(shown(CompanyColumn),
                    ElementsAre("7 Seas", "baker street", "Zeller & Daughters"));

        yesTo({"RENAME FILE?"}), answers.expect("FILE SUCCESSFULLY RENAMED!");
        const QByteArray longest(40, 'x');
        goTo("COLE"), enterName(longest), listing->renameFile();
        EXPECT_TRUE(core::IS_DATA_FILE(data + QString(40, 'X')));
    });
    EXPECT_EQ(core::selectedClient().gcFileSelected, data + "STALE");
    EXPECT_EQ(core::stemOfRecent(core::settings().gcLastFile[1]), data + "STALE");
    EXPECT_THAT(core::filesOf(acme), IsEmpty());
    EXPECT_EQ(core::archiveCopiesOf(data + "STALE").size(), 1);  // which is still named ACME
}

TEST_F(FileListingScreen, DuplicatesAClientAndListsTheDuplicate) {
    core::renameClientFile(cole, "Coles");
    writeFile(data + "LOST.B2", "what is left of a client");
    inListing([&] {
        answers.expect("OVERWRITE FILE?", Button::No), enterName("lost"), listing->saveAs();
        EXPECT_TRUE(stayed);
        answers.expect("FILENAME ENTER THE SAME!"), enterName("coles"), listing->saveAs();
        EXPECT_TRUE(stayed);
        yesTo({"SAVE AS (DUPLICATE) FILE?", "FILE SUCCESSFULLY DUPLICATED!"});
        enterName("cole 2026"), listing->saveAs();
        EXPECT_EQ(highlighted(), "COLE 2026");
        EXPECT_THAT(shown(CompanyColumn).mid(0, 2), ElementsAre("7 Seas", "7 Seas"));
    });
}

TEST_F(FileListingScreen, AClientThatAColleagueMakesWhileTheQuestionStandsIsNotOverwritten) {
    answers.meanwhile = [&] { user.makeClient("NEW", "A colleague's"); };
    answers.expect("SAVE AS (DUPLICATE) FILE?", Button::Yes), answers.expect("FILE NOT COPIED!");
    inListing([&] { enterName("new"), listing->saveAs(); });
    EXPECT_EQ(companyOf(data + "NEW"), "A colleague's");
}

TEST_F(FileListingScreen, OnlyTheClientThatTheQuestionNamedIsLost) {
    const auto saves = [&] { setField(cole, Member::COPRO, 1, "NOTES", "Saved meanwhile"); };
    const std::function<void()> changes[] = {
        saves, [&] { core::renameClientFile(cole, "COLE24"); },
        [&] { core::renameClientFile(cole, "COLE24"), core::renameClientFile(baker, "COLE"); }};
    const Content before = contentOf(data);
    for (const auto& change : changes) {  // by a colleague, while the first question stands
        Content after;
        answers.meanwhile = [&] { change(), after = contentOf(data); };
        inListing([&] {
            goTo("COLE");
            yesTo({"DELETE FILE?", "CONFIRM DELETION!"}), answers.expect("FILE NOT DELETED!");
            listing->FL_DELETEFILE();
            EXPECT_TRUE(answers.texts.last().contains("Another user has"));
        });
        EXPECT_TRUE(contentOf(data) == after);
        restore(data, before);
    }

    answers.meanwhile = saves;
    inListing([&] {
        goTo("ACME"), enterName("COLE");
        yesTo({"OVERWRITE FILE?", "SAVE AS (DUPLICATE) FILE?"}), answers.expect("FILE NOT COPIED!");
        listing->saveAs();
    });
    EXPECT_TRUE(readFile(cole + ".B1").contains("Saved meanwhile"));
}

TEST_F(FileListingScreen, AFileThatSelectingWouldRefuseOrConvertDoesNotBecomeTheSelectedOne) {
    tables::changeFields(baker + ".B1", tables::parseFields("COMPANY C(48), YR_END D"),
                         tables::Cut::Texts);
    writeFile(cole + ".B1", "damaged");
    for (const QString& source : {baker, cole}) {
        const bool isWhole = source == baker;  // else it replaces nothing
        core::SELECT_FILE2(user.makeClient("ACME"));
        const QByteArray expected = readFile((isWhole ? source : acme) + ".B1");
        inListing([&] {
            yesTo({"OVERWRITE FILE?", "SAVE AS (DUPLICATE) FILE?"});
            isWhole ? yesTo({"FILE SUCCESSFULLY DUPLICATED!"}) : answers.expect("FILE NOT COPIED!");
            goTo(ListedFile::at(source).FILENAME), enterName("acme"), listing->saveAs();
        });
        EXPECT_EQ(readFile(acme + ".B1"), expected);
        EXPECT_EQ(core::selectedClient().glFileSelected, !isWhole);
    }
}

TEST_F(FileListingScreen, TheQuestionBeforeErasingNamesTheCompanyThatIsInTheFileNow) {
    inListing([&] {
        core::copyClientFile(acme, cole), core::copyClientFile(acme, baker);
        answers.expect("DELETE FILE?", Button::No);
        goTo("COLE"), listing->FL_DELETEFILE();
        EXPECT_TRUE(answers.texts.last().contains(cole + "\n\nCompany:  Zeller"));
        answers.expect("REMOVE FILE?", Button::No), then([&](a_form&) { press("cmdOK"); });
        goTo("BAKER"), listing->remove();
        EXPECT_TRUE(answers.texts.last().contains(baker + "\n\nCompany:  Zeller"));
    });
}

TEST_F(FileListingScreen, TheQuickRefreshCanBeSwitchedOff) {
    openFileList();
    setField(cole, Member::COPRO, 1, "COMPANY", "8 Seas");
    answers.expect("DIABLE QUICK REFRESH FILE LISTING?", Button::No);
    yesTo({"DIABLE QUICK REFRESH FILE LISTING?"});
    inListing([&] { press("chkQuickRefresh"), press("chkQuickRefresh"); });
    setWritten(cole + ".B2", QDateTime::currentDateTime().addSecs(60));
    inListing([&] {
        EXPECT_EQ(shown(CompanyColumn).first(), "7 Seas");
        press("chkQuickRefresh");
    });
    inListing([&] { EXPECT_EQ(shown(CompanyColumn).first(), "8 Seas"); });
}

TEST_F(FileListingScreen, StaysOpenWhenTheQuickRefreshCannotBeSwitchedOff) {
    openFileList();
    const QString flag = core::settings().gcSysFiles + "ALWAYS_REFRESH.MEM";
    QFile::remove(flag);
    ASSERT_TRUE(QDir().mkpath(flag));  // which no program erases as a file
    yesTo({"DIABLE QUICK REFRESH FILE LISTING?"});
    answers.expect("ERROR ENCOUNTERED!");
    inListing([&] {
        press("chkQuickRefresh");
        EXPECT_FALSE(listing->isReleased());
        EXPECT_TRUE(control<QCheckBox>("chkQuickRefresh")->isChecked());
    });
}

TEST_F(FileListingScreen, PassesOnToLocateDataFiles) {
    const QString flag = core::settings().gcSysFiles + "OPEN_FILELISTING.MEM";
    yesTo({"FIND ZORVANE DATA FILES?"});
    inListing([&] { press("cmdFind"); });
    EXPECT_EQ(classes::takeQueuedOption(), classes::OptionCode::LocateDataFiles);
    EXPECT_TRUE(core::exists(flag));
    inListing([&] { EXPECT_FALSE(core::exists(flag)); });
}

TEST_F(FileListingScreen, AnEmptyListHasNothingToWorkOn) {
    openFileList()->removeBelow(data);
    inListing([&] {
        for (const auto& [command, title] :
             {std::pair{&FILELIST::select, "UNABLE TO SELECT FILE!"},
              {&FILELIST::remove, "UNABLE TO REMOVE FILE!"},
              {&FILELIST::print_list, "UNABLE TO PRINT FILE LISTING!"},
              {&FILELIST::FL_DELETEFILE, "UNABLE TO DELETE FILE!"}}) {
            answers.expect(title);
            (listing->*command)();
        }
        sortBy(2), key(Qt::Key_Return);
    });
}

struct FileListingSizes : testing::Test {
    NewUser user;
    Answers answers;
};

TEST_F(FileListingSizes, LeaveRoomForAll) {
    user.makeClient("ACME", "Zeller & Daughters Wholesale Hardware");
    FileListTable list = *openFileList();
    const ListedFile file = ListedFile::of(list.rows("COMPANY")[0]);
    Ask ask = Ask::Each;
    expectRoomForAll([&] { return std::make_unique<FILELIST>(list); });
    expectRoomForAll([&] { return std::make_unique<FILELIST_ADD>(list); });
    expectRoomForAll([&] { return std::make_unique<FILELIST_REMOVE>(list, file.stem()); });
    expectRoomForAll([&] { return std::make_unique<FILELIST_REFRESH>(); });
    expectRoomForAll([&] { return std::make_unique<FILELIST_ASK2ADD>(ask, "ACME.B1"); });
    expectRoomForAll([&] { return std::make_unique<FILELIST_ASK2REMOVE>(ask, file); });
    expectRoomForAll([&] { return std::make_unique<FILELIST_RENAME>(list, file); });
    expectRoomForAll([&] { return std::make_unique<FILELIST_SAVE_AS>(list, file); });
}

}  // namespace
}  // namespace clientfiles
