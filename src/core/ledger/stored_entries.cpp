#include "core/ledger/stored_entries.h"

#include <QHash>
#include <algorithm>

#include "core/account_map.h"
#include "core/client/at_one_moment.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Record;
using tables::Table;

namespace {

QHash<QString, EntryKind> kindsOfCashJournals(const QString& stem) {
    QHash<QString, EntryKind> kinds;
    const Table JRLS = openMember(stem, Member::JRLS);
    for (Cursor journal(JRLS); journal.next();)
        for (const EntryKind kind : {EntryKind::Receipt, EntryKind::Disbursement})
            if (journal.integer(JRLS.field("TYPE")) == int(kind))
                kinds.insert(journal.text(JRLS.field("JCODE")), kind);
    return kinds;
}

// By HTNO: the place of the entry to which the lines with that number belong.
QHash<QString, std::size_t> ownersOfLines(const std::vector<Entry>& entries) {
    QHash<QString, std::size_t> owners;
    owners.reserve(qsizetype(entries.size()));
    for (const bool isPosted : {true, false})
        for (std::size_t place = 0; place < entries.size(); ++place)
            if (entries[place].STATUS == isPosted && !owners.contains(entries[place].HTNO))
                owners.insert(entries[place].HTNO, place);
    return owners;
}

}  // namespace

Entry HeaderReader::read(const Record& header) const {
    Entry entry;
    entry.kind = kind;
    entry.header = header.number();
    entry.HTNO = header.text(HTNO);
    entry.JCODE = header.text(JCODE);
    entry.REFNO = header.text(REFNO);
    entry.DATE = header.date(DATE);
    entry.POST2BOOK = header.text(POST2BOOK);
    entry.DESC = header.text(DESC);
    if (isCash(kind)) entry.AMT = header.money(AMT);
    if (PAYEE) entry.PAYEE = header.text(*PAYEE);
    if (STATUS) entry.STATUS = header.flag(*STATUS);
    if (NOTES) entry.NOTES = header.text(*NOTES);
    return entry;
}

StoredEntries::StoredEntries(const QString& stem, EntryKind kind)
    : StoredEntries(atOneMoment(stem, [&] {
          StoredEntries read;
          read.readHeaders(stem, kind);
          read.readLines(stem, kind);
          return read;
      })) {}

void StoredEntries::readHeaders(const QString& stem, EntryKind kind) {
    const Table headers = openMember(stem, headersOf(kind));
    const HeaderReader reader{kind, headers};
    const auto kinds = isCash(kind) ? kindsOfCashJournals(stem) : QHash<QString, EntryKind>();
    entries_.reserve(headers.recordCount());
    for (Cursor header(headers); header.next();) {
        Entry& entry = entries_.emplace_back(reader.read(header.record()));
        entry.kind = kinds.value(entry.JCODE, kind);
    }
}

void StoredEntries::readLines(const QString& stem, EntryKind kind) {
    const Table lines = openMember(stem, linesOf(kind));
    const Field &HTNO = lines.field("HTNO"), &DTNO = lines.field("DTNO"),
                &ACNO = lines.field("ACNO"), &AMT = lines.field("AMT");
    const Field* DESC = lines.findField("DESC");
    const QHash<QString, std::size_t> owners = ownersOfLines(entries_);
    const ChartNumbers inChart(openMember(stem, Member::COA));
    struct Numbered {
        std::string DTNO;
        std::size_t entry;
        EntryLine line;
    };
    std::vector<Numbered> found;
    found.reserve(lines.recordCount());
    for (Cursor line(lines); line.next();)
        if (const auto owner = owners.constFind(line.text(HTNO)); owner != owners.constEnd())
            found.push_back(
                {std::string(line.record().stored(DTNO)),
                 *owner,
                 {inChart(line.text(ACNO)), line.money(AMT), DESC ? line.text(*DESC) : QString()}});
    if (!std::ranges::is_sorted(found, {}, &Numbered::DTNO))
        std::ranges::stable_sort(found, {}, &Numbered::DTNO);

    byNumber_.reserve(found.size());
    for (Numbered& one : found) {
        std::vector<EntryLine>& ofEntry = entries_[one.entry].lines;
        byNumber_.push_back({one.entry, ofEntry.size()});
        ofEntry.push_back(std::move(one.line));
    }
}

std::vector<StoredEntries::Line> StoredEntries::linesOfBook(int book) const {
    std::vector<Line> lines;
    for (const Place& place : byNumber_)
        if (const Entry& entry = entries_[place.entry]; countsFor(entry, book))
            lines.push_back({&entry, &entry.lines[place.line]});
    return lines;
}

}  // namespace core
