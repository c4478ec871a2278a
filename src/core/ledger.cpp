#include "core/ledger.h"

#include <QFileInfo>
#include <map>

#include "core/clock.h"
#include "core/entry_numbers.h"
#include "tables/cursor.h"
#include "tables/file.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Money;
using tables::Record;
using tables::RecordNumber;
using tables::Table;
using tables::Unit;

namespace {

constexpr int LastNumber = 99999;  // as many as five digits can hold

QString inFiveDigits(std::int64_t number) { return QString("%1").arg(number, 5, 10, QChar('0')); }

// The next number of a header or a line. Once the highest one is taken, numbers that deleted entries
// have left free serve again; nothing when there are none.
std::optional<QString> drawNumber(Unit& unit, const Table& table, const Field& field) {
    std::int64_t number = unit.highest(table, field, Unit::Deleted::Ignore) + 1;
    if (number > LastNumber) number = unit.lowestFree(table, field, LastNumber);
    if (number == 0) return {};
    return inFiveDigits(number);
}

Objection accountNotFound(const QString& ACNO) {
    return {Objection::At::Lines,
            {.title = "ACCOUNT NOT FOUND!",
             .text = "The account number you entered ( " + ACNO.trimmed() +
                     " ) was NOT found in the Chart of Accounts file!",
             .icon = Icon::Exclamation}};
}

Objection unknownAccounts() {
    return {
        Objection::At::Lines,
        {.title = "INVALID ACCOUNT NUMBERS FOUND!",
         .text = "One or more entries refer to account numbers that were not found in the chart "
                 "of accounts!\n\nYou will need to resolve all invalid account numbers before it "
                 "can be saved.",
         .icon = Icon::Exclamation}};
}

Objection changedMeanwhile() {
    return {Objection::At::Entry,
            {.title = "CHANGED BY ANOTHER USER!",
             .text = "Someone else has changed or deleted this entry since you selected it, so "
                     "nothing was saved!\n\nCancel, look at the entry as it is now, and make your "
                     "changes again.",
             .icon = Icon::Exclamation}};
}

Objection noNumberLeft() {
    return {
        Objection::At::Entry,
        {.title = "FILE IS FULL!",
         .text = "This client file holds as many entries as it can, so the entry was NOT saved!",
         .icon = Icon::Stop}};
}

}  // namespace

// What a save does to the balances, by the account's record and the book.
struct Ledger::Change {
    std::map<RecordNumber, Numbered<Money, 3>> totals;

    void post(RecordNumber account, Money amount, const QString& POST2BOOK, int bookCount) {
        for (int book = 1; book <= bookCount; ++book)
            if (isPostedTo(POST2BOOK, book)) totals[account][book] += amount;
    }
};

Ledger::Ledger(const QString& stem) {
    const auto path = [&](Member member) { return memberPath(stem, member); };
    std::vector<Table> tables = Table::openAll(
        {path(Member::COPRO), path(Member::COA), path(Member::JRLS), path(Member::CTH),
         path(Member::CTD), path(Member::JTH), path(Member::JTD)});
    accounts_ = tables[1];
    journals_ = tables[2];
    cash_ = {tables[3], tables[4], "TR"};
    journal_ = {tables[5], tables[6], "JE"};

    const Record profile = tables[0].record(1);
    bookCount_ = std::clamp(int(profile.integer(tables[0].field("NO_BOOKS"))), 1, 3);
    yearEnd_ = profile.date(tables[0].field("YR_END"));
}

std::optional<RecordNumber> Ledger::findAccount(const QString& ACNO) const {
    Cursor account(accounts_, "ACNO");
    if (ACNO.trimmed().isEmpty() || !account.seekWhole(ACNO.toUpper())) return {};
    return account.number();
}

QString Ledger::cashAccount(const QString& JCODE) const {
    Cursor journal(journals_, "JCODE");
    return journal.seekWhole(JCODE) ? journal.text(journals_.field("ACNO")) : QString();
}

std::vector<Record> Ledger::linesOf(const Books& books, const QString& HTNO) const {
    std::vector<Record> lines;
    const Field& htno = books.lines.field("HTNO");
    Cursor line(books.lines, "HTNO_DTNO");
    for (bool more = line.seek(HTNO.leftJustified(htno.width)); more && line.text(htno) == HTNO;
         more = line.next())
        lines.push_back(line.record());
    return lines;
}

