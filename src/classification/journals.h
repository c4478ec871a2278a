// The journals of a client: their codes, and what keeps one from being deleted or from getting another type.
#pragma once

#include "tables/table.h"
#include "tables/unit.h"

namespace classification {

// Every client file begins with 01, 02 and 03, and keeps them.
bool isReserved(const QString& JCODE);

// The code after the highest one; once 99 is given out, the lowest that is free. Empty when none is.
// Nothing is reserved: the one that counts is drawn by appendJournal().
QString get_jcode(const tables::Table& JRLS);

// Under another code when a workstation has taken its own meanwhile. Answers its place; 0 when no code
// is left, and nothing was written.
tables::RecordNumber appendJournal(const tables::Table& JRLS, tables::Record journal);

// How many entries belong to the journal, of whatever type it is.
struct EntryCount {
    int cash = 0, journalEntries = 0;
    bool isAny() const { return cash + journalEntries > 0; }
};
EntryCount entriesIn(const QString& stem, const QString& JCODE);

// Writes what was changed in a journal. One that has entries keeps its type: in a journal of another one they would be
// in no list, or receipts become payments. Then nothing is written, and this is thrown.
struct KeepsItsType {};
tables::Written changeJournal(const tables::Table& JRLS, const tables::Record& before,
                              const tables::Record& after);

}  // namespace classification
