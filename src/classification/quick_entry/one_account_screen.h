// The frame of the older quick-entry screens, which show one account at a time: its number and name, the
// lookup, the book, the ways through the chart, New, Edit and Done. Tab passes over all of them.
#pragma once

#include "classes/a_form.h"
#include "classes/fields.h"
#include "tables/cursor.h"

namespace classification {

class OneAccountScreen : public classes::a_form {
    Q_OBJECT

   protected:
    OneAccountScreen(const char* name, const QString& caption);

    // Placing the controls. `fields` begins with the account's line and the book.
    classes::Fields* const fields;
    QVBoxLayout* const parts;
    void addButtons(bool withMoves, classes::a_commandbutton* beforeDone = nullptr);
    classes::a_commandbutton* sideButton(const char* name, const QString& caption,
                                         std::function<void()> work);

    bool hasAccount() const { return account_.hasRecord(); }
    const tables::Record& account() const { return account_.record(); }
    int book() const { return book_; }
    void reload();  // shows the account as it is now; the next one when it is gone

    // A list beside the account, with what its choice does.
    void addPicker(const QString& caption, classes::a_combobox* list, std::function<void()> choose);

    enum class Move { Next, Prior, First, Last };
    void move(Move to);
    bool goOn();  // to the next account. False: there is none, and nothing was said

    virtual void showValues() = 0;            // of the account, and puts the cursor into their box
    virtual bool mayLeave() { return true; }  // the account, the book or the screen
    virtual void recount() {}                 // another book, or an account has another type
    virtual void done() { QueryUnload(); }
    QString atFirstAccount = "There is no prior account number.";
    QString nothingToEdit = "There are currently NO accounts in your file to edit!";

    void shown() override;
    void QueryUnload() override;

    const tables::Table COA;
    classes::a_books* const cboBook;

   private:
    bool isThereAny(const QString& ifNot = "There are currently NO accounts in your file!");
    void chooseBook();
    void lookUp();
    void addAccount();
    void editAccount();
    void runInstead(classes::a_form& dialog);

    tables::Cursor account_;
    QPointer<QWidget> cursor_;  // where it stands in the values
    int book_;
    classes::a_textbox *const txtACNO, *const txtACName;
    classes::a_commandbutton* cmdNew = nullptr;
};

}  // namespace classification
