// The dispatcher. Every command of menu, toolbar and Quick Access pane begins here: toolbar and pane
// make room, it runs, they come back, and the status panel shows what it has changed.
#pragma once

#include <functional>

#include "shell/options.h"

namespace shell {

// Comes back when the option has ended, and those that it has queued. Throws nothing.
void APP_MENU(OptionCode lcMMOption);
void runOptionCommand(const QString& command);  // a stored one; any other text does nothing
// A step of the start that could not be taken yet, such as loading a configuration that was busy.
void beforeNextOption(std::function<void()> step);
// One that has no code; `what` names it in the error log.
void runAsOption(const std::function<void()>& command, const QString& what = {});

}  // namespace shell
