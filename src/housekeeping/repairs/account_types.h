// An account has its type twice: by name, and by the number that reports are sorted by. Imports and
// older releases can leave the two apart.
#pragma once

#include <QString>

#include "tables/row_list.h"

namespace housekeeping {

// Gives every account the number of its type. Answers ACNO, ACNA and ACTYPE of those whose type is
// unknown; accounts without a type are not among them.
tables::RowList renumberAccountTypes(const QString& stem);

// Asks for a chart of accounts, and gives it the types that took the place of "Income - All" and
// "Expenses - All", and the numbers that changed with them.
void fix_account_types();

}  // namespace housekeeping
