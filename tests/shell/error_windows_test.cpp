#include <gmock/gmock.h>

#include <QApplication>
#include <QDir>
#include <QPushButton>
#include <QTimer>

#include "classes/screens.h"
#include "core/dates.h"
#include "core/errors.h"
#include "platform/folders.h"
#include "platform/system_name.h"
#include "printing/preview.h"
#include "shell/error_handler.h"
#include "shell/errors/error_form.h"
#include "shell/errors/errorlog_form.h"
#include "shell/screens.h"
#include "support/files.h"
#include "support/mail.h"
#include "support/reports.h"
#include "support/sizes.h"
#include "tables/cursor.h"

namespace {

using core::Button;
using core::settings;
using testing::Contains;

struct ErrorWindows : WithReports {
    ErrorWindows() {
        shell::logFault(fault);
        shell::logFault({2000, "second", "", "main", 1});
    }

    // The steps have to close it.
    void review(const std::function<void()>& steps) {
        then([=](classes::a_form& screen) {
            steps();
            EXPECT_TRUE(screen.isReleased());
            screen.release();
        });
        shell::reviewErrorLog();
    }
    void fillIn() { type("txtName", " Ann \tLee & Co\t555-0123\t\tann@firm.example\tIt broke."); }
    static std::string kept(const char* field) {
        const tables::Table log(settings().gcSysFiles + "ERRORLOG.BAK");
        QStringList texts;
        for (tables::Cursor rows(log); rows.next();)
            texts += rows.text(log.field(field));
        return texts.join('|').toStdString();
    }

