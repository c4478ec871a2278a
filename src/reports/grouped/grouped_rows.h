// The rows of the grouped trial balances.
#pragma once

#include "tables/row_list.h"

namespace reports {

// All accounts, those of the balance sheet first and each by number, with BALANCE of that year (0 is this
// one), MEMOBAL of the year before, GCODE and SCODE of that set, room for KEY, and what
// core::Group_Round_Data makes of them.
tables::RowList groupedBalances(const QString& stem, int book, int year, int group, bool llRound);

// Within each group the accounts of a sub-group come together, and stand by the lowest of their numbers
// among those that have none. Fills KEY.
void sortBySubGroups(tables::RowList& accounts);

}  // namespace reports
