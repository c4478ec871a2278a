// The working reports of the full client, from the button to a text file, beside the program `ledger`.
#pragma once

#include "beside_ledger.h"

namespace bench {

std::vector<Line> workingReportLines(const BesideLedger& books);

// Prints the most memory that it takes to write the whole general ledger as a PDF. What is in use before
// belongs to the other benchmarks, and does not count.
void printLedgerMemory(const BesideLedger& books);

}  // namespace bench
