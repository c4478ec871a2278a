// What the stored cash transactions and journal entries add up to, for each account and book. The
// chart of accounts keeps these totals as TR1 ... TR3 and JE1 ... JE3.
#pragma once

#include <QHash>
#include <QString>
#include <functional>

#include "core/numbered.h"
#include "tables/table.h"

namespace core {

struct PostedTotals {
    Numbered<tables::Money, 3> TR, JE;  // by book
};

// Opens the tables of the client file one by one.
using OpenTable = std::function<tables::Table(const QString& path)>;

int booksKept(const tables::Table& profile);
// By the number of the header: the books to which the entry is posted. Older releases may have given a
// number to two entries; then nobody can tell whose lines are whose, and the first posted one counts.
QHash<QString, QString> booksOfEntries(const tables::Table& headers);

// By the accounts' records, for all three books, whether the client keeps them or not. Of two accounts with
// one number the first has them all. Lines without a header count nowhere, nor do entries that are not
// posted, or not to the book `alsoTo` where there is one.
QHash<tables::RecordNumber, PostedTotals> postedTotals(const QString& stem, const OpenTable& open,
                                                       int alsoTo = 0);

}  // namespace core
