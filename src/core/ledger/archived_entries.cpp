#include "core/ledger/archived_entries.h"

#include <map>
#include <tuple>

#include "core/accounts.h"
#include "core/files.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Table;

namespace {

// No table when nothing has been archived yet.
Table openArchive(const QString& stem) {
    const QString path = stem + ".B6A";
    if (!exists(path)) return {};
    return Table(path, {.readOnly = true});
}

// The rows with one reference, description and notes. The archive doesn't say of which year they are.
struct Recurring {
    std::vector<EntryLine> lines;
    std::size_t lastRun = 0;  // where the last unbroken run of them begins
    tables::RecordNumber lastRow = 0;
};

// Is it the same accounts again and again, so many at a time, which balance each time?
bool repeatsEvery(const std::vector<EntryLine>& run, std::size_t count) {
    if (run.size() % count != 0) return false;
    tables::Money sum;
    for (std::size_t i = 0; i < run.size(); ++i) {
        sum += run[i].AMT;
        if (!isSameAccount(run[i].ACNO, run[i % count].ACNO)) return false;
        if ((i + 1) % count == 0 && !sum.isZero()) return false;
    }
    return true;
}

std::vector<EntryLine> ofLatestYear(const Recurring& rows) {
    const std::vector run(rows.lines.begin() + std::ptrdiff_t(rows.lastRun), rows.lines.end());
    // Older releases let years follow each other without a break where the journal has no other entry.
    for (std::size_t count = 1; count <= run.size(); ++count)
        if (repeatsEvery(run, count)) return {run.end() - std::ptrdiff_t(count), run.end()};
    return rows.lines;  // it doesn't balance: another entry's lines stand between its own
}

}  // namespace

bool hasArchivedEntries(const QString& stem) {
    const Table archive = openArchive(stem);
    return archive && archive.recordCount() > 0;
}

std::vector<ArchivedEntry> archivedEntries(const QString& stem, const QString& JCODE) {
    const Table archive = openArchive(stem);
    if (!archive) return {};
    const Field &jcode = archive.field("JCODE"), &refno = archive.field("REFNO"),
                &desc = archive.field("DESC"), &notes = archive.field("NOTES"),
                &acno = archive.field("ACNO"), &amt = archive.field("AMT");
    std::map<std::tuple<QString, QString, QString>, Recurring> found;
    for (Cursor line(archive); line.next();) {
        if (line.text(jcode) != JCODE) continue;
        Recurring& same = found[{line.text(refno), line.text(desc), line.text(notes)}];
        const tables::RecordNumber row = line.number();
        if (std::exchange(same.lastRow, row) != row - 1) same.lastRun = same.lines.size();
        same.lines.push_back({line.text(acno), line.money(amt)});
    }

    std::vector<ArchivedEntry> entries;
    for (const auto& [name, rows] : found)
        entries.push_back(
            {std::get<0>(name), std::get<1>(name), std::get<2>(name), ofLatestYear(rows)});
    return entries;
}

void takeOver(Entry& entry, const ArchivedEntry& archived, bool llIncludeAmts) {
    entry.DESC = archived.DESC;
    entry.NOTES = archived.NOTES;
    entry.lines = archived.lines;
    if (!llIncludeAmts)
        for (EntryLine& line : entry.lines)
            line.AMT = {};
}

}  // namespace core
