// The statements of the full client, from the button to a text file, beside the program `ledger`.
#pragma once

#include "beside_ledger.h"

namespace bench {

std::vector<Line> statementLines(const BesideLedger& books);

}  // namespace bench
