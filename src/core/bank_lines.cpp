// What follows when a cash journal gets another bank account.
#include "core/accounts.h"
#include "core/postings.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Unit;

int Ledger::moveBankLines(const QString& JCODE, const QString& fromACNO, const QString& toACNO) {
    Cursor journal(journals_, "JCODE");
    if (!journal.seekWhole(JCODE)) return 0;
    const auto kind = EntryKind(journal.integer(journals_.field("TYPE")));
    if (!isCash(kind)) return 0;

    const auto& [headers, lines] = tablesOf(kind);
    const tables::Field& ACNO = lines.field("ACNO");
    int moved = 0;
    Unit::run(accounts_, [&](Unit& unit) {
        moved = 0;
        const auto from = findAccount(fromACNO), to = findAccount(toACNO);
        if (!to) return;
        Postings postings;
        Cursor header(headers);
        header.setFilter(tables::isEqual(headers.field("JCODE"), JCODE));
        while (header.next()) {
            const StoredEntry stored = read(kind, header.number());
            const Entry& entry = stored.entry_;
            const std::size_t bank = bankLineOf(entry, fromACNO);
            if (bank == entry.lines.size() || !isSameAccount(entry.lines[bank].ACNO, fromACNO) ||
                objectionToChanging(stored))
                continue;
            // Read by the unit as well, which then notices when an older release takes the line away.
            const tables::RecordNumber line = stored.lines_[bank].number();
            if (unit.record(lines, line).bytes() != stored.lines_[bank].bytes()) continue;
            unit.put(lines, line, ACNO, to->text(accounts_.field("ACNO")));
            if (from) postings.add(from->number(), -entry.lines[bank].AMT, entry);
            postings.add(to->number(), entry.lines[bank].AMT, entry);
            ++moved;
        }
        postings.write(unit, *this, true);
    });
    return moved;
}

}  // namespace core
