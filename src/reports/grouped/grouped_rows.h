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

// Where amounts are rounded one by one, a further row says what they lack of their rounded total: in GAMT and
// GAMT_M those of a section without groups, in SAMT and SAMT_M the sub-groups of a group. It comes behind the
// accounts that are printed of `all`.
void addRoundingOfSections(tables::RowList& printed, const tables::RowList& all,
                           bool withYearBefore);
void addRoundingOfSubGroups(tables::RowList& printed, const tables::RowList& all,
                            bool withYearBefore);

}  // namespace reports
