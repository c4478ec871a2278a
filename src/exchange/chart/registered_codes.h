// The group codes that accounts bring into a client file. A code that is not registered there is in no
// lookup, and its accounts are missing in the Groups Listing.
#pragma once

#include <deque>
#include <vector>

#include "tables/table.h"

namespace exchange {

// The client's list of codes (LUPS), and behind it those of these accounts that it lacks. Nothing when it has
// them all. Once it is written, `LUPS` must be closed.
std::deque<tables::Record> withCodesOf(const std::vector<tables::Record*>& chart,
                                       const tables::Table& LUPS);

}  // namespace exchange
