// Backup, restore and the end of the year for a full client: beside zip, unzip and SQLite.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

std::vector<Line> housekeepingLines(const QString& folder);  // which it makes

}  // namespace bench
