// Asked before balances are copied into another book, wherever that is done.
#pragma once

#include "core/ledger/balances.h"

namespace core {

// What becomes of entries that are posted to both books; nobody is asked where there are none. False: the person copies
// nothing.
bool agreeToCopy(const Balances& balances, Balances::Copying& copying);

}  // namespace core
