// The definitions, each with the names that it serves. A new name is a line in its definition's list; a
// new definition is a file, a line here and one in layouts.cpp.
//
// A layout is made with its columns and lines alone. Title, company, book and memo come from the run's
// values, and landscape from the name; headings that it sets itself stand between book and memo.
// Financial statements have a head of their own, see statement.h.
#pragma once

#include <functional>
#include <vector>

#include "report_writer/layout.h"

namespace layouts {

struct Named {
    const char* name;
    std::function<report_writer::Layout(const report_writer::Values&)> make;
};
using Names = std::vector<Named>;

Names recordLayouts();          // captions and values of one record
Names listLayouts();            // a line for each row
Names accountLayouts();         // a line for each account, balance sheet and income statement apart
Names entryLayouts();           // the lines of journal entries
Names adjustmentLayouts();      // accounts with each of their adjustments
Names leadScheduleLayouts();    // accounts by their type or group code
Names groupedBalanceLayouts();  // the totals of groups and sub-groups
Names cashLayouts();            // receipts and disbursements
Names ledgerLayouts();          // all that was posted to each account

Names comparisonLayouts();       // balances with their change since the year before
Names yearLayouts();             // up to six years side by side
Names balanceSheetLayouts();     // the financial statements: balance sheet,
Names incomeStatementLayouts();  // summary of income,
Names scheduleLayouts();         // the lines behind that summary,
Names cashFlowLayouts();         // and cash flows

}  // namespace layouts
