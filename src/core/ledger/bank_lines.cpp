// What follows when a cash journal gets another bank account.
#include <QMap>
#include <QSet>

#include "core/account_map.h"
#include "core/ledger/postings.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Record;
using tables::Table;
using tables::Unit;

namespace {

// A journal may have tens of thousands of entries: to look each one up takes much longer than to read
// both tables through.
struct CashEntry {
    Entry entry;  // with no more than its amount and its books
    std::vector<Record> lines;
};
using CashEntries = QMap<QString, CashEntry>;  // by HTNO

// Without those whose number an older release has given twice: nobody can tell whose lines are whose.
CashEntries headersIn(const Table& headers, EntryKind kind, const QString& JCODE) {
    const Field &htno = headers.field("HTNO"), &jcode = headers.field("JCODE"),
                &amt = headers.field("AMT"), &post2book = headers.field("POST2BOOK");
    CashEntries entries;
    QSet<QString> taken;
    for (Cursor header(headers); header.next();) {
        const QString HTNO = header.text(htno);
        if (taken.contains(HTNO)) {
            entries.remove(HTNO);
        } else if (header.text(jcode) == JCODE) {
            Entry& entry = entries[HTNO].entry;
            entry.kind = kind;
            entry.AMT = header.money(amt);
            entry.POST2BOOK = header.text(post2book);
        }
        taken.insert(HTNO);
    }
    return entries;
}

void addBankLines(const Table& lines, const ChartNumbers& inChart, CashEntries& entries) {
    const Field &htno = lines.field("HTNO"), &dtno = lines.field("DTNO"),
                &acno = lines.field("ACNO"), &amt = lines.field("AMT");
    for (Cursor line(lines); line.next();)
        if (const auto its = entries.find(line.text(htno)); its != entries.end())
            its->lines.push_back(line.record());
    for (CashEntry& one : entries) {
        std::ranges::stable_sort(one.lines, {},
                                 [&](const Record& line) { return line.stored(dtno); });
        for (const Record& line : one.lines)
            one.entry.lines.push_back({inChart(line.text(acno)), line.money(amt)});
    }
}

}  // namespace

int Ledger::moveBankLines(const QString& JCODE, const QString& fromACNO, const QString& toACNO) {
    Cursor journal(journals_, "JCODE");
    if (!journal.seekWhole(JCODE)) return 0;
    const auto kind = EntryKind(journal.integer(journals_.field("TYPE")));
    if (!isCash(kind)) return 0;

    const auto& [headers, lines] = tablesOf(kind);
    const Field& ACNO = lines.field("ACNO");
    int moved = 0;
    Unit::run(accounts_, [&](Unit& unit) {
        moved = 0;
        const auto from = findAccount(fromACNO), to = findAccount(toACNO);
        if (!to) return;
        const QString number = to->text(accounts_.field("ACNO")),
                      before = numberInChart(accounts_, fromACNO);
        CashEntries entries = headersIn(headers, kind, JCODE);
        addBankLines(lines, ChartNumbers(accounts_), entries);
        Postings postings;
        for (const auto& [entry, records] : entries) {
            const std::size_t bank = bankLineOf(entry, before);
            if (bank == entry.lines.size() || !isSameAccount(entry.lines[bank].ACNO, before))
                continue;
            // Read by the unit as well, which then notices when an older release takes the line away.
            const Record& line = records[bank];
            if (unit.record(lines, line.number()).bytes() != line.bytes()) continue;
            unit.put(lines, line.number(), ACNO, number);
            if (from) postings.add(from->number(), -entry.lines[bank].AMT, entry);
            postings.add(to->number(), entry.lines[bank].AMT, entry);
            ++moved;
        }
        postings.write(unit, *this, true);
    });
    return moved;
}

}  // namespace core
