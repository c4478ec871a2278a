#include "core/ledger/ledger.h"

#include <algorithm>
#include <span>

#include "core/accounts.h"
#include "core/ledger/postings.h"
#include "core/ledger/stored_entries.h"
#include "core/trouble.h"
#include "tables/cursor.h"
#include "tables/doubt.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Money;
using tables::Record;
using tables::RecordNumber;
using tables::Table;
using tables::Unit;
using tables::Written;

namespace {

constexpr int LastNumber = 99999;  // as many as five digits can hold

QString inFiveDigits(std::int64_t number) { return QString("%1").arg(number, 5, 10, QChar('0')); }

// Gives the lines of an entry rising numbers, by which they keep their order. Where there is no room
// behind the highest one, they take those of the lines that they replace; and where these are too few,
// the table is read for numbers that deleted entries have left free.
void appendLines(Unit& unit, const Table& table, std::vector<Record> lines,
                 std::span<const Record> replaced) {
    const Field& DTNO = table.field("DTNO");
    std::int64_t number = unit.highest(table, DTNO, Unit::Deleted::Ignore);
    const bool hasRoom = number + std::ssize(lines) <= LastNumber;
    for (std::size_t place = 0; place < lines.size(); ++place) {
        if (!hasRoom && lines.size() <= replaced.size()) {
            lines[place].set(DTNO, replaced[place].text(DTNO));
        } else {
            number = hasRoom ? number + 1 : unit.lowestFree(table, DTNO, LastNumber);
            if (number == 0) throw noNumberLeft();
            lines[place].set(DTNO, inFiveDigits(number));
        }
        unit.append(table, lines[place]);
    }
}

// That of a new header. A broken-off command of an older release may have left lines without a header:
// they must not get into the new entry.
QString drawHeaderNumber(Unit& unit, const Table& headers, const Table& lines) {
    std::int64_t highest = 0;
    for (const Table* table : {&headers, &lines})
        highest =
            std::max(highest, unit.highest(*table, table->field("HTNO"), Unit::Deleted::Ignore));
    if (highest < LastNumber) return inFiveDigits(highest + 1);

    Cursor header(headers, "HTNO"), line(lines, "HTNO_DTNO");
    std::int64_t number = unit.lowestFree(headers, headers.field("HTNO"), LastNumber);
    for (; number > 0 && number <= LastNumber; ++number) {
        const QString HTNO = inFiveDigits(number);
        if (!header.seek(HTNO) && !line.seek(HTNO)) return HTNO;
    }
    throw noNumberLeft();
}

// In the order of entry, without an index.
std::size_t countOf(const Table& lines, const QString& HTNO) {
    const Field& htno = lines.field("HTNO");
    std::size_t count = 0;
    for (Cursor line(lines); line.next();)
        count += line.text(htno) == HTNO;
    return count;
}

}  // namespace

Ledger::Ledger(const QString& stem) {
    const auto path = [&](Member member) { return memberPath(stem, member); };
    const std::vector<Table> tables = Table::openAll(
        {path(Member::COPRO), path(Member::COA), path(Member::JRLS), path(Member::CTH),
         path(Member::CTD), path(Member::JTH), path(Member::JTD)});
    accounts_ = tables[1];
    journals_ = tables[2];
    cashTransactions_ = {tables[3], tables[4]};
    journalEntries_ = {tables[5], tables[6]};
    const Basis basis = basisOf(profileOf(stem));
    yearEnd_ = basis.YR_END;
    for (int book = 1; book <= basis.NO_BOOKS; ++book)
        books_.emplace_back(accounts_, book);
}

std::optional<Record> Ledger::findAccount(const QString& ACNO) const {
    return core::findAccount(accounts_, ACNO);
}

QString Ledger::cashAccount(const QString& JCODE) const {
    Cursor journal(journals_, "JCODE");
    if (!journal.seekWhole(JCODE)) return {};
    return numberInChart(accounts_, journal.text(journals_.field("ACNO")));
}

std::vector<Record> Ledger::linesOf(EntryKind kind, const QString& HTNO) const {
    const Table& table = tablesOf(kind).lines;
    const Field& htno = table.field("HTNO");
    std::vector<Record> lines;
    Cursor line(table, "HTNO_DTNO");
    for (bool more = line.seek(HTNO.leftJustified(htno.width)); more && line.text(htno) == HTNO;
         more = line.next())
        lines.push_back(line.record());
    return lines;
}

