// What a person waits for who has a whole drive searched for client files.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

// The other side is the system's `find`. The files are made in `folder` when they are first needed.
std::vector<Line> locateLines(const QString& folder);

}  // namespace bench
