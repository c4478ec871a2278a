// Accounts that a screen has listed, and finds again later. Older releases may have given a number or a
// key twice, so it is the record that counts, for as long as it holds the same key.
#pragma once

#include <map>
#include <optional>

#include "core/accounts.h"
#include "tables/query.h"

namespace accounts {

struct ListedAccount {
    tables::RecordNumber RECNO = 0;
    std::int64_t PK = 0;
    // What the list says of it, where that is about to be replaced.
    struct Shown {
        QByteArray field;
        QString text;
    };
    std::optional<Shown> shown = {};

    static ListedAccount of(const tables::Record& account);
    static ListedAccount of(const tables::RowList::Row& row);  // of listAccounts()
    // As it is now; nothing when it is gone.
    std::optional<tables::Record> in(const tables::Table& COA) const;
    bool isAsShown(const tables::Record& account) const;
};

// A row with ACNO, ACNA, these columns, PK and RECNO for each account that passes, by their numbers.
tables::RowList listAccounts(const tables::Table& COA, std::vector<tables::Selected> columns,
                             const tables::Filter& only = {});

// Changes all that pass in one unit of work, or none where one of them is no longer as it was shown. `also` belongs to
// that unit, if any is changed. Answers for each whether it was: it was still there, and passed.
using AccountChange = std::function<void(tables::Unit&, const tables::Record& account)>;
std::vector<bool> changeAccounts(const tables::Table& COA,
                                 const std::vector<ListedAccount>& accounts,
                                 const AccountChange& change, const tables::Filter& only = {},
                                 const std::function<void(tables::Unit&)>& also = {});
std::vector<bool> assignType(const tables::Table& COA, const std::vector<ListedAccount>& accounts,
                             const core::AccountType& type);

// Workpaper references by their books, typed over those that were shown; the others stay.
struct TypedReference {
    QString shown, typed;
    bool isOvertaken(const QString& stored) const {  // by a colleague's, which nobody has seen here
        return !tables::sameText(stored, shown) && !tables::sameText(stored, typed);
    }
};
using TypedReferences = std::map<int, TypedReference>;
// False: nothing is written. The account is gone, or one of them is overtaken.
bool setReferences(const tables::Table& COA, const ListedAccount& account,
                   const TypedReferences& references);
void tellWhyNotSet(const tables::Table& COA, const ListedAccount& account);

inline QByteArray referenceOf(int book) { return "WPREF" + QByteArray::number(book); }
void tellAccountIsGone();

}  // namespace accounts
