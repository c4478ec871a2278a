// Gives a code of one of the ten sets to all accounts that are marked, or takes theirs away. A filter on
// number, name, type or code narrows the list down.
#pragma once

#include "classes/controls/group_list.h"
#include "classification/assign/account_filter.h"
#include "classification/assign/code_screen.h"

namespace classification {

class FILE_ACCOUNT_ASSIGN_GROUP_CODES : public CodeScreen {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ASSIGN_GROUP_CODES();

   private:
    QLayout* makeChoices();
    int set() const override { return cboGroups->id(); }
    AccountFilter filter() const;
    void update_grid();
    void list(const std::optional<AccountFilter>& only);
    void chooseField();
    void chooseOperator();
    void lookUpValue();
    void lookUpCode() override;

    QString last_group_code_selected;
    int listedSet_ = 0;  // with these codes, the grid shows these accounts
    std::optional<AccountFilter> listedOnly_;
    classes::GroupList* const cboGroups;
    classes::a_combobox *const cboField, *const cboOperator;
    classes::a_textbox* const txtFilterValue;
    classes::a_lookup_button* const cmdLU_ACNO;
    classes::AccountTypeList* const cboACType;
    classes::a_checkbox* const chkFilter;
};

}  // namespace classification
