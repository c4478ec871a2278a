// The lines that one account has in journal entries: of one journal, and posted to a book or not.
#pragma once

#include "accounts/account_view.h"
#include "tables/record.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL : public AccountView {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL(const tables::Record& account, tables::RowList JE_CURSOR);
    ~FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL() override;

   protected:
    void shown() override { showLines(); }

   private:
    void showLines();
    void print();

    const tables::RowList lines_;
    const tables::Record account_;
    classes::a_combobox* const cboJRL;
    classes::a_books* const cboBook;
    classes::a_numberbox *txtDebit, *txtCredit, *txtNet;
};

}  // namespace accounts
