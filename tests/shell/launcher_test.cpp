#include "shell/updates/launcher.h"

#include <QCheckBox>
#include <QSettings>

#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "core/transfer/ftp_routines.h"
#include "core/transfer/update_lock.h"
#include "platform/folders.h"
#include "shell/updates/ftp_upload.h"
#include "shell/updates/update_options.h"
#include "support/at_desk.h"
#include "support/files.h"
#include "support/ftp_server.h"
#include "support/sizes.h"

using core::Button;
using core::settings;

namespace {

struct Launcher : AtDesk {
    Launcher() {
        core::MAKE_CFG();
        QDir().mkpath(program);
        platform::setProgramFolder(program);
        writeFile(program + "ZRV", "program");
        writeFile(program + "UPDATER.EXE", "first");
        written = QFileInfo(program + "ZRV").lastModified();
        written = written.addMSecs(-written.time().msec());
    }
    ~Launcher() override { core::stopClockAt({}); }

    void presses(const char* button) {
        then([=, this](classes::a_form&) { press(button); });
    }
    static void choose(int option, const QString& folder) {
        core::putInConfiguration({{"DL_OPTION", tables::valueOf(option)}, {"DL_SOURCE", folder}});
    }

    const QString program = user.path("program/");
    const QString own = platform::systemFolder("ZRV06", platform::For::User) + "UPDATER.EXE";
    QDateTime written;
};

TEST_F(Launcher, AnUpdateIsDueThirtyDaysAfterTheProgramWasWritten) {
    settings().gtDL_Last = written.addDays(-100);
    core::stopClockAt(written.addDays(29));
    shell::update_app();
    const tables::Table table = core::openConfiguration();
    EXPECT_EQ(table.record(1).time(table.field("DL_LAST")), written);

    core::stopClockAt(written.addDays(30));
    answers.expect("UPDATE RECOMMENDED");
    answers.expect("DO NOT PROMPT TO UPDATE?", Button::No);
    answers.expect("DO NOT PROMPT TO UPDATE?", Button::Yes);
    then([&](classes::a_form&) {
        control<QCheckBox>("chkNoPrompt")->click();
        EXPECT_FALSE(control<QCheckBox>("chkNoPrompt")->isChecked());
        control<QCheckBox>("chkNoPrompt")->click();
    });
    shell::update_app();
    EXPECT_TRUE(QFile::exists(settings().gcSysFiles + "NOUPDATE_APP.MEM"));
    shell::update_app();

    settings().gtDL_Last = {};  // is always due
    then([&](classes::a_form&) {
        control<QCheckBox>("chkNoPrompt")->click();
        press("cmdCancel");
    });
    shell::update_app();
    EXPECT_FALSE(shell::isNotToPromptForUpdate());
    EXPECT_EQ(desktop.asked, QStringList());
}

TEST_F(Launcher, TheScreenNeedsTheSharedFolder) {
    for (const char* folder : {"", "/gone"}) {
        choose(2, folder);
        answers.expect("UPDATE DEFAULTS SHOULD BE REVIEWED!");
        shell::update_app(true);
    }
    EXPECT_TRUE(answers.texts.back().contains("download updates to:  /gone\n\n"));
    EXPECT_EQ(desktop.asked, QStringList());
    choose(2, program);
    platform::setProgramFolder(SHIPPED_DATA);
    expectRoomForAll([] { return std::make_unique<shell::UPDATE_APP>(); });
}

TEST_F(Launcher, OnlyATrueCopyInTheUsersOwnFolderIsStarted) {
    writeFile(settings().gcSysFiles + "UPDATER.EXE", "alien");  // where all users can write
    presses("cmdOK");
    shell::update_app(true);
    EXPECT_EQ(desktop.asked, QStringList{"start " + own + ' ' + settings().gcSysFiles});
    EXPECT_EQ(readFile(own), "first");

    writeFile(program + "UPDATER.NEW", "newer");
    presses("cmdOK");
    shell::update_app(true);
    EXPECT_EQ(readFile(own), "newer");

    ASSERT_TRUE(QFile::remove(own) && QDir().mkpath(own));
    presses("cmdOK");
    answers.expect("UNABLE TO UPDATE!");
    shell::update_app(true);
    EXPECT_EQ(desktop.asked.size(), 2);
}

TEST_F(Launcher, TheProgramDoesNotStartInTheMiddleOfAnUpdate) {
    EXPECT_TRUE(shell::isProgramFolderWhole({}));
    QDir().mkpath(program + core::UpdateFolder);
    writeFile(program + core::NoteToFinish, "=ZRV\n");
    {
        const core::UpdateLock updater(program);
        answers.expect("UPDATE IN PROGRESS!");
        EXPECT_FALSE(shell::isProgramFolderWhole({}));
    }
    EXPECT_FALSE(shell::isProgramFolderWhole({"ALL"}));
    EXPECT_EQ(desktop.asked, QStringList{"start " + own + " --finish ZRV ALL"});
    desktop.result = platform::NoAccess;
    answers.expect("UNABLE TO UPDATE!");
    EXPECT_FALSE(shell::isProgramFolderWhole({}));
}

struct UploadForm : AtDesk {
    UploadForm() {
        for (int at = 0; at < 3'000'000; ++at)
            bytes += char(at * 7 % 251);
        writeFile(file, bytes);
    }
    void useAccount(const char* habit) const {
        QSettings own(settings().gcSysFiles + "ZRV_SETTINGS.INI", QSettings::IniFormat);
        own.setValue("Upload/Server", server.host);
        own.setValue("Upload/User", habit);
        own.setValue("Upload/Password", "s3cret pw");
    }
    void chooseFile() {
        answers.expect("Select File to FTP", file);
        press("cmdGetFile");
    }

    const FtpServer server;
    const QString file = user.path("Client Backup.ZIP");
    const QString arrived = server.path("users/upload/client backup.zip");
    QByteArray bytes;
    shell::ftp_upload form;
};

TEST_F(UploadForm, SendsAFileByteForByte) {
    EXPECT_EQ(core::ftpAccount("", "", "Upload/Password").password.size(), 8);  // can be read
    useAccount("ann");
    writeFile(arrived, "sent before");
    in(form, [&] {
        answers.expect("NO FILE SELECTED!");
        press("cmdOK");
        chooseFile();
        EXPECT_EQ(text("txtFileSize"), "3,000,000");
        answers.expect("FILE SUCCESSFULLY TRANSFERRED!");
        press("cmdOK");
        EXPECT_TRUE(form.isVisible());
    });
    EXPECT_TRUE(readFile(arrived) == bytes);
    expectRoomForAll([] { return std::make_unique<shell::ftp_upload>(); });
}

TEST_F(UploadForm, ACancelledUploadLeavesNothingOnTheServer) {
    useAccount("slow");
    QFile::resize(file, 100'000'000);  // more than the system takes in at once
    in(form, [&] {
        chooseFile();
        const PressesXWhen key(Qt::ControlModifier, [&] { return QFileInfo(arrived).size() > 0; });
        answers.expect("TRANSFER ABORTED!");
        press("cmdOK");
    });
    EXPECT_FALSE(QFile::exists(arrived));
}

}  // namespace
