// The group and sub-group codes that a client file has registered (LUPS), for each of its ten sets.
// Set 1 never sees the codes of set 10. Letter case does not count.
#pragma once

#include <QSet>

#include "accounts/listed_accounts.h"
#include "tables/row_list.h"
#include "tables/unit.h"

namespace accounts {

constexpr int GroupSets = 10, CodeLength = 25;

// The fields of an account, and what the rows in LUPS are called: G3, G3S.
inline QByteArray groupOf(int set) { return "G" + QByteArray::number(set); }
inline QByteArray subGroupOf(int set) { return groupOf(set) + "S"; }

// A group code, or a sub-group code under it.
struct GroupCode {
    QString CODE;
    QString SCODE = {};

    bool isSubGroup() const { return !SCODE.trimmed().isEmpty(); }
    friend bool operator==(const GroupCode&, const GroupCode&) = default;
};

// The accounts that have this code in the set.
tables::Filter carries(const tables::Table& COA, int set, const GroupCode& code);

// Each change is one unit of work: the code, the sub-groups under it and the accounts, or nothing.
class GroupCodes {
   public:
    explicit GroupCodes(const QString& stem);

    tables::RowList codes(int set) const;                          // CODE, each once
    tables::RowList subCodes(int set, const QString& CODE) const;  // SCODE, each once
    bool has(int set, const QString& CODE, const QString& SCODE) const;

    // The first set in which the account has a code without a sub-group, though some are registered
    // under that code. 0: none.
    int setWithoutSubGroup(const tables::Record& account) const;
    // Registers those of the account's codes that are new.
    void save_lups(const tables::Record& account);

    // Anything but Done: nothing was written. Blanks before and behind a code do not count.
    enum class Outcome { Done, Taken, Gone, InFurtherAccounts };
    // Gone: a sub-group's code is not registered, or no longer.
    enum class Parent { Any, Registered };
    // `row` learns where it is stored in LUPS.
    Outcome add(int set, const GroupCode& code, Parent parent = Parent::Any,
                tables::RecordNumber* row = nullptr);
    // Of a sub-group only its own code changes. The accounts follow.
    Outcome rename(int set, const GroupCode& code, const QString& name);
    // Its accounts lose both of their codes in this set. InFurtherAccounts: not only those that were agreed to.
    using Accounts = QSet<tables::RecordNumber>;
    Outcome remove(int set, const GroupCode& code, const Accounts& agreed);
    Accounts accountsWith(int set, const GroupCode& code) const;

    // All codes of a set, and with them those of every account, registered or not. When the set has none,
    // the accounts keep theirs.
    struct Removed {
        int codes = 0, subCodes = 0;
    };
    Removed removeSet(int set);

    // Registers those that the set lacks, each once, and answers them.
    std::vector<GroupCode> addMissing(int set, const std::vector<GroupCode>& codes);
    std::vector<GroupCode> addMissing(tables::Unit& unit, int set,
                                      const std::vector<GroupCode>& codes) const;

    // An empty code takes the accounts' away. An account that gets another group code loses its sub-group.
    // A code that is not registered is, with them. They answer as changeAccounts() does.
    std::vector<bool> assign(int set, const std::vector<ListedAccount>& accounts,
                             const QString& CODE);
    // Only to those that are in its group.
    std::vector<bool> assignSubGroup(int set, const std::vector<ListedAccount>& accounts,
                                     const GroupCode& code);

   private:
    bool isRegistered(int set, const GroupCode& code) const;
    tables::Table chart() const;
    tables::Record newRow(int set, const GroupCode& code) const;
    tables::Filter rowsFor(int set, const GroupCode& code) const;  // that register it
    // Those, and the sub-groups under it.
    tables::Filter rowsFrom(int set, const GroupCode& code) const;
    tables::RowList rowsOf(const QByteArray& FTYPE) const;
    bool hasRow(const QStringList& beginning) const;  // FTYPE, CODE, and perhaps SCODE

    QString stem_;
    tables::Table LUPS;
};

}  // namespace accounts
