// What TRANSACTIONS_JOURNAL_ENTRIES_LISTING gets: the journal of the calling list, and its order.
#pragma once

#include "classes/messages/windows.h"

namespace transactions {

enum class ListingOrder { REFNO, DESC };

inline std::function<void(const QString& JCODE, ListingOrder)> listJournalEntries =
    [](const QString&, ListingOrder) {
        classes::tellMissing("TRANSACTIONS_JOURNAL_ENTRIES_LISTING");
    };

}  // namespace transactions
