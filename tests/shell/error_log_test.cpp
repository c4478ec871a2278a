#include "shell/error_log.h"

#include <gtest/gtest.h>

#include <QDir>

#include "platform/system_name.h"
#include "support/answers.h"
#include "support/client.h"
#include "tables/structure.h"

using shell::errorLogPath;
using tables::Table;

namespace {

struct ErrorLog : testing::Test {
    static void log(const QString& message) { shell::logFault({2000, message, "", "main", 7}); }
    static void setInAllRows(const char* field, const tables::Value& value) {
        const Table table(errorLogPath());
        tables::Unit::run(table, [&](tables::Unit& unit) {
            for (tables::RecordNumber n = 1; n <= table.recordCount(); ++n)
                unit.put(table, n, table.field(field), value);
        });
    }
    static std::string column(const QString& path, const char* field) {
        const Table table(path);
        QStringList texts;
        for (tables::Cursor rows(table); rows.next();)
            texts += rows.text(table.field(field));
        return texts.join('|').toStdString();
    }
    static void makeOlder(const QString& path) {
        tables::createTable(
            path, *tables::Layout::parse("IGNORE L, COMMENTS M, ERRMSG C(254), VERNUM C(5)"));
        const Table older(path);
        tables::Record row = older.newRecord();
        row.set(older.field("ERRMSG"), "old");
        row.set(older.field("COMMENTS"), "long ago");
        tables::append(older, row);
    }

    NewUser user;
    Answers answers;
    const QString kept = core::settings().gcSysFiles + "ERRORLOG.BAK";
};

TEST_F(ErrorLog, AnOlderOneGetsTheNewFieldsAndKeepsItsRows) {
    makeOlder(errorLogPath());
    log(QString("Łódź ") + QString(300, 'x'));
    EXPECT_EQ(column(errorLogPath(), "ERRMSG"), "old|?ód? " + std::string(249, 'x'));
    EXPECT_EQ(column(errorLogPath(), "COMMENTS"), "long ago|");
    EXPECT_EQ(column(errorLogPath(), "FILEINUSE"), "|");
    EXPECT_EQ(Table(errorLogPath()).field("VERNUM").width, 10);
}

TEST_F(ErrorLog, RowsThatWereSeenMoveOnWithTheirComments) {
    for (const QString message : {"first", "second"}) {
        log(message);
        setInAllRows("IGNORE", true);
        setInAllRows("COMMENTS", "on the " + message);
        shell::reviewErrorLog();
        EXPECT_EQ(Table(errorLogPath()).recordCount(), 0u);
    }
    EXPECT_EQ(column(kept, "COMMENTS"), "on the first|on the second");
}

TEST_F(ErrorLog, OneThatAnOlderReleaseKeptIsContinued) {
    makeOlder(kept);
    ASSERT_TRUE(QFile::remove(kept.chopped(3) + "TBK"));
    log("new");
    setInAllRows("IGNORE", true);
    shell::reviewErrorLog();
    EXPECT_EQ(column(kept, "ERRMSG"), "old|new");
}

TEST_F(ErrorLog, NothingGoesThatCouldNotBeKept) {
    ASSERT_TRUE(QDir().mkpath(kept));
    log("first");
    setInAllRows("IGNORE", true);
    shell::reviewErrorLog();
    EXPECT_EQ(column(errorLogPath(), "ERRMSG"), "first");
}

TEST(SystemFacts, AreKnown) {
    for (const QString& fact :
         {platform::CONV_OS(), platform::processor(), platform::currentDrive()})
        EXPECT_FALSE(fact.isEmpty());
    EXPECT_TRUE(QDir::toNativeSeparators(QDir::currentPath()).startsWith(platform::currentDrive()));
}

TEST(SystemName, TheMoreExactVersionWins) {
    const std::pair<const char*, const char*> cases[] = {
        {"Windows 5.01", "Windows XP"},        {"Windows 5.00", "Windows 2000"},
        {"Windows NT 4.00", "Windows NT 4.0"}, {"Windows 4.00", "Windows 95"},
        {"Windows 6.01", "Windows 7"},         {"Windows 6.03", "(Unknown)"},
        {"Windows 10.00", "(Unknown)"}};
    for (const auto& [version, name] : cases)
        EXPECT_EQ(platform::windowsName(version), name) << version;
}

}  // namespace
