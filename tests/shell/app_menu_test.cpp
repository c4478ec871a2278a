#include "shell/app_menu.h"

#include <gtest/gtest.h>

#include <QDialog>
#include <QMenuBar>
#include <QTest>
#include <QTextBrowser>
#include <QTimer>
#include <QToolBar>

#include "classes/calculator.h"
#include "classes/screens.h"
#include "core/client/follow_profile.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/errors.h"
#include "platform/folders.h"
#include "shell/help/screens.h"
#include "shell/main_window.h"
#include "shell/menu.h"
#include "shell/screens.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/desktop.h"

using classes::OptionCode;
using core::selectedClient;
using shell::APP_MENU;

namespace {

struct Dispatcher : testing::Test {
    Dispatcher() {
        classes::forgetNames();
        shell::nameScreens();
        window.makeToolbar();
        window.makeMenu();
        window.show();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    }

    void noteProgram(
        const QString& name, const std::function<void()>& work = [] {}) {
        const auto needs =
            classes::needsClient(name) ? classes::Needs::Client : classes::Needs::Nothing;
        const auto note = [=, this](const QStringList& arguments) {
            ran += (QStringList(name) + arguments).join('|');
            work();
        };
        classes::nameProgram(name, note, needs);
    }
    QToolBar& toolbar() { return *window.findChild<QToolBar*>(); }

    // The bars that one can get to, as the menu shows them now.
    static QStringList offeredBy(QMenu& menu) {
        emit menu.aboutToShow();
        QStringList offered;
        for (const QAction* bar : menu.actions())
            if (bar->isEnabled() && !bar->isSeparator())
                offered += bar->menu() ? offeredBy(*bar->menu()) : QStringList(bar->text());
        return offered;
    }
    QStringList offered() {
        QStringList all;
        for (const QAction* pad : window.menuBar()->actions())
            all += offeredBy(*pad->menu());
        return all;
    }
    void typeInMenu(const char* keys) {
        window.activateWindow();  // no window manager does it after a menu
        ASSERT_TRUE(QTest::qWaitFor([&] { return qApp->focusWindow() == window.windowHandle(); }));
        QTest::keyClick(&window, *keys, Qt::AltModifier);
        while (*++keys) {
            ASSERT_TRUE(QApplication::activePopupWidget());
            QTest::keyClick(QApplication::activePopupWidget(), *keys);
        }
        QCoreApplication::processEvents();
    }

