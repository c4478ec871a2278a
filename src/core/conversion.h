// Before a client file is selected: is it whole, and has it the layout of this release? Files of
// older releases are converted, all of their tables or none.
#pragma once

#include <QString>

namespace core {

// May the file be selected as far as its tables go? Says what is missing; builds missing indexes.
bool ALL_FILES_PRESENT(const QString& stem);
// Has every table the current layout, or has it now?
bool CORRECT_VERSION(const QString& stem);
// The release that wrote the file: "6.0" ... "1.0", "N" for a newer one, empty for an unknown one.
QString GetVersionB1(const QString& stem);

}  // namespace core
