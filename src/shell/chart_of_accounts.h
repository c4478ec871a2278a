// Runs the screens of the chart of accounts one after another, as they ask for each other.
// accounts/chart_run.h says what they hand over.
#pragma once

#include <functional>

#include "accounts/chart_run.h"
#include "transactions/transactions_journal_entries.h"

namespace shell {

// Answers its lcCallForm.
QString runJournalEntries(const transactions::TRANSACTIONS_JOURNAL_ENTRIES::Start& start);

// A test of the ways between them puts its own in their place.
struct ChartScreens {
    std::function<decltype(accounts::runVisualTrialBalance)> grid = accounts::runVisualTrialBalance;
    std::function<decltype(accounts::pickAdjustment)> adjustment = accounts::pickAdjustment;
    std::function<decltype(runJournalEntries)> entries = runJournalEntries;
};

// Begins with COA_ADD_EDIT or COA_GRID.
void chart_of_accounts(const QString& lcDoForm, const ChartScreens& screens = {});

}  // namespace shell
