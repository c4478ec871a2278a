// All cash transactions or all journal entries of a client with their lines, read in one pass, for
// reports and views. A line belongs to the entry under which the balances count it (posted_totals.h), so
// each comes once; those without a header come nowhere. It names its account as the chart does.
//
//     const StoredEntries entries(stem, EntryKind::JournalEntry);
//     for (const auto& [entry, line] : entries.linesOfBook(2)) use(entry->REFNO, line->AMT);
#pragma once

#include <vector>

#include "core/ledger/entry.h"

namespace core {

// Is the entry in the balances of that book?
inline bool countsFor(const Entry& entry, int book) {
    return entry.STATUS && isPostedTo(entry.POST2BOOK, book);
}

// Makes entries, still without their lines, of the records of a table of headers.
struct HeaderReader {
    Entry read(const tables::Record& header) const;

    const EntryKind kind;
    const tables::Table headers;
    const tables::Field &HTNO = headers.field("HTNO"), &JCODE = headers.field("JCODE"),
                        &REFNO = headers.field("REFNO"), &DATE = headers.field("DATE"),
                        &POST2BOOK = headers.field("POST2BOOK"), &DESC = headers.field("DESC"),
                        &AMT = headers.field("AMT");
    const tables::Field *PAYEE = headers.findField("PAYEE"), *STATUS = headers.findField("STATUS"),
                        *NOTES = headers.findField("NOTES");
};

class StoredEntries {
   public:
    // Receipts and disbursements share their tables: either kind reads both, and each gets the kind of
    // its journal. One whose journal is gone keeps the kind that was asked for.
    StoredEntries(const QString& stem, EntryKind kind);

    // In the order of entry, posted or not, each with its lines in the order of their numbers. Of several
    // with one HTNO the first that is posted has the lines, or else the first.
    const std::vector<Entry>& entries() const { return entries_; }

    struct Line {  // valid while the entries live
        const Entry* entry;
        const EntryLine* line;
    };
    std::vector<Line> linesOfBook(int book) const;  // those that count, by their numbers

   private:
    struct Place {
        std::size_t entry, line;
    };
    StoredEntries() = default;
    void readHeaders(const QString& stem, EntryKind kind);
    void readLines(const QString& stem, EntryKind kind);

    std::vector<Entry> entries_;
    std::vector<Place> byNumber_;
};

}  // namespace core
