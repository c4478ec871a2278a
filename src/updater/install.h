// The steps in which the updater works on the program folder, with what it says when they fail.
#pragma once

#include <chrono>

#include "updater/package/package.h"
#include "updater/run_state.h"

namespace updater {

// For the program to end, which has only just started the updater. Tests have less of it.
inline std::chrono::milliseconds patienceWithProgram{5000};

// Finishes or undoes an installation that was cut short; ends the run when that cannot be done.
void mendProgramFolder(const QString& programFolder);

// False: the program is as new already. It ends the run when it fails, or throws Refused.
bool install(RunState& run, const Package& package);

bool becomesFree(const QString& programFile);  // within that patience

}  // namespace updater
