// Where commands begin, and where the errors end that none of their steps can deal with.
#pragma once

#include <functional>

#include "tables/error.h"

namespace shell {

// Runs it. An error is told; a command that the user or the system's end has abandoned ends silently.
// Nothing gets past here, so that what follows goes on. False: it did not come to its end.
bool runCommand(const std::function<void()>& command);

// The busy question of all tables: another program has a file, or the user has no rights to it. No
// abandons the running command.
bool askToRetry(const tables::TableError& error);

}  // namespace shell
