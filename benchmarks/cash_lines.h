// The cash screen on the full client, with 10,000 payees stored, beside the sample client with a few; and
// the listing of all receipts beside the register of `ledger`.
#pragma once

#include "beside_ledger.h"

namespace bench {

std::vector<Line> cashLines(const BesideLedger& books, const QString& sample);

}  // namespace bench
