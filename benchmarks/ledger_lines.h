#pragma once

#include <QString>
#include <vector>

#include "compare.h"

namespace bench {

// What the ledger does, beside the same work in SQLite. Both make their files in `folder`.
std::vector<Line> ledgerLines(const QString& folder);

}  // namespace bench
