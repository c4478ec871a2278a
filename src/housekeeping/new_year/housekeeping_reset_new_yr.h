// The wizard that rolls the selected client into his next year: two options, the closing accounts, a last
// question, and then the work (year_end.h). It holds no table while it waits.
#pragma once

#include "classes/wizard.h"
#include "housekeeping/new_year/year_end.h"

namespace housekeeping {

void resetForNewYear();  // the caution about a backup, and then the wizard

class HOUSEKEEPING_RESET_NEW_YR : public classes::WizardStep {
   public:
    explicit HOUSEKEEPING_RESET_NEW_YR(classes::Wizard& wizard);

   private:
    bool verify() override;
    void next() override;

    void confirmNoCarrying();
    void totalallocations();
    void editClosingAccounts();
    bool checkClosingAccounts();
    void resetyr();

    const QString stem_;
    const bool is_transactions_entered;
    classes::a_checkbox *const chkSaveBB, *const chkRemoveWPRef;
};

}  // namespace housekeeping
