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

// Writes what was changed in a journal. One that has entries of its type keeps that: in a journal of another type they
// would be in no list, and receipts become payments. Then nothing is written, and this is thrown.
struct KeepsItsType {};
tables::Written changeJournal(const tables::Table& JRLS, const tables::Record& before,
                              const tables::Record& after);

// How many of these cash transactions or journal entries belong to the journal.
int entriesIn(const tables::Table& headers, const QString& JCODE);

}  // namespace classification
