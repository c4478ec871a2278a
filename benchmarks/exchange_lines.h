// Import, export and consolidation of a large chart beside SQLite, and reading a workbook beside
// LibreOffice.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

std::vector<Line> exchangeLines(const QString& folder, bool withOffice);

}  // namespace bench
