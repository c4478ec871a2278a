// How a screen passes on to a command of the menu: the File Listing to Locate Data Files, and back.
#pragma once

#include <optional>

#include "classes/option_codes.h"

namespace classes {

// It runs when the present command has come to its end; not when that is abandoned.
void queueOption(OptionCode code);
std::optional<OptionCode> takeQueuedOption();  // the earliest; for the dispatcher, and for tests

}  // namespace classes
