// The account screen: the chart of accounts, one account at a time, with its balances, group codes and
// supporting document. Accounts are added, edited and deleted here.
//
// A save writes only what was changed on the screen, so what other workstations post meanwhile stays.
#pragma once

#include "accounts/account_sort.h"
#include "accounts/balances_page.h"
#include "accounts/groups_page.h"
#include "classes/controls/document_box.h"
#include "classes/entry_screen.h"
#include "core/accounts.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT : public classes::EntryScreen {
    Q_OBJECT

   public:
    // "ADD" begins a new account, and an account's number its edit; with either there is a way back to
    // the Visual Trial Balance.
    explicit FILE_ACCOUNT_ADD_EDIT(const QString& lcDefaultAccount = {});

    // The number of the current account, when that way was taken.
    std::optional<QString> backToGridWith;

   protected:
    void shown() override;
    void Activate() override;
    void refreshed() override;
    void setDefaults(tables::Record& account) override;
    void begun() override;
    bool verify_data() override;
    tables::RecordNumber writeRecord() override;
    tables::Written write(tables::Record& account, tables::Edit::Against against) override;
    void saved(Status) override;
    bool mayDelete() override;
    bool confirmDelete() override;
    bool erase() override;
    void print() override;

   private:
    QLayout* makeLists();
    QLayout* makeFields();
    QWidget* makePages();
    QWidget* makeWayBack();

    void populate_listbox();
    void fillJumps();
    void jump_to(int item);
    void refresh_data();

    bool isNumberFree();
    void refuseNumber(const tables::Record& other);

    void viewTransactions();
    void viewJournalEntries();
    void viewGroup();
    void runView(classes::a_form& view, bool takesMyPlace);

    const tables::Table& COA = edit.table();
    const QString dowhat;
    const std::vector<core::AccountType> types_ = core::accountTypes();
    GroupCodes codes_;
    std::optional<core::AccountType> chosenType_;  // in this add or edit
    AccountSort sort_;
    std::vector<AccountSort::Jump> jumps_;
    tables::RecordNumber listed_ = 0;  // so many records the chart had when the list was made

    classes::a_listbox *lstSortBy, *lstJumpTo;
    classes::a_grid* lstAccounts;
    classes::a_textbox *txtACNO, *txtACName;
    classes::a_pageframe* pgfAccounts;
    std::optional<BalancesPage> balances_;
    std::optional<GroupsPage> groups_;
    classes::DocumentBox* document_;
    classes::a_commandbutton* cmdGridView;
};

}  // namespace accounts
