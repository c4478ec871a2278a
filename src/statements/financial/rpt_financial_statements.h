// Balance sheet, income statement with its schedules, and cash flows of one book and year, in one run.
// What is chosen here is remembered for the client.
#pragma once

#include "printing/report_screen.h"
#include "statements/cash_flow/cash_flows.h"
#include "statements/financial/remembered_choices.h"

namespace statements {

class RPT_FINANCIAL_STATEMENTS : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_FINANCIAL_STATEMENTS(const QString& caption = {});

   private:
    void addBookAndYear();
    QWidget* makeStatements();
    QWidget* makeOtherOptions();
    void recallChoices();
    void requireClosingAccount();
    void connectRules();
    // Each change is written into that field, and then the rule runs.
    void keep(classes::Input* control, const char* field, const std::function<void()>& rule = {});
    void allowSchedules(bool areAllowed);

    void QueryUnload() override;
    void gen_report(printing::ReportRun& run) override;

    const RememberedChoices remembered_;
    std::vector<EditedCashFlows> cashFlows_;
    classes::a_checkbox *chkBalanceSheet, *chkIncomeStatement, *chkSupportingSchedules,
        *chkCashFlowStmt, *chkGroup, *chkRound, *chkJustification;
    classes::a_optiongroup *opgBalanceSheet, *opgIncomeStatement;
    classes::a_spinner *spnBalanceSheet, *spnIncomeStatement, *spnSupportingSchedules, *spnCashFlow;
    classes::a_combobox* cboGroups;
};

}  // namespace statements
