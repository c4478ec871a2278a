// Large tables are walked in little memory. The walk runs in a process of its own, whose peak is
// not that of the other tests.
#include <gtest/gtest.h>

#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

#include "tables/cursor.h"
#include "tables/structure.h"

using namespace tables;

namespace {

constexpr int Records = 500'000;
constexpr char TableVariable[] = "TABLE_TO_WALK";

#ifdef __has_feature  // clang's way to tell
constexpr bool HasSanitizer = __has_feature(address_sanitizer);
#elif defined __SANITIZE_ADDRESS__  // GCC's
constexpr bool HasSanitizer = true;
#else
constexpr bool HasSanitizer = false;
#endif

// The records are written as a whole behind the header that the engine makes for them.
void makeLargeTable(const QString& path) {
    const auto layout = Layout::parse("ACNO C(20), AMT N(17,2), NOTES C(200)");
    createTable(path, *layout, {{"ACNO", "UPPER(ACNO)"}});
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::ReadWrite));
    file.write(layout->headerBytes(Records, true));
    Record record(layout);
    for (int n = 1; n <= Records; ++n) {
        record.set(layout->field("ACNO"),
                   QString::number(std::int64_t(n) * 7'919 % Records).rightJustified(6, '0'));
        record.set(layout->field("AMT"), Money::fromCents(n));
        file.write(record.bytes().data(), qint64(record.bytes().size()));
    }
    file.write("\x1a", 1);
    ASSERT_TRUE(file.flush());
    file.close();
    Table(path).rebuildIndexes();
}

std::int64_t peakInKilobytes() {
    QFile status("/proc/self/status");
    if (!status.open(QFile::ReadOnly)) return 0;
    for (const QByteArray& line : status.readAll().split('\n'))
        if (line.startsWith("VmHWM:"))
            return line.mid(6).simplified().split(' ').first().toLongLong();
    return 0;
}

}  // namespace

// Run by the test below alone.
TEST(Memory, DISABLED_Walk) {
    const Table table(qEnvironmentVariable(TableVariable));
    const Field& amount = table.field("AMT");
    for (const char* tag : {"", "ACNO"}) {
        Cursor cursor(table, tag);
        Money sum;
        for (bool more = cursor.first(); more; more = cursor.next())
            sum += cursor.money(amount);
        EXPECT_EQ(sum, Money::fromCents(std::int64_t(Records) * (Records + 1) / 2));
    }
    std::printf("peak %lld\n", static_cast<long long>(peakInKilobytes()));
}

TEST(Memory, WalkingHalfAMillionRecordsTakesLittle) {
    if (HasSanitizer) GTEST_SKIP() << "the sanitizer takes more than the tables";
    if (peakInKilobytes() == 0) GTEST_SKIP() << "this system does not tell the peak";
    const QTemporaryDir folder;
    makeLargeTable(folder.filePath("large.dbf"));
    QProcess walk;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    for (const char* share : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"})
        environment.remove(share);
    environment.insert(TableVariable, folder.filePath("large.dbf"));
    walk.setProcessEnvironment(environment);
    walk.start("/proc/self/exe",
               {"--gtest_filter=Memory.DISABLED_Walk", "--gtest_also_run_disabled_tests"});
    ASSERT_TRUE(walk.waitForFinished(120'000));
    const QByteArray output = walk.readAllStandardOutput();
    EXPECT_EQ(walk.exitCode(), 0) << output.toStdString();
    const int peak = output.indexOf("peak ");
    ASSERT_GE(peak, 0) << output.toStdString();
    EXPECT_LT(output.mid(peak + 5).split('\n').first().toLongLong(), 64 * 1024);
}
