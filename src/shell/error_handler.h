// What becomes of an error that no step of a command can deal with. A file that is busy or denied may be
// tried again; anything else is a fault of the program, which is logged and ends it.
#pragma once

#include "shell/error_log.h"

namespace shell {

// Comes back only when a file is to be tried again. No to that throws core::Abandoned.
void ErrorHandler2(const Fault& fault);

// --- No screen calls this one; it belongs to the system and stays.

// The older handler: it writes no log, and lets the user go on if he dares.
void ErrorHandler(const Fault& fault);

}  // namespace shell
