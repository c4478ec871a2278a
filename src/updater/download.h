// Fetches an update from the first of the maker's three servers that has it. Alt+X ends the run. A file has
// its name in the configuration folder only once it is complete.
#pragma once

#include "updater/run_state.h"

namespace updater {

// Sets llContinueOn when the package has come, and clears llupdaterequired when the program is current.
void go_ftp(RunState& run);
// Whether there is a newer update. It says nothing, and fetches only the descriptor.
bool go_ftp_silently(const RunState& run);
// The older routine, which knows no descriptor.
void get_mem(RunState& run);

// What downloads have left whose updater was killed.
void eraseUnfinishedDownloads(const RunState& run);

}  // namespace updater
