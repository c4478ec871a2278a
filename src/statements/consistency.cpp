#include "statements/consistency.h"

#include <QSet>
#include <map>
#include <set>

#include "core/asking.h"
#include "printing/report_form.h"
#include "statements/headings.h"

namespace statements {

RowList accountsOfMixedCodes(RowList accounts) {
    QSet<QString> mixed;
    for (const std::span<Row> group : accounts.sort("GCODE, ACTNO").groups("GCODE")) {
        const std::int64_t lowest = group.front().integer("ACTNO");
        const auto fits = [lowest](const Row& account) {
            const std::int64_t type = account.integer("ACTNO");
            return type == lowest || (lowest == 150 && type == 160);
        };
        if (!std::ranges::all_of(group, fits)) mixed += group.front().text("GCODE");
    }
    return accounts.where(
        [&](const Row& account) { return mixed.contains(account.text("GCODE")); });
}

RowList accountsOfMixedParts(const RowList& accounts) {
    std::map<IncomePart, std::set<QString>> codes;
    for (const Row& account : accounts)
        codes[incomePartOf(account.integer("ACTNO"))].insert(account.text("GCODE"));
    return accounts.where([&](const Row& account) {
        return codes[incomePartOf(account.integer("ACTNO"))].size() > 1;
    });
}

bool goesOnDespite(const RowList& BADGROUPS, const QString& title) {
    core::asking().tell(
        "CONSISTENCY ISSUE NOTED!",
        "WARNING - A consistency problem was found between the ACCOUNT TYPES and GROUP CODES "
        "assigned to your income statement accounts.\n\n"
        "The summary financial statement is grouped based on the ACCOUNT TYPES assigned to your "
        "income statement accounts.  If the GROUP CODES assigned to accounts are not consistently "
        "assigned, the schedules supporting the income statement will not have the same totals as "
        "the summary income statement.\n\n"
        "The following report will help you identify the accounts that will need to be corrected; "
        "otherwise, the schedules printed may have different totals than the amounts shown on the "
        "summary income statement.");
    report_writer::Values values;
    values.set("lcRT_TITLE", title);
    values.set("lcRT_COMPANY", companyInCapitals());
    printing::REPORT_FORM("income_statement_compilation_proforma_consistency", BADGROUPS, values,
                          "V", "CONSISTENCY ISSUES");
    return core::asking().agree(
        "CONTINUE PRINTING REPORT?",
        "Do you wish to continue printing the Proforma Compilation Report?");
}

}  // namespace statements
