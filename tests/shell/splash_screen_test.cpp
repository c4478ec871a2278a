#include "shell/splash_screen.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QLabel>
#include <QTest>
#include <QTimer>

#include "core/clock.h"
#include "platform/folders.h"
#include "support/client.h"

namespace {

TEST(Splash, ShowsThePictureOfTheDayWhereThereIsOne) {
    NewUser user;
    EXPECT_FALSE(QImage(shell::splashPicture()).isNull());
    platform::setProgramFolder(user.folder.path());
    for (const char* name : {"Tuesday2.JPG", "Sunday1.JPG", "Thursday1.JPG"})
        QFile(user.path(name)).open(QFile::WriteOnly);
    const std::pair<int, const char*> days[] = {
        {2, "Tuesday2.JPG"}, {4, "Splash.JPG"}, {7, "Sunday1.JPG"}};
    for (const auto& [day, picture] : days) {
        core::stopClockAt(QDate(2024, 1, day).startOfDay());
        EXPECT_EQ(shell::splashPicture(), user.path(picture));
    }
    core::stopClockAt({});
}

TEST(Splash, EndsAtAKeyOrAClickButWaitsForAKeyWhenItIsHeld) {
    NewUser user;
    for (const QString word : {"", "HOLD"}) {
        QTimer::singleShot(0, [&] {
            QWidget* splash = QApplication::activeModalWidget();
            EXPECT_EQ(splash->findChild<QLabel*>("lblVersion")->text(), "Version 6.0");
            EXPECT_TRUE(
                splash->findChild<QLabel*>("lblNotice")->text().startsWith("© Halvik, LLC."));
            QTest::mouseClick(splash->findChild<QLabel*>("imgSplash"), Qt::LeftButton);
            EXPECT_EQ(splash->isVisible(), word == "HOLD");
            QTest::keyClick(splash, Qt::Key_F7);
            EXPECT_FALSE(splash->isVisible());
        });
        shell::SHOW_SPLASH_SCREEN(word);
    }
}

}  // namespace
