#include "accounts/chart_run.h"

#include "classes/messages/windows.h"

namespace accounts {

ChartRun runVisualTrialBalance(const ChartRun&) {
    classes::tellMissing("FILE_ACCOUNT_ADD_EDIT_GRID");
    return {};
}

std::optional<ChosenEntry> pickAdjustment(const QString&, int) {
    classes::tellMissing("FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS");
    return {};
}

}  // namespace accounts
