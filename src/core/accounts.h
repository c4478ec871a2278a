// What several screens need around the chart of accounts.
#pragma once

#include <QString>
#include <optional>
#include <vector>

#include "core/mask.h"
#include "tables/text.h"
#include "tables/unit.h"

namespace core {

// Numbers with the same key mean the same account: letter case and trailing blanks do not count, but
// leading ones do.
inline QString accountKey(const QString& ACNO) {
    QString key = ACNO;
    // One by one, as the tables do it: QString::toUpper() makes two letters of some.
    for (QChar& character : key)
        character = character.toUpper();
    key.truncate(tables::withoutTrailingBlanks(key).size());
    return key;
}
inline bool isSameAccount(const QString& ACNO, const QString& other) {
    return accountKey(ACNO) == accountKey(other);
}

// The shape of a client's account numbers, as boxes for typing have it: the selected client's, his whose
// profile this is, or his whose files or chart these are.
Mask accountMask();
Mask accountMask(const QString& ACPIC, int ACLEN);  // of a profile with this format and length
Mask maskIn(const tables::Table& profile);
Mask maskOf(const QString& stem);
Mask maskOf(const tables::Table& accounts);

// The account with this number: exactly this, or else the one that differs only in the mask's separators
// (core/mask.h; for many numbers there is account_map.h). Should an older release have given a number
// twice, the first one counts: entries are posted to that.
std::optional<tables::Record> findAccount(const tables::Table& accounts, const QString& ACNO);
// The first account, in the order of the numbers, whose number begins so.
std::optional<tables::Record> firstAccountFrom(const tables::Table& accounts,
                                               const QString& beginning);
// The number of that account as the chart has it. Whatever names an account stores this one, since older
// releases compare exactly. Without such an account, or separators, it stays as it is.
QString numberInChart(const tables::Table& accounts, const QString& ACNO);

struct AccountType {
    QString ACTYPE;
    int ACTNO;
};
std::vector<AccountType> accountTypes();  // in the order in which they are offered
void setType(tables::Record& account, const AccountType& type);

// A record for a new account: of today, of this type, all balances at zero. It still needs a number,
// a name, and appendAccount().
tables::Record newAccount(const tables::Table& accounts, const AccountType& type = {});

constexpr int LastKey = 99999;  // as many as an account's PK can hold

// Appends the account with the next free key, in one unit of work: no two accounts get the same key
// or the same number. The record then has its key and place. Answers the account that has the number
// already; nothing was written then.
std::optional<tables::Record> appendAccount(const tables::Table& accounts, tables::Record& account);
// The same as a part of a larger unit, which sees to the number itself.
tables::RecordNumber appendAccount(tables::Unit& unit, const tables::Table& accounts,
                                   tables::Record& account);

// Is this a mask for account numbers of that length? Says so when it is not.
bool VALID_AC_PICTURE(const QString& lcACPicture, int lnACLength);

// Blanks the workpaper references of all accounts of the selected client.
void REMOVE_WP_REF();

// --- No screen calls this one; it belongs to the system and stays.

// The key (PK) that a new account would get now. Keys of deleted accounts are not given out again before
// the last one is; then the lowest free key is next.
// Nothing is reserved: while a person types, another workstation may add an account with this key.
// The one that counts is drawn by appendAccount().
int GET_NEW_PK(const tables::Table& accounts);

}  // namespace core
