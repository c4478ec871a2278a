// The account screen: the chart of accounts, one account at a time, with its balances, group codes and
// supporting document. Accounts are added, edited and deleted here.
#pragma once

#include "accounts/account_screen.h"
#include "accounts/account_sort.h"
#include "classes/controls/document_box.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT : public AccountScreen {
    Q_OBJECT

   public:
    // "ADD" begins a new account, and an account's number its edit; with either there is a way back to
    // the Visual Trial Balance. `which` tells the account, should two have that number.
    explicit FILE_ACCOUNT_ADD_EDIT(const QString& lcDefaultAccount = {},
                                   tables::RecordNumber which = 0);

    // The number of the current account, when that way was taken, and its record.
    std::optional<QString> backToGridWith;
    tables::RecordNumber backToRecord = 0;

   protected:
    void shown() override;
    void refreshed() override;
    QWidget* seeker() const override { return lstAccounts; }
    void markInLists(int row) override;

   private:
    QLayout* makeLists();
    void addPages();
    QWidget* makeWayBack();

    std::optional<tables::Record> wantedAccount() const;
    void populate_listbox();
    void fillJumps();
    void jump_to(int item);

    const QString dowhat;
    const tables::RecordNumber which_;
    Status shownAs_ = Status::DEFAULT;
    AccountSort sort_;
    std::vector<AccountSort::Jump> jumps_;

    classes::a_listbox *lstSortBy, *lstJumpTo;
    classes::a_grid* lstAccounts;
    classes::DocumentBox* document_;
    classes::a_commandbutton* cmdGridView;
};

}  // namespace accounts
