// The sample client at the desk, and what the tests of this room want to know of client files.
#pragma once

#include <gmock/gmock.h>

#include "classes/screens.h"
#include "core/ledger/entry.h"
#include "support/files.h"
#include "support/reports.h"
#include "support/worked_year.h"

namespace housekeeping {

// All that the tables hold. Fails the test when an index is not in step with its table.
std::string stateOf(const QString& stem);
// Fields of an account, or of the profile, with a blank between them.
std::string accountIn(const QString& stem, const QString& ACNO, const QByteArray& fields);
std::string profileIn(const QString& stem, const QByteArray& fields);
tables::RecordNumber recordOf(const QString& stem, const QString& ACNO);
// The rows of the archived entries: reference, account, amount.
std::vector<std::string> archivedRows(const QString& stem);

// Posted to all books, on the last day of the client's year.
void addEntry(const QString& stem, const QString& REFNO, const std::vector<core::EntryLine>& lines);
inline tables::Money units(std::int64_t amount) { return tables::Money::fromUnits(amount); }
void makeProfileOlder(const QString& stem);  // as release 5.0 wrote it

struct AtHousekeeping : WithReports {
    AtHousekeeping();

    // Screens that open one after the other, each with what is done in it.
    using Visit = std::pair<QString, std::function<void()>>;
    void run(const QString& name, const std::vector<Visit>& visits = {});
    Visit skipsBackup();
    void thenCancelWorkAt(int percent);
    QString cursor() const { return window.focusWidget()->objectName(); }
    std::string lastMessage() const { return answers.messages.back().text.toStdString(); }
    Content dataFiles() const { return contentOf(core::settings().gcDataDir); }

    const Quickly quickly;
    const QString stem = selectSampleClient();
};

}  // namespace housekeeping
