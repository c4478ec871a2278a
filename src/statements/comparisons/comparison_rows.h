// The rows of the comparisons. Year 0 is this one, 1 to 10 are the prior years.
#pragma once

#include "core/account_comparison.h"
#include "report_writer/layout.h"

namespace statements {

// Every account with its adjusted balances in the two, as BB1 and BB2: by type, or balance sheet before
// income statement, and then by number.
struct TrialBalance {
    int book, year;
};
tables::RowList twoTrialBalances(const QString& stem, TrialBalance first, TrialBalance second,
                                 bool llGrpByAcType);

QString calendarYear(int year);  // of the selected client's year end: "2024"

// The percent change of an account, as core::percentChange answers it.
using PercentRule = tables::Decimal (*)(std::int64_t ACTNO, tables::Money change,
                                        tables::Money before);
// Whatever raises the profit is a plus: growing sales, and shrinking expenses.
tables::Decimal percentForProfit(std::int64_t ACTNO, tables::Money change, tables::Money before);

// For each chosen account a row for each year from `first` back, with YEAR, BALANCE, DOL_CHG and PCT_CHG;
// the oldest has no change. `values` gets the years as lcYear1 and so on.
struct ComparedYears {
    int book, first, count;
};
tables::RowList multiYearRows(const QString& stem, const core::AccountChoice& choice,
                              ComparedYears years, PercentRule rule, report_writer::Values& values);

}  // namespace statements
