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
    Cursor greatest(headers, "REFNO");

    if (kind == EntryKind::JournalEntry) {
        entry.REFNO = greatest.last() ? next_reference_number(greatest.text(REFNO)) : "AJE001";
        entry.DATE = std::min(today(), yearEnd());
        entry.POST2BOOK = firstBooks(postsToAllBooks() ? bookCount() : 1);
        return entry;
    }

    entry.POST2BOOK = firstBooks(bookCount());
    if (last) {
        entry.REFNO = next_reference_number(last->REFNO);
        entry.DATE = last->DATE;
        return entry;
    }
    greatest.setFilter(tables::isEqual(headers.field("JCODE"), JCODE));
    if (greatest.last()) {
        const QString reference = greatest.text(REFNO);
        if (beginsWithNumber(reference)) entry.REFNO = next_reference_number(reference);
        entry.DATE = greatest.date(headers.field("DATE"));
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
