// What a person is told when a table has refused, wherever the screen has no words of its own.
#pragma once

#include "core/asking.h"
#include "tables/error.h"

namespace core {

// That it could not be done, why, and with which file; or that it may have been done. A screen with words
// of its own leaves an error that `mayBeWritten()` to these.
Message troubleMessage(const tables::TableError& error);
void tellTrouble(const tables::TableError& error);

}  // namespace core
