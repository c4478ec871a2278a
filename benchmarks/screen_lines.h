// What a person waits for in the screens of accounts, balances and entries: from his key until all is
// painted. "Ours" is the full client of full_client.h, "theirs" the sample client.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

// There must be a configuration; `sample` is the client that has come with it.
std::vector<Line> screenLines(const QString& sample);

}  // namespace bench
