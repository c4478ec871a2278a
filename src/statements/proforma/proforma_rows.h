// The rows of the balance sheet and the income statement that are printed by themselves: several years side
// by side, or the compilation of one. Year 0 is this one, 1 to 10 are the prior years. Nothing is rounded.
#pragma once

#include "report_writer/layout.h"
#include "statements/sections.h"

namespace statements {

// The accounts of one statement with ACTNO_ID and a column PY<d> for each year d. `values` gets what the
// layouts read besides: the columns' headings, and each year's result by these accounts and by the others.
struct ShownYears {
    int book, first, count;
};
RowList balanceSheetYears(const QString& stem, ShownYears years, report_writer::Values& values);
RowList incomeYears(const QString& stem, ShownYears years, report_writer::Values& values);

RowList compiledBalanceSheet(const QString& stem, int book, int year);

// The income-statement accounts by IS_PART and number, with BALANCE, and GCODE and SCODE of that set. With
// `byPrimaryCode` the type takes the place of the code, and the code that of the sub-group.
RowList compiledIncome(const QString& stem, int book, int year, int set, bool byPrimaryCode);
// Of costs, operating expenses and other income among these: account by account, or by sub-groups. None
// when each of the three comes to nothing.
RowList compiledSchedules(const RowList& accounts, bool llGrouped);

}  // namespace statements
