// Before a client file is selected: is it whole, and has it the layout of this release? Files of
// older releases are converted, all of their tables or none.
#pragma once

#include <QString>

#include "tables/error.h"

namespace core {

// May the file be selected as far as its tables go? Says what is missing; builds missing indexes.
bool ALL_FILES_PRESENT(const QString& stem);
// Has every table the current layout, or has it now? For a client file that has passed the test above.
bool CORRECT_VERSION(const QString& stem);
// Runs with the stem after each conversion: the File Listing shows what has changed.
void setAfterConversion(void (*converted)(const QString& stem));
// The release that wrote the file: "6.0" ... "1.0", "N" for a newer one, empty for an unknown one.
// Throws TableError.
QString GetVersionB1(const QString& stem);

// Why a client file is not selected: one of its files is damaged, in use, or no table. Names the copy
// of it, too, that an older release may have left.
void tellUnreadable(const QString& stem, const tables::TableError& error);

}  // namespace core
