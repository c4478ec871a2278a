#pragma once

#include <QString>

namespace platform {

// Over a file that is there, whole or not at all; the copy keeps the date and the right to be run.
bool copyFile(const QString& from, const QString& to);

}  // namespace platform
