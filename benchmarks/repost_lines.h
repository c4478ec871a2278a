// The work of repairing the balances of a full client file.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

std::vector<Line> repostLines(const QString& folder);

}  // namespace bench
