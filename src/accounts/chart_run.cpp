#include "accounts/chart_run.h"

#include "accounts/trial_balance/file_account_add_edit_grid.h"
#include "accounts/trial_balance/file_account_add_edit_grid_adjmts.h"

namespace accounts {

ChartRun runVisualTrialBalance(const ChartRun& run) {
    FILE_ACCOUNT_ADD_EDIT_GRID screen(run);
    screen.run();
    return screen.next;
}

std::optional<ChosenEntry> pickAdjustment(const QString& lcDefaultAccount, int lnVTB_Book) {
    FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS picker(lcDefaultAccount, lnVTB_Book);
    picker.run();
    return picker.chosen;
}

}  // namespace accounts
