// The work that every screen asks of the tables.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

// Fills both sides with the same client first.
std::vector<Line> tablesLines(const QString& folder);

}  // namespace bench
