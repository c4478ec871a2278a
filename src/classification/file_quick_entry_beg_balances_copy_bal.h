// Copies the balances of one book into the beginning balances of another, for all accounts or none, and
// on request the prior years with them.
#pragma once

#include "classes/a_form.h"
#include "core/ledger/balances.h"

namespace classification {

class FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL : public classes::a_form {
    Q_OBJECT

   public:
    FILE_QUICK_ENTRY_BEG_BALANCES_COPY_BAL(const tables::Table& COA, int lnSelectedBook);

   private:
    void copy();

    core::Balances balances_;
    classes::a_optiongroup* const opgBalance;
    classes::a_books* const cboSourceBook;
    classes::a_books* const cboDestBook;
};

bool mayCopyFrom(const core::Balances& balances, int book);  // asks when it has none
void tellCopied();

}  // namespace classification
