// The books of a client: entries are stored, changed and taken out here, together with the balances
// to which they are posted. Beside it, TR1 ... TR3 and JE1 ... JE3 are only posted anew (repost.h) or
// emptied (remove_entries.h, balances.h).
//
// An entry and its balances are one unit of work: all of it is on the disk or nothing. Until it is
// saved, the stored entry and its balances stay as they are, for this workstation and for all others.
//
//     Entry entry = ledger.proposal(EntryKind::Receipt, "02");
//     ...
//     distribute(entry, ledger.cashAccount("02"), {{"4000", amount}});
//     for (const Objection& objection : ledger.check(entry)) ...
//     if (const auto objection = ledger.add(entry)) ...
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/book_fields.h"
#include "core/client/selected_client.h"
#include "core/ledger/entry.h"
#include "core/ledger/entry_messages.h"
#include "core/numbered.h"
#include "tables/record.h"
#include "tables/unit.h"

namespace core {

// An entry as it was read from the disk. An edit begins with it, and a deletion: both are refused when
// the disk has changed since.
class StoredEntry {
   public:
    const Entry& entry() const { return entry_; }

   private:
    friend class Ledger;
    Entry entry_;
    tables::Record header_;
    std::vector<tables::Record> lines_;
};

// Goes by the client's profile as it was when the ledger was made. Once a colleague has changed that, nothing is
// written any more.
class Ledger {
   public:
    explicit Ledger(const QString& stem);

    const tables::Table& accounts() const { return accounts_; }
    const tables::Table& journals() const { return journals_; }
    const tables::Table& headers(EntryKind kind) const { return tablesOf(kind).headers; }
    int bookCount() const { return int(books_.size()); }
    QDate firstDay() const { return firstDayOfYear(yearEnd_); }
    // Of the journal that has this code; empty when it has none.
    QString cashAccount(const QString& JCODE) const;

    // What a new entry begins with. `last` is the one that was added last on the same cash screen.
    Entry proposal(EntryKind kind, const QString& JCODE, const Entry* last = nullptr) const;
    // Does a new journal entry go to all books? The client file remembers it.
    bool postsToAllBooks() const;
    void setPostsToAllBooks(bool all);

    // What has to be mended in an entry before it is saved, in the order in which it is said. Only the
    // screens that are no longer in use let people type a cash entry as debits and credits.
    enum class TypedAs { Usual, DebitsAndCredits };
    std::vector<Objection> check(const Entry& entry, TypedAs typedAs = TypedAs::Usual) const;
    // Asks whether a cash entry is to keep a reference that another one has; nothing when it is new.
    std::optional<Message> duplicateReference(const Entry& entry) const;

    // All three answer nothing when it is done; else nothing was written. They refuse what would harm
    // the books, whatever check() has said. `entry` learns where it is stored. Where the objection says
    // that the outcome is not known, the same may be asked again: it is done once. What a colleague has changed
    // in the client's profile is thrown (follow_profile.h); nothing was written then, either.
    // A new reference is refused when a colleague has taken it since duplicateReference().
    enum class Reference { New, MayBeShared };
    std::optional<Objection> add(Entry& entry, Reference reference = Reference::MayBeShared);
    std::optional<Objection> replace(const StoredEntry& stored, const Entry& entry);
    std::optional<Objection> remove(const StoredEntry& stored);

    StoredEntry read(EntryKind kind, tables::RecordNumber header) const;
    // Why a stored entry can be neither changed nor deleted; nothing when it can.
    std::optional<Objection> objectionToChanging(const StoredEntry& stored) const;

    // The entries of a cash journal went through another bank account so far: their bank lines move to the
    // new one, with what they have posted. Answers how many.
    int moveBankLines(const QString& JCODE, const QString& fromACNO, const QString& toACNO);

    // The balances of an account as they will be after a save: without what `edited` has posted to it,
    // and with `amount` in the books of POST2BOOK.
    Numbered<tables::Money, 3> balancesWith(const QString& ACNO, tables::Money amount,
                                            const QString& POST2BOOK,
                                            const StoredEntry* edited = nullptr) const;

   private:
    struct EntryTables {
        tables::Table headers, lines;
    };
    class Postings;
    struct Doubted;

    const EntryTables& tablesOf(EntryKind kind) const {
        return isCash(kind) ? cashTransactions_ : journalEntries_;
    }
    std::optional<tables::Record> findAccount(const QString& ACNO) const;
    std::optional<Objection> objectionToDate(const Entry& entry) const;
    std::vector<Objection> checkJournal(const Entry& entry, const QString& bank) const;
    std::vector<tables::Record> linesOf(EntryKind kind, const QString& HTNO) const;
    std::optional<Objection> write(EntryKind kind, const StoredEntry* stored, Entry* entry,
                                   Reference reference = Reference::MayBeShared);
    // False: it is no longer as it was read.
    bool takeOut(tables::Unit& unit, const StoredEntry& stored, Postings& postings) const;
    QString booksOf(const Entry& entry, const StoredEntry* stored) const;
    void putIn(tables::Unit& unit, const StoredEntry* stored, Entry& entry,
               Postings& postings) const;

    tables::Table accounts_, journals_;
    EntryTables cashTransactions_, journalEntries_;
    QDate yearEnd_;
    std::vector<BookFields> books_;           // those that the client keeps
    std::shared_ptr<const Doubted> doubted_;  // the last write, if its outcome is not known
};

}  // namespace core
