// Reports that can be grouped by department have two parts then: the whole chart as if it were one
// department, and each department by itself.
#pragma once

#include "printing/report_run.h"

namespace reports {

// Calls `part` once, or twice when `llGrpByDept`, each time with the rows of core::accountRows() as that
// part has them, and with llGrpByDept, llAllDepts and llShowOutofBal set in the run.
void eachDepartmentPart(printing::ReportRun& run, bool llGrpByDept, tables::RowList accounts,
                        const std::function<void(const tables::RowList& PRINREPORT)>& part);

}  // namespace reports
