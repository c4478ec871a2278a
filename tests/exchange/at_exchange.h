// A selected client with two books and no account yet, and the files of other programs.
#pragma once

#include <gmock/gmock.h>

#include "classes/controls.h"
#include "core/client/client_tables.h"
#include "exchange/import/import_data.h"
#include "support/files.h"
#include "support/reports.h"

namespace exchange {

using core::Button;
using core::Member;

// Rows are lines, cells are divided by bars. In a workbook a cell that begins with # is a number, which may
// have its format behind it: "#45657@m/d/yy".
void writeWorkbook(const QString& path, const QString& rows, const QStringList& furtherSheets = {});
void writeLotus(const QString& path, const QString& rows);
void writeTable(const QString& path, const QByteArray& fields, const QString& rows);

// A line for each record, with bars between these fields; their names are divided by blanks.
std::string rowsOf(const QString& table, const QByteArray& fields);
inline std::string chartOf(const QString& stem, const QByteArray& fields) {
    return rowsOf(stem + ".B2", fields);
}
// The other way: "ACNO ACNA BB1", "1000|Cash|5\n2000|Loan|-5". Accounts get their keys.
void addRows(const QString& stem, Member member, const QByteArray& fields, const QString& rows);

QString python(const QString& script, const QStringList& arguments);  // of this folder; its output

struct AtExchange : WithReports {
    QString selectSample();                        // in the place of that client
    void setAccountFormat(const QString& format);  // and its length
    void setAccountLength(int length) { setAccountFormat(QString(length, 'X')); }
    void addAccounts(const QByteArray& fields, const QString& rows) {
        addRows(stem, Member::COA, fields, rows);
    }
    void addEntries();  // one of each kind, on account 1000
    std::string chart(const QByteArray& fields) const { return chartOf(stem, fields); }
    Content clientFiles() const { return contentOf(QFileInfo(stem).path()); }

    QString textFile(const QString& name, const QString& text) {
        return writeFile(user.path(name), text.toUtf8()), user.path(name);
    }
    QString workbook(const QString& rows) {
        return writeWorkbook(user.path("TB.XLS"), rows), user.path("TB.XLS");
    }

    // The summary, no report of the new accounts, and the advice.
    void expectClosing(bool hasNewAccounts = true, bool isAdvised = true);
    QString textOf(const QString& title) const;  // of the last message with this title

    // One step in each screen that `command` opens, one after the other; it has to close its screen.
    using Steps = std::vector<std::function<void()>>;
    void onScreens(const Steps& steps, const std::function<void()>& command);
    QString cursor() { return window.focusWidget()->objectName(); }
    bool isTicked(const char* name) { return control<QCheckBox>(name)->isChecked(); }

    const Quickly quickly;
    const QString stem = selectNewClient();
};

}  // namespace exchange