    const shell::Fault fault = {12, "It is wrong.", "DO APP_MENU WITH 101", "main", 7};
    NotedMail mail;
};

TEST_F(ErrorWindows, HaveRoomForAll) {
    settings().glDevelopment = true;
    expectRoomForAll([] { return std::make_unique<shell::ERRORLOG_FORM>(*shell::latestError()); });
    expectRoomForAll([&] { return std::make_unique<shell::ERROR_FORM>(fault); });
    expectRoomForAll([&] { return std::make_unique<shell::ERROR_FORM_DEVELOPER>(fault); });
}

TEST_F(ErrorWindows, TheFirstNewErrorIsMailedThroughTheMakersAccount) {
    writeFile(settings().gcSysFiles + "ZRV_SETTINGS.INI", "[Secrets]\nKey=one of our own\n");
    review([&] {
        EXPECT_FALSE(control("chkAttach")->isEnabled());
        answers.expect("ERROR ENCOUNTERED!"), press("cmdView");
        EXPECT_TRUE(
            answers.texts.back().contains("(800) 555-0100 from 8:30 a.m. - 5:00 p.m. CST for"));
        EXPECT_TRUE(answers.texts.back().contains("\n\nError Number: 12\n\n"));
        const std::pair<const char*, const char*> needed[] = {
            {"COMPANY NAME NOT ENTERED!", "Lee & Co"},
            {"USER NAME NOT ENTERED!", " Ann "},
            {"PHONE NUMBER NOT ENTERED!", "555-0123"},
            {"EMAIL ADDRESS NOT ENTERED!", "ann@firm.example"}};
        type("txtCompany", "  \t");
        for (const auto& [title, entry] : needed)
            answers.expect(title), press("cmdSend"), type(entry);
        type("edtComments", "It broke.");
        answers.expect("EMAIL SENT!"), press("cmdSend");
    });
    EXPECT_EQ(mail.attempts, QStringList("send mail.halvik.example:7725 qelvor bremowaldu"));
    const platform::Mail& sent = mail.sent.at(0);
    EXPECT_EQ(sent.senderName + '|' + sent.senderAddress, "Lee & Co - Ann|ann@firm.example");
    const QString body =
        "Submitted by: Ann\r\nCompany: Lee & Co\r\nPhone: 555-0123\r\nFax: \r\n\nZorvane - 6.0\r\n"
        "Dated: January 1, 2006\r\nOperating System: " +
        platform::CONV_OS() + ' ' + platform::servicePack() +
        "\r\nUM Runtime Directory: " + platform::programFolder() +
        "\r\nUM Program Directory: " + QDir::currentPath() +
        "\r\n\r\nError Number:         12\r\n\r\nError Message: It is wrong.\r\n\r\n"
        "Syntax: DO APP_MENU WITH 101\r\n\r\nProcedure: main\r\n\r\nLine Number:          7\r\n\r\n"
        "Comments: It broke.\r\n\r\n\r\r\n\nCurrent Drive:  " +
        platform::currentDrive() + "\r\nCurrent Directory:  " + QDir::currentPath() +
        "\r\nSystem Files Folder:  " + settings().gcSysFiles +
        "\r\nSystem Temp Folder:  " + platform::systemTempFolder() +
        "\r\nProgram Temp Folder:  " + settings().gcTempDir +
        "\r\nDefault Window's Printer:  Front Desk\r\nPath:  " + platform::searchPath() + "\r\n  ";
    EXPECT_EQ(sent.text.toStdString(), body.toStdString());
    EXPECT_EQ(kept("USERNAME") + kept("COMMENTS") + kept("IGNORE"), "Ann|It broke.|T|T");
    EXPECT_EQ(tables::Table(shell::errorLogPath()).recordCount(), 0u);
    EXPECT_FALSE(QFile::exists(shell::errorMarkerPath()));
}

TEST_F(ErrorWindows, AMailThatFailsIsToldAndEndsTheReview) {
    mail.accepts = [](auto&) { return false; };
    review([&] { fillIn(), answers.expect("EMAIL COULD NOT BE SENT!"), press("cmdSend"); });
    EXPECT_TRUE(answers.texts.back().endsWith("Error:  attempt 1 failed\n\n"));
    EXPECT_EQ(kept("IGNORE"), "T|T");
}

TEST_F(ErrorWindows, TheFaxFormHasThatOneError) {
    review([&] {
        press("opgMode_2");
        EXPECT_EQ(text("cmdSend"), "&Print");
        fillIn();
        answers.expect("FAX NUMBER NOT ENTERED!"), press("cmdSend");
        type("555-0124"), press("cmdSend");
    });
    const NotedPrinters::Noted& job = printers.jobs.at(0);
    EXPECT_TRUE(job.withDialog);
    EXPECT_THAT(job.lines, testing::IsSupersetOf(
                               {"Fax | 555-0124", "Error Message | It is wrong.", "It broke."}));
    EXPECT_THAT(job.lines, testing::Not(Contains("Error Message | second")));
}

TEST_F(ErrorWindows, SupportHasTheDataFilesAttachedOrIsAskedToDoWithout) {
    review([&] { key(Qt::Key_Escape); });
    const QString stem = selectNewClient(), data = settings().gcDataDir;
    shell::nameScreens();
    then([&](classes::a_form&) {
        fillIn(), press("chkAttach");
        settings().gcDataDir = user.path("gone/");
        answers.expect("ERROR ENCOUNTERED!"),
            answers.expect("SEND WITHOUT DATA FILES?", Button::No);
        press("cmdSend");
        EXPECT_TRUE(mail.attempts.isEmpty());
        settings().gcDataDir = data;
        answers.expect("EMAIL SENT!"), press("cmdSend");
    });
    classes::runNamed("ERRORLOG_FORM");
    EXPECT_TRUE(mail.sent.at(0).text.contains("File Selected: " + stem + "\r\r\n\n"));
    const platform::ZipArchive archive(mail.sent[0].attachments.value(0));
    EXPECT_TRUE(archive.path().startsWith(data + "ZRV_FILES_"));
    std::vector<std::string> names;
    for (const auto& member : archive.members())
        names.push_back(member.name.toStdString());
    EXPECT_THAT(names,
                testing::IsSupersetOf({"ABC.B1", "ABC.B2X", "ERRORLOG.DBF", "ERRORLOG.BAK"}));
}

TEST_F(ErrorWindows, ACancelledArchiveIsNeitherAttachedNorLeftBehind) {
    selectNewClient();
    const auto dataFiles = [] {
        return QDir(settings().gcDataDir).entryList(QDir::Files | QDir::Hidden);
    };
    const QStringList before = dataFiles();
    QTimer canceller;
    canceller.callOnTimeout([] {
        const QWidget* work = QApplication::activeModalWidget();
        if (work && work->windowTitle() == "Zorvane Attaching Files Status")
            work->findChild<QPushButton*>("cmdCancel")->click();
    });
    canceller.start();
    review([&] {
        fillIn(), press("chkAttach");
        answers.expect("SEND WITHOUT DATA FILES?", Button::Yes), answers.expect("EMAIL SENT!");
        press("cmdSend");
    });
    EXPECT_EQ(mail.sent.at(0).attachments, QStringList());
    EXPECT_EQ(dataFiles(), before);
}

TEST_F(ErrorWindows, TheOlderHandlerLogsNothingPrintsAFormAndLetsTheUserGoOn) {
    answers.expect("APPLICATION ERROR ENCOUNTERED!", Button::Yes);
    shell::ErrorHandler({shell::AccessDenied, "denied", "", "main", 7});
    then([&](classes::a_form& screen) {
        EXPECT_FALSE(screen.findChild<QWidget*>("cmdSuspend"));
        press("cmdDiscussion");
        type("txtPhone", "8005550199");
        thenInPreview([](printing::Preview& preview) {
            EXPECT_THAT(linesOf(preview.job.pages), Contains("Phone | (800)555-0199"));
        });
        press("cmdPreview");
        answers.expect("No Explanation Entered!", Button::Yes), press("cmdPrint");
        answers.expect("TERMINATE APPLICATION?", Button::No);
        type("I pressed OK."), press("cmdPrint");
    });
    EXPECT_THROW(shell::ErrorHandler(fault), core::Abandoned);
    EXPECT_THAT(printers.jobs.at(0).lines,
                testing::IsSupersetOf({"Error Number | 12", "I pressed OK."}));
    EXPECT_EQ(desktop.asked, QStringList("open https://www.halvik.example/discussion.html"));
    EXPECT_EQ(tables::Table(shell::errorLogPath()).recordCount(), 2u);
}

TEST_F(ErrorWindows, TheDevelopersPrintsAndWithoutADebuggerSuspendOnlyCloses) {
    settings().glDevelopment = true;
    for (const char* button : {"cmdSuspend", "cmdPrint"}) {
        shell::ERROR_FORM_DEVELOPER screen(fault);
        in(screen, [&] {
            press(button);
            EXPECT_TRUE(screen.isReleased());
        });
    }
    ASSERT_EQ(printers.jobs.size(), 1u);
    EXPECT_THAT(printers.jobs[0].lines, Contains("Line Number | 7"));
}

}  // namespace
