#include "shell/quick_access.h"

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QContextMenuEvent>
#include <QTest>
#include <QToolBar>
#include <QTreeWidget>

#include "classes/screens.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "shell/answering.h"
#include "shell/app_menu.h"
#include "shell/main_window.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/mouse.h"
#include "support/typist.h"
#include "tables/cursor.h"

using core::settings;

namespace {

struct QuickAccess : testing::Test {
    QuickAccess() {
        core::MAKE_CFG();
        core::REMOVE_FROM_MRSF(core::stemOfRecent(settings().gcLastFile[1]));
        core::selectedClient().glFileSelected = false;
        settings().gaQRpts = {};
        window.resize(700, 500);
        window.makePanel();
        window.show();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    }

    shell::QUICK_ACCESS& pane() { return *window.pane(); }
    QTreeWidget& tree() { return *pane().findChild<QTreeWidget*>(); }
    QAbstractButton& link(const char* name) { return *pane().findChild<QAbstractButton*>(name); }
    void reopen() {
        if (window.pane()) pane().release();
        core::CFG_TO_MEM();
        window.makePane();
        QCoreApplication::processEvents();
    }

    QStringList shown() {
        QStringList texts;
        for (QTreeWidgetItem* node = tree().topLevelItem(0); node; node = tree().itemBelow(node))
            texts += node->text(0);
        return texts;
    }
    QPoint placeOf(const QString& text) {
        const auto found = tree().findItems(text, Qt::MatchStartsWith | Qt::MatchRecursive);
        return tree().visualItemRect(found.value(0)).center();
    }
    void click(const QString& text) {
        QTest::mouseClick(tree().viewport(), Qt::LeftButton, {}, placeOf(text));
        QCoreApplication::processEvents();
    }
    // As the system sends it: a click, and then a second one that is called double.
    void doubleClick(const QString& text) {
        const QPoint place = placeOf(text);
        click(text);
        QTest::mouseDClick(tree().viewport(), Qt::LeftButton, {}, place);
        QTest::mouseRelease(tree().viewport(), Qt::LeftButton, {}, place);
        QCoreApplication::processEvents();
    }

    void whenOpened(const QString& screen, const std::function<void(const QStringList&)>& work) {
        classes::nameScreen(screen, [=](const QStringList& arguments) {
            work(arguments);
            auto form = std::make_unique<classes::a_form>("closed", "");
            form->release();
            return form;
        });
    }
    static QStringList column(const QString& path, const char* field) {
        const tables::Table table(path);
        QStringList values;
        for (tables::Cursor row(table); row.next();)
            values += row.text(table.field(field)).trimmed();
        return values;
    }
    static QString stored(const char* field) { return column(core::configurationPath(), field)[0]; }

    NewUser user;
    Answers answers;
    shell::MainWindow window;
    const QString table = settings().gcSysFiles + "QATREE.DBF";
    const QStringList fixed = {"Client Details", "Client Information", "Account Summary",
                               "Favorite Reports", "Recent Clients"};
};

}  // namespace

TEST_F(QuickAccess, ListsEndAtTheirFirstEmptySlot) {
    window.makePane();
    EXPECT_EQ(shown(), fixed);

    settings().gaQRpts[1] = {"DO APP_MENU WITH 345.1", "Comparative "};
    settings().gaQRpts[3] = {"DO APP_MENU WITH 305", "After the gap"};
    settings().gcLastFile[1] = "1. " + user.path("GONE");
    settings().gcLastFile[3] = "3. " + user.path("LATER");
    click("Client Details");
    EXPECT_EQ(shown().size(), 3);
    window.showSelectedClient();
    EXPECT_EQ(shown(), fixed.mid(0, 4) << "Comparative"
                                       << "Recent Clients"
                                       << "File Not Found");
    EXPECT_EQ(column(table, "KEY").join(""), "1_2_3_4_5_7_8_");
    EXPECT_EQ(column(table, "PARENT").join(""), "0_1_1_0_0_4_5_");
    EXPECT_EQ(column(table, "LAUNCH").mid(5).join('|'),
              "DO APP_MENU WITH 345.1|DO APP_MENU WITH 181");
}

TEST_F(QuickAccess, WorksWhileSomebodyElseHasItsTable) {
    window.makePane();
    tables::setBusyQuestion([](const tables::TableError&) { return ADD_FAILURE(), false; });
    settings().gaQRpts[1] = {"DO APP_MENU WITH 305", "Chart"};
    {
        const tables::Table held(table);
        pane().load_treeview();
        EXPECT_TRUE(shown().contains("Chart"));
        EXPECT_EQ(held.recordCount(), 5u);
    }
    pane().load_treeview();
    EXPECT_EQ(column(table, "TEXT").back(), "Chart");
    tables::setBusyQuestion(nullptr);
}

