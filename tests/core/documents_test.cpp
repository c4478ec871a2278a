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

TEST(Documents, AProgramIsNamedBeforeItRuns) {
    Answers answers;
    NotedDesktop desktop;
    const QTemporaryDir folder;
    const struct {
        const char *name, *content, *question;
    } documents[] = {{"note.txt", "to do", ""},
                     {"report.pdf", "%PDF-1.4", ""},
                     {"setup.EXE", "MZ", "RUN PROGRAM?"},
                     {"invoice", "#!/bin/sh\n", "RUN PROGRAM?"},
                     {"trial.pdf.js", "1", "RUN PROGRAM?"}};
    for (const auto& [name, content, question] : documents) {
        writeFile(folder.filePath(name), content);
        if (*question) answers.expect(question, Button::No);
        openDocument(folder.filePath(name));
        if (*question) EXPECT_TRUE(answers.texts.back().contains(name));
    }
    for (const char* address : {"https://x.example", "mailto:ann@x.example"})
        openDocument(address);
    answers.expect("OPEN ADDRESS?", Button::Yes);
    openDocument("smb://x.example/a");
    EXPECT_EQ(desktop.asked,
              QStringList({"open " + folder.filePath("note.txt"),
                           "open " + folder.filePath("report.pdf"), "open https://x.example",
                           "open mailto:ann@x.example", "open smb://x.example/a"}));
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
