#pragma once

#include <QString>

namespace platform {

// Over a file that is there, whole or not at all; the copy keeps the date and the right to be run. A link
// is replaced, and what it leads to stays as it is: others may be able to write the folder.
bool copyFile(const QString& from, const QString& to);

}  // namespace platform
