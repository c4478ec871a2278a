#pragma once

namespace shell {

// ZRV.CHM where it lies beside the program and the system can show it, else the page ZRV.HTM: in a window of
// ours where the system has no browser.
void openHelp();

}  // namespace shell
