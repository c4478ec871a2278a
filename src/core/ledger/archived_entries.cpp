#include "core/ledger/archived_entries.h"

#include <map>
#include <tuple>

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
    std::map<std::tuple<QString, QString, QString>, std::vector<EntryLine>> found;
    for (Cursor line(archive); line.next();)
        if (line.text(jcode) == JCODE)
            found[{line.text(refno), line.text(desc), line.text(notes)}].push_back(
                {line.text(acno), line.money(amt)});

    std::vector<ArchivedEntry> entries;
    for (auto& [name, lines] : found)
        entries.push_back(
            {std::get<0>(name), std::get<1>(name), std::get<2>(name), std::move(lines)});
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
