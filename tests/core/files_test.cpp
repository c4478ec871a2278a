#include "core/files.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QRegularExpression>

#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"

using namespace core;

namespace {

TEST(Files, NamesThatFilesCanHave) {
    for (const char* name : {"ABC", " MILLER & SONS ", "", "CONTROL", "COM10", "LPT", "Año 2024"})
        EXPECT_TRUE(FNAME_OK(name)) << name;
    for (const char* name :
         {"A\\B", "A/B",  "C:ABC", "A*",   "A?",  "\"A\"", "A<",   "A>",   "A|B",  "ABC.B1", "A\tB",
          "A\n",  "\x7F", "CON",   "nul ", "Prn", "aux",   "COM1", "lpt9", "COM²", "CONIN$"})
        EXPECT_FALSE(FNAME_OK(name)) << name;
}

TEST(Files, TemporaryNamesDiffer) {
    const NewUser user;
    QStringList names;
    for (int i = 0; i < 100; ++i)
        names << GetTFN();
    EXPECT_EQ(names.removeDuplicates(), 0);
    const QString pattern = QRegularExpression::escape(settings().gcTempDir) + "[0-9A-Z]{8}\\.TMP";
    EXPECT_EQ(names.filter(QRegularExpression("^" + pattern + "$")).size(), 100);
}

TEST(Files, DELTREE) {
    const NewUser user;
    const QString folder = user.path("old"), kept = user.path("kept");
    ASSERT_TRUE(QDir().mkpath(folder + "/sub") && QDir().mkpath(kept));
    writeFile(folder + "/sub/a.txt", "a");
    writeFile(kept + "/b.txt", "b");
    ASSERT_TRUE(QFile::link(kept, folder + "/link"));

    Answers answers;
    answers.expect("DELETE FOLDER?", Button::No);
    EXPECT_FALSE(DELTREE(folder));
    EXPECT_EQ(answers.texts.back(),
              "CONFIRM:  Delete folder " + folder + " and ALL files and folders in it?");
    EXPECT_TRUE(QFile::exists(folder + "/sub/a.txt"));

    answers.expect("DELETE FOLDER?", Button::Yes);
    EXPECT_TRUE(DELTREE(folder + QDir::separator()));
    EXPECT_FALSE(QFile::exists(folder));
    EXPECT_TRUE(QFile::exists(kept + "/b.txt"));

    answers.expect("FOLDER DOES NOT EXIST!");
    EXPECT_TRUE(DELTREE(folder));
    EXPECT_EQ(answers.texts.back(),
              "The folder you were trying to delete " + folder + " was NOT found!");

    for (const char* refused : {"", "/", "//", "/tmp/..", "C:", "C:\\", "\\\\server\\share"}) {
        answers.expect("FOLDER COULD NOT BE DELETED!");
        EXPECT_FALSE(DELTREE(refused)) << refused;
    }
}

TEST(Files, PURGEBLINE) {
    const NewUser user;
    const QString text = user.path("notes.txt");
    const struct {
        QByteArray before, after;
    } texts[] = {{"first\r\n\r\n   \r\nfourth\r\n", "first\r\nfourth\r\n"},
                 {"\nfirst\n  second ", "first\r\n  second \r\n"},
                 {" \n", ""}};
    for (const auto& [before, after] : texts) {
        writeFile(text, before);
        EXPECT_TRUE(PURGEBLINE(text));
        EXPECT_EQ(readFile(text), after);
    }
    EXPECT_TRUE(PURGEBLINE(user.path("missing.txt")));
    EXPECT_EQ(QDir(user.folder.path()).entryList(QDir::Files), QStringList("notes.txt"));
}

TEST(Files, WhatCanBeWritten) {
    const NewUser user;
    const QString folder = user.path("data");
    ASSERT_TRUE(QDir().mkpath(folder));
    writeFile(folder + "/TEMP.DBF", "kept");
    EXPECT_TRUE(WRITE_OK(folder));
    EXPECT_EQ(QDir(folder).entryList(QDir::Files), QStringList("TEMP.DBF"));
    EXPECT_EQ(readFile(folder + "/TEMP.DBF"), "kept");
    EXPECT_FALSE(WRITE_OK(folder + "/missing"));

    EXPECT_EQ(FileSize(folder + "/temp.dbf"), 4);
    EXPECT_EQ(FileSize(folder + "/missing"), 0);
    EXPECT_FALSE(EXE_IN_USE(folder + "/TEMP.DBF"));
    EXPECT_TRUE(EXE_IN_USE(QCoreApplication::applicationFilePath()));
}

}  // namespace
