// The totals of group and sub-group codes on the rows of a grouped report.
#pragma once

#include "tables/row_list.h"

namespace core {

// The rows are accounts, those of the balance sheet first, with ACCOUNT_TYPE, GCODE, SCODE, BALANCE and
// MEMOBAL; they keep their order.
//
// Groups are formed within the balance sheet and within income and expenses. A code may stand in both, as
// that of a branch does, but a total of both would move income onto the balance sheet.
//
// The first account of a group gets the group's totals in GAMT and GAMT_M, the first one of a sub-group
// its totals in SAMT and SAMT_M; an account without a code gets its own balances there. SCODEPRINT marks
// the accounts of groups that have sub-groups; those of other groups have no SAMT.
//
// `llRound`: in whole units. What rounding makes of the sum of a section's group amounts goes to the
// section's first group that has an amount, so that the lines add up to the rounded sum.
void Group_Round_Data(tables::RowList& PRINREPORT, bool llRound);

}  // namespace core
