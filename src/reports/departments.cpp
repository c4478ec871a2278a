#include "reports/departments.h"

#include "core/client/selected_client.h"

namespace reports {

using tables::RowList;

namespace {

// With one balance sheet for several income statements no department can be in balance.
bool canBalance(const RowList& accounts) {
    const RowList sections = accounts.distinct("DEPARTMENT, ACCOUNT_TYPE");
    const auto balanceSheets = std::size_t(std::ranges::count_if(
        sections, [](const RowList::Row& row) { return row.text("ACCOUNT_TYPE") == "BS"; }));
    return balanceSheets != 1 || sections.size() - balanceSheets <= 1;
}

}  // namespace

void eachDepartmentPart(printing::ReportRun& run, bool llGrpByDept, RowList accounts,
                        const std::function<void(const RowList&)>& part) {
    run.values.set("llGrpByDept", llGrpByDept);
    run.values.set("llAllDepts", true);
    RowList together = accounts;
    const QString all(core::selectedClient().gnDeptLen, 'Z');
    for (RowList::Row& row : together)
        row.set("DEPARTMENT", all);
    part(together);
    if (!llGrpByDept) return;

    run.values.set("llAllDepts", false);
    if (!canBalance(accounts)) run.values.set("llShowOutofBal", false);
    part(accounts.sort("DEPARTMENT"));
}

}  // namespace reports
