// Renumbers accounts of the selected client, one after the other, with everything that names them.
// Nobody else can work with those tables while it is open.
#pragma once

#include "classes/a_form.h"
#include "core/ledger/account_numbers.h"

namespace housekeeping {

class HOUSEKEEPING_CHANGE_ACNO : public classes::a_form {
   public:
    HOUSEKEEPING_CHANGE_ACNO();

   private:
    void shown() override;
    void lookUp();
    void ok();
    bool isFree(const QString& newACNO);
    void change(const QString& newACNO);
    void refuse(const QString& title, const QString& text);
    void goOn();  // with the new number, or first with the account

    core::AccountNumbers numbers_;
    tables::RecordNumber account_ = 0;  // the one that was picked
    classes::a_textbox *const txtACNO, *const txtACName, *const txtNewACNO;
    classes::a_lookup_button* const cmdLU_ACNO;
};

}  // namespace housekeeping
