// A cash receipt, a cash disbursement or a journal entry, as a screen shows it.
#pragma once

#include <QDate>
#include <QString>
#include <vector>

#include "core/client_tables.h"
#include "tables/money.h"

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
    // A journal entry's: debits positive, credits negative. A cash entry's: how much of its amount
    // belongs to this account.
    tables::Money amount;
    QString DESC;  // a cash entry's

    friend bool operator==(const EntryLine&, const EntryLine&) = default;
};

struct Entry {
    EntryKind kind = EntryKind::JournalEntry;
    QString HTNO;  // ties header and lines together; empty until the entry is saved
    QString JCODE;
    QString REFNO;
    QDate DATE;
    QString POST2BOOK;  // "101": posted to the books 1 and 3
    QString DESC;
    std::vector<EntryLine> lines;  // without the bank's line

    // Cash entries.
    tables::Money AMT;  // as it is entered, positive as a rule
    QString PAYEE;

    // Journal entries.
    bool STATUS = true;  // posted
    QString NOTES;
};

// A line as it is stored and posted: debits positive.
struct Posting {
    QString ACNO;
    tables::Money AMT;
    QString DESC;
};
// What the entry is stored as; the bank's line comes first. Empty lines of a journal entry are left
// out.
std::vector<Posting> postingsOf(const Entry& entry, const QString& cash_account);

inline bool isPostedTo(const QString& POST2BOOK, int book) {
    return POST2BOOK.mid(book - 1, 1) == "1";
}

// First day of the year that ends on this day: 3/1/2012 for a year that ends on 2/28/2013.
QDate firstDayOfYear(const QDate& yr_end);

}  // namespace core
