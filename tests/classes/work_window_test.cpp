#include "classes/messages/work_window.h"

#include <gtest/gtest.h>

#include <QAction>
#include <QProgressBar>
#include <QPushButton>
#include <QTest>
#include <QTimer>
#include <QWindow>

#include "support/at_desk.h"

namespace {

using classes::WorkWindow;

struct LongWork : AtDesk {};

const std::function<void(WorkWindow&)> WaysToStop[] = {
    [](WorkWindow& work) { work.findChild<QPushButton*>("cmdCancel")->click(); },
    [](WorkWindow& work) { QTest::keyClick(&work, Qt::Key_Escape); },
    [](WorkWindow& work) { work.close(); },
};

TEST_F(LongWork, IsStoppedByCancelEscAndTheCloseBox) {
    for (const auto& stop : WaysToStop) {
        WorkWindow work("Zorvane Backup Status", "ABC.ZIP");
        QTest::keyClick(&work, Qt::Key_Return);
        EXPECT_TRUE(work.goesOn(0.25));
        EXPECT_EQ(work.findChild<QProgressBar*>()->value(), 25);
        QTimer::singleShot(0, &work, [&] { stop(work); });
        EXPECT_FALSE(work.progress()(0.5));
        EXPECT_TRUE(work.isVisible());
        EXPECT_FALSE(work.goesOn(1));
    }
}

TEST_F(LongWork, GoesOnBehindThePointOfNoReturn) {
    for (const auto& stop : WaysToStop) {
        WorkWindow work("Creating UnReset File");
        EXPECT_TRUE(work.goesOn(1));
        stop(work);
        EXPECT_TRUE(work.goesOn(1));
        EXPECT_TRUE(work.isVisible());
    }
}

TEST_F(LongWork, LetsNoOtherCommandBegin) {
    int commands = 0;
    QAction command;
    command.setShortcut(Qt::Key_F5);
    command.setShortcutContext(Qt::ApplicationShortcut);
    QObject::connect(&command, &QAction::triggered, [&] { ++commands; });
    window.addAction(&command);
    QTest::keyClick(window.windowHandle(), Qt::Key_F5);
    ASSERT_EQ(commands, 1);

    WorkWindow work("Zorvane Backup Status");
    for (QWindow* receiver : {window.windowHandle(), work.windowHandle()})
        QTest::keyClick(receiver, Qt::Key_F5);
    work.goesOn(0.5);
    EXPECT_EQ(commands, 1);
}

}  // namespace
