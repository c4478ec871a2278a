#pragma once

#include <QString>

namespace accounts {

// Runs the screens of the chart of accounts one after another as they ask for each other, beginning with
// COA_ADD_EDIT or COA_GRID. chart_run.h says what they hand over.
void chart_of_accounts(const QString& lcDoForm);

}  // namespace accounts
