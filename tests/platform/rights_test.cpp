#include "platform/rights.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

using platform::CheckDirectoryRights;

namespace {

TEST(Rights, OfAUserWhoMayOnlyRead) {
    const QTemporaryDir folder;
    ASSERT_EQ(chmod(QFile::encodeName(folder.path()), 0555), 0);
    const struct {
        const char* letters;
        bool granted;
    } questions[] = {{"R", true},  {"r", true},  {"W", false}, {"rw", false}, {"A", false},
                     {"D", false}, {"RX", true}, {"X", false}, {"", false}};

    // An administrator may do everything, so somebody else asks.
    const pid_t process = fork();
    if (process == 0) {
        if (geteuid() == 0 && seteuid(65534) != 0) _exit(100);
        int wrong = 0;
        for (const auto& [letters, granted] : questions)
            if (CheckDirectoryRights(folder.path(), letters) != granted) ++wrong;
        _exit(wrong);
    }
    int status = -1;
    waitpid(process, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 0);

    ASSERT_EQ(chmod(QFile::encodeName(folder.path()), 0755), 0);
    EXPECT_TRUE(CheckDirectoryRights(folder.path(), "rwad"));
    EXPECT_TRUE(CheckDirectoryRights(folder.path(), 64));
    EXPECT_FALSE(CheckDirectoryRights(folder.filePath("missing"), "R"));
}

TEST(Rights, WhatComesIntoASharedFolderLaterIsSharedToo) {
    const QTemporaryDir folder;
    platform::letEverybodyWrite(folder.path());
    ASSERT_TRUE(QDir(folder.path()).mkdir("later"));
    for (const char* name : {"file", "later/file"}) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        EXPECT_EQ(file.permissions() & QFile::Permissions(0xFFF), QFile::Permissions(0x666))
            << name;
    }
}

}  // namespace
