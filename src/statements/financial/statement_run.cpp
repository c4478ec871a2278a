#include "statements/financial/statement_run.h"

#include "core/account_rows.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "statements/cash_flow/cash_flow_checks.h"
#include "statements/cash_flow/rpt_financial_statements_cash_flow.h"
#include "statements/consistency.h"
#include "statements/financial/statement_rows.h"
#include "statements/headings.h"

namespace statements {

namespace {

using printing::ReportRun;

class StatementRun {
   public:
    StatementRun(ReportRun& run, const StatementChoices& chosen,
                 std::vector<EditedCashFlows>& cashFlows)
        : run_(run), chosen_(chosen), cashFlows_(cashFlows) {}

    void printAll() {
        const core::SelectedClient& client = core::selectedClient();
        const RowList accounts =
            statementAccounts(client.gcFileSelected, chosen_.book, chosen_.year, chosen_.set);
        if (accounts.isEmpty())
            return core::asking().tell("NO DATA TO PRINT!", "There is no data to print!",
                                       core::Icon::Stop);
        // Read now and not kept open: Client Information wants them for itself.
        if (chosen_.cashFlowPage)
            results_ =
                closedResults(accounts, {openMember(client.gcFileSelected, core::Member::COA),
                                         core::closingAccountsOf(client.gcFileSelected)});
        run_.values.set("lcRT_MEMO", chosen_.footer.trimmed());
        run_.values.set("llGrouped", chosen_.set != 0);
        run_.values.set("llRJustify", chosen_.llRJustify);

        printSet(accounts, {});
        if (chosen_.llGrpByDept) printDepartments(accounts, client.gnDeptLen > 0);
    }

   private:
    void printDepartments(const RowList& accounts, bool hasDepartments) {
        const RowList DEPARTMENTS = accounts.distinct("DEPARTMENT");
        for (std::size_t n = 0; n < DEPARTMENTS.size() && !hasFailed_; ++n) {
            if (n > 0 && run_.lcPrintPrev == printing::Output::Preview &&
                !core::asking().agree("CONTINUE?",
                                      "Do you wish to continue previewing financial statements "
                                      "for the remaining departments?"))
                return;
            const tables::Value& department = DEPARTMENTS[n].value(0);
            // A workbook's sheet has no room for more.
            const bool isNone = hasDepartments && DEPARTMENTS[n].text(0).trimmed().isEmpty();
            run_.values.set("lcDepartment", isNone ? tables::valueOf("No Dept") : department);
            const RowList listed = accounts.where([&](const Row& account) {
                return tables::compare(account.value("DEPARTMENT"), department) == 0;
            });
            printSet(listed,
                     hasDepartments ? core::departmentName(DEPARTMENTS[n].text(0)) : QString());
        }
    }

    // Of all accounts, or of one department.
    void printSet(const RowList& accounts, const QString& department) {
        const StatementRows rows(accounts, chosen_.set != 0, chosen_.llRound);
        if (!run_.askForFile()) return;
        run_.values.set("lcRT_COMPANY",
                        companyInCapitals() + (department.isEmpty() ? "" : " - " + department));
        if (chosen_.balanceSheetPage) balance_sheet(rows);
        if (chosen_.incomePage && !hasFailed_ && !income_statement(rows)) return;
        if (chosen_.cashFlowPage && !hasFailed_) cash_flow_statement(rows, department);
    }

    void balance_sheet(const StatementRows& rows) {
        setHeadings("BALANCE SHEET PROFORMA", "BALANCE SHEET", {});
        run_.values.set("lnRT_PAGENUMBER", chosen_.balanceSheetPage - 1);
        print(layoutOf("balance_sheet", rows) + (chosen_.onTwoPages ? "_2pages" : ""),
              rows.balanceSheetLines());
    }

    // False: the person has stopped at the warning.
    bool income_statement(const StatementRows& rows) {
        const RowList BADGROUPS = rows.llGrouped ? accountsOfMixedCodes(rows.income) : RowList();
        if (!BADGROUPS.isEmpty() &&
            !goesOnDespite(BADGROUPS, "INCOME STATEMENT PROFORMA - GROUP CODE CONSISTENCY ISSUES"))
            return false;
        if (chosen_.inDetail ? !rows.hasMoreThanTaxes() : rows.income.isEmpty())
            core::asking().tell("NO DATA TO PRINT!",
                                "Income Statement will not be printed.  There are no income or "
                                "expense accounts found!");
        else
            printIncome(rows);
        return true;
    }

