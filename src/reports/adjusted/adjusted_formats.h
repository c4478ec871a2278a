// The rows of the three formats of the adjusted trial balance, each with the totals of its department.
// `part` is what eachDepartmentPart() makes of the accounts.
#pragma once

#include "reports/adjusted/spread_accounts.h"

namespace reports {

// Format 1. M_, U_ and A_ total the memo, unadjusted and adjusted balances of A assets, L liabilities,
// R revenues and E expenses; Q, the equity, is what assets and liabilities leave.
tables::RowList enumeratedAdjustments(const AdjustedAccounts& year, const tables::RowList& part);

// Format 2. BS_DEBITS, BS_CREDITS, IS_DEBITS and IS_CREDITS; the result of the income accounts without its
// sign in NI_BS and NI_IS, and with a profit positive in NI_MEMOBAL, NI_TB and NI_JE.
tables::RowList adjustmentsWorksheet(const AdjustedAccounts& year, const tables::RowList& part);

// Format 3, a row for each account: DEBITS or (negative) CREDITS, and those four totals with the
// result of the income accounts, which makes the sides equal where the accounts balance.
tables::RowList summarizedAdjustments(const tables::RowList& part);

// Does a number stand twice in the chart?
bool hasDuplicateNumbers(const QString& stem);

}  // namespace reports
