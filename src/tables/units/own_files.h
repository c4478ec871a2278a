// Others write to the folder as well, so a side file may be anybody's work.
#pragma once

#include "tables/table_rules.h"
#include "tables/units/side_file.h"

namespace tables {

// Does it name only files of its own set? A renaming names those of two sets, and stands in the side
// files of both.
bool keepsToItsSet(const SideFile& side, const TableSet& set);

}  // namespace tables