StoredEntry Ledger::read(EntryKind kind, RecordNumber header) const {
    const Books& books = booksOf(kind);
    StoredEntry stored;
    stored.header_ = books.headers.record(header);
    const auto text = [&](const char* field) {
        return stored.header_.text(books.headers.field(field));
    };
    Entry& entry = stored.entry_;
    entry.kind = kind;
    entry.HTNO = text("HTNO");
    entry.JCODE = text("JCODE");
    entry.REFNO = text("REFNO");
    entry.DATE = stored.header_.date(books.headers.field("DATE"));
    entry.POST2BOOK = text("POST2BOOK");
    entry.DESC = text("DESC");
    if (isCash(kind)) {
        entry.AMT = stored.header_.money(books.headers.field("AMT"));
        entry.PAYEE = text("PAYEE");
    } else {
        entry.STATUS = stored.header_.flag(books.headers.field("STATUS"));
        entry.NOTES = text("NOTES");
    }

    stored.lines_ = linesOf(books, entry.HTNO);
    const Field &acno = books.lines.field("ACNO"), &amt = books.lines.field("AMT");
    const Field* desc = books.lines.findField("DESC");
    // The bank's line is written first. Where the amounts tell that it isn't that one, an older
    // release has written it, and it stands on the journal's account.
    auto bank = stored.lines_.end();
    if (isCash(kind) && !stored.lines_.empty()) {
        const Money amount = kind == EntryKind::Receipt ? entry.AMT : -entry.AMT;
        bank = stored.lines_.begin();
        if (bank->money(amt) != amount)
            bank = std::ranges::find(stored.lines_, cashAccount(entry.JCODE),
                                     [&](const Record& line) { return line.text(acno); });
    }
    for (auto line = stored.lines_.begin(); line != stored.lines_.end(); ++line) {
        if (line == bank) continue;
        const Money amount = line->money(amt);
        entry.lines.push_back({line->text(acno), kind == EntryKind::Receipt ? -amount : amount,
                               desc ? line->text(*desc) : QString()});
    }
    if (!isCash(kind)) std::ranges::stable_sort(entry.lines, {}, &EntryLine::ACNO);
    return stored;
}

std::optional<Objection> Ledger::takeOut(Unit& unit, const Books& books, const StoredEntry& stored,
                                         Change& change) const {
    // Older releases draw a number when an entry is begun, so two of them can have the same; nobody
    // can tell then whose lines are whose.
    const Field &htno = books.headers.field("HTNO"), &refno = books.headers.field("REFNO");
    Cursor header(books.headers, "HTNO");
    const QString number = stored.header_.text(htno);
    for (bool more = header.seekWhole(number); more && header.text(htno) == number;
         more = header.next())
        if (header.number() != stored.header())
            return Objection{
                Objection::At::Entry,
                {.title = "ENTRIES SHARE THEIR LINES!",
                 .text = "The entries " + stored.entry_.REFNO.trimmed() + " and " +
                         header.text(refno).trimmed() +
                         " were entered at the same time and are stored under the same number, so "
                         "they can be neither changed nor deleted!",
                 .icon = Icon::Stop}};

    const auto isSame = [&](const Table& table, const Record& before) {
        const Record now = unit.record(table, before.number());
        return now.isDeleted() == before.isDeleted() && now.bytes() == before.bytes();
    };
    const std::vector<Record> lines = linesOf(books, number);
    if (!isSame(books.headers, stored.header_) || lines.size() != stored.lines_.size())
        return changedMeanwhile();

    const Field &acno = books.lines.field("ACNO"), &amt = books.lines.field("AMT");
    for (const Record& line : stored.lines_) {
        if (!isSame(books.lines, line)) return changedMeanwhile();
        unit.erase(books.lines, line.number());
        if (!stored.entry_.STATUS) continue;
        if (const auto account = findAccount(line.text(acno)))
            change.post(*account, line.money(amt), stored.entry_.POST2BOOK, bookCount_);
    }
    for (auto& [account, amounts] : change.totals)
        for (Money& amount : amounts)
            amount = -amount;
    return {};
}

