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
    return tables::Unit::run(JRLS, [&](tables::Unit& unit) {
        // Also one that a colleague has saved since the edit began.
        if (!tables::sameValue(before, after, JRLS.field("TYPE")) &&
            entriesIn(core::stemOf(JRLS.path()), before.text(JRLS.field("JCODE"))).isAny())
            throw KeepsItsType();
        unit.change(JRLS, before, after);
    });
}

EntryCount entriesIn(const QString& stem, const QString& JCODE) {
    const auto count = [&](EntryKind kind) {
        const Table headers = core::openMember(stem, core::headersOf(kind));
        Cursor header(headers);
        header.setFilter(tables::isEqual(headers.field("JCODE"), JCODE));
        int count = 0;
        while (header.next())
            ++count;
        return count;
    };
    return {count(EntryKind::Receipt), count(EntryKind::JournalEntry)};
}

}  // namespace classification
