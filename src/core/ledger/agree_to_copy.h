// Asked before balances are copied into another book, wherever that is done:
//
//     Balances::Copying copying{from, into, kind};
//     do
//         if (!agreeToCopy(balances, copying)) return;
//     while (balances.copy(copying) == Written::ChangedMeanwhile);
#pragma once

#include "core/ledger/balances.h"

namespace core {

// What becomes of entries that are posted to both books, and whether the balances may go that the other book has
// already. Nobody is asked where there are none. False: the person copies nothing.
bool agreeToCopy(const Balances& balances, Balances::Copying& copying);

}  // namespace core
