#include <gmock/gmock.h>

#include <QDir>

#include "classes/screens.h"
#include "core/accounts.h"
#include "core/configuration/configuration.h"
#include "core/errors.h"
#include "printing/blank_form_report_specification.h"
#include "printing/preview.h"
#include "printing/report_form.h"
#include "printing/screens.h"
#include "support/files.h"
#include "support/mail_servers.h"
#include "support/real_windows.h"
#include "support/reports.h"
#include "support/sizes.h"
#include "tables/query.h"

namespace {

using namespace testing;
using namespace printing;
using core::Button;

tables::RowList journals(const QStringList& names) {
    tables::RowList rows("JCODE C(2), TYPE N(1), DESC C(40), ACNO C(20), ACNA C(40)");
    for (const QString& name : names)
        rows.add(QString("01"), 3, name);
    return rows;
}

// A part for each name, without rows for an empty one.
struct Parts : ReportScreen {
    explicit Parts(const QStringList& names = {"First", "Second"})
        : ReportScreen("Parts", {}, "_Parts"), names(names) {
        addMemo();
    }
    void gen_report(ReportRun& run) override {
        setHeadings(run, "PARTS");
        for (const QString& name : names) {
            run.REPORT_FORM("JOURNALS_LISTING", journals(name.split('|', Qt::SkipEmptyParts)));
            if (afterPart) afterPart();
        }
    }
    const QStringList names;
    std::function<void()> afterPart;
};

struct Report : WithReports {
    // Prints to the file in this way, and answers whether the screen has closed.
    bool toFile(Parts& screen, const std::function<void()>& inOptions) {
        bool hasClosed = false;
        in(screen, [&] {
            press("chkToFile");
            then([&](classes::a_form&) { inOptions(); });
            press("cmdPrint");
            hasClosed = screen.isReleased();
            EXPECT_TRUE(screen.isVisible());
        });
        EXPECT_EQ(answers.standingNotice, "");
        return hasClosed;
    }
    void openAndMail() { press("chkPTF"), press("cmdEmail"); }