StoredEntry Ledger::read(EntryKind kind, RecordNumber header) const {
    const auto& [headers, lines] = tablesOf(kind);
    StoredEntry stored;
    stored.header_ = headers.record(header);
    Entry& entry = stored.entry_ = HeaderReader{kind, headers}.read(stored.header_);

    const Field &acno = lines.field("ACNO"), &amt = lines.field("AMT");
    const Field* desc = lines.findField("DESC");
    const auto readLines = [&] {
        stored.lines_ = linesOf(kind, entry.HTNO);
        entry.lines.clear();
        for (const Record& line : stored.lines_)
            entry.lines.push_back({numberInChart(accounts_, line.text(acno)), line.money(amt),
                                   desc ? line.text(*desc) : QString()});
    };
    readLines();
    // Lines that the index lacks would stay behind, with all that they have posted, when the entry goes.
    const bool isOdd = entry.lines.empty() || sumOf(entry.lines) != Money();
    if (isOdd && countOf(lines, entry.HTNO) > stored.lines_.size()) {
        Table(lines).rebuildIndexes();
        readLines();
    }
    if (!isCash(kind)) std::ranges::stable_sort(entry.lines, {}, &EntryLine::ACNO);
    return stored;
}

std::optional<Objection> Ledger::objectionToChanging(const StoredEntry& stored) const {
    // Older releases draw a number when an entry is begun, so two of them can have the same; nobody
    // can tell then whose lines are whose.
    const Table& headers = this->headers(stored.entry_.kind);
    // The number of a deleted one is drawn again.
    if (headers.record(stored.entry_.header).isDeleted()) return {};
    const Field& htno = headers.field("HTNO");
    Cursor header(headers, "HTNO");
    const QString& HTNO = stored.entry_.HTNO;
    for (bool more = header.seekWhole(HTNO); more && header.text(htno) == HTNO;
         more = header.next())
        if (header.number() != stored.entry_.header)
            return numberShared(stored.entry_.REFNO, header.text(headers.field("REFNO")));
    return {};
}

std::optional<Objection> Ledger::add(Entry& entry, Reference reference) {
    Entry added = entry;
    auto objection = write(entry.kind, nullptr, &added, reference);
    if (!objection) entry = std::move(added);
    return objection;
}

std::optional<Objection> Ledger::replace(const StoredEntry& stored, const Entry& entry) {
    Entry changed = entry;
    return write(entry.kind, &stored, &changed);
}

std::optional<Objection> Ledger::remove(const StoredEntry& stored) {
    return write(stored.entry_.kind, &stored, nullptr);
}

struct Ledger::Doubted {
    struct Request {
        std::optional<Entry> old, wanted;
        bool operator==(const Request&) const = default;
    };
    Request request;
    Entry written;
    std::shared_ptr<tables::Doubt> doubt;
};

std::optional<Objection> Ledger::write(EntryKind kind, const StoredEntry* stored, Entry* entry,
                                       Reference reference) {
    Doubted::Request request;
    if (stored) request.old = stored->entry_;
    if (entry) request.wanted = *entry;
    bool isBegun = false;
    try {
        if (doubted_ && doubted_->request == request &&
            doubted_->doubt->findOut() == tables::Doubt::Outcome::Written) {
            if (entry) *entry = doubted_->written;
            doubted_.reset();
            return {};
        }
        const Written written = Unit::run(accounts_, [&](Unit& unit) {
            isBegun = true;
            doubted_.reset();
            Postings postings;
            if (stored && !takeOut(unit, *stored, postings)) throw changedMeanwhile(kind, entry);
            if (entry && !stored) entry->header = 0;  // an earlier run of the same work has set it
            if (entry && reference == Reference::New)
                if (const auto taken = duplicateReference(*entry))
                    throw Objection{Objection::At::Reference, *taken};
            if (entry)
                putIn(unit, stored, *entry, postings);
            else
                unit.erase(headers(kind), stored->header_.number());
            postings.write(unit, *this, isCash(kind));
        });
        if (written != Written::Done) return changedMeanwhile(kind, entry);
    } catch (const Objection& objection) {  // an end to the work: nothing is written
        return objection;
    } catch (const tables::TableError& error) {
        if (isBegun && error.trouble == tables::Trouble::InDoubt)
            doubted_.reset(new Doubted{request, entry ? *entry : Entry(),
                                       tables::Doubt::about(accounts_.path())});
        if (error.mayBeWritten()) return Objection{Objection::At::File, troubleMessage(error)};
        if (error.trouble == tables::Trouble::Outdated) throw;
        return notWritten(QString::fromStdString(error.what()));
    }
    return {};
}

