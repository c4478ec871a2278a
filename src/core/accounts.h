// What several screens need around the chart of accounts.
#pragma once

#include <QString>

#include "tables/unit.h"

namespace core {

// The key (PK) that a new account would get now. Keys of deleted accounts are not given out again.
// Nothing is reserved: while a person types, another workstation may add an account with this key.
// The one that counts is drawn by appendAccount().
int GET_NEW_PK(const tables::Table& accounts);

// Appends the account with the next free key, in one unit of work: no two accounts get the same one.
// The record then has its key and number.
void appendAccount(const tables::Table& accounts, tables::Record& account);
// The same as a part of a larger unit.
tables::RecordNumber appendAccount(tables::Unit& unit, const tables::Table& accounts,
                                   tables::Record& account);

// Is this a mask for account numbers of that length? Says so when it is not.
bool VALID_AC_PICTURE(const QString& lcACPicture, int lnACLength);

// Blanks the workpaper references of all accounts of the selected client.
void REMOVE_WP_REF();

}  // namespace core
