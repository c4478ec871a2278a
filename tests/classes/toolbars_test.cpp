#include "classes/toolbars.h"

#include <gtest/gtest.h>

#include <QMainWindow>
#include <QMenuBar>
#include <QTest>
#include <QTimer>

#include "classes/desk.h"
#include "classes/templates/blank_form_no_data.h"
#include "core/configuration/settings.h"
#include "support/mouse.h"

namespace classes {

namespace {

struct Toolbars : testing::TestWithParam<bool> {
    Toolbars() {
        core::settings().glWToolbar = GetParam();
        window.setCentralWidget(new Desk);
        window.resize(1100, 300);
    }
    ~Toolbars() override { core::settings() = {}; }
    void press(int button) {
        auto* found = window.findChild<QWidget*>(QString("A_toolbar_button%1").arg(button));
        ASSERT_TRUE(found);
        QTest::mouseClick(found, Qt::LeftButton);
    }
    void show(QToolBar* toolbar) {
        window.addToolBar(toolbar);
        window.show();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
    }
    QMainWindow window;
};

INSTANTIATE_TEST_SUITE_P(WithAndWithoutWords, Toolbars, testing::Bool());

}  // namespace

TEST_P(Toolbars, MainOneSendsOptionsUnlessAScreenIsOpen) {
    QList<OptionCode> chosen;
    show(new MainToolbar([&](OptionCode option) { chosen += option; }));
    press(1);
    mouse::clicks(*window.findChild<QWidget*>("A_toolbar_button14"), 2);
    blank_form_no_data screen;
    QTimer::singleShot(0, &screen, [&] {
        press(9);
        screen.release();
    });
    screen.run();
    press(9);
    EXPECT_EQ(chosen,
              QList({OptionCode::FileListing, OptionCode::VisualTrialBalance, OptionCode::Exit}));
}

TEST_P(Toolbars, FileListingDoesWhatTheCaptionSays) {
    struct Listing : FileListing {
        QStringList done;
        void select() override { done += "Select"; }
        void add() override { done += "Add"; }
        void remove() override { done += "Remove"; }
        void newFile() override { done += "New"; }
        void refresh_list() override { done += "Refresh"; }
        void print_list() override { done += "Print"; }
        void FL_COPYFILE() override { done += "Copy"; }
        void FL_DELETEFILE() override { done += "Delete"; }
        void renameFile() override { done += "Rename"; }
        void saveAs() override { done += "Save As"; }
        void cancel() override { done += "Close"; }
    } listing;
    show(new FileListingToolbar(listing));
    QStringList captions;
    for (int button = 1; button <= 11; ++button) {
        press(button);
        captions += window.findChild<QToolButton*>(QString("A_toolbar_button%1").arg(button))
                        ->text()
                        .remove(u'&');
    }
    EXPECT_EQ(listing.done, captions);
}

}  // namespace classes