bool Ledger::takeOut(Unit& unit, const StoredEntry& stored, Postings& postings) const {
    const Entry& entry = stored.entry_;
    const auto& [headers, lines] = tablesOf(entry.kind);
    const auto isSame = [&](const Table& table, const Record& before) {
        const Record now = unit.record(table, before.number());
        return !now.isDeleted() && now.bytes() == before.bytes();
    };
    if (!isSame(headers, stored.header_)) return false;
    if (const auto objection = objectionToChanging(stored)) throw *objection;
    for (const Record& line : stored.lines_) {
        if (!isSame(lines, line)) return false;
        unit.erase(lines, line.number());
        if (const auto account = findAccount(line.text(lines.field("ACNO"))))
            postings.add(account->number(), -line.money(lines.field("AMT")), entry);
    }
    return linesOf(entry.kind, entry.HTNO).size() == stored.lines_.size();
}

// A book that is no longer kept may come back (postToNewBooks), and is to have the entry then as it had it before.
QString Ledger::booksOf(const Entry& entry, const StoredEntry* stored) const {
    QString POST2BOOK;
    for (int book = 1; book <= 3; ++book) {
        const bool isKept = book <= bookCount();
        const bool isPosted = isKept ? isPostedTo(entry.POST2BOOK, book)
                                     : stored && isPostedTo(stored->entry_.POST2BOOK, book);
        POST2BOOK += isPosted ? '1' : '0';
    }
    return POST2BOOK;
}

void Ledger::putIn(Unit& unit, const StoredEntry* stored, Entry& entry, Postings& postings) const {
    if (const auto objection = objectionToDate(entry)) throw *objection;
    if (const Money sum = sumOf(entry.lines); !sum.isZero()) throw outOfBalance(entry.kind, sum);
    // A colleague may have deleted the journal since the check, or given it another type.
    for (const Objection& objection : checkJournal(entry, {}))
        throw objection;

    const auto& [headers, lines] = tablesOf(entry.kind);
    entry.HTNO = stored ? stored->entry_.HTNO : drawHeaderNumber(unit, headers, lines);
    entry.POST2BOOK = booksOf(entry, stored);

    Record header = stored ? stored->header_ : headers.newRecord();
    const auto set = [&](const char* field, const auto& value) {
        header.set(headers.field(field), value);
    };
    set("HTNO", entry.HTNO);
    set("JCODE", entry.JCODE);
    set("REFNO", entry.REFNO);
    set("DATE", entry.DATE);
    set("POST2BOOK", entry.POST2BOOK);
    set("DESC", entry.DESC);
    if (isCash(entry.kind)) {
        set("AMT", entry.AMT);
        set("PAYEE", entry.PAYEE);
    } else {
        if (!stored) set("AMT", Money());  // nobody uses it
        set("STATUS", entry.STATUS);
        set("NOTES", entry.NOTES);
    }
    if (stored)
        unit.change(headers, stored->header_, header);
    else
        entry.header = unit.append(headers, header);

    const Field* desc = lines.findField("DESC");
    std::vector<Record> written;
    for (const EntryLine& typed : entry.lines) {
        if (typed.AMT.isZero() && !isCash(entry.kind)) continue;  // left empty
        const auto account = findAccount(typed.ACNO);
        if (!account) throw accountNotFound(entry.kind, typed.ACNO);
        Record& line = written.emplace_back(lines.newRecord());
        line.set(lines.field("HTNO"), entry.HTNO);
        // As the chart has it, whatever the letter case in which it was typed.
        line.set(lines.field("ACNO"), account->text(accounts_.field("ACNO")));
        line.set(lines.field("AMT"), typed.AMT);
        if (desc) line.set(*desc, typed.DESC.left(desc->width));
        postings.add(account->number(), typed.AMT, entry);
    }
    appendLines(unit, lines, std::move(written),
                stored ? stored->lines_ : std::span<const Record>());
}

Numbered<Money, 3> Ledger::balancesWith(const QString& ACNO, Money amount, const QString& POST2BOOK,
                                        const StoredEntry* edited) const {
    Numbered<Money, 3> balances;
    const QString number = numberInChart(accounts_, ACNO);
    if (const auto account = findAccount(number))
        for (int book = 1; book <= bookCount(); ++book)
            balances[book] = books_[std::size_t(book - 1)].balance(*account);
    const auto post = [&](Money posted, const QString& to) {
        for (int book = 1; book <= bookCount(); ++book)
            if (isPostedTo(to, book)) balances[book] += posted;
    };
    post(amount, POST2BOOK);
    if (edited && edited->entry_.STATUS)
        for (const EntryLine& line : edited->entry_.lines)
            if (isSameAccount(line.ACNO, number)) post(-line.AMT, edited->entry_.POST2BOOK);
    return balances;
}

}  // namespace core
