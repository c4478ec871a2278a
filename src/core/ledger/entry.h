// A cash receipt, a cash disbursement or a journal entry.
#pragma once

#include <QDate>
#include <QString>
#include <vector>

#include "core/client/client_tables.h"
#include "tables/record.h"

namespace core {

enum class EntryKind {
    Receipt = 1,
    Disbursement = 2,
    JournalEntry = 3
};  // the type of its journal

inline bool isCash(EntryKind kind) { return kind != EntryKind::JournalEntry; }
inline Member headersOf(EntryKind kind) { return isCash(kind) ? Member::CTH : Member::JTH; }
inline Member linesOf(EntryKind kind) { return isCash(kind) ? Member::CTD : Member::JTD; }

struct EntryLine {
    QString ACNO;
    tables::Money AMT;  // debits positive, credits negative
    QString DESC = {};  // cash entries have one

    friend bool operator==(const EntryLine&, const EntryLine&) = default;
};

tables::Money sumOf(const std::vector<EntryLine>& lines);

struct Entry {
    EntryKind kind = EntryKind::JournalEntry;
    tables::RecordNumber header = 0;  // its record in the table of headers; 0: not stored yet
    QString HTNO;                     // ties header and lines together; drawn when it is stored
    QString JCODE;
    QString REFNO;
    QDate DATE;
    QString POST2BOOK;  // "101": posted to the books 1 and 3
    QString DESC;
    std::vector<EntryLine>
        lines;  // they come to zero; the bank's line of a cash entry is the first

    // Cash entries.
    tables::Money AMT;  // as it is entered, positive as a rule
    QString PAYEE;

    // Journal entries.
    bool STATUS = true;  // posted
    QString NOTES;

    friend bool operator==(const Entry&, const Entry&) = default;
};

inline bool isPostedTo(const QString& POST2BOOK, int book) {
    return POST2BOOK.mid(book - 1, 1) == "1";
}

// The cash screens show the lines without the bank's, and every amount as it stands on the receipt or
// on the cheque: what is received for an account is positive there, and so is what is paid for it.
std::vector<EntryLine> distributionOf(const Entry& entry, const QString& cash_account);
void distribute(Entry& entry, const QString& cash_account,
                const std::vector<EntryLine>& distribution);
// Which line is the bank's? None: the number of lines.
std::size_t bankLineOf(const Entry& entry, const QString& cash_account);
// The account of that line, which the journal may no longer have; without such a line the journal's.
QString bankAccountOf(const Entry& entry, const QString& cash_account);

// First day of the year that ends on this day: 3/1/2012 for a year that ends on 2/28/2013.
QDate firstDayOfYear(const QDate& yr_end);

}  // namespace core
