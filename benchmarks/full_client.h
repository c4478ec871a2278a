// The sample client, grown as large as a client can be.
#pragma once

#include <QString>

#include "client.h"

namespace bench {

// A copy of `sample` with 20,000 accounts, of which the new ones come after its own by number. Cash
// transactions and journal entries have as many lines as leave room for one more entry; each of the new
// ones has a line for the account 1001, or for 1056. The group FIXED has 500 more accounts.
void makeFullClient(const QString& sample, const QString& stem, int lines = Lines);

}  // namespace bench
