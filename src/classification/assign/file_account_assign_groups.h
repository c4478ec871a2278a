// The older way of assigning group codes, in two steps: first the set is chosen, then accounts are
// gathered in the grid by keyword and range. No menu opens it.
#pragma once

#include "classes/controls/group_list.h"
#include "classification/assign/code_screen.h"

namespace classification {

void file_account_assign_groups();

class FILE_ACCOUNT_ASSIGN_GROUPS_1 : public classes::a_form {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ASSIGN_GROUPS_1();

    std::optional<int> chosenSet;

   private:
    void tellMore();

    classes::a_optiongroup* const opgOpenWith;
};

class FILE_ACCOUNT_ASSIGN_GROUPS_2 : public CodeScreen {
    Q_OBJECT

   public:
    explicit FILE_ACCOUNT_ASSIGN_GROUPS_2(int set);

   private:
    struct Limit {
        classes::a_textbox *number, *name;
    };
    void shown() override { txtKeyword->setFocus(); }
    QLayout* makeChoices();
    void lookUpAccount(const Limit& limit);
    void addToGrid();
    int set() const override { return set_; }
    void lookUpCode() override;

    const int set_;
    classes::a_textbox* const txtKeyword;
    const Limit beginning_, ending_;
};

}  // namespace classification
