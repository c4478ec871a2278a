// The working reports of the full client, from the button to a text file, beside the program `ledger`.
#pragma once

#include "beside_ledger.h"

namespace bench {

std::vector<Line> workingReportLines(const BesideLedger& books);

// Prints the most memory that the program has while it writes the whole general ledger as a PDF.
void printLedgerMemory(const BesideLedger& books);

}  // namespace bench
