// The daily commands of the full client on a network share, where each access to a file takes longer,
// beside the same on a disk.
#pragma once

#include "beside_ledger.h"

namespace bench {

std::vector<Line> shareLines(const BesideLedger& books);

}  // namespace bench
