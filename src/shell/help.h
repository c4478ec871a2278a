#pragma once

namespace shell {

// ZRV.CHM where it lies beside the program and the system can show it, else the page ZRV.HTM.
void openHelp();

}  // namespace shell
