// The group and sub-group codes that a client file has registered (LUPS), for each of its ten sets.
// Set 1 never sees the codes of set 10, and letter case counts.
#pragma once

#include "tables/row_list.h"
#include "tables/table.h"

namespace accounts {

constexpr int GroupSets = 10;

// The fields of an account, and what the rows in LUPS are called: G3, G3S.
inline QByteArray groupOf(int set) { return "G" + QByteArray::number(set); }
inline QByteArray subGroupOf(int set) { return groupOf(set) + "S"; }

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

   private:
    tables::RowList rowsOf(const QByteArray& FTYPE) const;
    bool hasRow(const QStringList& beginning) const;  // FTYPE, CODE, and perhaps SCODE

    tables::Table LUPS;
};

}  // namespace accounts
