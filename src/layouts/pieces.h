// What several layouts are put together from.
#pragma once

#include "report_writer/layout.h"

namespace layouts {

using namespace report_writer;

inline const Column AccountNumber{"ACNO", "Account"};
inline const Column AccountName{.name = "ACNA", .heading = "Account Name", .grows = true};
inline const Column AccountType{"ACTYPE", "Account Type"};

// A text that is made of the row.
Content textOf(std::function<QString(const Row&)> make);

// A text over all the layout's columns.
Line across(const Layout& layout, Style style, Content content, When when = {});
// The sums of all the layout's amounts, with a caption over the columns before them.
Line totals(const Layout& layout, Style style, Content caption);

// Divides the rows by ACCOUNT_TYPE into balance sheet and income statement, and on llGrpByDept by
// DEPARTMENT before that. Amounts get their totals, and on llShowOutofBal a warning where they do not
// come to 0. The columns have to be there already.
void addSections(Layout& layout, const Values& values);

}  // namespace layouts