    void printIncome(const StatementRows& rows) {
        setHeadings("INCOME STATEMENT PROFORMA", "STATEMENT OF INCOME", "YEAR ENDED ");
        run_.values.set("lnRT_PAGESTMT", chosen_.incomePage - 1);
        run_.values.set("lnRT_PAGESCHS", chosen_.schedulesPage - 1);
        const IncomeTotals totals = rows.incomeTotals();
        run_.values.set("lnREVENUES", totals.lnREVENUES);
        run_.values.set("lnCOGS", totals.lnCOGS);
        run_.values.set("lnEXPENSES", totals.lnEXPENSES);
        run_.values.set("lnOTHER", totals.lnOTHER);
        run_.values.set("lnTAXES", totals.lnTAXES);

        const RowList lines = rows.incomeLines();
        if (chosen_.inDetail) return print(layoutOf("income_statement_detail", rows), lines);
        print(layoutOf("income_statement", rows), noScheduleLines());  // it shows the totals alone
        if (chosen_.schedulesPage && rows.hasMoreThanTaxes() && !lines.isEmpty())
            print(layoutOf("income_statement_schedules", rows), lines);
    }

    void cash_flow_statement(const StatementRows& rows, const QString& department) {
        if (!canShowCashFlows(rows, department, chosen_.bookText, run_.beforeOutput)) return;
        EditedCashFlows& known = cashFlowsOf(rows, department);
        CashFlows& flows = known.edited;
        if (wantsToEdit(rows, known)) {
            if (run_.beforeOutput) run_.beforeOutput();  // the report's screen makes room
            rpt_financial_statements_cash_flow review(flows);
            review.run();
            if (review.llCancelled) return;
            flows = review.flows;
        }
        setHeadings("CASH FLOW STATEMENT PROFORMA", "STATEMENT OF CASH FLOWS", "YEAR ENDED ");
        run_.values.set("lnRT_PAGENUMBER", chosen_.cashFlowPage - 1);
        run_.values.set(rows.llRound ? "lnNI_Rounded" : "lnNetIncome", flows.netIncome);
        run_.values.set("lnChgInCash", flows.lnChgInCash);
        run_.values.set("lnCashBOY", flows.lnCashBOY);
        print(layoutOf("cash_flow", rows), flows.items());
    }

    // As they were last edited, if the same ones were proposed then.
    EditedCashFlows& cashFlowsOf(const StatementRows& rows, const QString& department) {
        const EditedCashFlows proposed{
            QString("%1 %2 %3").arg(chosen_.book).arg(chosen_.year).arg(department),
            CashFlows(rows, results_)};
        const auto known = std::ranges::find_if(cashFlows_, [&](const EditedCashFlows& each) {
            return each.ofWhat == proposed.ofWhat && each.proposed == proposed.proposed;
        });
        return known == cashFlows_.end() ? cashFlows_.emplace_back(proposed) : *known;
    }

    // What has become of the person's changes, none of which is printed or left out without a word.
    QString aboutChanges(const EditedCashFlows& flows) const {
        if (flows.isEdited())
            return "The changes that you have made are still in the Cash Flow Statement.  They are "
                   "kept until you close the financial statements screen.\n\n";
        const bool areOfOthers = std::ranges::any_of(cashFlows_, [&](const EditedCashFlows& each) {
            return each.ofWhat == flows.ofWhat && each.isEdited();
        });
        return areOfOthers ? "The amounts are no longer those that you have edited.  Your changes "
                             "are therefore NOT in the Cash Flow Statement.\n\n"
                           : "";
    }

    bool wantsToEdit(const StatementRows& rows, const EditedCashFlows& flows) const {
        const bool hasYearBefore = std::ranges::any_of(rows.balanceSheet, [](const Row& account) {
            return !account.money("MEMOBAL").isZero();
        });
        const QString warning =
            "There are NO balances for the year before.  Each balance of this year will therefore "
            "appear as a source or use of cash.\n\n";
        return core::asking().agree("EDIT CASH FLOW AMOUNTS?",
                                    (hasYearBefore ? "" : warning) + aboutChanges(flows) +
                                        "Do you wish to edit the amounts or descriptions that will "
                                        "appear on the Cash Flow Statement?");
    }

    void setHeadings(const char* title, const char* statement, const QString& beforeYear) {
        run_.values.set("lcRT_TITLE", title);
        run_.values.set("lcRT_STATEMENT", statement);
        run_.values.set("lcRT_YEAR_END", beforeYear + yearEndInCapitals(chosen_.year));
    }

    static QString layoutOf(const QString& statement, const StatementRows& rows) {
        return statement + (rows.llRound ? "_rounded" : "_not_rounded");
    }

    void print(const QString& layout, const RowList& PRINREPORT) {
        hasFailed_ = run_.REPORT_FORM(layout, PRINREPORT) == ReportRun::Result::Failed;
    }

    ReportRun& run_;
    const StatementChoices& chosen_;
    std::vector<EditedCashFlows>& cashFlows_;
    ClosedResults results_;   // where cash flows are wanted
    bool hasFailed_ = false;  // then nothing more is asked
};

}  // namespace

void printStatements(ReportRun& run, const StatementChoices& chosen,
                     std::vector<EditedCashFlows>& cashFlows) {
    StatementRun(run, chosen, cashFlows).printAll();
}

}  // namespace statements
