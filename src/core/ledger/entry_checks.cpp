// What has to be right before an entry is saved.
#include "core/accounts.h"
#include "core/client/follow_profile.h"
#include "core/ledger/ledger.h"
#include "tables/cursor.h"
#include "tables/text.h"

namespace core {

using tables::Money;

namespace {

// Nor is an account entered where only the fixed characters of its mask stand.
bool isEmpty(const QString& ACNO) {
    return std::ranges::none_of(ACNO, [](QChar character) { return character.isLetterOrNumber(); });
}

}  // namespace

std::vector<Objection> Ledger::check(const Entry& typed, TypedAs typedAs) const {
    // First of all: when a colleague has moved the year, he is told that, and not that a date of the year which
    // he sees is wrong.
    requireProfile(stemOf(accounts_.path()), {.year = true, .books = true});
    Entry entry = typed;
    for (EntryLine& line : entry.lines)
        line.ACNO = numberInChart(accounts_, line.ACNO);
    const bool isDistributed = isCash(entry.kind) && typedAs == TypedAs::Usual;
    std::vector<Objection> objections;
    if (entry.REFNO.trimmed().isEmpty())
        objections.push_back(
            referenceMissing((isDistributed ? "this " : "the ") + nameOf(entry.kind)));
    else if (const auto objection = objectionToDate(entry))
        objections.push_back(*objection);

    const QString bank =
        isCash(entry.kind) ? bankAccountOf(entry, cashAccount(entry.JCODE)) : QString();
    if (isDistributed) {  // the user hears at once what else is wrong
        const std::vector<EntryLine> distribution = distributionOf(entry, bank);
        if (std::ranges::any_of(distribution, isEmpty, &EntryLine::ACNO))
            objections.push_back(accountsMissing());
        if (const Money sum = sumOf(distribution); sum != entry.AMT)
            objections.push_back(distributionDiffers(entry.kind, sum, entry.AMT));
    } else if (const Money sum = sumOf(entry.lines); objections.empty() && !sum.isZero()) {
        objections.push_back(outOfBalance(entry.kind, sum));
    }
    if (!objections.empty()) return objections;

    if (isCash(entry.kind) && !findAccount(bank)) {
        // Its journal may have got another one.
        const QString ofJournal = cashAccount(entry.JCODE);
        if (findAccount(ofJournal)) return {cashAccountChanged(entry.kind, ofJournal)};
        objections = checkJournal(entry, bank);
        if (objections.empty()) objections = {cashAccountNotFound(entry.kind, bank)};
        return objections;
    }
    for (const EntryLine& line : entry.lines) {
        if (isEmpty(line.ACNO) && line.AMT.isZero() && !isCash(entry.kind)) continue;
        if (!findAccount(line.ACNO)) return {accountNotFound(entry.kind, line.ACNO)};
    }
    const bool isNew = entry.header == 0;
    if (isDistributed || (isCash(entry.kind) && isNew))  // older releases have stored such lines
        for (const EntryLine& line : distributionOf(entry, bank))
            if (isSameAccount(line.ACNO, bank)) return {isCashAccount(entry.kind)};
    return checkJournal(entry, bank);
}

// Only the client's present year is open.
std::optional<Objection> Ledger::objectionToDate(const Entry& entry) const {
    if (!yearEnd_.isValid())
        throw tables::TableError(tables::Trouble::Damaged,
                                 memberPath(stemOf(accounts_.path()), Member::COPRO),
                                 "it has no year-end");
    if (entry.DATE > yearEnd_) return dateTooLate(entry.kind);
    if (!entry.DATE.isValid() || entry.DATE < firstDay()) return dateTooEarly(entry.kind);
    return {};
}

// What another user may have done to it since the entry was begun. Stored entries stay with their bank, also
// those whose journal an older release has deleted; a new one belongs where all others of its journal go.
std::vector<Objection> Ledger::checkJournal(const Entry& entry, const QString& bank) const {
    const bool isNew = entry.header == 0;
    // A client may have no journal for journal entries.
    if (!isNew || entry.JCODE.trimmed().isEmpty()) return {};
    tables::Cursor journal(journals_, "JCODE");
    if (!journal.seekWhole(entry.JCODE)) return {journalDeleted(entry.kind)};
    if (journal.integer(journals_.field("TYPE")) != int(entry.kind))
        return {journalOfOtherType(entry.kind)};
    if (bank.isEmpty()) return {};
    if (const QString ofJournal = cashAccount(entry.JCODE); !isSameAccount(bank, ofJournal))
        return {cashAccountChanged(entry.kind, ofJournal)};
    return {};
}

std::optional<Message> Ledger::duplicateReference(const Entry& entry) const {
    if (entry.REFNO.trimmed().isEmpty()) return {};
    const tables::Table& headers = this->headers(entry.kind);
    const tables::Field& REFNO = headers.field("REFNO");
    tables::Cursor header(headers, "REFNO");
    for (bool more = header.seekWhole(entry.REFNO);
         more && tables::sameText(header.text(REFNO), entry.REFNO); more = header.next())
        if (header.number() != entry.header)
            return core::duplicateReference(read(entry.kind, header.number()).entry());
    return {};
}

}  // namespace core
