#pragma once

namespace shell {

// What remains to be done when the user or the system ends the program: temporary files go, a changed
// client file is archived where that is wished, and window and pane remember their places. A step that
// fails keeps none of the others from being taken.
void ON_SHUTDOWN();

}  // namespace shell
