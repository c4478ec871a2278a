// What a new entry begins with.
#include <QFileInfo>
#include <QRegularExpression>

#include "core/clock.h"
#include "core/ledger/entry_numbers.h"
#include "core/ledger/ledger.h"
#include "tables/cursor.h"
#include "tables/file.h"
#include "tables/memory_file.h"

namespace core {

using tables::Cursor;
using tables::Field;

namespace {

QString firstBooks(int count) { return QString(count, '1').leftJustified(3, '0'); }

// 101 and 12A begin with a number, R001 does not.
bool beginsWithNumber(const QString& reference) {
    static const QRegularExpression number("^ *0*[1-9]");
    return number.match(reference).hasMatch();
}

// To the entry after which a new one is counted; false: there is none. As a text AJE9 comes behind AJE10, so where its
// successor has one more digit, the greatest of those with as many counts.
bool goToLastCounted(Cursor& headers, const Field& REFNO) {
    if (!headers.last()) return false;
    const QString greatest = headers.text(REFNO).trimmed(), next = next_reference_number(greatest);
    if (next.size() == greatest.size()) return true;
    while (headers.previous())
        if (areCountedAlike(headers.text(REFNO).trimmed(), next)) return true;
    return headers.last();
}

QString fileOfChoice(const tables::Table& accounts) {
    return tables::actualPath(stemOf(accounts.path()) + ".AJE");
}

}  // namespace

Entry Ledger::proposal(EntryKind kind, const QString& JCODE, const Entry* last) const {
    Entry entry;
    entry.kind = kind;
    entry.JCODE = JCODE;
    const tables::Table& headers = this->headers(kind);
    const Field& REFNO = headers.field("REFNO");
    Cursor counted(headers, "REFNO");

    if (kind == EntryKind::JournalEntry) {
        entry.REFNO =
            goToLastCounted(counted, REFNO) ? next_reference_number(counted.text(REFNO)) : "AJE001";
        entry.DATE = std::min(today(), yearEnd_);
        entry.POST2BOOK = firstBooks(postsToAllBooks() ? bookCount() : 1);
        return entry;
    }

    entry.POST2BOOK = firstBooks(bookCount());
    if (last) {
        entry.REFNO = next_reference_number(last->REFNO);
        entry.DATE = last->DATE;
        return entry;
    }
    counted.setFilter(tables::isEqual(headers.field("JCODE"), JCODE));
    if (goToLastCounted(counted, REFNO)) {
        const QString reference = counted.text(REFNO);
        if (beginsWithNumber(reference)) entry.REFNO = next_reference_number(reference);
        entry.DATE = counted.date(headers.field("DATE"));
    } else {
        entry.DATE = today();
    }
    return entry;
}

bool Ledger::postsToAllBooks() const { return QFileInfo::exists(fileOfChoice(accounts_)); }

void Ledger::setPostsToAllBooks(bool all) {
    if (!all) return tables::removeFile(fileOfChoice(accounts_));
    tables::MemoryFile choice;  // only its presence counts
    choice.set("llPosttoAll", true);
    choice.write(fileOfChoice(accounts_));
}

}  // namespace core
