#include "shell/main_window.h"

#include <gtest/gtest.h>

#include <QMenuBar>
#include <QPushButton>
#include <QScreen>
#include <QTest>
#include <QTimer>

#include "classes/templates/blank_form_data_entry_ok_cancel.h"
#include "shell/answering.h"
#include "support/answers.h"
#include "support/client.h"

using core::Button;

namespace {

struct Company : classes::blank_form_data_entry_ok_cancel {
    using blank_form_data_entry_ok_cancel::blank_form_data_entry_ok_cancel;
    void typeInto() {
        press(Edit);
        QTest::keyClicks(focusWidget(), "Typed");
    }
};

struct Window : testing::Test {
    Window() : company(user.makeClient("ABC")) {
        window.show();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    }
    NewUser user;
    Answers answers;
    shell::MainWindow window;
    Company company;
};

}  // namespace

TEST_F(Window, AsksBeforeItLosesWhatWasTyped) {
    QTimer::singleShot(0, [&] {
        company.typeInto();
        answers.expect("EXIT AND LOSE CHANGES?", Button::No);
        window.close();
        EXPECT_FALSE(company.isReleased());
        answers.expect("EXIT AND LOSE CHANGES?", Button::Yes);
        window.close();
        EXPECT_TRUE(company.isReleased());
    });
    company.run();
    EXPECT_TRUE(window.isVisible());
    EXPECT_TRUE(QTest::qWaitFor([&] { return !window.isVisible(); }));
}

TEST_F(Window, LeavesRoomForItsTitleBarWhenItIsNotMaximized) {
    constexpr int TitleBar = 40;
    EXPECT_LE(window.height() + TitleBar, window.screen()->availableSize().height());
}

TEST_F(Window, TheStatusPanelFollowsTheScreenSize) {
    window.resize(1280, 640);
    const auto widthAt = [&](int percent) {
        core::settings().gnDefSS = percent;
        window.followSettings();
        QCoreApplication::processEvents();
        return window.findChild<QWidget*>("sheet")->width();
    };
    window.makePanel();
    const int designed = widthAt(100);
    EXPECT_EQ(widthAt(125), designed * 125 / 100);
    EXPECT_EQ(widthAt(100), designed);
}

TEST_F(Window, HasNoMenuWhileAScreenIsOpen) {
    window.makeMenu();
    const QMenuBar* menu = window.menuBar();
    QTimer::singleShot(0, [&] {
        EXPECT_FALSE(menu->isEnabled());
        company.release();
    });
    company.run();
    EXPECT_TRUE(menu->isEnabled());
}

TEST_F(Window, AsksNothingWhenTheSystemEndsTheProgram) {
    QTimer::singleShot(0, [&] {
        company.typeInto();
        window.end();
    });
    company.run();
    EXPECT_TRUE(QTest::qWaitFor([&] { return !window.isVisible(); }));
}

TEST_F(Window, StaysOpenUnderAMessageAndClosesAfterIt) {
    shell::Answering answering(window);
    QTimer::singleShot(0, [&] {
        window.close();  // as one does that was on its way
        QTimer::singleShot(50, [&] {
            QWidget* message = QApplication::activeModalWidget();
            ASSERT_TRUE(message);
            EXPECT_TRUE(window.isVisible());
            message->findChild<QPushButton*>("cmdYes")->click();
        });
    });
    EXPECT_TRUE(core::asking().agree("TRY AGAIN?", "Another program has the file."));
    EXPECT_TRUE(QTest::qWaitFor([&] { return !window.isVisible(); }));
}
