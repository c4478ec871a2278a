// What the Visual Trial Balance and its picker of adjustments list.
#pragma once

#include "accounts/listed_accounts.h"
#include "accounts/trial_balance/grid_filter.h"

namespace accounts {

// ACCOUNTS, as listAccounts() makes them, with WPREF, PY, TB, JE and EB of the book, ACTNO and ACTYPE.
tables::RowList gridAccounts(const tables::Table& COA, int book,
                             const std::optional<GridFilter>& filter);

// What stands below one of its amount columns: the total of a filtered list, else the profit.
tables::Money summaryOf(const tables::RowList& ACCOUNTS, const char* column, bool isFiltered);

// The row of that record while it has this number, else the first one with the number, else the first.
std::size_t rowOfAccount(const tables::RowList& ACCOUNTS, const QString& ACNO,
                         tables::RecordNumber record);

// ADJUSTMENTS: the account's lines in the journal entries of a book, posted or not, by their references.
// REFNO, DESC, AMT, JCODE, HTNO.
tables::RowList adjustmentsOf(const QString& stem, const QString& ACNO, int book);

}  // namespace accounts
