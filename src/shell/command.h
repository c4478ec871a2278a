// Where commands begin, and where the errors end that none of their steps can deal with.
#pragma once

#include <functional>
#include <source_location>

#include "tables/error.h"

namespace shell {

// Runs it; false when it did not come to its end. A file that can't be read or written is told of, and
// a command that the user or the system's end has abandoned ends silently: the program goes on. Any
// other error is a fault, which ends the program (error_handler.h); its log then has `what` and `where`.
bool runCommand(const std::function<void()>& command, const QString& what = {},
                const std::source_location& where = std::source_location::current());

// The busy question of all tables: another program has a file, or the user has no rights to it. No
// abandons the running command.
bool askToRetry(const tables::TableError& error);

}  // namespace shell
