#pragma once

namespace shell {

void nameSupportScreens();  // System Information, and all of the shell that only its console reaches

}  // namespace shell
