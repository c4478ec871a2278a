// The items of a statement of cash flows, to be put right before it is printed. It is left with OK only
// while they come to the actual change in cash.
#pragma once

#include "classes/a_form.h"
#include "classes/lists/rows_grid.h"
#include "statements/cash_flow/cash_flows.h"

namespace statements {

class rpt_financial_statements_cash_flow : public classes::a_form {
    Q_OBJECT

   public:
    explicit rpt_financial_statements_cash_flow(CashFlows proposed);

    CashFlows flows;
    bool llCancelled = true;  // until it is left with OK

   private:
    QLayout* makeReconciliation();
    void addOrEdit(std::optional<std::size_t> row);
    void edit();
    void update_amts();

    // Esc is Cancel, but the close box is OK.
    void keyPressEvent(QKeyEvent* event) override;
    void QueryUnload() override;
    void giveUp() override;

    classes::RowsGrid* const grdCashFlow;
    classes::a_numberbox *txtSources, *txtUses, *txtNetIncome, *txtSources2, *txtUses2, *txtCalcCIC,
        *txtCIC, *txtDiff;
};

}  // namespace statements
