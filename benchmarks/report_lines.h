// The work of printing a large working trial balance into a PDF, beside LibreOffice.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

// None where LibreOffice is not installed.
std::vector<Line> reportLines(const QString& folder);

// Prints the most memory that the program has had after reports of more and more rows, so it comes
// before all other work.
void printReportMemory(const QString& folder);

}  // namespace bench