    const QString stem = selectNewClient();
    const QString pdf = stem + "_Parts.pdf";
};

TEST_F(Report, ScreenDoesNotOpenWithoutAPrinter) {
    printers.names.clear();
    EXPECT_FALSE(IS_PRINTERS(false));
    answers.expect("NO PRINTERS INSTALLED!");
    EXPECT_TRUE(Parts().isReleased());
}

TEST_F(Report, PrinterStaysInForceAndIsShownAfterAWrongChoice) {
    Parts screen;
    in(screen, [&] {
        for (const QString choice : {"Back Office ", "", "Cellar"}) {
            answers.expect("", choice);
            if (choice == "Cellar") answers.expect("INVALID PRINTER");
            press("cmdChgPrinter");
            EXPECT_EQ(text("txtPrinter"), "Back Office");
        }
    });
    core::settings().glPFP = true;
    Parts next;
    printed(next);
    ASSERT_EQ(printers.jobs.size(), 2u);
    EXPECT_EQ(printers.jobs[1].printer, "Back Office");
    EXPECT_TRUE(printers.jobs[1].withDialog);
    EXPECT_EQ(answers.texts.back(), " PRINTING PARTS ");
}

TEST_F(Report, BoxForAFileFollowsTheClientButInTheTemplateItsArgument) {
    core::selectedClient().glRpt2Disk = true;
    Parts screen;
    in(screen, [&] {
        EXPECT_EQ(screen.windowTitle(), "Report Specification Screen");
        EXPECT_EQ(text("cmdPrint"), "&Print to File");
        EXPECT_FALSE(control("cmdPreview")->isEnabled());
        press("chkToFile");
        EXPECT_EQ(text("cmdPrint"), "&Print");
        EXPECT_TRUE(control("cmdPreview")->isEnabled());
    });
    blank_form_report_specification model("Model", false);
    in(model, [&] { EXPECT_EQ(text("cmdPrint"), "&Print"); });
}

TEST_F(Report, ScreenClosesAfterPrintingUnlessItIsToComeBackOrHasFailed) {
    using Result = Printers::Result;
    const struct {
        bool glRFP;
        Result result;
        bool closes;
        std::size_t jobs;
    } cases[] = {{false, Result::Printed, true, 2},
                 {true, Result::Printed, false, 2},
                 {false, Result::Cancelled, true, 2},
                 {false, Result::Failed, false, 1}};
    for (const auto& tried : cases) {
        core::settings().glRFP = tried.glRFP;
        printers.result = tried.result;
        printers.jobs.clear();
        Parts screen;
        in(screen, [&] {
            press("cmdPrint");
            EXPECT_EQ(screen.isReleased(), tried.closes);
        });
        EXPECT_EQ(printers.jobs.size(), tried.jobs);
    }
}

TEST_F(Report, PreviewsFollowEachOtherAndTheScreenComesBack) {
    Parts screen({"First", "", "Third"});
    ReportLines seen;
    const auto look = [&](Preview& preview) {
        EXPECT_FALSE(screen.isVisible());
        EXPECT_EQ(preview.windowTitle(), "PARTS");
        seen.push_back(linesOf(preview.job.pages).back());
    };
    in(screen, [&] {
        type("txtRptMemo", "kept");
        answers.expect("NO DATA TO PRINT!");
        thenInPreview([&](Preview& first) { look(first), thenInPreview(look); });
        press("cmdPreview");
        EXPECT_TRUE(screen.isVisible() && !screen.isReleased());
        EXPECT_EQ(text("txtRptMemo"), "kept");
    });
    EXPECT_THAT(seen, ElementsAre(EndsWith("First"), EndsWith("Third")));
}

TEST_F(Report, PartsMakeOneFileWhichIsOpenedAndMailedOnce) {
    core::MAKE_CFG();
    ASSERT_TRUE(core::putInConfiguration({{"SMTP_A1", QString("mail.firm.example")}}));
    Parts screen;
    EXPECT_TRUE(toFile(screen, [&] {
        then([&](classes::a_form&) {
            desktop.asked += "mail " + control<QPlainTextEdit>("edtFullAttachment")->toPlainText();
            press("cmdCancel");
        });
        pick("cboPTFType", 4), openAndMail();
    }));
    const QString file = stem + "_Parts.txt";
    EXPECT_THAT(readFile(file).toStdString(), ContainsRegex("First.*Second"));
    EXPECT_EQ(desktop.asked, (QStringList{"open " + file, "mail " + file}));
}

TEST_F(Report, ReachesTheMailServerAsItWasWritten) {
    MailServers servers;
    MailOnLoopback client(servers);
    core::MAKE_CFG();
    ASSERT_TRUE(core::putInConfiguration(
        {{"SMTP_A1", servers.smtp.address}, {"SMTP_R1", QString("ann@firm.example")}}));
    answers.expect("EMAIL SENT!");
    Parts screen;
    EXPECT_TRUE(toFile(screen, [&] {
        control<classes::a_textbox>("txtPTFFilename")->put("Smith, John");
        then([&](classes::a_form&) { type("edtTo", "bob@client.example"), press("cmdSend"); });
        press("cmdEmail");
    }));
    const QByteArray sent = readFile(core::settings().gcDataDir + "Smith, John.pdf");
    EXPECT_EQ(sent.count("/Type /Page\n"), 2);
    EXPECT_TRUE(servers.mails().value(0)["files"].toObject() ==
                (QJsonObject{{"Smith, John.pdf", QString(sent.toBase64())}}));
}

TEST_F(Report, NextPartAsksAgainForAFileThatWasCancelled) {
    Parts screen;
    toFile(screen, [&] {
        screen.afterPart = [&, isFirst = true]() mutable {
            if (std::exchange(isFirst, false))
                then([&](classes::a_form&) { pick("cboPTFType", 4), press("cmdPTF"); });
        };
        press("cmdCancel");
    });
    EXPECT_THAT(readFile(stem + "_Parts.txt").toStdString(),
                AllOf(HasSubstr("Second"), Not(HasSubstr("First"))));
}

TEST_F(Report, FileThatCannotBeWrittenIsToldOfAndChangesNothing) {
    const QString folder = core::settings().gcDataDir;
    const std::function<void()> troubles[] = {
        [&] { press("chkAppendPDF"); },  // to what is no PDF
        [&] {
            answers.expect("SELECT FOLDER", user.path("gone") + '/');
            press("cmdPTFFolder");
        },
        [&] {  // something else takes its place before the end
            answers.expect("OVERWRITE FILE?", Button::Yes);
            static_cast<Parts*>(window.findChild<ReportScreen*>())->afterPart = [&] {
                QFile::rename(pdf, pdf + ".away"), QDir().mkpath(pdf + "/taken");
            };
        }};
    writeFile(pdf, "last year's");
    const Content before = contentOf(folder);
    for (const auto& trouble : troubles) {
        Parts screen;
        EXPECT_FALSE(toFile(screen, [&] {
            trouble();
            answers.expect("FILE COULD NOT BE WRITTEN!");
            openAndMail();
        }));
        if (QFileInfo(pdf).isDir())
            QDir(pdf).removeRecursively(), QFile::rename(pdf + ".away", pdf);
        EXPECT_EQ(contentOf(folder), before);
        EXPECT_EQ(desktop.asked, QStringList());
        QFile::remove(core::settings().gcSysFiles + "PTF_OPTIONS.MEM");
    }
}

TEST_F(Report, FileOfARunThatIsAbandonedLeavesTheOldOne) {
    writeFile(pdf, "last year's");
    const Content before = contentOf(core::settings().gcDataDir);
    Parts screen;
    screen.afterPart = [] { throw core::Abandoned(); };
    answers.expect("OVERWRITE FILE?", Button::Yes);
    written(screen, {}, "PDF");
    EXPECT_EQ(contentOf(core::settings().gcDataDir), before);
}

TEST_F(Report, NoFurtherPartIsShownWhenTheSystemEndsTheProgram) {
    for (const bool isToFile : {false, true}) {
        RealWindows windows(window);
        const auto end = [&](auto&) { windows.end(), desk->closeAll(); };
        Parts screen;
        screen.afterPart = [] { ADD_FAILURE() << "the run went on"; };
        EXPECT_THROW(in(screen,
                        [&] {
                            isToFile ? press("chkToFile"), then(end) : thenInPreview(end);
                            control<QAbstractButton>(isToFile ? "cmdPrint" : "cmdPreview")->click();
                        }),
                     core::Abandoned);
    }
}

TEST_F(Report, GoesWhereItsOutputCodeSays) {
    const std::pair<const char*, std::optional<Output>> codes[] = {
        {"F", Output::File},         {"FILE", Output::File},   {"P", Output::Printer},
        {"PL", Output::Printer},     {"V", Output::Preview},   {"VL", Output::Preview},
        {"VN", Output::PreviewOnly}, {"VNX", Output::Preview}, {"VLN", Output::PreviewOnly},
        {"X", std::nullopt},         {"", std::nullopt}};
    for (const auto& [code, output] : codes)
        EXPECT_EQ(outputOf(code), output) << code;

    const tables::RowList rows = journals({"Payroll"});
    const QString file = user.path("list.txt");
    EXPECT_TRUE(REPORT_FORM("journals_listing", rows, {}, "F", file, "PLAIN  ", true));
    EXPECT_TRUE(readFile(file).contains("Payroll"));
    EXPECT_EQ(desktop.asked, QStringList{"open " + file});

    thenInPreview([](Preview& preview) {
        EXPECT_EQ(preview.windowTitle(), "Just Look");
        EXPECT_EQ(preview.findChild<QWidget*>("cmdPrint"), nullptr);
    });
    REPORT_FORM("journals_listing", rows, {}, "VN", "Just Look");
}

TEST_F(Report, EveryOtherLineIsShadedWhereTheUserWantsIt) {
    const auto shading = [&](bool glRShading, bool llShade) {
        core::settings().glRShading = glRShading;
        report_writer::Values values;
        values.set("llShade", llShade);
        REPORT_FORM("journals_listing", journals({"a", "b", "c"}), values, "P");
        std::string shaded;
        for (const auto& line : printers.jobs.back().job.pages.report().lines)
            shaded += line.shaded ? '#' : '-';
        return shaded;
    };
    EXPECT_EQ(shading(true, true), "#-#");
    EXPECT_EQ(shading(true, false), "-#-");
    EXPECT_EQ(shading(false, true), "---");
}

TEST_F(Report, OfOneRecordHasAFactOnEachLine) {
    const tables::Table profile = core::openMember(stem, core::Member::COPRO);
    QByteArrayList fields;
    for (const tables::Field& field : profile.layout().fields())
        fields += field.name;
    REPORT_FORM("file_client_info", tables::select(profile, {fields.join(',')}), {}, "P");
    EXPECT_THAT(printers.jobs.at(0).lines,
                AllOf(IsSupersetOf({"Name | Miller & Sons", "Year End | 12/31/2025", "Length | 4",
                                    "Book 2 | BK - FINANCIAL STATEMENTS"}),
                      Not(Contains(StartsWith("Book 3")))));
}

TEST_F(Report, TemplatePrintsItsSampleAndHasRoomForAll) {
    const tables::Table chart = core::openMember(stem, core::Member::COA);
    tables::Record cash = core::newAccount(chart, {"Assets", 10});
    cash.set(chart.field("ACNO"), "1000");
    core::appendAccount(chart, cash);
    blank_form_report_specification screen;
    EXPECT_THAT(printed(screen), Contains("1000 | Assets | 0.00"));

    expectRoomForAll([] { return std::make_unique<blank_form_report_specification>("", true); });
}

}  // namespace
