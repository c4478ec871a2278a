// The older account listing sorts and searches the full client's 20,000 accounts, beside the opening of
// the account screen on them.
#pragma once

#include "beside_ledger.h"

namespace bench {

std::vector<Line> accountListingLines(const BesideLedger& books);

}  // namespace bench
