// The other accounts that have the same group code as one account, and what they all come to.
#pragma once

#include <array>
#include <optional>

#include "accounts/account_view.h"
#include "tables/record.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT_VIEWGROUP : public AccountView {
    Q_OBJECT

   public:
    // `lnTop`: where its upper edge lies on the desk; without it the view is centred.
    FILE_ACCOUNT_ADD_EDIT_VIEWGROUP(const tables::Record& account, std::optional<int> lnTop = {});

   protected:
    void shown() override;

   private:
    void addTotals();
    void showGroup();
    void showBook();

    const tables::Record account_;
    const std::optional<int> lnTop_;
    classes::a_combobox* const cboGroup;
    classes::a_books* const cboBook;
    // Beginning balance, trial balance, adjusted trial balance.
    std::array<classes::a_numberbox*, 3> own_, totals_;
};

}  // namespace accounts
