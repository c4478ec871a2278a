// What screens that deal with group codes and account types have in common.
#pragma once

#include "classes/controls/a_combobox.h"
#include "classes/controls/buttons.h"
#include "core/accounts.h"

namespace classes {

// The selected client's ten sets of group codes, by their numbers.
struct GroupList : a_combobox {
    explicit GroupList(int chosen = 1);
};

// The account types in their order; the first one is chosen.
class AccountTypeList : public a_combobox {
   public:
    AccountTypeList();
    std::optional<core::AccountType> type() const;  // the chosen one

   private:
    const std::vector<core::AccountType> types_;
};

// "How to use Group Codes?", which opens the page that ships with the program.
struct GroupCodesLink : a_hyperlink {
    GroupCodesLink();
};
void showGroupCodesHelp();
void showShippedPage(const QString& name);  // any of them; says so when it is missing

}  // namespace classes
