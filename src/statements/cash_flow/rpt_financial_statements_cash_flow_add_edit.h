// One item of the cash flows: a source or a use. One of the two boxes is open at a time, and a zero in it
// opens the other.
#pragma once

#include "classes/entry_dialog.h"
#include "statements/cash_flow/cash_flows.h"

namespace statements {

inline const char* cashFlowMask(bool llRound) {
    return llRound ? "999,999,999,999,999" : "999,999,999,999,999.99";
}

class RPT_FINANCIAL_STATEMENTS_CASH_FLOW_ADD_EDIT : public classes::EntryDialog {
    Q_OBJECT

   public:
    // Without an item one is added.
    RPT_FINANCIAL_STATEMENTS_CASH_FLOW_ADD_EDIT(const std::optional<CashFlowItem>& edited,
                                                bool llRound);

    std::optional<CashFlowItem> saved;  // nothing: cancelled

   private:
    void amountLeft(classes::a_numberbox* box, classes::LeftBy by = classes::LeftBy::Other);
    bool verify_data();
    void save();

    classes::a_combobox* const cboType;
    classes::a_textbox* const txtDesc;
    classes::a_numberbox *const txtSources, *const txtUses;
};

}  // namespace statements
