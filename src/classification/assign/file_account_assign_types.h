// Gives one account type to all accounts that are marked. A keyword narrows the list down.
#pragma once

#include "classes/controls/group_list.h"
#include "classification/assign/assign_screen.h"

namespace classification {

class FILE_ACCOUNT_ASSIGN_TYPES : public AssignScreen {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ASSIGN_TYPES();

   private:
    void update_grid();
    void assign() override;

    classes::a_textbox* const txtKeyword;
    classes::a_checkbox* const chkFilter;
    classes::AccountTypeList* const cboACType;
};

}  // namespace classification
