#include "classes/messages/progress.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QLabel>
#include <QProgressBar>

#include "support/answers.h"

namespace {

QWidget* progressWindow() {
    for (QWidget* window : QApplication::topLevelWidgets())
        if (window->objectName() == "ProgBar" && window->isVisible()) return window;
    return nullptr;
}

TEST(Progress, TheBarIsDrawnAroundEveryFifthPoint) {
    classes::ProgBar();
    classes::ProgBar(false, 0, "Posting");
    EXPECT_FALSE(progressWindow());
    QList<int> drawn;
    for (int percent = 0; percent <= 11; ++percent) {
        classes::ProgBar(true, percent, "Posting");
        drawn += progressWindow()->findChild<QProgressBar*>()->value();
    }
    EXPECT_EQ(drawn, QList<int>({0, 1, 1, 1, 1, 5, 6, 6, 6, 6, 10, 11}));
    EXPECT_EQ(progressWindow()->findChild<QLabel*>("lblMessage")->text(), "Posting 11 %");
    classes::ProgBar();
    EXPECT_FALSE(progressWindow());
}

TEST(Progress, IsToldInWords) {
    Answers answers;
    classes::Progress(45, "Posting");
    EXPECT_EQ(answers.standingNotice, "Posting - 45 % completed.");
    classes::progress().updateProgress(2, 13, 80);
    EXPECT_EQ(answers.standingNotice, "PRESS F12 TO CANCEL... Page #: 13 Report #: 2 (80%)");

    QWidget working;
    working.setObjectName("working_1");
    QLabel label(&working);
    label.setObjectName("lblWorking_1");
    int count = 41;
    classes::UpdWorking_1("Record", count);
    EXPECT_EQ(label.text(), "Record 42");
    EXPECT_EQ(count, 42);
}

}  // namespace
