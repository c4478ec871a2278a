// Asked before a trial balance is copied into another book, wherever that is done.
#pragma once

#include <optional>

#include "core/ledger/balances.h"

namespace core {

// What becomes of entries that are posted to both books: nobody is asked where there are none. Nothing: the
// person copies no balances.
std::optional<Balances::SharedEntries> askAboutSharedEntries(const Balances& balances, int fromBook,
                                                             int toBook, Balances::Kind kind);

}  // namespace core
