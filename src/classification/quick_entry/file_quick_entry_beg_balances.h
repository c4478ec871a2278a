// The oldest screen for beginning and prior-year balances: one account at a time, its balance typed with
// its sign and stored as the box is left. No menu opens it.
#pragma once

#include "classification/quick_entry/one_balance_screen.h"

namespace classification {

class FILE_QUICK_ENTRY_BEG_BALANCES : public OneBalanceScreen {
    Q_OBJECT

   public:
    FILE_QUICK_ENTRY_BEG_BALANCES();

   private:
    void showValues() override;
    void keyPressEvent(QKeyEvent* event) override;

    classes::a_numberbox *const txtBB, *const txtCurrent;
    QLabel *lblBB, *lblCurrent;
};

}  // namespace classification
