// Shows the entries that a journal had in closed years, and lets a person pick one as the pattern of a
// new entry. It writes nothing.
#pragma once

#include "classes/a_form.h"
#include "classes/lists/a_entrygrid.h"
#include "core/ledger/archived_entries.h"
#include "transactions/journal_lines.h"

namespace transactions {

struct ArchiveChoice {
    bool llSelectIt = false;
    bool llIncludeAmts = false;
    core::ArchivedEntry entry = {};  // an empty one where the journal has none
};

class TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE : public classes::a_form {
    Q_OBJECT

   public:
    TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE(const QString& stem, const QString& JCODE);

    ArchiveChoice choice;

   private:
    void addEntries(QBoxLayout& parts);
    void addDetails(QBoxLayout& parts);
    core::ArchivedEntry highlighted() const;
    void refresh_details();
    void select();

    const std::vector<core::ArchivedEntry> entries_;
    tables::RowList JTAH{"REFNO C(15), DESC C(60)"};
    JournalLines JTAD;

    classes::a_entrygrid *grdHeader, *grdDetails;
    classes::a_numberbox *txtDebits, *txtCredits;
    classes::a_checkbox* chkIncludeAmts;
};

}  // namespace transactions
