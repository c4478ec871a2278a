#include <QDir>

#include "chart.h"
#include "core/stored_paths.h"
#include "reports/documents/housekeeping_fix_doc_paths.h"
#include "reports/documents/housekeeping_fix_doc_paths_batch.h"
#include "reports/documents/housekeeping_fix_doc_paths_batch_confirm.h"
#include "reports/documents/path_rules.h"
#include "support/every_write.h"
#include "support/sizes.h"
#include "tables/query.h"

namespace {

using namespace reports;
using namespace testing;
using core::Button;
using core::Member;
using Texts = std::vector<std::string>;

TEST(PathRules, TheFirstTwoMayBeginAYear) {
    for (const auto& [path, raised] :
         {std::pair{R"(C:\Clients\2019\Tax 2019.pdf)", R"(C:\Clients\2020\Tax 2020.pdf)"},
          {R"(C:\Data2\2019\x.pdf)", R"(C:\Data2\2019\x.pdf)"},
          {"/a/2000/2001.pdf", "/a/2001/2001.pdf"},
          {"/a/21503", "/a/21513"},
          {"/a/2151", "/a/2151"},
          {"/a/201", "/a/201"},
          {"/a/1999", "/a/1999"}})
        EXPECT_EQ(increment_year(path).toStdString(), raised);
}

TEST(PathRules, AFolderIsReplacedAsTheSystemAllows) {
    using enum FolderReplacement::System;
    const struct {
        FolderReplacement replacement;
        const char *path, *becomes;  // null: it is not selected
    } cases[] = {
        {{R"(C:\Docs)", R"(D:\New Files\)", Windows},
         R"(C:\Docs\a\X.pdf)",
         R"(D:\New Files\a\X.pdf)"},
        {{R"(C:\Docs)", R"(D:\New)", Windows}, R"(C:\DOCS\x.pdf)", R"(D:\NEW\x.pdf)"},
        {{R"(C:\Docs)", R"(D:\New)", Windows}, R"(c:\docs\X.pdf)", R"(d:\new\X.pdf)"},
        {{R"(C:\Docs)", R"(d:\NEW files)", Windows}, R"(C:\docs\x.pdf)", R"(D:\new Files\x.pdf)"},
        {{R"(\Docs)", R"(\New)", Windows}, R"(C:\Docs\Docs\x)", R"(C:\New\Docs\x)"},
        {{R"(C:\Docs)", R"(D:\New)", Windows}, R"(C:\Docs old\x)", R"(C:\Docs old\x)"},
        {{"C:", R"(D:\)", Windows}, "C:/x", R"(D:\x)"},
        {{"", R"(D:\New)", Windows}, R"(C:\x)", nullptr},
        {{"/docs", "/New/", Other}, "/docs/a/X.pdf", "/New/a/X.pdf"},
        {{"/docs", "/New/", Other}, "/home/docs/x", nullptr},
        {{R"(C:\DOCS)", "/New/", Other}, R"(c:\Docs\a\x)", "/New/a/x"},
        {{"/docs", "/", Other}, "/docs/x", "/x"},
        {{"", "/New/", Other}, "/x", nullptr}};
    for (const auto& [replacement, path, becomes] : cases) {
        EXPECT_EQ(replacement.selects(path), becomes != nullptr) << path;
        EXPECT_EQ(replacement.of(path).toStdString(), becomes ? becomes : path);
    }
}

TEST(PathRules, ALongQuestionCountsWhatItLeavesOut) {
    QStringList paths;
    for (int n = 100; n < 120; ++n)
        paths += QString(96, 'x') + QString::number(n);
    const QString text = relinkingText(paths[0], "new", paths);
    EXPECT_THAT(text.toStdString(), EndsWith("x106\nPlus 13 more files"));
    EXPECT_EQ(text.count(paths[0]), 1);
    EXPECT_THAT(relinkingText(paths[0], "new", paths.first(8)).toStdString(), EndsWith("x107"));
}

struct DocumentPaths : WithChart {
    // Year numbers are looked for from the first 2 of a path, which the folder's name may have.
    const QString before = QDir::currentPath();
    DocumentPaths() { QDir::setCurrent(user.folder.path()); }
    ~DocumentPaths() override { QDir::setCurrent(before); }

