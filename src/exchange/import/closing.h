// How every import ends, once the selected client's files are written: warnings, the summary, the report
// of new accounts, the removal of unused ones, and advice.
#pragma once

#include "exchange/import/account_writer.h"

namespace exchange {

AfterImport closeImport(const Imported& imported, const ClosingSteps& steps, bool llAfterImport);

// Warns when an account's number is longer than the client's numbers are to be, or has not their format.
void check_ac_length(const QString& stem = core::selectedClient().gcFileSelected);

// Deletes the accounts that have no balance in any book or year, and no line in any entry.
void del_no_bal();

void SHOW_REVIEW_REPORTS();

}  // namespace exchange
