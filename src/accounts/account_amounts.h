// The boxes in which an account has something in each of the client's books: its balances, its workpaper
// references and its prior years. They are placed in grids with the captions in column 0 and a column for
// each book, wherever a screen wants them.
#pragma once

#include <QGridLayout>

#include "accounts/account_page.h"
#include "core/book_fields.h"

namespace accounts {

// What these fields of the account come to; asterisks when one of them is damaged.
void showSum(classes::a_numberbox& box, const tables::Record& account,
             std::initializer_list<const tables::Field*> fields);

class AccountAmounts : public AccountPage {
   public:
    struct Style {
        int shortenedHeading =
            22;  // what is left of a book's description of more than 25 characters
        const char* mask = classes::a_numberbox::Total;
        const char* adjusted = "Adjusted Trial Balance";
        const char* references = "WP Ref #'s";
        const char* editPriorYears = "Edit Prior &Years";
        bool namesBlankYears = true;  // "Prior Year #3" where the client has no caption
    };
    AccountAmounts(const tables::Table& COA, Style style);

    // The rows of the balances. Rules stand over the two sums.
    enum Row { Beginning, Cash, FirstRule, Trial, Entries, SecondRule, Adjusted, BalanceRows };
    static constexpr int PriorYears = 10;

    // From this row on. The first book brings the captions; the Tab key follows the order of the calls.
    void addHeading(QGridLayout& grid, int row, int book);
    void addBalances(QGridLayout& grid, int row, int book);
    void addReference(QGridLayout& grid, int row, int book);
    void addPriorYears(QGridLayout& grid, int row, int book);
    // Afterwards: the books' columns become equally wide, and the lines as close as those of a list.
    static void tighten(QGridLayout& grid);

    classes::a_commandbutton* const cmdEditPY;

    void show(const tables::Record& account, Status status);
    bool canAddUp(const tables::Record& account) const;  // false: an amount is damaged

   private:
    struct Book {
        core::BookFields fields;
        classes::a_numberbox *BB, *TR, *TB, *JE, *EB;
    };
    void openPriorYears(bool areOpen);

    const tables::Table COA;
    const Style style_;
    std::vector<Book> books_;
    std::vector<classes::a_textbox*> references_;
    std::vector<classes::a_numberbox*> priorYears_;
};

}  // namespace accounts
