// What the screens share that compare a book's accounts over the years.
#pragma once

#include "statements/comparisons/comparison_rows.h"
#include "statements/years_screen.h"

namespace statements {

class ComparisonScreen : public YearsScreen {
    Q_OBJECT

   protected:
    // Places book, years and memo.
    ComparisonScreen(const char* name, const QString& caption, const QString& suffix,
                     int usualYears);

    // A line for each account and year.
    void multi_year(printing::ReportRun& run, const QString& layoutName,
                    const core::AccountChoice& choice, PercentRule rule) const;
};

// Beside the option that they belong to, in a column of their own.
void placeBesideOption(classes::a_optiongroup& options, int option,
                       std::initializer_list<QWidget*> lists);
// It has room for any group code, and is filled later.
classes::a_combobox* makeCodeList(const char* name);

}  // namespace statements
