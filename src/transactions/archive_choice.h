// What TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE answers. It gets the code of the journal whose archived
// entries it offers.
#pragma once

#include "classes/messages/windows.h"
#include "core/ledger/archived_entries.h"

namespace transactions {

struct ArchiveChoice {
    bool llSelectIt = false;
    bool llIncludeAmts = false;
    core::ArchivedEntry entry = {};
};

inline std::function<ArchiveChoice(const QString& JCODE)> chooseArchivedEntry = [](const QString&) {
    classes::tellMissing("TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE");
    return ArchiveChoice();
};

}  // namespace transactions
