// The list of accounts on the account screen. Typing in it leads to the account that begins so, in what
// the list is sorted by.
#pragma once

#include "classes/lists/a_grid.h"
#include "classes/lists/record_list.h"

namespace accounts {

classes::a_grid* makeAccountList(classes::RecordList& accounts);

}  // namespace accounts
