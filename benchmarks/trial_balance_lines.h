// The Visual Trial Balance and the account summary of the full client beside `ledger balance`, and a group
// code for all of his accounts beside one such update in SQLite.
#pragma once

#include "beside_ledger.h"

namespace bench {

std::vector<Line> trialBalanceLines(const BesideLedger& books);

}  // namespace bench
