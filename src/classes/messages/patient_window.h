// For a wait that is short as a rule: a window with Cancel comes up only after a few seconds.
#pragma once

#include <functional>

namespace classes {

// What it answers is asked now and then while somebody waits; false is Cancel. The window goes with it.
std::function<bool()> patientWindow(const QString& title, const QString& text);

}  // namespace classes
