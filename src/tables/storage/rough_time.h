// Time that costs next to nothing to ask for, exact to some milliseconds.
#pragma once

#include <chrono>

namespace tables {

std::chrono::milliseconds roughTime();  // since some moment in the past

// For tests alone: they set the clock ahead instead of waiting.
inline std::chrono::milliseconds clockIsAhead{};

// How long what was read without a lock, or before it was given back, is good for display.
constexpr auto Trust = std::chrono::milliseconds(50);

}  // namespace tables
