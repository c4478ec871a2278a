// The rows of the listings and of the working trial balance, in the order in which they are printed. Those
// of accounts have the columns of core::accountRows() besides the ones named here. Year 0 is this one.
#pragma once

#include "tables/row_list.h"

namespace reports {

// BB, TB, JE, ATB, WPREF. A prior year has its balance in all columns, and no adjustments.
tables::RowList workingTrialBalance(const QString& stem, int book, int year);
// ACTYPE, and that field as BALANCE.
tables::RowList chartOfAccounts(const QString& stem, const QByteArray& balance);
// DOCPATH1, DOCNOTES1.
tables::RowList accountDocuments(const QString& stem, bool onlyWithDocument);
// ACTYPE; BB of that year, CYBB of this one.
tables::RowList beginningBalances(const QString& stem, int book, int year);
// ACTYPE, GROUP, SUBGROUP, and room for KEY.
tables::RowList groupedAccounts(const QString& stem, int group);
// Within each section the accounts with one code in this column come together, and stand by that code
// among the numbers of those that have none. Fills KEY.
void sortByGroupCode(tables::RowList& accounts, const QByteArray& column);

// CODE, SCODE; COA_CT accounts have them, SUB_CT of a group's accounts have a sub-group.
tables::RowList groupCodes(const QString& stem, int group);
// The journals' fields, and ACNA.
tables::RowList journals(const QString& stem);

}  // namespace reports
