#include "shell/error_log.h"

#include <QDir>

#include "classes/own_window.h"
#include "core/client/exclusive.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/fitted_text.h"
#include "core/stored_paths.h"
#include "platform/crash_note.h"
#include "platform/folders.h"
#include "platform/system_name.h"
#include "shell/errors/errorlog_form.h"
#include "tables/memory_file.h"
#include "tables/new_table.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace shell {

using core::settings;
using tables::Cursor;
using tables::Field;
using tables::Table;

namespace {

std::shared_ptr<const tables::Layout> logLayout() {
    static const auto layout = tables::Layout::parse(
        "USERNAME C(35), COMPANY C(40), PHONE C(20), FAX C(20), EMAIL C(40), IGNORE L, COMMENTS M, "
        "ERRNUM N(8), ERRMSG C(254), SYNTAX C(254), PROCEDURE C(254), LINENO N(8), OS C(254), "
        "VERDESC C(50), VERNUM C(10), VERDATE D, RTDIR C(254), PDIR C(254), FILEINUSE C(254)");
    return layout;
}

// Older releases wrote fewer or narrower fields, and kept a log without a memo file of its own.
bool isOutdated(const Table& log) {
    const Field* version = log.findField("VERNUM");
    return !version || version->width < 10 || !log.findField("FILEINUSE") ||
           log.isMemoFileMissing();
}

void renew(const QString& path) {
    Table old(path, {.exclusive = true});
    tables::NewTable renewed(old.path(), logLayout());
    for (Cursor rows(old); rows.next();) {
        tables::Record row(logLayout());
        for (const Field& field : logLayout()->fields()) {
            const Field* known = old.findField(field.name);
            if (known && !(known->isMemo() && old.isMemoFileMissing()))
                row.set(field, rows.record().value(*known));
        }
        renewed.append(std::move(row));
    }
    renewed.putInPlace(std::move(old));
}

Table openLog(const QString& path) {
    if (!core::exists(path)) tables::createTable(path, *logLayout());
    if (isOutdated(Table(path))) renew(path);
    return Table(path);
}

tables::Record rowOf(const Table& log, const Fault& fault) {
    tables::Record row = log.newRecord();
    row.set(log.field("IGNORE"), false);
    row.set(log.field("ERRNUM"), fault.lnErrorNo);
    core::setFitted(row, "ERRMSG", fault.lcErrorMsg);
    core::setFitted(row, "SYNTAX", fault.lcErrorMsg2);
    core::setFitted(row, "PROCEDURE", fault.lcProc);
    row.set(log.field("LINENO"), fault.lnLineNo);
    core::setFitted(row, "OS", platform::CONV_OS() + ' ' + platform::servicePack());
    core::setFitted(row, "VERDESC", settings().gc_AppDesc);
    core::setFitted(row, "VERNUM", settings().gc_VerNum);
    row.set(log.field("VERDATE"), settings().gc_VerDate);
    core::setFitted(row, "RTDIR", core::storedPath(platform::programFolder()));
    core::setFitted(row, "PDIR", core::storedPath(QDir::toNativeSeparators(QDir::currentPath())));
    core::setFitted(row, "FILEINUSE", core::storedPath(core::selectedClient().gcFileSelected));
    return row;
}

tables::RecordNumber firstNewRow(const Table& log) {
    const Field& isSeen = log.field("IGNORE");
    for (Cursor rows(log); rows.next();)
        if (!rows.flag(isSeen)) return rows.number();
    return 0;
}

QString keptLogPath() { return settings().gcSysFiles + "ERRORLOG.BAK"; }

// Only what is safely in the kept log goes; another user of the folder may add a row meanwhile.
void keepRows(const Table& log) {
    const tables::RecordNumber last = log.recordCount();
    Cursor rows(log);
    tables::appendRecords(rows, openLog(keptLogPath()));
    tables::Unit::run(log, [&](tables::Unit& unit) {
        for (bool more = rows.first(); more && rows.number() <= last; more = rows.next())
            unit.erase(log, rows.number());
    });
}

// False when it fails. A log that can't be read must not stand between a user and his work.
bool quietly(const std::function<void()>& work) {
    try {
        const tables::NoQuestions meanwhile;
        work();
        return true;
    } catch (const tables::TableError&) {
        return false;
    }
}

}  // namespace

QString errorLogPath() { return settings().gcSysFiles + "ERRORLOG.DBF"; }
QString errorMarkerPath() { return settings().gcSysFiles + "ERROR.MEM"; }

void logFault(const Fault& fault) {
    const tables::NoQuestions meanwhile;
    const Table log = openLog(errorLogPath());
    tables::Record row = rowOf(log, fault);
    tables::append(log, row);
    if (core::exists(errorMarkerPath())) return;
    tables::MemoryFile marker;
    marker.set("lcMemMsg", QString("Error"));
    marker.write(errorMarkerPath());
}

void logCrashes() {
    const QString note = settings().gcSysFiles + "CRASH.TXT";
    if (const auto crash = platform::crashNotedIn(note))
        quietly([&] {
            logFault({Crashed, "The program crashed:  " + crash->kind, {}, crash->calls, 0});
            QFile::remove(note);
        });
    if (!settings().glDevelopment) platform::noteCrashesIn(note);  // a developer has better tools
}

std::optional<LoggedError> latestError() {
    for (const QString& path : {errorLogPath(), keptLogPath()}) {
        if (!core::exists(path)) continue;
        const Table log = openLog(path);
        if (const tables::RecordNumber first = firstNewRow(log))
            return LoggedError{log, log.record(first)};
        if (Cursor rows(log); rows.last()) return LoggedError{log, rows.record()};
    }
    return {};
}

void markAllReviewed() {
    quietly([] {
        const Table log(errorLogPath());
        tables::Unit::run(log, [&](tables::Unit& unit) {
            for (Cursor rows(log); rows.next();)
                unit.put(log, rows.number(), log.field("IGNORE"), true);
        });
    });
    QFile::remove(tables::actualPath(errorMarkerPath()));
}

void reviewErrorLog() {
    if (!core::exists(errorMarkerPath()) || !core::exists(errorLogPath())) return;
    std::optional<LoggedError> news;
    const auto look = [&] {
        if (firstNewRow(Table(errorLogPath()))) news = latestError();
    };
    if (!quietly(look)) return;
    if (news) ERRORLOG_FORM(*std::exchange(news, {})).run();
    classes::abandonIfEnded();  // the next start asks again
    quietly([] {
        keepRows(Table(errorLogPath()));
        if (core::OpenExcl(errorLogPath(), false)) tables::packTable(errorLogPath());
    });
}

}  // namespace shell
