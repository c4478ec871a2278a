// The rows of the journal-entry report, and those of its summary entry.
#pragma once

#include <optional>

#include "tables/row_list.h"

namespace reports {

// The entries that there are to choose from, and the order in which the summary takes them.
struct ListedEntries {
    enum class Order { OfEntry, REFNO, DESC };

    std::optional<QString> JCODE = {};  // none: those of all journals
    Order order = Order::OfEntry;
};

struct EntryChoice {
    int book = 1;
    std::optional<QString> JCODE = {};  // none: all that are listed
    bool withUnposted = false;          // also those that are not in the book's balances
    ListedEntries listed = {};
};

// A row for each line, entry by entry as they are listed and by account within each: HTNO, REFNO, DESC,
// DATE, JCODE, JDESC, ACNO, ACNA, ACTNO, AMT; POST where the entry is one of the book's, posted or not, NOTES, and
// STATUS where it is posted.
tables::RowList journalEntryLines(const QString& stem, const EntryChoice& choice);

// What the client books: the lines with POST, those of the income statement replaced by their result, which is
// closed to the accounts in ALLOCATIONS (ACNO, ACNA, PCT).
tables::RowList summaryEntry(const QString& stem, const tables::RowList& lines,
                             tables::RowList ALLOCATIONS);

}  // namespace reports
