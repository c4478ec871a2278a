// What a person waits for from the command line to the working menu, the splash aside.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

// The other side opens an empty Qt window. Both are processes whose programs lie in `programs`; they
// run on the display where there is one. The user's profile is made in `folder`.
std::vector<Line> startLines(const QString& programs, const QString& folder);

}  // namespace bench
