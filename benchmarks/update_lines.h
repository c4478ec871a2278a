// An update of 50 MB from a server on loopback: download, check and installation.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

// The other side is curl and unzip on the same file. All lies in `folder`, and is made at the first call.
std::vector<Line> updateLines(const QString& folder);

}  // namespace bench