    NewUser user;
    Answers answers;
    NotedDesktop desktop;
    shell::MainWindow window;
    QStringList ran;
};

TEST_F(Dispatcher, TheMenuFollowsTheSelection) {
    EXPECT_EQ(offered().join(','),
              "&Open,&New,Con&figuration,&Exit,&Locate Data Files,Calculator\tF7,&Help\tF1,"
              "Zorvane &Tutorial,&FAQ's,Auto-Update,&System Information,&About");
    selectedClient().glFileSelected = true;
    offered();
    for (const QMenu* menu : window.menuBar()->findChildren<QMenu*>())
        for (const QAction* bar : menu->actions())
            EXPECT_TRUE(bar->isEnabled()) << qPrintable(bar->text());
}

TEST_F(Dispatcher, AccessKeysLeadToTheirOptions) {
    noteProgram("filelist");
    noteProgram("HOUSEKEEPING_LOCATE_DATA_FILES");
    typeInMenu("fco");
    typeInMenu("kl");
    EXPECT_EQ(ran, QStringList({"filelist", "HOUSEKEEPING_LOCATE_DATA_FILES"}));
    typeInMenu("fe");
    EXPECT_FALSE(window.isVisible());
}

TEST_F(Dispatcher, BarsWithoutAnAccessKeyAnswerToTheirFirstLetter) {
    selectedClient().glFileSelected = true;
    for (const char* screen : {"RPT_WORKING_TRIAL_BALANCE", "RPT_GROUPS_LISTING"})
        noteProgram(screen);
    typeInMenu("rw");
    typeInMenu("rgg\r");  // the second of several
    ASSERT_EQ(ran.size(), 2);
    EXPECT_TRUE(ran[0].startsWith("RPT_WORKING_TRIAL_BALANCE"));
    EXPECT_TRUE(ran[1].startsWith("RPT_GROUPS_LISTING"));
}

TEST_F(Dispatcher, CodesReachTheirScreensWithTheirArguments) {
    selectedClient().glFileSelected = true;
    const std::pair<OptionCode, QString> cases[] = {
        {OptionCode::ClientInformation, "FILE_CLIENT_INFORMATION|false"},
        {OptionCode::AssignGroups, "FILE_ACCOUNT_ASSIGN_GROUP_CODES"},
        {OptionCode::AssignSubGroups, "FILE_ACCOUNT_ASSIGN_SUBGROUPS"},
        {OptionCode::AccountDocuments, "RPT_DOCUMENTS|Chart of Accounts - Document Listing"},
        {OptionCode::GroupedTrialBalance, "RPT_GROUPED_TRIAL_BALANCE|Grouped Trial Balance|false"},
        {OptionCode::ComparativeGroupedTrialBalance,
         "RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE|Comparative Grouped Trial Balance|false"},
    };
    for (const auto& [code, expected] : cases) {
        noteProgram(expected.section('|', 0, 0));
        shell::runOptionCommand(shell::optionCommand(code));
        EXPECT_EQ(std::exchange(ran, {}), QStringList(expected));
    }
}

TEST_F(Dispatcher, WithoutAClientTheToolbarsOptionsAreRefused) {
    for (int code : {110, 125, 126, 140, 201, 205, 210, 401}) {
        answers.expect("YOU DO NOT HAVE A FILE SELECTED!");
        APP_MENU(OptionCode(10 * code));
        EXPECT_TRUE(toolbar().isVisible());
    }
    APP_MENU(OptionCode(9990));
    EXPECT_EQ(answers.statusPanelUpdates, 9);
}

TEST_F(Dispatcher, ARecentFileIsSelectedAgain) {
    core::MAKE_CFG();
    const QString first = user.makeClient("ONE"), second = user.makeClient("TWO");
    for (const QString& stem : {first, second}) {
        core::SELECT_FILE(stem, false);
        EXPECT_EQ(selectedClient().gcFileSelected, stem);
    }
    APP_MENU(classes::recentClient(2));
    EXPECT_EQ(selectedClient().gcFileSelected, first);
}

TEST_F(Dispatcher, AYearThatAColleagueHasBegunHoldsFromTheNextCommandOn) {
    const QString abc = user.makeClient("ABC");
    core::SELECT_FILE(abc, false);
    const auto yearAt = [&](const char* program, OptionCode code) {
        const int shown = answers.statusPanelUpdates;
        std::pair<QDate, bool> yearAndIsShown;
        noteProgram(program, [&] {
            yearAndIsShown = {selectedClient().gdYr_End, answers.statusPanelUpdates > shown};
        });
        APP_MENU(code);
        return yearAndIsShown;
    };
    const QDate seen(2025, 12, 31), next(2026, 12, 31);
    setField(abc, core::Member::COPRO, 1, "YR_END", next);
    EXPECT_EQ(yearAt("HOUSEKEEPING_RESET_NEW_YR", OptionCode::ResetForNewYear),
              std::pair(seen, false));
    answers.expect("THE YEAR-END HAS CHANGED!");
    EXPECT_EQ(yearAt("RPT_WORKING_TRIAL_BALANCE", OptionCode::WorkingTrialBalance),
              std::pair(next, true));
    EXPECT_TRUE(answers.texts.back().contains("from 12/31/2025 to 12/31/2026"));
    yearAt("RPT_WORKING_TRIAL_BALANCE", OptionCode::WorkingTrialBalance);  // it is told once
}

TEST_F(Dispatcher, AFileThatAColleagueChecksOutIsToldOnceToWhoeverHasItOpen) {
    const QString abc = user.makeClient("ABC");
    core::SELECT_FILE(abc, false);
    const auto mark = [&](bool isCheckedOut) {
        setField(abc, core::Member::COPRO, 1, "READ_ONLY", isCheckedOut);
    };
    const auto choose = [&](const char* program, OptionCode code) {
        noteProgram(program);
        APP_MENU(code);
    };
    setField(abc, core::Member::COPRO, 1, "RO_NOTES", "With Ann until Friday");
    for (const auto& [program, code] :
         {std::pair("RPT_WORKING_TRIAL_BALANCE", OptionCode::WorkingTrialBalance),
          {"HOUSEKEEPING_RESET_NEW_YR", OptionCode::ResetForNewYear}}) {
        mark(true);
        core::followProfile();  // as a save does in between
        answers.expect("FILE IS MARKED AS CHECKED-OUT!");
        choose(program, code);
        EXPECT_TRUE(answers.texts.back().endsWith("NOTES:  With Ann until Friday"));
        choose(program, code);
        mark(false), choose(program, code);
    }
    mark(true);
    choose("FILE_CLIENT_INFORMATION", OptionCode::ClientInformation);  // says so itself
    answers.expect("SELECT CHECKED-OUT FILE?", core::Button::Yes);
    core::SELECT_FILE(abc, false);
    choose("RPT_WORKING_TRIAL_BALANCE", OptionCode::WorkingTrialBalance);
}

TEST_F(Dispatcher, WhatASettingWaitsForIsTriedBeforeEachOptionUntilItIsDone) {
    int tries = 0;
    shell::beforeNextOption([&] {
        ran += "settings";
        if (++tries == 1) throw core::Abandoned();  // the configuration is still busy
    });
    for (int times = 1; times <= 3; ++times) {
        noteProgram("filelist");
        APP_MENU(OptionCode::FileListing);
    }
    EXPECT_EQ(ran.join(' '), "settings filelist settings filelist filelist");
}

TEST_F(Dispatcher, AQueuedOptionFollowsUnlessItsCommandWasAbandoned) {
    noteProgram("HOUSEKEEPING_LOCATE_DATA_FILES");
    for (bool isAbandoned : {true, false}) {
        noteProgram("filelist", [&] {
            classes::queueOption(OptionCode::LocateDataFiles);
            if (isAbandoned) throw core::Abandoned();
        });
        APP_MENU(OptionCode::FileListing);
        EXPECT_TRUE(toolbar().isVisible());
    }
    EXPECT_EQ(ran, QStringList({"filelist", "filelist", "HOUSEKEEPING_LOCATE_DATA_FILES"}));
}

TEST_F(Dispatcher, HelpAndCalculatorWorkInsideAScreenAndBringNoToolbarBack) {
    noteProgram("filelist", [&] {
        classes::a_form screen("screen", "Screen");
        QTimer::singleShot(0, [&] {
            QTest::keyClick(&window, Qt::Key_F1);
            for (bool isShown : {true, false}) {
                QTest::keyClick(&window, Qt::Key_F7);
                EXPECT_EQ(window.findChild<classes::Calculator*>()->isVisible(), isShown);
            }
            EXPECT_FALSE(toolbar().isVisible());
            EXPECT_FALSE(window.menuBar()->isEnabled());
            screen.release();
        });
        screen.run();
    });
    APP_MENU(OptionCode::FileListing);
    EXPECT_EQ(desktop.asked, QStringList("open " + platform::programFolder() + "ZRV.HTM"));
    EXPECT_TRUE(toolbar().isVisible());
    EXPECT_TRUE(window.menuBar()->isEnabled());
}

TEST_F(Dispatcher, PagesAreShownWithoutABrowserToo) {
    shell::nameHelpScreens();
    desktop.result = platform::NoProgramForIt;
    const std::pair<OptionCode, const char*> pages[] = {{OptionCode::Questions, "Out of balance"},
                                                        {OptionCode::Help, "NOSELECT"}};
    for (const auto& [code, text] : pages) {
        APP_MENU(code);
        const auto shown = window.findChildren<QTextBrowser*>();
        ASSERT_EQ(shown.size(), 1);
        EXPECT_TRUE(shown[0]->isVisible() && shown[0]->toPlainText().contains(text)) << text;
    }
    // The screens that a page explains are beside it, however large their window is.
    auto* page = window.findChild<QDialog*>("help");
    for (const bool isOpen : {true, false}) {
        page->setVisible(isOpen);
        page->move(window.screen()->availableGeometry().right() + 1 - page->width(), page->y());
        window.setGeometry(window.screen()->availableGeometry());
        QCoreApplication::processEvents();
        EXPECT_EQ(window.centralWidget()->width(), window.width() - (isOpen ? page->width() : 0));
    }
}

TEST_F(Dispatcher, TheWindowClosesOnlyWhenTheRunningOptionHasEnded) {
    noteProgram("filelist", [&] {
        window.end();
        QCoreApplication::processEvents();
        EXPECT_TRUE(window.isVisible());
        classes::a_form("next", "Next Step").run();
        ADD_FAILURE() << "the command has gone on";
    });
    APP_MENU(OptionCode::FileListing);
    EXPECT_TRUE(QTest::qWaitFor([&] { return !window.isVisible(); }));
}

TEST(OptionCommand, IsNothingButACode) {
    EXPECT_EQ(shell::codeOfCommand("DO APP_MENU WITH 305    "), OptionCode::ChartOfAccounts);
    EXPECT_EQ(shell::codeOfCommand("do app_menu with 345.1"),
              OptionCode::ComparativeGroupedTrialBalance);
    for (const char* text :
         {"", "305", "DO APP_MENU WITH ", "DO APP_MENU WITH 305, 1", "DO APP_MENU WITH 1e2",
          "DO APP_MENU WITH nan", "DO APP_MENU WITH 305\nRUN x", "RUN x && DO APP_MENU WITH 305"})
        EXPECT_EQ(shell::codeOfCommand(text), std::nullopt) << text;
}

}  // namespace
