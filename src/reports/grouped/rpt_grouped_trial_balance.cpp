#include "reports/grouped/rpt_grouped_trial_balance.h"

#include "classes/controls/group_list.h"
#include "core/client/selected_client.h"
#include "core/progress_note.h"
#include "reports/grouped/grouped_rows.h"
#include "reports/listings.h"

namespace reports {

using printing::ReportRun;
using tables::RowList;

namespace {

void removeWhereAllAreZero(RowList& rows, std::initializer_list<const char*> amounts) {
    rows.removeIf([&](const RowList::Row& row) {
        return std::ranges::all_of(amounts,
                                   [&](const char* column) { return row.money(column).isZero(); });
    });
}

}  // namespace

RPT_GROUPED_TRIAL_BALANCE::RPT_GROUPED_TRIAL_BALANCE(const QString& caption, bool isComparative)
    : ReportScreen(
          isComparative ? "RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE" : "RPT_GROUPED_TRIAL_BALANCE",
          caption.isEmpty() ? "Grouped Trial Balance" : caption,
          isComparative ? "_Comparative_Grouped_Trial_Balance" : "_Grouped_Trial_Balance"),
      isComparative_(isComparative) {
    addBook();
    addYear();
    fields->add("&Group By", cboGroups = new classes::GroupList);
    alignWithBook(cboGroups);
    if (isComparative)
        addNote(
            "If an account is not grouped, the account number and name is printed in place of a "
            "group code.");
    addMemo();
    chkRound = addBox("chkRound", "&Round grouped amounts?");
    chkSortByGroup = addBox("chkSortByGroup", "&Sort by Group Code?");
    if (!isComparative)
        chkZEROBAL = addBox("chkZEROBAL", "Do not print GROUPED account with a &ZERO balance?");
    chkSubSchedules = addBox("chkSubSchedules", "Print schedules for s&ub-groups?", true);
    if (!isComparative)
        chkPriorYear = addBox("chkPriorYear", "Print Pri&or Year Balances for Secondary Groups?");
    addLandscape();
    cboBook->changed = [this] { roundAsTheBookDoes(); };
    roundAsTheBookDoes();
}

void RPT_GROUPED_TRIAL_BALANCE::roundAsTheBookDoes() {
    const tables::Record COPRO = core::profileOf(core::selectedClient().gcFileSelected);
    chkRound->setChecked(COPRO.flag(COPRO.layout().field("BT" + QByteArray::number(book()) + "R")));
}

void RPT_GROUPED_TRIAL_BALANCE::gen_report(ReportRun& run) {
    RowList accounts = groupedBalances(core::selectedClient().gcFileSelected, book(), year(),
                                       cboGroups->id(), chkRound->isChecked());
    run.values.set("llPriorYear", printsYearBefore());
    RowList divided =
        accounts.where([](const RowList::Row& row) { return row.flag("SCODEPRINT"); });
    printGroups(run, std::move(accounts));
    if (chkSubSchedules->isChecked() && !run.wasCancelled())
        printSubGroups(run, std::move(divided));
}

void RPT_GROUPED_TRIAL_BALANCE::setTitle(ReportRun& run, const QString& ofPart) const {
    setHeadings(run,
                (isComparative_ ? "COMPARATIVE " : "") + ("GROUPED TRIAL BALANCE - " + ofPart));
    if (year() > 0) run.setYear(cboPeriod->currentText());
}

void RPT_GROUPED_TRIAL_BALANCE::printGroups(ReportRun& run, RowList PRINREPORT) {
    const RowList all = PRINREPORT;
    const bool byCode = chkSortByGroup->isChecked();
    if (byCode) {
        const core::ProgressNote sorting(" SORTING BY GROUP CODES ... ");
        sortByGroupCode(PRINREPORT, "GCODE");
    }
    if (isComparative_) removeWhereAllAreZero(PRINREPORT, {"GAMT", "GAMT_M"});
    if (omitsZeros()) removeWhereAllAreZero(PRINREPORT, {"BALANCE", "GAMT"});
    if (chkRound->isChecked()) addRoundingOfSections(PRINREPORT, all, isComparative_);
    setTitle(run, "Primary Group Code is: " + cboGroups->currentText().trimmed() + " ( Sorted by " +
                      (byCode ? "Group Code )" : "Account Number )"));
    run.REPORT_FORM(layout(isComparative_ ? "grouped_trial_balance_comparative"
                           : byCode       ? "grouped_trial_balance_primary_by_group"
                                          : "grouped_trial_balance_primary"),
                    PRINREPORT, chkRound->isChecked());
}

void RPT_GROUPED_TRIAL_BALANCE::printSubGroups(ReportRun& run, RowList PRINREPORT) {
    const RowList all = PRINREPORT;
    if (omitsZeros()) removeWhereAllAreZero(PRINREPORT, {"BALANCE", "SAMT", "SAMT_M"});
    if (PRINREPORT.isEmpty()) return;
    // A file has them by their codes in any case.
    if (chkSortByGroup->isChecked() && run.lcPrintPrev != printing::Output::File)
        sortBySubGroups(PRINREPORT);
    else
        PRINREPORT.sort("ACCOUNT_TYPE, GCODE, SCODE");
    if (chkRound->isChecked()) addRoundingOfSubGroups(PRINREPORT, all, printsYearBefore());
    setTitle(run, "Secondary Group Totals for Primary Code: " + cboGroups->currentText().trimmed());
    run.REPORT_FORM(layout("grouped_trial_balance_secondary"), PRINREPORT, chkRound->isChecked());
}

}  // namespace reports