TEST_F(QuickAccess, ShortensRecentClientsButKeepsWhatTellsThemApart) {
    settings().gcLastFile[1] = "1. C:\\CLIENTS\\2025\\MILLERSONS";
    settings().gcLastComp[1] = "Miller and Sons 12/31/25";
    const struct {
        int gnQAName, room;
        const char* text;
    } cases[] = {
        {1, 24, "Miller and Sons 12/31/25"},
        {1, 20, "Miller and…12/31/25"},
        {1, 3, "Mille…12/31/25"},
        {2, 26, "C:\\CLIENTS\\2025\\MILLERSONS"},
        {2, 20, "C:\\CLIEN…\\MILLERSONS"},
        {3, 10, "MILLERSONS"},
        {3, 8, "MILLERS…"},
        {0, 3, "C:\\CLIENTS\\2025\\MILLERSONS"},
    };
    for (const auto& one : cases) {
        settings().gnQAName = one.gnQAName;
        const auto fits = [&](const QString& text) { return text.size() <= one.room; };
        EXPECT_EQ(shell::treeRows(fits).back().TEXT, one.text);
    }
}

TEST_F(QuickAccess, FitsItsTextsToItsWidthAndHidesThemWithoutRoom) {
    core::SELECT_FILE(user.makeClient("ABC", "Wholesale Merchants of America"), false);
    window.makePane();
    EXPECT_EQ(shown().back(), "Wholesale Merchants of America 12/31/25");
    pane().setFloating(true);
    pane().resize(180, 300);
    EXPECT_TRUE(QTest::qWaitFor([&] { return shown().back().endsWith("…12/31/25"); }));
    pane().resize(180, 30);
    EXPECT_TRUE(QTest::qWaitFor([&] { return !tree().isVisible(); }));
    EXPECT_FALSE(link("lblOptions").isVisible());
}

TEST_F(QuickAccess, LearnsAMissingCompanyFromTheClientFile) {
    core::putInConfiguration({{"LASTFILE1", "1. " + user.makeClient("ABC")}});
    reopen();
    EXPECT_EQ(shown().back(), "Miller & Sons 12/31/25");
    EXPECT_EQ(stored("LASTCOMP1"), "Miller & Sons 12/31/25");
}

TEST_F(QuickAccess, FollowsTheSelectedClientIntoItsNextYear) {
    const QString stem = user.makeClient("ABC");
    core::SELECT_FILE(stem, false);
    window.makePane();
    EXPECT_EQ(shown().back(), "Miller & Sons 12/31/25");
    setField(stem, core::Member::COPRO, 1, "YR_END", QDate(2026, 12, 31));
    window.showSelectedClient();
    EXPECT_EQ(shown().back(), "Miller & Sons 12/31/26");
    EXPECT_EQ(stored("LASTCOMP1"), "Miller & Sons 12/31/26");
}

TEST_F(QuickAccess, TogglesBetweenCompaniesAndFiles) {
    settings().gnQAName = 3;
    window.makePane();
    for (const auto& [mode, caption] : {std::pair("1", "Show file names"),
                                        {"2", "Show company names"},
                                        {"1", "Show file names"}}) {
        link("lblDisplay").click();
        EXPECT_EQ(stored("QANAME"), mode);
        EXPECT_EQ(link("lblDisplay").text(), caption);
    }
}

TEST_F(QuickAccess, LaunchesByClickDoubleClickOrKeyOnceThereIsAClient) {
    int opened = 0;
    whenOpened("FILE_ACCOUNT_SUMMARY", [&](auto) {
        ++opened;
        EXPECT_FALSE(pane().isVisible());
    });
    window.makePane();
    answers.expect("OPTION REQUIRES A FILE!");
    click("Account Summary");
    EXPECT_EQ(opened, 0);

    core::SELECT_FILE(user.makeClient("ABC"), false);
    click("Account Summary");
    EXPECT_EQ(opened, 1);
    EXPECT_TRUE(pane().isVisible());

    settings().gnQAClick = 2;
    click("Account Summary");
    EXPECT_EQ(opened, 1);
    for (int again = 2; again <= 3; ++again) {
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QCoreApplication::processEvents();
        EXPECT_EQ(opened, again);
    }
    doubleClick("Account Summary");
    EXPECT_EQ(opened, 4);
}

