#include "classification/journals.h"

#include <set>

#include "core/ledger/entry.h"
#include "tables/cursor.h"

namespace classification {

using core::EntryKind;
using tables::Cursor;
using tables::Record;
using tables::Table;

namespace {

constexpr int LastCode = 99;

// A receipt begins with a debit to the bank, and a disbursement with a credit.
bool isOfOtherCashType(EntryKind kind, const Record& header, const Table& lines) {
    Cursor line(lines, "HTNO_DTNO");
    const QString HTNO = header.text(header.layout().field("HTNO"));
    if (!line.seek(HTNO)) return false;
    const tables::Money AMT = header.money(header.layout().field("AMT"));
    return !AMT.isZero() &&
           line.money(lines.field("AMT")) == (kind == EntryKind::Receipt ? -AMT : AMT);
}

// Those that came into the journal while it was of another type don't count: an older release has changed that, and
// it may be changed back.
bool hasEntriesOfType(EntryKind kind, EntryKind to, const QString& JCODE, const Table& headers,
                      const Table& lines) {
    Cursor header(headers);
    header.setFilter(tables::isEqual(headers.field("JCODE"), JCODE));
    while (header.next())
        if (!core::isCash(kind) || !core::isCash(to) ||
            !isOfOtherCashType(kind, header.record(), lines))
            return true;
    return false;
}

}  // namespace

bool isReserved(const QString& JCODE) { return JCODE == "01" || JCODE == "02" || JCODE == "03"; }

QString get_jcode(const Table& JRLS) {
    const tables::Field& JCODE = JRLS.field("JCODE");
    std::set<int> taken{0};
    for (Cursor journal(JRLS); journal.next();)
        taken.insert(journal.text(JCODE).toInt());
    int code = *taken.rbegin() < LastCode ? *taken.rbegin() : 0;
    while (taken.contains(code))
        ++code;
    return code > LastCode ? QString() : QString("%1").arg(code, 2, 10, QChar('0'));
}

tables::RecordNumber appendJournal(const Table& JRLS, Record journal) {
    const tables::Field& JCODE = JRLS.field("JCODE");
    const QString proposed = journal.text(JCODE);
    tables::RecordNumber number = 0;
    tables::Unit::run(JRLS, [&](tables::Unit& unit) {
        const QString code = Cursor(JRLS, "JCODE").seekWhole(proposed) ? get_jcode(JRLS) : proposed;
        journal.set(JCODE, code);
        number = code.isEmpty() ? 0 : unit.append(JRLS, journal);
    });
    return number;
}

tables::Written changeJournal(const Table& JRLS, const Record& before, const Record& after) {
    const tables::Field& TYPE = JRLS.field("TYPE");
    const QString stem = core::stemOf(JRLS.path()), JCODE = before.text(JRLS.field("JCODE"));
    const auto kind = EntryKind(before.integer(TYPE));
    const Table headers = core::openMember(stem, core::headersOf(kind)),
                lines = core::openMember(stem, core::linesOf(kind));
    return tables::Unit::run(JRLS, [&](tables::Unit& unit) {
        // Also one that a colleague has saved since the edit began.
        if (!tables::sameValue(before, after, TYPE) &&
            hasEntriesOfType(kind, EntryKind(after.integer(TYPE)), JCODE, headers, lines))
            throw KeepsItsType();
        unit.change(JRLS, before, after);
    });
}

int entriesIn(const Table& headers, const QString& JCODE) {
    Cursor header(headers);
    header.setFilter(tables::isEqual(headers.field("JCODE"), JCODE));
    int count = 0;
    while (header.next())
        ++count;
    return count;
}

}  // namespace classification
