// Tables that are needed alone, for packing, emptying or changing them. What holds for the moment of
// asking may have changed by the time of the next opening: who needs the table right away opens it.
#pragma once

#include <QString>

#include "tables/table.h"

namespace core {

// Can the table be opened exclusively? Says that somebody else may be using it when it cannot. Whoever
// asks has closed it himself.
bool OpenExcl(const QString& lcFile, bool llShowErrMsg = true);
void tellNotExclusive(const QString& file = {});  // those words, and which file it is

// --- No screen calls these; they belong to the system and stay.

// The table, open exclusively; no table when the file cannot be written at all. ".dbf" is added to a
// name without an extension. Somebody who has the table open brings up the question whether to try
// again.
tables::Table OpenExclusive(QString lcDataFile);

// Other than its name says: the table, open for shared use, or no table when that fails for whatever
// reason.
tables::Table IsFileOpenExcl(const QString& lcFile);

}  // namespace core
