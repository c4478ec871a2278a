// The journal-entry report as the journal-entry screen prints it: of the entries that its list shows,
// whichever journal is chosen here, and with the summary in that list's order.
#pragma once

#include "reports/journal_entries/rpt_journal_entries.h"

namespace reports {

struct TRANSACTIONS_JOURNAL_ENTRIES_LISTING : RPT_JOURNAL_ENTRIES {
    // llPTF: it begins with a file as its output, whatever the client's setting is.
    TRANSACTIONS_JOURNAL_ENTRIES_LISTING(const QString& JCODE, ListedEntries::Order order,
                                         bool llPTF = false)
        : RPT_JOURNAL_ENTRIES("TRANSACTIONS_JOURNAL_ENTRIES_LISTING", "Journal Entries",
                              {JCODE, order}) {
        setToFile(llPTF);
    }
};

}  // namespace reports
