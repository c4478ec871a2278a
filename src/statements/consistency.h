// The summary of income goes by account types, its schedules by group codes. Where the codes do not follow
// the types the two may differ, and the person is warned. The financial statements and the compilation
// each have their own rule for that; both take income-statement accounts with ACTNO and GCODE.
#pragma once

#include "statements/sections.h"

namespace statements {

// All accounts of each code that is on several types, by code and type. The two types of cost of goods
// sold may share one.
RowList accountsOfMixedCodes(RowList accounts);

// All accounts of each part that has several codes, in their order. An empty code is one too.
RowList accountsOfMixedParts(const RowList& accounts);

// Warns, previews the accounts under this title, and asks whether to go on. The preview is no part of any
// run.
bool goesOnDespite(const RowList& BADGROUPS, const QString& title);

}  // namespace statements
