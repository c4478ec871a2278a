// The program as a process of its own.
#include <gtest/gtest.h>

#include <QDir>
#include <QProcess>
#include <QRegularExpression>
#include <QTest>

#include "core/configuration/configuration.h"
#include "folders.h"
#include "platform/folders.h"
#include "shell/error_log.h"
#include "support/client.h"
#include "support/files.h"
#include "support/mail_servers.h"
#include "tables/cursor.h"
#include "tables/memory_file.h"

using core::settings;

namespace {

struct Process : testing::Test {
    Process() { settings().gcSysFiles = platform::systemFolder("ZRV06", platform::For::User); }
    ~Process() override { qunsetenv("ZRV_DEVELOPMENT"); }

    static void start(QProcess& process, const QString& program = SHIPPED_DATA "/ZRV",
                      const QString& word = {}) {
        process.start(program, {word, "-platform", "offscreen"});
        ASSERT_TRUE(process.waitForStarted());
    }
    static int exitCodeOf(QProcess& process) {
        const bool hasEnded = process.waitForFinished(Patience);
        return hasEnded && process.exitStatus() == QProcess::NormalExit ? process.exitCode() : -1;
    }
    static bool appears(const QString& path) {
        return QTest::qWaitFor([&] { return QFile::exists(path); }, Patience);
    }
    // Answers the titles of its messages.
    static QByteArray runFaulty(const QString& word = {}, int exitCode = 1) {
        QProcess faulty;
        start(faulty, QCoreApplication::applicationDirPath() + "/faulty_program", word);
        EXPECT_EQ(exitCodeOf(faulty), exitCode);
        return faulty.readAllStandardOutput();
    }
    static bool isThere(const char* name) { return QFile::exists(settings().gcSysFiles + name); }

    static constexpr int Patience = 60'000;
    NewUser user;
    const QString marker = user.path("ZRVON.MEM");
};

TEST_F(Process, ASecondCopyLeavesTheFirstAloneWhichEndsInOrderOnASignal) {
    QProcess first, second;
    start(first);
    ASSERT_TRUE(appears(core::configurationPath()));
    start(second);
    EXPECT_EQ(exitCodeOf(second), 0);
    EXPECT_FALSE(first.waitForFinished(0));
    EXPECT_TRUE(tables::MemoryFile::read(marker).flag("glZRVON"));
    EXPECT_FALSE(isThere("SCREENPOS.MEM"));

    for (const char* name : {"TEMP/ZRV06_1A.TMP", "TEMP/OTHER.TMP"})
        ASSERT_TRUE(QFile(settings().gcSysFiles + name).open(QFile::WriteOnly));
    first.terminate();
    EXPECT_EQ(exitCodeOf(first), 0);
    EXPECT_FALSE(QFile::exists(marker));
    EXPECT_FALSE(isThere("TEMP/ZRV06_1A.TMP"));
    EXPECT_TRUE(isThere("TEMP/OTHER.TMP"));
    const auto place = tables::MemoryFile::read(settings().gcSysFiles + "SCREENPOS.MEM");
    EXPECT_EQ(place.number("lnScreenMax"), 2);
}

TEST_F(Process, EndsInOrderDuringTheSplashToo) {
    QProcess program;
    start(program);
    ASSERT_TRUE(appears(marker));
    program.terminate();
    EXPECT_EQ(exitCodeOf(program), 0);
    EXPECT_FALSE(QFile::exists(marker));
}

TEST_F(Process, AFaultIsLoggedAndToldAndEndsItWithoutAShutdown) {
    for (int times = 1; times <= 2; ++times)
        EXPECT_EQ(runFaulty(), "UNRECOVERABLE ERROR ENCOUNTERED\n");
    EXPECT_TRUE(QFile::exists(marker));
    EXPECT_FALSE(isThere("SCREENPOS.MEM"));
    EXPECT_EQ(tables::MemoryFile::read(shell::errorMarkerPath()).text("lcMemMsg"), "Error");

    const tables::Table log(shell::errorLogPath());
    ASSERT_EQ(log.liveCount(), 1u);  // the second start has reviewed the first
    const tables::Record row = log.record(1);
    EXPECT_EQ(row.text(log.field("ERRMSG")), "a deliberate fault");
    EXPECT_EQ(row.text(log.field("SYNTAX")), "DO APP_MENU WITH 101");
    EXPECT_EQ(row.text(log.field("FILEINUSE")), user.path("ZRVDATA/ABC"));
}

TEST_F(Process, TheNextStartMailsAFaultToTheMakerAndTheOneAfterItAsksNothing) {
    MailServers servers({"login"});
    runFaulty();
    writeFile(settings().gcSysFiles + "ZRV_SETTINGS.INI",
              "[ErrorReport]\nServer=127.0.0.1\nUser=ann\nPassword=s3cret pw\nPort=" +
                  QByteArray::number(servers.smtp.port));
    EXPECT_EQ(runFaulty("send"), "EMAIL SENT!\n");
    EXPECT_EQ(runFaulty("send"), "");
    const QList<QJsonObject> mails = servers.mails();
    ASSERT_EQ(mails.size(), 1);
    EXPECT_EQ(mails[0]["recipients"].toString(), "support@halvik.example");
    const QString text = mails[0]["text"].toString();
    EXPECT_TRUE(text.contains("Error Message: a deliberate fault")) << qPrintable(text);
    // No client is selected yet, and the last line has nothing but blanks.
    EXPECT_EQ(text.trimmed().split(QRegularExpression("[\r\n]+")).size(), 22) << qPrintable(text);
}

#ifndef Q_OS_WIN
TEST_F(Process, ACrashIsLoggedOnceByTheNextStart) {
    EXPECT_EQ(runFaulty("crash", -1), "");
    for (int times = 1; times <= 2; ++times)
        runFaulty("exit");
    const tables::Table log(settings().gcSysFiles + "ERRORLOG.BAK");
    ASSERT_EQ(log.liveCount(), 1u);
    EXPECT_EQ(log.record(1).text(log.field("ERRMSG")), "The program crashed:  Segmentation fault");
    EXPECT_TRUE(log.record(1).text(log.field("PROCEDURE")).contains("faulty_program+0x"));
}

TEST_F(Process, ShutsDownWhenTheDisplayGoesAway) {
    runFaulty("exit");
    EXPECT_FALSE(QFile::exists(marker));
    EXPECT_TRUE(isThere("SCREENPOS.MEM"));
}
#endif

TEST_F(Process, AFaultThatCannotBeLoggedIsToldAllTheSame) {
    ASSERT_TRUE(QDir().mkpath(shell::errorLogPath()));
    EXPECT_EQ(runFaulty(), "UNRECOVERABLE ERROR ENCOUNTERED\n");
}

TEST_F(Process, ADeveloperIsAskedAndGetsAShutdown) {
    qputenv("ZRV_DEVELOPMENT", "1");
    const QByteArray titles = runFaulty();
    EXPECT_TRUE(titles.startsWith("SAVE ERROR TO ERRORLOG?\n")) << titles.data();
    EXPECT_TRUE(titles.endsWith("APPLICATION CANCELLED!\n")) << titles.data();
    EXPECT_TRUE(isThere("ERROR.MEM"));
    EXPECT_FALSE(QFile::exists(marker));
    EXPECT_FALSE(isThere("SCREENPOS.MEM"));
}

}  // namespace
