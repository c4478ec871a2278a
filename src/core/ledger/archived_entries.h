// Journal entries of closed years. A new one can begin with the accounts of an old one.
//
// Their table names no year, and older releases just let one year's rows follow those before. So a reset
// begins its own with a deleted row that counts them.
#pragma once

#include <QString>
#include <vector>

#include "core/ledger/entry.h"
#include "tables/record.h"

namespace core {

struct ArchivedEntry {
    QString REFNO, DESC, NOTES;
    std::vector<EntryLine> lines;

    friend bool operator==(const ArchivedEntry&, const ArchivedEntry&) = default;
};

tables::Record yearMark(const std::shared_ptr<const tables::Layout>& archive, std::size_t rows);

// Does the client file have any?
bool hasArchivedEntries(const QString& stem);
// Those of one journal, by reference. References begin anew every year: entries are told apart by
// description and notes as well. Of one that recurs, the lines of the latest year are taken.
std::vector<ArchivedEntry> archivedEntries(const QString& stem, const QString& JCODE);

// Description, notes and lines; the amounts only if they are wanted.
void takeOver(Entry& entry, const ArchivedEntry& archived, bool llIncludeAmts);

}  // namespace core