TEST_F(QuickAccess, ADoubleClickSelectsOneClientNotTwo) {
    shell::Answering answering(window);
    core::SELECT_FILE(user.makeClient("ONE", "First"), false);
    core::SELECT_FILE(user.makeClient("TWO", "Second"), false);
    core::selectedClient().glFileSelected = false;
    window.makePane();
    doubleClick("First");
    EXPECT_EQ(core::selectedClient().gcCompany, "First");
    EXPECT_EQ(shown().mid(5), QStringList({"First 12/31/25", "Second 12/31/25"}));
    click("Second");
    EXPECT_EQ(core::selectedClient().gcCompany, "Second");
}

TEST_F(QuickAccess, KeepsAUsefulSizeAtEachEdge) {
    window.makePane();
    for (const Qt::DockWidgetArea edge : {Qt::TopDockWidgetArea, Qt::LeftDockWidgetArea,
                                          Qt::BottomDockWidgetArea, Qt::RightDockWidgetArea}) {
        window.addDockWidget(edge, &pane());  // as a drag ends
        const bool isWide = edge == Qt::TopDockWidgetArea || edge == Qt::BottomDockWidgetArea;
        EXPECT_TRUE(QTest::qWaitFor([&] {
            const int size = isWide ? pane().height() : pane().width();
            return size >= 120 && size <= 300;
        })) << edge;
    }
    // A right click on its title offered to hide the toolbar.
    window.makeToolbar();
    QContextMenuEvent click(QContextMenuEvent::Mouse, {50, 5}, pane().mapToGlobal(QPoint(50, 5)));
    QApplication::sendEvent(&pane(), &click);
    EXPECT_FALSE(QApplication::activePopupWidget());
}

TEST_F(QuickAccess, OpensWhereItWasLeft) {
    core::putInConfiguration({{"QAOPEN", tables::valueOf(1)}});
    reopen();
    EXPECT_EQ(window.dockWidgetArea(&pane()), Qt::RightDockWidgetArea);
    EXPECT_EQ(pane().width(), 300);

    window.addDockWidget(Qt::LeftDockWidgetArea, &pane());
    window.resizeDocks({&pane()}, {220}, Qt::Horizontal);
    QCoreApplication::processEvents();
    reopen();
    EXPECT_EQ(stored("QADOCK"), "1");
    EXPECT_EQ(window.dockWidgetArea(&pane()), Qt::LeftDockWidgetArea);
    EXPECT_EQ(pane().width(), 220);

    pane().setFloating(true);
    pane().setGeometry(40, 60, 250, 350);
    reopen();
    EXPECT_TRUE(pane().isFloating());
    EXPECT_EQ(pane().geometry(), QRect(40, 60, 250, 350));

    pane().move(9000, 60);  // on a display that is gone by the next start
    reopen();
    EXPECT_EQ(pane().geometry().topLeft(), window.geometry().topLeft() + QPoint(430, 0));

    window.close();
    EXPECT_EQ(stored("QALEFT").toInt(), window.geometry().left() + 430);
}

TEST_F(QuickAccess, FollowsWhatIsChosenUnderMoreOptions) {
    core::CFG_TO_MEM();
    core::SELECT_FILE(user.makeClient("XYZ"), false);
    const auto choose = [&](const std::vector<const char*>& options) {
        Typist typist;
        typist.then([&] {
            const classes::a_form& config = *classes::Desk::desk().top();
            EXPECT_TRUE(pane().isVisible());
            EXPECT_TRUE(config.findChild<QWidget*>("opgQAOPEN")->isVisible());
            for (const char* name : options)
                config.findChild<QAbstractButton*>(name)->click();
        });
        link("lblOptions").click();
        QCoreApplication::sendPostedEvents();
        EXPECT_TRUE(typist.isDone());
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    };
    window.makeToolbar();
    window.makePane();
    choose({"opgQAOPEN_3", "opgQANAME_3", "opgQACLICK_2", "chkWTOOLBAR", "cmdOK"});
    EXPECT_EQ(window.dockWidgetArea(&pane()), Qt::LeftDockWidgetArea);
    EXPECT_EQ(shown().back(), "XYZ");
    EXPECT_EQ(settings().gnQAClick, 2);
    core::selectedClient().glFileSelected = false;
    click("XYZ");
    EXPECT_FALSE(core::selectedClient().glFileSelected);
    doubleClick("XYZ");
    EXPECT_TRUE(core::selectedClient().glFileSelected);
    const auto* toolbar = window.findChildren<QToolBar*>().back();
    EXPECT_TRUE(toolbar->isVisible());
    EXPECT_EQ(toolbar->toolButtonStyle(), Qt::ToolButtonIconOnly);

    choose({"opgQAOPEN_4", "cmdOK"});
    EXPECT_EQ(window.pane(), nullptr);
    EXPECT_EQ(stored("QADOCK"), "1");
    window.makePane();
    EXPECT_EQ(window.pane(), nullptr);
}
