// The books of a client: entries are stored, changed and taken out here, together with the balances
// to which they are posted. Nothing else writes TR1 ... TR3 or JE1 ... JE3.
//
// An entry and its balances are one unit of work: all of it is on the disk or nothing. Until Save, the
// stored entry and its balances stay as they are, for this workstation and for all others.
#pragma once

#include <optional>
#include <vector>

#include "core/asking.h"
#include "core/entry.h"
#include "core/numbered.h"
#include "tables/record.h"
#include "tables/unit.h"

namespace core {

// Why an entry is not saved: the message for the user, and where he can mend it.
struct Objection {
    enum class At { Reference, Date, Amount, Lines, Entry };
    At at;
    Message message;
};

// An entry as it is stored; what an edit or a deletion begins with.
class StoredEntry {
   public:
    const Entry& entry() const { return entry_; }
    tables::RecordNumber header() const { return header_.number(); }

   private:
    friend class Ledger;
    Entry entry_;
    tables::Record header_;
    std::vector<tables::Record> lines_;  // the bank's too
};

class Ledger {
   public:
    explicit Ledger(const QString& stem);

    const tables::Table& accounts() const { return accounts_; }
    const tables::Table& journals() const { return journals_; }
    const tables::Table& headers(EntryKind kind) const { return booksOf(kind).headers; }
    int bookCount() const { return bookCount_; }

    // What a new entry begins with. `last` is the one saved last on the same screen.
    Entry proposal(EntryKind kind, const QString& JCODE, const Entry* last = nullptr) const;
    StoredEntry read(EntryKind kind, tables::RecordNumber header) const;

    // What the user has to mend before the entry can be saved.
    std::vector<Objection> check(const Entry& entry) const;

    // All three answer nothing when it is done; else nothing was written. They look at accounts and
    // at the stored entry again, but do not check() what was typed. `entry` gets its number.
    std::optional<Objection> add(Entry& entry);
    std::optional<Objection> replace(const StoredEntry& stored, const Entry& entry);
    std::optional<Objection> remove(const StoredEntry& stored);

    // The adjusted balances of an account as they would be with `entry` in the place of `stored`.
    Numbered<tables::Money, 3> balancesWith(const QString& ACNO, const Entry& entry,
                                            const StoredEntry* stored = nullptr) const;

    // Of the journal that has this code; empty when it has none.
    QString cashAccount(const QString& JCODE) const;

   private:
    struct Books {
        tables::Table headers, lines;
        const char* total;  // TR or JE
    };
    struct Change;

    const Books& booksOf(EntryKind kind) const { return isCash(kind) ? cash_ : journal_; }
    std::optional<tables::RecordNumber> findAccount(const QString& ACNO) const;
    std::vector<tables::Record> linesOf(const Books& books, const QString& HTNO) const;
    std::optional<Objection> write(EntryKind kind, const StoredEntry* stored, Entry* entry);
    std::optional<Objection> takeOut(tables::Unit& unit, const Books& books,
                                     const StoredEntry& stored, Change& change) const;
    std::optional<Objection> putIn(tables::Unit& unit, const Books& books,
                                   const StoredEntry* stored, Entry& entry, Change& change) const;

    tables::Table accounts_, journals_;
    Books cash_, journal_;
    int bookCount_;
    QDate yearEnd_;
};

}  // namespace core
