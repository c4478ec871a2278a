#include "core/documents.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "support/answers.h"
#include "support/desktop.h"
#include "support/files.h"

namespace core {

TEST(Documents, OneThatCannotBeOpenedIsShownInItsFolder) {
    Answers answers;
    NotedDesktop desktop;
    openDocument("/a.pdf");
    desktop.result = platform::NoProgramForIt;
    answers.expect("NO DEFAULT APPLICATION");
    openDocument("/b.pdf");
    desktop.result = platform::NoSuchFile;
    answers.expect("FILE COULD NOT BE OPENED");
    openDocument("/c.pdf");
    EXPECT_TRUE(answers.texts.back().contains("Error Code:          2\n"));
    EXPECT_EQ(desktop.asked.join('|'),
              "open /a.pdf|open /b.pdf|show /b.pdf|open /c.pdf|show /c.pdf");
}

TEST(Documents, WhatIsLeftOfALocationIsShown) {
    Answers answers;
    NotedDesktop desktop;
    QTemporaryDir folder;
    const QString file = folder.filePath("Smith, John.pdf");
    writeFile(file, "%PDF");
    showLocation(file);
    answers.expect("FILE NOT FOUND");
    showLocation(folder.filePath("gone.pdf"));
    answers.expect("FILE NOT FOUND");
    showLocation(folder.filePath("gone/gone.pdf"));
    EXPECT_EQ(desktop.asked, QStringList({"show " + file, "folder " + folder.path()}));
    EXPECT_TRUE(answers.texts.first().endsWith("original file location."));
    EXPECT_TRUE(answers.texts.last().endsWith("restore a backup."));
}

}  // namespace core
