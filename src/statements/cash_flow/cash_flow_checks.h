// What a statement of cash flows needs of a client: closing accounts, a cash-flow code on every account of
// the balance sheet, and cash.
#pragma once

#include <QStringList>
#include <functional>

#include "statements/financial/statement_rows.h"

namespace statements {

// Their numbers; where there are none, that in the profile's older field. The table is not kept open: Client
// Information wants it for itself.
QStringList closingAccounts(const QString& stem);
// False while a colleague has them open.
bool lacksClosingAccount(const QString& stem);

// Tells what is wrong, and of the accounts that count as cash because of their group. Those without a code
// can be previewed, after `makeRoom`; `book` is for the head of that list.
bool canShowCashFlows(const StatementRows& rows, const QString& book,
                      const std::function<void()>& makeRoom);

}  // namespace statements