std::optional<Objection> Ledger::putIn(Unit& unit, const Books& books, const StoredEntry* stored,
                                       Entry& entry, Change& change) const {
    if (!stored) {
        const auto number = drawNumber(unit, books.headers, books.headers.field("HTNO"));
        if (!number) return noNumberLeft();
        entry.HTNO = *number;
    }
    Record header = stored ? stored->header_ : books.headers.newRecord();
    const auto set = [&](const char* field, const auto& value) {
        header.set(books.headers.field(field), value);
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
        if (!stored) set("AMT", Money());
        set("STATUS", entry.STATUS);
        set("NOTES", entry.NOTES);
    }
    if (stored)
        unit.change(books.headers, stored->header_, header);
    else
        unit.append(books.headers, header);

    const QString bank = isCash(entry.kind) ? cashAccount(entry.JCODE) : QString();
    for (const Posting& posting : postingsOf(entry, bank)) {
        const auto account = findAccount(posting.ACNO);
        if (!account) return isCash(entry.kind) ? accountNotFound(posting.ACNO) : unknownAccounts();
        const auto number = drawNumber(unit, books.lines, books.lines.field("DTNO"));
        if (!number) return noNumberLeft();
        Record line = books.lines.newRecord();
        line.set(books.lines.field("HTNO"), entry.HTNO);
        line.set(books.lines.field("DTNO"), *number);
        // As the chart has it, whatever the letter case in which it was typed.
        line.set(books.lines.field("ACNO"),
                 accounts_.record(*account).text(accounts_.field("ACNO")));
        line.set(books.lines.field("AMT"), posting.AMT);
        if (const Field* desc = books.lines.findField("DESC"))
            line.set(*desc, posting.DESC.left(desc->width));
        unit.append(books.lines, line);
        if (entry.STATUS) change.post(*account, posting.AMT, entry.POST2BOOK, bookCount_);
    }
    return {};
}

std::optional<Objection> Ledger::write(EntryKind kind, const StoredEntry* stored, Entry* entry) {
    const Books& books = booksOf(kind);
    std::optional<Objection> objection;
    struct Refused {};
    try {
        const tables::Written written = Unit::run(accounts_, [&](Unit& unit) {
            Change change;
            objection.reset();
            if (stored) objection = takeOut(unit, books, *stored, change);
            if (!objection && entry) objection = putIn(unit, books, stored, *entry, change);
            if (objection) throw Refused();
            if (!entry) unit.erase(books.headers, stored->header());

            for (const auto& [account, amounts] : change.totals) {
                const Record before = unit.record(accounts_, account);
                for (int book = 1; book <= bookCount_; ++book) {
                    const Money amount = amounts[book];
                    if (amount.isZero()) continue;
                    const auto field = [&](const char* name) -> const Field& {
                        return accounts_.field(name + QByteArray::number(book));
                    };
                    unit.add(accounts_, account, field(books.total), amount);
                    unit.put(accounts_, account, field("EB"),
                             tables::valueOf(before.money(field("BB")) + before.money(field("TR")) +
                                             before.money(field("JE")) + amount));
                }
            }
        });
        if (written != tables::Written::Done) objection = changedMeanwhile();
    } catch (const Refused&) {
    }
    return objection;
}

std::optional<Objection> Ledger::add(Entry& entry) { return write(entry.kind, nullptr, &entry); }

std::optional<Objection> Ledger::replace(const StoredEntry& stored, const Entry& entry) {
    Entry copy = entry;
    copy.HTNO = stored.entry_.HTNO;
    return write(entry.kind, &stored, &copy);
}

std::optional<Objection> Ledger::remove(const StoredEntry& stored) {
    return write(stored.entry_.kind, &stored, nullptr);
}

Numbered<Money, 3> Ledger::balancesWith(const QString& ACNO, const Entry& entry,
                                        const StoredEntry* stored) const {
    Numbered<Money, 3> balances;
    const auto number = findAccount(ACNO);
    if (!number) return balances;
    const Record account = accounts_.record(*number);
    const auto post = [&](const QString& to, Money amount, const QString& POST2BOOK, int sign) {
        if (to.toUpper() != ACNO.toUpper()) return;
        for (int book = 1; book <= bookCount_; ++book)
            if (isPostedTo(POST2BOOK, book)) balances[book] += sign > 0 ? amount : -amount;
    };
    for (int book = 1; book <= bookCount_; ++book)
        for (const char* part : {"BB", "TR", "JE"})
            balances[book] += account.money(accounts_.field(part + QByteArray::number(book)));
    if (stored && stored->entry_.STATUS) {
        const Table& lines = booksOf(stored->entry_.kind).lines;
        for (const Record& line : stored->lines_)
            post(line.text(lines.field("ACNO")), line.money(lines.field("AMT")),
                 stored->entry_.POST2BOOK, -1);
    }
    if (entry.STATUS)
        for (const Posting& posting : postingsOf(entry, cashAccount(entry.JCODE)))
            post(posting.ACNO, posting.AMT, entry.POST2BOOK, 1);
    return balances;
}

}  // namespace core
