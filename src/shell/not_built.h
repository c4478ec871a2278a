// Screens that the shell opens and reads an answer from, and that are not in this version yet. Each says
// so, and answers as if it had been cancelled.
#pragma once

#include "classes/messages/windows.h"

namespace shell {

// True: the option goes on.
inline std::function<bool(const QString& option, const QString& caution)> BACKUP_ASK =
    [](const QString&, const QString&) { return classes::tellMissing("BACKUP_ASK"), false; };

// The client file that was consolidated into; empty when there is none.
inline std::function<QString()> FILE_ACCOUNTS_CONSOLIDATE = [] {
    return classes::tellMissing("FILE_ACCOUNTS_CONSOLIDATE"), QString();
};

// True: the archive copy is selected all the same.
inline std::function<bool()> warnOfArchiveCopy = [] {
    return classes::tellMissing("FILE_ARCHIVE_TEMP_MSG"), false;
};

}  // namespace shell