    QString file(const QString& name) {
        QDir().mkpath(QFileInfo(name).path());
        writeFile(name, "x");
        return name;
    }
    void link(const QStringList& paths) {
        for (int n = 0; const QString& path : paths)
            addAccounts("DOCPATH1", {QString("%1 | | 10 | ").arg(++n) + core::storedPath(path)});
    }
    Texts stored() {
        Texts paths;
        for (const auto& row : tables::select(openMember(stem, Member::COA), {"DOCPATH1"}))
            paths.push_back(core::pathFromStored(row.text(0)).toStdString());
        return paths;
    }
    std::string lastMessage() { return answers.messages.back().text.toStdString(); }
    void locate(const QString& chosen, Button answer, const char* outcome) {
        answers.expect("Select File", chosen);
        answers.expect("REPLACE FILE", answer);
        if (outcome) answers.expect(outcome);
    }
    void confirm(const char* command, const std::function<void()>& steps) {
        then([=](classes::a_form&) { steps(); });
        press(command);
    }
    void chooseFolder(const QString& folder) {
        answers.expect("Select Folder", folder);
        press("cmdNewPath");
    }
};

TEST_F(DocumentPaths, ScreensWithNothingToDoDoNotOpen) {
    answers.expect("NO DOCUMENTS TO UPDATE");
    EXPECT_TRUE(HOUSEKEEPING_FIX_DOC_PATHS_BATCH().isReleased());
    link({file("here/a.pdf"), ""});
    answers.expect("NO INVALID DOCUMENTS");
    EXPECT_TRUE(HOUSEKEEPING_FIX_DOC_PATHS().isReleased());
}

TEST_F(DocumentPaths, OneIsRelinkedOrAllMissingOnesOfItsFolder) {
    link({"old/c.pdf", "old/a.pdf", file("old/there.pdf"), "old/b.pdf", "z\\d"});
    file("Łódź/b.pdf"), file("Łódź/c.pdf");
    HOUSEKEEPING_FIX_DOC_PATHS screen;
    in(screen, [&] {
        const Content untouched = contentOf(core::settings().gcDataDir);
        answers.expect("Select File", Button::Cancel);
        press("cmdLocate");
        EXPECT_EQ(answers.files.back().folder, "old/");
        EXPECT_EQ(answers.files.back().filters[0].pattern, "*.pdf");
        answers.expect("Select File", QString(121, 'x'));
        answers.expect("FILENAME AND PATH TOO LONG");
        press("cmdLocate");
        locate("new/a.pdf", Button::Cancel, nullptr);
        press("cmdLocate");
        EXPECT_EQ(
            lastMessage(),
            "old/a.pdf\n\nwill be replaced with \n\nnew/a.pdf\n\nThe following files were in "
            "the same original folder as this file. Do you also want to update these files to "
            "the same new folder?\n\nold/b.pdf\nold/c.pdf");
        EXPECT_TRUE(contentOf(core::settings().gcDataDir) == untouched);

        locate(file(QString(120, 'x')), Button::No, "ACCOUNT UPDATED");
        press("cmdLocate");
        locate(file("Łódź/renamed.pdf"), Button::Yes, "ACCOUNTS UPDATED");
        key(Qt::Key_Return);
        EXPECT_EQ(lastMessage(), "Updated 2 accounts. The list will be refreshed.");
        locate(file("new/d"), Button::Ok, "ACCOUNT UPDATED");
        answers.expect("NO INVALID DOCUMENTS");
        press("cmdLocate");
        EXPECT_THAT(answers.files.back().filters, IsEmpty());
        EXPECT_TRUE(screen.isReleased());
    });
    EXPECT_EQ(stored(), (Texts{"Łódź/c.pdf", std::string(120, 'x'), "old/there.pdf",
                               "Łódź/renamed.pdf", "new/d"}));
}

TEST_F(DocumentPaths, WhatIsTooLongOrAColleaguesIsLeftAlone) {
    const QString longName = QString(113, 'n');
    link({"old/a", "old/b", "old/" + longName});
    HOUSEKEEPING_FIX_DOC_PATHS screen;
    in(screen, [&] {
        setField(stem, Member::COA, 2, "DOCPATH1", "his/b");
        setField(stem, Member::COA, 1, "ACNA", "His name");
        locate(file("Łx/a"), Button::Yes, "FILENAME AND PATH TOO LONG");
        answers.expect("ACCOUNT UPDATED");
        press("cmdLocate");
        EXPECT_THAT(answers.messages.end()[-2].text.toStdString(), EndsWith("changed:\n\n3"));
    });
    EXPECT_EQ(stored(), (Texts{"Łx/a", "his/b", "old/" + longName.toStdString()}));
    EXPECT_EQ(tables::select(openMember(stem, Member::COA), {"ACNA"})[0].text(0), "His name");
}

TEST_F(DocumentPaths, AFolderIsReplacedAfterItIsConfirmed) {
    link({"docs/a", "docs/sub/b", "docs old/c", "x/docs/d"});
    file("New/a"), file("docs/other");
    HOUSEKEEPING_FIX_DOC_PATHS first;
    in(first, [&] {
        then([&](classes::a_form&) {
            EXPECT_EQ(text("txtOldPath"), "docs");
            press("cmdOpen");
            EXPECT_EQ(desktop.asked, QStringList{"folder docs"});
            answers.expect("INVALID NEW PATH");
            press("cmdReplace");
            chooseFolder("docs/");
            answers.expect("INVALID NEW PATH");
            press("cmdReplace");
            EXPECT_THAT(lastMessage(), HasSubstr("the same as the old path"));
            EXPECT_TRUE(control("cmdNewPath")->hasFocus());

            chooseFolder("New/");
            answers.expect("UPDATE CANCELLED");
            confirm("cmdReplace", [&] { key(Qt::Key_Escape); });
            answers.expect("FILES DO NOT EXIST", Button::No);
            answers.expect("UPDATE CANCELLED");
            confirm("cmdReplace", [&] { press("cmdApply"); });
            EXPECT_EQ(stored()[0], "docs/a");
            answers.expect("FILES DO NOT EXIST", Button::Yes);
            answers.expect("REPLACEMENT APPLIED");
            confirm("cmdReplace", [&] {
                const QAbstractItemModel& rows = *control<QTableView>("grdConfirm")->model();
                EXPECT_TRUE(rows.index(0, 1).data(Qt::ForegroundRole).isValid());
                EXPECT_FALSE(rows.index(1, 1).data(Qt::ForegroundRole).isValid());
                EXPECT_TRUE(control("lblBadPaths")->isVisible());
                press("cmdApply");
            });
            EXPECT_EQ(lastMessage(), "The document path was replaced for 3 accounts");
            EXPECT_EQ(text("txtOldPath"), "New");
            type("lstFolders", ""), key(Qt::Key_Down);
            answers.expect("FILE NOT FOUND");
            press("cmdOpen");
            press("cmdQuit");
        });
        press("cmdBatch");
        EXPECT_EQ(control<QTableView>("grdBadfiles")->model()->rowCount(), 3);
    });
    EXPECT_EQ(stored(), (Texts{"New/a", "New/sub/b", "docs old/c", "x/docs/d"}));
}

TEST_F(DocumentPaths, YearsAreRaisedAndNoFolderMatchesNothing) {
    link({"2024/Tax 2024.pdf", file("plain.pdf"), ""});
    file("2025/Tax 2025.pdf");
    HOUSEKEEPING_FIX_DOC_PATHS_BATCH screen;
    in(screen, [&] {
        chooseFolder("2025/");
        EXPECT_EQ(screen.focusWidget(), control("cmdReplace"));
        answers.expect("INVALID PATH");
        press("cmdReplace");
        answers.expect("REPLACEMENT APPLIED");
        confirm("cmdIncrement", [&] {
            EXPECT_FALSE(control("lblBadPaths")->isVisible());
            press("cmdApply");
        });
        EXPECT_EQ(lastMessage(), "The document path was replaced for 2 accounts");
        EXPECT_EQ(screen.focusWidget(), control("lstFolders"));
    });
    EXPECT_EQ(stored(), (Texts{"2025/Tax 2025.pdf", "plain.pdf", ""}));
}

TEST_F(DocumentPaths, ChangeAllTogetherWhereverTheProgramStops) {
    link({"2024/a", "same", "2024/b"});
    const auto raiseYears = [&] {
        const tables::Table COA = openMember(stem, Member::COA);
        DocumentLinks links = documentLinks(COA);
        for (DocumentLink& link : links)
            link.NEWPATH = increment_year(link.DOCPATH1);
        relink(COA, links);
    };
    expectAllOrNothing(
        core::settings().gcDataDir, [&] { return toldBy(raiseYears); },
        [&] { return PrintToString(stored()); });
    EXPECT_EQ(stored(), (Texts{"2025/a", "same", "2025/b"}));
}

TEST_F(DocumentPaths, HaveRoomForAll) {
    const QString folder = R"(\\office\Clients\Miller and Sons\Year End 2024\Workpapers\)";
    link({folder + "Bank reconciliation.pdf", folder + QString(57, 'n') + ".pdf",
          "/home/ann/a.xls"});
    expectRoomForAll([] { return std::make_unique<HOUSEKEEPING_FIX_DOC_PATHS>(); });
    expectRoomForAll([] { return std::make_unique<HOUSEKEEPING_FIX_DOC_PATHS_BATCH>(); });
    expectRoomForAll([&] {
        return std::make_unique<HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM>(
            DocumentLinks{{1, "1", folder + "Bank reconciliation.pdf", folder + "Moved.pdf"},
                          {2, "2", "/home/ann/a.xls", file("a.xls")}});
    });
}

}  // namespace
