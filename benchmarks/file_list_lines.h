// What a person with many clients waits for who opens the File Listing once more.
#pragma once

#include <QString>

#include "compare.h"

namespace bench {

// All that the list does before its window is drawn. The other side reads the dates of the charts. The
// clients are made in `folder`; selectionLines() has prepared the user before.
std::vector<Line> fileListLines(const QString& folder);

}  // namespace bench
