// What TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE answers. It gets the code of the journal whose archived
// entries it offers.
#pragma once

#include "core/archived_entries.h"

namespace transactions {

struct ArchiveChoice {
    bool llSelectIt = false;
    bool llIncludeAmts = false;
    core::ArchivedEntry entry = {};
};

}  // namespace transactions
