// Journal entries of closed years. A new one can begin with the accounts of an old one.
#pragma once

#include <QString>
#include <vector>

#include "core/ledger/entry.h"

namespace core {

struct ArchivedEntry {
    QString REFNO, DESC, NOTES;
    std::vector<EntryLine> lines;
};

// Does the client file have any?
bool hasArchivedEntries(const QString& stem);
// Those of one journal, by reference. References begin anew every year: entries are told apart by
// description and notes as well. Of one that recurs, the lines of the latest year are taken.
std::vector<ArchivedEntry> archivedEntries(const QString& stem, const QString& JCODE);

// Description, notes and lines; the amounts only if they are wanted.
void takeOver(Entry& entry, const ArchivedEntry& archived, bool llIncludeAmts);

}  // namespace core
