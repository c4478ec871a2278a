// What stands behind one account of the selected client: its lines, and the accounts that are grouped
// with it. And whether it can go.
#pragma once

#include "tables/row_list.h"
#include "tables/table.h"

namespace accounts {

inline QString textOf(const tables::Record& account, QByteArrayView field) {
    return account.text(account.layout().field(field));
}
QString numberAndName(const tables::Record& account);  // "1001 - Cash in Bank"

// TRANS: its cash lines of all books, by date and reference.
// AMT, DESC, JCODE, DATE, REFNO, PAYEE, POST2BOOK.
tables::RowList cashLinesOf(const tables::Record& account);

// JE_CURSOR: its lines in journal entries, posted or not, by the numbers of the entries.
// HTNO, REFNO, DESC, DATE, JCODE, NOTES, POST2BOOK, DEBIT, CREDIT. An entry without its posted mark is
// posted to no book, whichever are ticked.
tables::RowList journalLinesOf(const tables::Record& account);

// SAMEGROUPS: the other accounts that have its code in this set, or like it none, by their numbers.
// ACNO, ACNA, ACTYPE, and BBn, TBn and EBn of the client's books.
tables::RowList groupedWith(const tables::Record& account, int set);

// Has it an amount of this year in one of the client's books, or a line that would lose its account?
bool hasActivity(const tables::Table& COA, tables::RecordNumber account);
// What will miss it besides, for whoever is asked about deleting it; empty: nothing.
QString whatNeeds(const tables::Table& COA, tables::RecordNumber account);
// Deletes it unless it has: nobody can post to it in between. False: it stays, or differs from what was `shown`.
bool eraseAccount(const tables::Table& COA, tables::RecordNumber account,
                  const tables::Record* shown = nullptr);

}  // namespace accounts
