#pragma once

namespace shell {

// What remains to be done when the user or the system ends the program: temporary files go, and a
// changed client file is archived where that is wished.
void ON_SHUTDOWN();

}  // namespace shell
