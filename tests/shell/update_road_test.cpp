// From the maker's build to the accountant's computer: the real tool, a real server, the real updater.
#include <QDirIterator>
#include <QMenu>
#include <QSettings>
#include <QTest>

#include "at_keyboard.h"
#include "core/configuration/configuration.h"
#include "core/transfer/update_lock.h"
#include "platform/folders.h"
#include "support/ftp_server.h"

namespace {

constexpr int Patience = 60'000;

// What it starts can be ended, since nobody is there to read the last message.
struct StartingDesktop : NotedDesktop {
    bool start(const QString& program, const QStringList& arguments, const QString& in) override {
        process.setWorkingDirectory(in);
        process.start(program, arguments);
        return process.waitForStarted(Patience);
    }
    void end() {
        process.kill();
        process.waitForFinished(Patience);
    }
    QProcess process;
};

struct UpdateRoad : AtKeyboard {
    UpdateRoad() {
        runs(CMAKE_PROGRAM, {"--install", BUILD_FOLDER, "--strip", "--prefix", made});
        runs(BUILD_FOLDER "/make_release", {"keys", key});
        release(2024);
    }

    static void runs(const QString& program, const QStringList& arguments) {
        QProcess process;
        process.setStandardOutputFile(QProcess::nullDevice());
        process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        process.start(program, arguments);
        EXPECT_TRUE(process.waitForFinished(Patience) && process.exitCode() == 0);
    }
    void release(int year) {
        writeFile(made + "NEWS.TXT", QByteArray::number(year));
        runs("find", {made, "-type", "f", "-exec", "touch", "-d",
                      QString("%1-06-01 12:00:02").arg(year), "{}", "+"});
        runs(BUILD_FOLDER "/make_release", {"package", key, made, server.path("www/zrv_updates")});
    }
    QString copyForUser(const char* name) {
        runs("cp", {"-a", made, user.path(name)});
        return user.path(name) + '/';
    }

    // Help > Auto-Update, with that option in the configuration of that profile.
    void updates(const QString& folder, const char* profile, int option) {
        QDir().mkpath(user.path(profile));
        qputenv("USERPROFILE", user.path(profile).toUtf8());
        platform::setProgramFolder(folder);
        const QDateTime begun = QDateTime::currentDateTime().addSecs(-1);
        {
            shell::Program program(application);
            qputenv("ZRV_DEVELOPMENT", "1");  // or this process would be its own second copy
            const bool hasStarted = program.start(shell::Program::Splash::LeftOut);
            qunsetenv("ZRV_DEVELOPMENT");
            ASSERT_TRUE(hasStarted);
            configure(option);
            then([] { actionCalled("Auto-Update")->trigger(); });
            isIn("Update Program");
            looksAt("the update options");
            types("{Alt+O}");
            ASSERT_EQ(program.run(), 0);
        }
        EXPECT_TRUE(QFile::exists(user.path(profile) + "/ZRVON.MEM"));  // there was no shutdown
        const QString package = core::settings().gcSysFiles + "upd_zrv06.exe";
        EXPECT_TRUE(QTest::qWaitFor(
            [&] {
                return readFile(folder + "NEWS.TXT") == readFile(made + "NEWS.TXT") &&
                       !QFile::exists(package);
            },
            Patience));
        updater.end();
        const tables::Table table = core::openConfiguration();
        EXPECT_GE(table.record(1).time(table.field("DL_LAST")), begun);
        expectAsMade(folder);
    }
    void configure(int option) {
        core::putInConfiguration({{"DL_OPTION", tables::valueOf(option)}, {"DL_SOURCE", shared}});
        QSettings own(core::settings().gcSysFiles + "ZRV_SETTINGS.INI", QSettings::IniFormat);
        for (const char* host : {"Update/Host1", "Update/Host2", "Update/Host3"})
            own.setValue(host, option == 3 ? "" : server.host);
        own.setValue("Update/User1", "ann");
        own.setValue("Update/Password1", "s3cret pw");
    }
    static QAction* actionCalled(const QString& text) {
        for (const QMenu* menu : shell::MainWindow::main().findChildren<QMenu*>())
            for (QAction* action : menu->actions())
                if (action->text() == text) return action;
        throw std::runtime_error("the menu has no such bar");
    }

    void expectAsMade(const QString& folder, const QString& below = {}) const {
        const auto all = QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot;
        ASSERT_EQ(QDir(folder + below).entryList(all), QDir(made + below).entryList(all));
        for (const QFileInfo& original : QDir(made + below).entryInfoList(all)) {
            const QString path = below + original.fileName();
            if (original.isDir()) {
                expectAsMade(folder, path + '/');
                continue;
            }
            SCOPED_TRACE(qPrintable(path));
            const QFileInfo copy(folder + path);
            EXPECT_TRUE(readFile(copy.filePath()) == readFile(original.filePath()));
            EXPECT_LE(qAbs(copy.lastModified().secsTo(original.lastModified())), 1);
            EXPECT_EQ(copy.isExecutable(), original.isExecutable());
        }
    }
    // For a new user, who needs all that ships with it for his sample client.
    void expectToStart(const QString& folder) {
        qputenv("USERPROFILE", user.path("new").toUtf8());
        ASSERT_TRUE(updater.start(folder + "ZRV", {}, "/"));
        EXPECT_TRUE(QTest::qWaitFor([&] { return QFile::exists(user.path("new/ZRVDATA/ABC.B2")); },
                                    Patience));
        updater.end();
    }

    const FtpServer server;
    StartingDesktop updater;
    const QString made = user.path("made/"), key = user.path("key"), shared = user.path("shared");
};

TEST_F(UpdateRoad, TwoUpdatesInARowAndOneThroughTheSharedFolder) {
    const QString anns = copyForUser("ann's program"), bobs = copyForUser("bob's program");
    QDir().mkpath(shared);
    release(2025);
    ASSERT_NO_FATAL_FAILURE(updates(anns, "ann", 1));
    release(2026);
    ASSERT_NO_FATAL_FAILURE(updates(anns, "ann", 2));
    ASSERT_NO_FATAL_FAILURE(updates(bobs, "bob", 3));
    expectToStart(bobs);
}

TEST_F(UpdateRoad, TheProgramHasAnExchangeFinishedThatWasCutShort) {
    const QString folder = copyForUser("program");
    QDir().mkpath(folder + core::UpdateFolder);
    writeFile(folder + core::NoteToFinish, "=NEWS.TXT\n=ZRV\n");
    writeFile(folder + ".update/0.new", "2025");
    // In the place of a program that nobody would end.
    writeFile(folder + ".update/1.new", "#!/bin/sh\necho \"$1\" >started\n");
    QFile::setPermissions(folder + ".update/1.new", QFile::ReadOwner | QFile::ExeOwner);

    runs(folder + "ZRV", {"NOSELECT"});
    EXPECT_TRUE(
        QTest::qWaitFor([&] { return readFile(folder + "started") == "NOSELECT\n"; }, Patience));
    EXPECT_EQ(readFile(folder + "NEWS.TXT"), "2025");
    EXPECT_FALSE(QFile::exists(folder + core::UpdateFolder));
}

}  // namespace
