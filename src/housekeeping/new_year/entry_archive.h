// Writes the journal entries of a year that is closed behind those of earlier ones, where
// core/ledger/archived_entries.h reads them: a row for each line, with the values of its header.
#pragma once

#include "tables/table.h"

namespace housekeeping {

inline QString entryArchiveOf(const QString& stem) { return stem + ".B6A"; }

// A new table with the rows of `JTA`, if that is a table, and then each entry's lines together. An entry
// is left out when its lines are just what was archived last under its header: the year has been closed
// before, and was brought back. Before them stands core::yearMark().
void writeEntryArchive(const QString& path, const tables::Table& JTA, const tables::Table& JTH,
                       const tables::Table& JTD);

}  // namespace housekeeping
