// The first page of the account screen: an account's amounts in each of the client's books, its
// workpaper references and its prior years.
#pragma once

#include <QGridLayout>

#include "accounts/account_page.h"
#include "core/book_fields.h"

namespace accounts {

class BalancesPage : public AccountPage {
   public:
    BalancesPage(QWidget& page, const tables::Table& COA);

    classes::a_commandbutton* const cmdViewTrans;
    classes::a_commandbutton* const cmdViewJournal;

    void show(const tables::Record& account, Status status);
    bool canAddUp(const tables::Record& account) const;  // false: an amount is damaged

   private:
    struct Book {
        core::BookFields fields;
        classes::a_numberbox *BB, *TR, *TB, *JE, *EB;
        classes::a_textbox* WPREF;
    };
    void addCaptions(QGridLayout& grid);
    void addBook(QGridLayout& grid, const tables::Table& COA, int book);
    void openPriorYears(bool areOpen);

    classes::a_commandbutton* const cmdEditPY;
    std::vector<Book> books_;
    std::vector<classes::a_numberbox*> priorYears_;
};

}  // namespace accounts
