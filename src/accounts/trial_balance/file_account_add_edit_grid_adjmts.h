// Which of the journal entries that adjust an account in a book is to be edited? With exactly one line
// there is nothing to ask, and it answers without being shown.
#pragma once

#include "accounts/chart_run.h"
#include "classes/a_form.h"
#include "classes/lists/rows_grid.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS : public classes::a_form {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS(const QString& lcACNO, int book);

    std::optional<ChosenEntry> chosen;

   private:
    void choose();

    classes::RowsGrid* const grdAdjustments;
};

}  // namespace accounts
