// The beginning balances of a book, or those of one of its prior years, typed into one grid over all
// accounts. They are saved when the person leaves, turns to another book or year, or copies them.
#pragma once

#include "classes/a_form.h"
#include "classes/lists/a_entrygrid.h"
#include "classification/typed_balances.h"

namespace classification {

class FILE_QUICK_ENTRY_BEG_BALANCES3 : public classes::a_form {
    Q_OBJECT

   public:
    explicit FILE_QUICK_ENTRY_BEG_BALANCES3(const QString& stem);

   private:
    void shown() override { enterGrid(); }
    void QueryUnload() override;
    void keyPressEvent(QKeyEvent* event) override;

    QLayout* makePickers();
    void enterAmounts(const char* column, const char* name);
    QWidget* makeNetIncome();
    QLayout* makeTotals();
    QLayout* makeButtons();

    void refresh_cursor(int book, int year);
    void showTotals();
    void enterGrid(const char* column = "D_AMT");
    const char* columnInHand() const;
    void returnToCell() { enterGrid(columnInHand()); }
    void picked();
    // False: what was typed is neither saved nor given up, and has to stay.
    bool update_accounts(bool llConfirm = true);
    bool write();
    bool writesOver(const std::vector<TypedBalances::Overtaken>& overtaken);  // false: has asked

    void runInstead(classes::a_form& dialog);
    void addAccount();
    void editAccount();
    void copyBalances();

    const tables::Table COA;
    TypedBalances balances_;

    classes::a_books* const cboBook;
    classes::a_period* const cboYear;
    classes::a_entrygrid* const grdCOA;
    classes::a_numberbox *txtDebits, *txtCredits, *txtDiffDebits, *txtDiffCredits;
    classes::a_numberbox *txtBSNI, *txtISNI, *txtDiffNetIncome;
};

}  // namespace classification
