// Screens that the shell opens and reads an answer from, and that are not in this version yet. Each says
// so, and answers as if it had been cancelled.
#pragma once

#include "classes/messages/windows.h"

namespace shell {

// The client file that was consolidated into; empty when there is none.
inline std::function<QString()> FILE_ACCOUNTS_CONSOLIDATE = [] {
    return classes::tellMissing("FILE_ACCOUNTS_CONSOLIDATE"), QString();
};

}  // namespace shell
