// An older screen for beginning and prior-year balances: one account at a time, with a box for a debit and
// one for a credit. Enter stores; the keys N, P, F and L lead through the chart. No menu opens it.
#pragma once

#include "classification/quick_entry/one_balance_screen.h"
#include "classification/quick_entry/sided_entry.h"

namespace classification {

class FILE_QUICK_ENTRY_BEG_BALANCES2 : public OneBalanceScreen {
    Q_OBJECT

   public:
    FILE_QUICK_ENTRY_BEG_BALANCES2();

   private:
    QLayout* makeKeyHints();
    void showValues() override;
    void openSide();
    classes::a_numberbox& openBox() const;
    bool eventFilter(QObject* box, QEvent* event) override;
    bool storeOpenSide();
    void process_entry();
    void keyPressEvent(QKeyEvent* event) override;
    void copyBalances();

    SidedEntry entry_;
    classes::a_numberbox *const txtBBDebit, *const txtBBCredit;
    classes::a_numberbox *const txtCurrentDebit, *const txtCurrentCredit;
    QLabel *lblDebit, *lblCurrent;
    classes::a_label* const lblCurrentCredit;
};

}  // namespace classification
