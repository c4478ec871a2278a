#include "shell/chart_of_accounts.h"

#include "accounts/file_account_add_edit.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "shell/follow_client.h"

namespace shell {

using accounts::ChartRun;
using transactions::TRANSACTIONS_JOURNAL_ENTRIES;

namespace {

void runAccountScreen(ChartRun& run) {
    accounts::FILE_ACCOUNT_ADD_EDIT screen(run.lcDefaultAccount, run.lnVTB_Record);
    screen.run();
    run.lcCallForm = screen.backToGridWith ? accounts::COA_GRID : QString();
    run.lcDefaultAccount = screen.backToGridWith.value_or(QString());
    run.lnVTB_Record = screen.backToRecord;
}

QString adjustAccount(const ChartRun& run, const ChartScreens& screens) {
    if (run.lcMode == "ADD")
        return screens.entries(
            {.mode = run.lcMode, .refacno = run.lcDefaultAccount, .book = run.lnVTB_Book});
    const auto entry = screens.adjustment(run.lcDefaultAccount, run.lnVTB_Book);
    return entry ? screens.entries({run.lcMode, entry->REFNO, entry->JCODE, entry->HTNO})
                 : QString();
}

}  // namespace

QString runJournalEntries(const TRANSACTIONS_JOURNAL_ENTRIES::Start& start) {
    TRANSACTIONS_JOURNAL_ENTRIES screen(core::selectedClient().gcFileSelected, start);
    screen.run();
    return screen.lcCallForm;
}

void chart_of_accounts(const QString& lcDoForm, const ChartScreens& screens) {
    ChartRun run{.lcCallForm = lcDoForm, .lnVTB_Book = core::selectedClient().gnDefBook};
    for (;;) {
        followClient();  // no screen is open now
        core::followCheckout();
        if (run.lcCallForm == accounts::COA_ADD_EDIT)
            runAccountScreen(run);
        else if (run.lcCallForm == accounts::COA_GRID)
            run = screens.grid(run);
        else if (run.lcCallForm == accounts::JOURNAL_ENTRIES)
            run.lcCallForm = adjustAccount(run, screens);
        else
            return;
    }
}

}  // namespace shell
