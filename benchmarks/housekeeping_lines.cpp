#include "housekeeping_lines.h"

#include <QDir>
#include <QProcess>
#include <memory>

#include "core/client/client_archives.h"
#include "core/client/selection.h"
#include "full_books.h"
#include "housekeeping/backup/restore.h"
#include "housekeeping/new_year/year_end.h"
#include "tables/cursor.h"

namespace bench {

namespace {

using core::Member;

void runProgram(const QString& program, const QStringList& arguments) {
    if (QProcess::execute(program, arguments) != 0)
        throw std::runtime_error(program.toStdString() + " has failed");
}

std::int64_t sizeOfMembers(const QString& archive) {
    const platform::ZipArchive packed(archive);
    std::int64_t size = 0;
    for (const platform::ZipArchive::Member& member : packed.members())
        size += member.size;
    return size;
}

std::int64_t sizeOfFiles(const QString& folder) {
    std::int64_t size = 0;
    for (const QFileInfo& file : QDir(folder).entryInfoList(QDir::Files))
        size += file.size();
    return size;
}

class Year {
   public:
    explicit Year(const QString& folder) : folder_(folder + '/') {
        QDir().mkpath(folder_);
        const std::vector<Account> chart = makeChart();
        const auto isOfBalanceSheet = [](const Account& account) {
            return account.typeNumber < core::FirstIncomeType;
        };
        const Account& closing = *std::ranges::find_if(chart, isOfBalanceSheet);
        closingKey_ = closing.key;
        makeBooks(client(), chart);
        const tables::Table ACCLOSE = core::openMember(client(), Member::ACCLOSE);
        tables::Record row = ACCLOSE.newRecord();
        row.set(ACCLOSE.field("ACNO"), QString::fromStdString(closing.number));
        row.set(ACCLOSE.field("PCT"), 100);
        tables::append(ACCLOSE, row);

        Database database((folder_ + "full.sqlite").toStdString());
        makeBooks(database, chart);
    }

    std::int64_t backUp() const {
        core::packFiles(folder_ + "OURS.ZIP", core::filesNamed(client()));
        return sizeOfMembers(folder_ + "OURS.ZIP");
    }
    std::int64_t zip() const {
        QFile::remove(folder_ + "THEIRS.ZIP");
        runProgram("zip", QStringList{"-5jq", folder_ + "THEIRS.ZIP"} + core::filesNamed(client()));
        return sizeOfMembers(folder_ + "THEIRS.ZIP");
    }

    std::int64_t restore() const {
        const QString target = readyToRestore();
        startClock();
        housekeeping::Restore(folder_ + "OURS.ZIP", target).run();
        stopClock();
        return sizeOfFiles(target);
    }
    std::int64_t unzip() const {
        const QString target = readyToRestore();
        startClock();
        runProgram("unzip", {"-q", folder_ + "OURS.ZIP", "-d", target});
        // These files alone: what others have written is not theirs to wait for.
        runProgram("sync", core::filesIn(target) << target);
        stopClock();
        return sizeOfFiles(target);
    }

    std::int64_t reset() const {
        const QString stem = folder_ + "CLOSED";
        core::copyClientFile(client(), stem);
        core::SELECT_FILE2(stem);  // as in the program
        startClock();
        housekeeping::YearEnd(stem, {.carriesForward = true}).beginNextYear();
        stopClock();
        Trail state;
        const tables::Table COA = core::openMember(stem, Member::COA);
        for (tables::Cursor account(COA); account.next();)
            for (const char* balance : {"BB1", "EB1", "PY11", "PY21"})
                state.add(account.money(COA.field(balance)).cents());
        // The rows that keep the years apart are deleted ones.
        state.add(tables::Table(stem + ".B6A").liveCount());
        state.add(core::openMember(stem, Member::CTD).recordCount());
        return state.value();
    }
    std::int64_t resetInDatabase() const {
        const QString path = folder_ + "closed.sqlite";
        QFile::remove(path);
        QFile::copy(folder_ + "full.sqlite", path);
        runProgram("sync", {path});
        startClock();
        Database database(path.toStdString());
        database.run(closingStatements());
        stopClock();
        Trail state;
        for (Statement row(database, "SELECT bb1, eb1, py11, py21 FROM coa ORDER BY pk");
             row.next();)
            for (int column = 0; column < 4; ++column)
                state.add(row.number(column));
        for (const std::string table : {"jta", "ctd"})
            for (Statement count(database, "SELECT count(*) FROM " + table); count.next();)
                state.add(count.number(0));
        return state.value();
    }

   private:
    QString client() const { return folder_ + "FULL"; }

    QString readyToRestore() const {
        if (!QFile::exists(folder_ + "OURS.ZIP")) backUp();
        const QString target = folder_ + "restored";
        QDir(target).removeRecursively();
        QDir().mkpath(target);
        return target;
    }

    std::string closingStatements() const {
        std::string years = "py11 = bb1 + tr1 + je1";
        for (int year = 2; year <= 10; ++year)
            years += ", py" + std::to_string(year) + "1 = py" + std::to_string(year - 1) + "1";
        const std::string begins =
            "(bb1 + tr1 + je1) * (actno < 130) + (pk = " + std::to_string(closingKey_) +
            ") * (SELECT amt FROM result)";
        return "PRAGMA synchronous = FULL; PRAGMA cache_size = -65536; BEGIN IMMEDIATE;"
               "CREATE TEMP TABLE result AS"
               " SELECT sum(bb1 + tr1 + je1) AS amt FROM coa WHERE actno >= 130;"
               "UPDATE coa SET " +
               years + ", bb1 = " + begins + ", eb1 = " + begins +
               ", tr1 = 0, je1 = 0;"
               "CREATE TABLE jta AS"
               " SELECT refno, post2book, acno, amt FROM jth JOIN jtd USING (htno);"
               "DELETE FROM cth; DELETE FROM ctd; DELETE FROM jth; DELETE FROM jtd; COMMIT";
    }

    const QString folder_;
    std::int64_t closingKey_;
};

}  // namespace

std::vector<Line> housekeepingLines(const QString& folder) {
    const auto year = std::make_shared<const Year>(folder);
    const auto work = [&](std::int64_t (Year::*step)() const) {
        return std::bind_front(step, year);
    };
    return {
        {"housekeeping: back a full client up (zip -5)", 1.1, work(&Year::backUp),
         work(&Year::zip)},
        {"housekeeping: restore him (unzip, sync)", 1, work(&Year::restore), work(&Year::unzip)},
        {"housekeeping: begin his next year", 2, work(&Year::reset), work(&Year::resetInDatabase)}};
}

}  // namespace bench
