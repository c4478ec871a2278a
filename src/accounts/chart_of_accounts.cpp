#include "accounts/chart_of_accounts.h"

#include "accounts/chart_run.h"
#include "classes/screens.h"
#include "core/selected_client.h"

namespace accounts {

using classes::runScreen;

namespace {

void runAccountScreen(ChartRun& run) {
    const QVariant account = runScreen("FILE_ACCOUNT_ADD_EDIT", {run.lcDefaultAccount});
    run.lcCallForm = account.isValid() ? COA_GRID : QString();
    run.lcDefaultAccount = account.toString();
}

void runVisualTrialBalance(ChartRun& run) {
    run = runScreen(
              "FILE_ACCOUNT_ADD_EDIT_GRID",
              {run.lcDefaultAccount, QString::number(run.lnVTB_Book),
               run.llVTB_Filter ? "true" : "false", QString::number(run.VTB_FIELD), run.VTB_VALUE})
              .value<ChartRun>();
}

void runJournalEntries(ChartRun& run) {
    const QStringList which =
        run.lcMode == "ADD" ? QStringList{run.lcDefaultAccount}
                            : runScreen("FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS",
                                        {run.lcDefaultAccount, QString::number(run.lnVTB_Book)})
                                  .toStringList();
    run.lcCallForm = which.isEmpty()
                         ? QString()
                         : runScreen(JOURNAL_ENTRIES, QStringList{run.lcMode} + which).toString();
}

}  // namespace

void chart_of_accounts(const QString& lcDoForm) {
    ChartRun run{.lcCallForm = lcDoForm, .lnVTB_Book = core::selectedClient().gnDefBook};
    for (;;) {
        if (run.lcCallForm == COA_ADD_EDIT)
            runAccountScreen(run);
        else if (run.lcCallForm == COA_GRID)
            runVisualTrialBalance(run);
        else if (run.lcCallForm == JOURNAL_ENTRIES)
            runJournalEntries(run);
        else
            return;
    }
}

}  // namespace accounts
