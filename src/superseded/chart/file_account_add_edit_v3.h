// The account screen's third version: the first two pages of the current one, beside a plain list of the
// accounts' numbers.
#pragma once

#include "superseded/chart/older_account_screen.h"

namespace superseded {

class file_account_add_edit_v3 : public OlderAccountScreen {
    Q_OBJECT

   public:
    file_account_add_edit_v3();

   private:
    void shown() override;
    void refreshed() override;
    QWidget* seeker() const override { return lstAccounts; }
    void markInLists(int row) override { lstAccounts->goToRow(row); }

    classes::a_grid* const lstAccounts;
};

}  // namespace superseded
