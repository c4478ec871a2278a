#include <QDir>

#include "printing/gen_report_ptf.h"
#include "printing/rpt_print_to_file_options.h"
#include "support/files.h"
#include "support/reports.h"
#include "support/sizes.h"

namespace {

using namespace printing;
using core::Button;

struct OptionsOfAFile : WithReports {
    // What was chosen; nothing when the screen has not let it pass.
    std::optional<FileOptions> choose(const std::function<void()>& steps) {
        RPT_PRINT_TO_FILE_OPTIONS screen(proposedFile("_List"));
        in(screen, steps);
        return screen.llContinuePrinting ? std::optional(screen.file) : std::nullopt;
    }
    void name(const QString& typed) { control<classes::a_textbox>("txtPTFFilename")->put(typed); }

    const QString stem = selectNewClient();
    const QString folder = core::settings().gcDataDir;
};

TEST_F(OptionsOfAFile, NameLosesItsExtensionAndCannotLeaveTheFolder) {
    const struct {
        QString typed, file, refusal = {};
    } cases[] = {{" Report.pdf ", "Report.pdf"},
                 {"TB 12.31.2024", "TB 12.31.2024.pdf"},
                 {"v1.2, final.DOC", "v1.2, final.pdf"},
                 {"  ", {}, "FILE NAME NOT ENTERED!"},
                 {".pdf", {}, "FILE NAME NOT ENTERED!"},
                 {"../ABC", {}, "INVALID FILE NAME ENTERED!"},
                 {"C:x", {}, "INVALID FILE NAME ENTERED!"},
                 {"nul.pdf", {}, "INVALID FILE NAME ENTERED!"}};
    for (const auto& tried : cases) {
        if (tried.file.isEmpty()) answers.expect(tried.refusal);
        const auto chosen = choose([&] { name(tried.typed), press("cmdPTF"); });
        EXPECT_EQ(chosen ? chosen->lcFile.mid(folder.size()) : QString(), tried.file);
    }
}

TEST_F(OptionsOfAFile, OldFileIsReplacedOnlyWhenThePersonAgrees) {
    writeFile(stem + "_List.pdf", "old");
    answers.expect("OVERWRITE FILE?", Button::No);
    EXPECT_FALSE(choose([&] {
        press("cmdEmail");
        EXPECT_TRUE(control("txtPTFFilename")->hasFocus());
    }));
    EXPECT_EQ(answers.messages.back().preferred, Button::No);
    EXPECT_TRUE(choose([&] { press("chkAppendPDF"), press("cmdPTF"); })->llAppendPDF);

    // Only a PDF is continued.
    writeFile(stem + "_List.rtf", "old");
    answers.expect("OVERWRITE FILE?", Button::Yes);
    const auto chosen = choose([&] {
        press("chkAppendPDF"), pick("cboPTFType", 2);
        EXPECT_FALSE(control("chkAppendPDF")->isVisible());
        EXPECT_TRUE(text("chkPTF").endsWith("Microsoft Word"));
        press("cmdPTF");
    });
    EXPECT_FALSE(chosen.value().llAppendPDF);
}

TEST_F(OptionsOfAFile, FileThatWasPickedIsTheOneThatIsWritten) {
    const QString picked = user.path("Year 2025.v2.pdf");
    answers.expect("Select PDF file", picked);
    const auto chosen = choose([&] {
        press("cmdPTFFilename");
        EXPECT_TRUE(control("cmdPTF")->hasFocus());
        press("cmdPTF");
    });
    EXPECT_EQ(chosen.value().lcFile, picked);
}

TEST_F(OptionsOfAFile, DocAndXlsNeedTheirPrograms) {
    desktop.hasOffice = false;
    for (int row = 0; row < 7; ++row) {
        const bool isRefused = row == 1 || row == 3;
        if (isRefused) answers.expect("INVALID FILE TYPE");
        EXPECT_EQ(!choose([&] { pick("cboPTFType", row), press("cmdPTF"); }), isRefused) << row;
    }
    EXPECT_TRUE(answers.texts.back().contains("Microsoft Excel"));
}

TEST_F(OptionsOfAFile, TypeFolderAndOpeningComeBackButAClientsFolderWins) {
    const QString other = user.path("Łódź") + '/';
    answers.expect("SELECT FOLDER", other);
    choose([&] {
        pick("cboPTFType", 3), press("cmdPTFFolder"), press("chkPTF"), name("Once");
        press("cmdEmail");
    });
    choose([&] { pick("cboPTFType", 6), press("chkPTF"), press("cmdCancel"); });

    const FileOptions next = choose([&] { press("cmdPTF"); }).value();
    EXPECT_EQ(next.lcFile, other + "ABC_List.xls");
    EXPECT_TRUE(next.llPTF_Open_After_Printing);
    EXPECT_FALSE(next.llEmail);

    core::selectedClient().gcR2D_Folder = user.path("own") + '/';
    answers.expect("SET SAVE IN FOLDER TO DEFAULT DATA FOLDER?", Button::Yes);
    choose([&] {
        EXPECT_EQ(text("txtPTFFolder"), core::selectedClient().gcR2D_Folder);
        press("cmdDataFolder");
        EXPECT_EQ(text("txtPTFFolder"), folder);
    });
}

TEST_F(OptionsOfAFile, CallerMayFixTheType) {
    choose([&] { pick("cboPTFType", 5), press("cmdPTF"); });
    for (const bool isText : {false, true}) {
        RPT_PRINT_TO_FILE_OPTIONS screen(proposedFile({}), !isText, isText);
        in(screen, [&] {
            EXPECT_FALSE(control("cboPTFType")->isEnabled());
            EXPECT_EQ(control("chkPTF")->isVisible(), !isText);
            EXPECT_EQ(control("chkAppendPDF")->isVisible(), !isText);
            press("cmdPTF");
        });
        EXPECT_EQ(screen.file.lcPTF_Type, isText ? "PLAIN" : "PDF");
    }
}

TEST_F(OptionsOfAFile, OlderScreenRestoresNothingAndSavesInTheWorkingFolder) {
    choose([&] { pick("cboPTFType", 5), press("cmdPTF"); });
    const QString before = QDir::currentPath();
    QDir::setCurrent(user.folder.path());
    GEN_REPORT_PTF screen(proposedFile({}));
    in(screen, [&] { press("cmdOK"); });
    QDir::setCurrent(before);
    EXPECT_EQ(screen.llOk2Continue, true);
    EXPECT_EQ(screen.file.lcFile, stem + ".pdf");
    EXPECT_TRUE(QFile::exists(user.path("PTF_OPTIONS.MEM")));
}

TEST_F(OptionsOfAFile, HaveRoomForAll) {
    FileOptions longest = proposedFile("_Beginning_PriorYear_Balances_Report");
    longest.lcPTF_Folder = "/home/accountant/ZRVDATA/";
    expectRoomForAll([&] { return std::make_unique<RPT_PRINT_TO_FILE_OPTIONS>(longest); });
    longest.lcPTF_Type = "HTML";
    expectRoomForAll([&] { return std::make_unique<GEN_REPORT_PTF>(longest); });
}

}  // namespace
