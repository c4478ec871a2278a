// One run of the financial statements: a set for all accounts, and one for each department if that is
// wanted, with the warnings and questions on the way.
#pragma once

#include "printing/report_run.h"
#include "statements/cash_flow/cash_flows.h"

namespace statements {

struct StatementChoices {
    int book, year;  // year 0 is this one
    QString bookText, footer;
    int set;  // of group codes; 0: every account has its own line
    bool llRound, llRJustify, llGrpByDept;

    // The first page of each statement; 0: it is not wanted.
    int balanceSheetPage, incomePage, schedulesPage, cashFlowPage;
    bool onTwoPages, inDetail;
};

// Of the selected client. The caller finishes the run, and keeps the edited cash flows for the next one.
void printStatements(printing::ReportRun& run, const StatementChoices& chosen,
                     std::vector<EditedCashFlows>& cashFlows);

}  // namespace statements
