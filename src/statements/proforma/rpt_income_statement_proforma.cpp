#include "statements/proforma/rpt_income_statement_proforma.h"

#include "classes/controls/group_list.h"
#include "classes/controls/labels.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "statements/consistency.h"
#include "statements/headings.h"

namespace statements {

RPT_INCOME_STATEMENT_PROFORMA::RPT_INCOME_STATEMENT_PROFORMA(const QString& caption)
    : ProformaScreen("RPT_INCOME_STATEMENT_PROFORMA",
                     caption.isEmpty() ? "Income Statement Proforma" : caption,
                     "_Income_Statement_Accounts_Proforma",
                     {"Compilation Format - Summary Income Statement with additional schedules."},
                     "lblReportMemo") {
    spnPageNoStmt =
        addPageNumber("spnPageNoStmt", 3, "( Starting page number for Statement of Income )");
    spnPageNoSchs =
        addPageNumber("spnPageNoSchs", 6, "( Starting page number for schedules, if applicable )");
    addJustification();
    addGrouping();
    addLandscape("&Landscape");
    formatChanged();
}

void RPT_INCOME_STATEMENT_PROFORMA::addGrouping() {
    chkGroup = new classes::a_checkbox("chkGroup", "Use &Group Code for schedules?");
    cboGroups = new classes::GroupList;
    fields->add("", {chkGroup, cboGroups});
    chkPrimaryAsGroupCode =
        addBox("chkPrimaryAsGroupCode",
               "If P&RIMARY group code contains data you want to group by, check this box.");
    fields->add(classes::makeHint(
        "(  If this box is NOT checked, primary group code should map to account types and "
        "secondary group code will be used to group amounts on supporting schedules.  )"));
    chkGroup->changed = [this] { groupingChanged(); };
}

void RPT_INCOME_STATEMENT_PROFORMA::formatChanged() {
    ProformaScreen::formatChanged();
    chkGroup->setEnabled(isCompilation());
    chkPrimaryAsGroupCode->setEnabled(isCompilation());
    if (isCompilation()) return;
    spnYears->setValue(3);
    chkGroup->setChecked(false);
    groupingChanged();
}

void RPT_INCOME_STATEMENT_PROFORMA::groupingChanged() {
    cboGroups->setEnabled(chkGroup->isChecked());
    chkPrimaryAsGroupCode->setChecked(chkGroup->isChecked());
}

void RPT_INCOME_STATEMENT_PROFORMA::gen_report(printing::ReportRun& run) {
    wasStopped_ = false;
    setHeadings(run, "INCOME STATEMENT PROFORMA");
    if (isCompilation()) return printCompilation(run);
    run.REPORT_FORM(layout("income_statement_accounts_proforma"),
                    incomeYears(core::selectedClient().gcFileSelected, shownYears(), run.values));
}

void RPT_INCOME_STATEMENT_PROFORMA::printCompilation(printing::ReportRun& run) {
    const bool llGrouped = chkGroup->isChecked(), byPrimary = chkPrimaryAsGroupCode->isChecked();
    const RowList accounts = compiledIncome(core::selectedClient().gcFileSelected, book(), year(),
                                            llGrouped ? cboGroups->id() : 1, byPrimary);
    if (accounts.isEmpty())
        return core::asking().tell("NO DATA TO PRINT!", "There is no data to print!");
    // Schedules account by account agree with the summary in any case.
    const RowList mixed = llGrouped && !byPrimary ? accountsOfMixedParts(accounts) : RowList();
    wasStopped_ =
        !mixed.isEmpty() && !goesOnDespite(mixed, "INCOME STATEMENT PROFORMA - CONSISTENCY ISSUES");
    if (wasStopped_) return;

    setCompilationHead(run, companyInCapitals(), "STATEMENT OF INCOME",
                       "YEAR ENDED " + yearEndInCapitals(year()));
    run.values.set("llGrouped", llGrouped);
    run.values.set("lnRT_PAGESTMT", spnPageNoStmt->value() - 1);
    run.values.set("lnRT_PAGESCHS", spnPageNoSchs->value() - 1);
    run.REPORT_FORM("income_statement_compilation_proforma", accounts);
    const RowList schedules = compiledSchedules(accounts, llGrouped);
    if (!run.wasCancelled() && !schedules.isEmpty())
        run.REPORT_FORM("income_statement_compilation_schedule", schedules);
}

}  // namespace statements
