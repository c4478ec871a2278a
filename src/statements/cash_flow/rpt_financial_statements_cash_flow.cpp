#include "statements/cash_flow/rpt_financial_statements_cash_flow.h"

#include <QKeyEvent>

#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/lists/column_totals.h"
#include "classes/look.h"
#include "core/asking.h"
#include "statements/cash_flow/rpt_financial_statements_cash_flow_add_edit.h"

namespace statements {

using namespace classes;

namespace {

constexpr int SourceColumn = 3, UseColumn = 4;

}  // namespace

rpt_financial_statements_cash_flow::rpt_financial_statements_cash_flow(CashFlows proposed)
    : a_form("rpt_financial_statements_cash_flow", "Proforma Cash Flow Statement"),
      flows(std::move(proposed)),
      grdCashFlow(new RowsGrid("grdCashFlow",
                               {{"TYPE", "Type", 16},
                                {"ACNO", "Account", 22},
                                {"DESC", "Description", 44},
                                {"SOURCES", "Source", 23},
                                {"USES", "Use", 23}},
                               10)) {
    auto* totals = new ColumnTotals(*grdCashFlow, "Totals");
    txtSources = totals->add(SourceColumn, "txtSources", cashFlowMask(flows.llRound));
    txtUses = totals->add(UseColumn, "txtUses", cashFlowMask(flows.llRound));
    auto* cmdAdd = makeButton("cmdAdd", "&Add", [this] { addOrEdit({}); });
    auto* cmdEdit = makeButton("cmdEdit", "&Edit", [this] { edit(); });
    auto* cmdOK = makeButton("cmdOK", "&OK", [this] { QueryUnload(); });

    auto* parts = new QVBoxLayout(this);
    parts->addWidget(new a_label("The following items will appear on the cash flow statement:"));
    parts->addWidget(grdCashFlow, 1);
    parts->addWidget(totals);
    parts->addWidget(new a_line);
    parts->addLayout(makeReconciliation());
    Buttons* buttons = dialogButtons({cmdOK});
    buttons->insertWidget(0, cmdAdd);
    buttons->insertWidget(1, cmdEdit);
    parts->addLayout(buttons);

    connect(grdCashFlow, &a_grid::rowChosen, this, &rpt_financial_statements_cash_flow::edit);
    grdCashFlow->setRows(flows.items());
    update_amts();
}

QLayout* rpt_financial_statements_cash_flow::makeReconciliation() {
    const auto amountBox = [this](const char* name) {
        auto* box = new a_numberbox(name, cashFlowMask(flows.llRound));
        box->setReadOnly(true);
        return box;
    };
    auto* fields = new Fields;
    fields->add("Net Income / Loss", txtNetIncome = amountBox("txtNetIncome"));
    fields->add("Add Sources", txtSources2 = amountBox("txtSources2"));
    fields->add("Less Uses", txtUses2 = amountBox("txtUses2"));
    fields->nextColumn();
    fields->add("Change in Cash", txtCalcCIC = amountBox("txtCalcCIC"));
    fields->add("Actual Change in Cash", txtCIC = amountBox("txtCIC"));
    fields->add("Difference", {txtDiff = amountBox("txtDiff"), makeHint("Must Agree")});
    return fields;
}

void rpt_financial_statements_cash_flow::update_amts() {
    for (a_numberbox* box : {txtSources, txtSources2})
        box->setMoney(flows.sources());
    for (a_numberbox* box : {txtUses, txtUses2})
        box->setMoney(flows.uses());
    txtNetIncome->setMoney(flows.netIncome);
    txtCalcCIC->setMoney(flows.changeByItems());
    txtCIC->setMoney(flows.lnChgInCash);
    txtDiff->setMoney((flows.lnChgInCash - flows.changeByItems()).absolute());
}

void rpt_financial_statements_cash_flow::edit() {
    if (grdCashFlow->current()) return addOrEdit(std::size_t(grdCashFlow->currentRow()));
    core::asking().tell("UNABLE TO EDIT",
                        "No item is selected to edit.  Please select an item from the list.",
                        core::Icon::Stop);
}

void rpt_financial_statements_cash_flow::addOrEdit(std::optional<std::size_t> row) {
    RPT_FINANCIAL_STATEMENTS_CASH_FLOW_ADD_EDIT form(
        row ? std::optional(flows.item(*row)) : std::nullopt, flows.llRound);
    form.run();
    if (form.saved) {
        const std::size_t place = row ? flows.change(*row, *form.saved) : flows.add(*form.saved);
        grdCashFlow->setRows(flows.items(), place);
        update_amts();
    }
    grdCashFlow->setFocus();
}

void rpt_financial_statements_cash_flow::keyPressEvent(QKeyEvent* event) {
    event->key() == Qt::Key_Escape ? giveUp() : a_form::keyPressEvent(event);
}

void rpt_financial_statements_cash_flow::QueryUnload() {
    if (flows.changeByItems() != flows.lnChgInCash)
        return core::asking().tell(
            "INVALID CHANGE IN CASH",
            "Your changes have resulted in a Change in Cash amount different from the Actual "
            "Change in Cash.  Please correct the difference.",
            core::Icon::Stop);
    llCancelled = false;
    release();
}

void rpt_financial_statements_cash_flow::giveUp() {
    if (core::asking().agree("CANCEL REPORT?",
                             "Are you sure you want to cancel the cash flow statement?"))
        release();
}

}  // namespace statements
