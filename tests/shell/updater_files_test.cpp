#include "shell/updates/updater_files.h"

#include <gtest/gtest.h>

#include <QDir>

#include "platform/folders.h"
#include "shell/start_up.h"
#include "support/answers.h"
#include "support/client.h"

using core::settings;

namespace {

struct Updater : testing::Test {
    Updater() {
        QDir().mkpath(user.path("program"));
        platform::setProgramFolder(user.path("program"));
        deliver("UPDATER.EXE", "1", 2020);
    }
    static void deliver(const char* name, const char* content, int year) {
        QFile file(platform::programFolder() + name);
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(content) && file.flush());
        file.setPermissions(file.permissions() | QFile::ExeOwner);
        file.setFileTime(QDate(year, 6, 1).startOfDay(), QFile::FileModificationTime);
    }
    // "UPDATER.EXE=2 UPDATER.OLD=1"
    static std::string systemFiles() {
        QStringList files;
        for (const QFileInfo& info : QDir(settings().gcSysFiles).entryInfoList(QDir::Files)) {
            QFile file(info.filePath());
            file.open(QFile::ReadOnly);
            files += info.fileName() + '=' + file.readAll();
        }
        return files.join(' ').toStdString();
    }

    NewUser user;
    Answers answers;
};

TEST_F(Updater, ANewOneIsPutInPlaceOnce) {
    shell::provideUpdater();
    EXPECT_EQ(systemFiles(), "UPDATER.EXE=1");
    deliver("UPDATER.NEW", "2", 2024);
    shell::CHK_FOR_NEW_UPDATE_APP();
    EXPECT_EQ(systemFiles(), "UPDATER.EXE=2 UPDATER.OLD=1");
    EXPECT_TRUE(QFileInfo(settings().gcSysFiles + "UPDATER.EXE").isExecutable());

    QFile::remove(settings().gcSysFiles + "UPDATER.OLD");
    shell::provideUpdater();
    shell::CHK_FOR_NEW_UPDATE_APP();
    EXPECT_EQ(systemFiles(), "UPDATER.EXE=2");
}

TEST_F(Updater, IsNotWrittenThroughALinkThatSomebodyHasLeft) {
    const QString victim = user.path("victim");
    ASSERT_TRUE(QFile(victim).open(QFile::WriteOnly));
    ASSERT_TRUE(QFile::link(victim, settings().gcSysFiles + "UPDATER.EXE"));
    deliver("UPDATER.NEW", "2", 2024);
    shell::CHK_FOR_NEW_UPDATE_APP();
    EXPECT_EQ(QFileInfo(victim).size(), 0);
    EXPECT_EQ(systemFiles(), "UPDATER.EXE=2 UPDATER.OLD=1");
}

TEST_F(Updater, WaitsForADeveloperOrWhileTheOldOneCannotBeMoved) {
    deliver("UPDATER.NEW", "2", 2024);
    settings().glDevelopment = true;
    shell::CHK_FOR_NEW_UPDATE_APP();
    EXPECT_EQ(systemFiles(), "UPDATER.EXE=1 UPDATER.NEW=2");

    settings().glDevelopment = false;
    ASSERT_TRUE(QDir().mkpath(settings().gcSysFiles + "UPDATER.OLD"));
    answers.expect("COULD NOT UPDATE AUTO-UPDATE PROGRAM!");
    shell::CHK_FOR_NEW_UPDATE_APP();
    EXPECT_EQ(systemFiles(), "UPDATER.EXE=1 UPDATER.NEW=2");
}

TEST_F(Updater, ASwapThatBrokeOffIsFinished) {
    ASSERT_TRUE(QFile::rename(user.path("program/UPDATER.EXE"), user.path("system/UPDATER.NEW")));
    shell::CHK_FOR_NEW_UPDATE_APP();
    EXPECT_EQ(systemFiles(), "UPDATER.EXE=1");
}

TEST_F(Updater, ComesAlongWithAUsersFilesWhenHeAgrees) {
    for (const auto answer : {core::Button::No, core::Button::Yes}) {
        answers.expect("COPY FILES FROM USER FOLDER TO *ALL* USER'S FOLDER?", answer);
        shell::COPY_FROM_USER_FOLDER(platform::programFolder());
        EXPECT_EQ(systemFiles(), answer == core::Button::Yes ? "UPDATER.EXE=1" : "");
    }
    EXPECT_EQ(answers.texts.back(), " COPYING FILE ... UPDATER.EXE");
    EXPECT_EQ(answers.standingNotice, "");
}

}  // namespace
