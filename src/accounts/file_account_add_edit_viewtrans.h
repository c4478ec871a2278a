// The cash lines of one account, a book at a time.
#pragma once

#include "accounts/account_view.h"
#include "tables/table.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT_VIEWTRANS : public AccountView {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ADD_EDIT_VIEWTRANS(const QString& lcAcctInfo, tables::RowList TRANS);

   private:
    void showBook();
    void showJournal();

    tables::RowList lines_;            // without those that are shown: there may be very many
    std::vector<std::size_t> places_;  // of these among them
    const tables::Table JRLS;
    classes::a_books* const cboBook;
    classes::a_textbox* const txtJournalDesc;
    classes::a_numberbox* const txtTotal;
};

}  // namespace accounts
