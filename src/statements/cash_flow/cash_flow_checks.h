// What a statement of cash flows needs of a client: closing accounts, a cash-flow code on every account of
// the balance sheet, and cash.
#pragma once

#include <functional>

#include "statements/financial/statement_rows.h"

namespace statements {

// False while a colleague has the closing accounts open.
bool lacksClosingAccount(const QString& stem);

// Tells what is wrong, and of the accounts that count as cash because of their group. Those without a code
// can be previewed, after `makeRoom`; `book` is for the head of that list. `department` is empty where the rows are
// all accounts.
bool canShowCashFlows(const StatementRows& rows, const QString& department, const QString& book,
                      const std::function<void()>& makeRoom);

}  // namespace statements
