// Time that costs next to nothing to ask for, exact to some milliseconds.
#pragma once

#include <chrono>

namespace tables {

std::chrono::milliseconds roughTime();  // since some moment in the past

// How long what was read without a lock, or before it was given back, is good for display.
constexpr auto Trust = std::chrono::milliseconds(50);

}  // namespace tables
