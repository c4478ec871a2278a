// The account screen, the Visual Trial Balance and the journal-entry screen lead to each other: one
// closes and says which comes next, and chart_of_accounts opens that one. This is what they hand over.
#pragma once

#include <QString>
#include <optional>

namespace accounts {

// What lcCallForm may name.
inline const QString COA_ADD_EDIT = "COA_ADD_EDIT";
inline const QString COA_GRID = "COA_GRID";
inline const QString JOURNAL_ENTRIES = "TRANSACTIONS_JOURNAL_ENTRIES";

struct ChartRun {
    QString lcCallForm;             // the screen that comes next; anything else ends the run
    QString lcDefaultAccount = {};  // for that screen; "ADD": the account screen begins a new one
    QString lcMode = "ADD";         // or "EDIT": the way into the journal entries

    // How the Visual Trial Balance opens again.
    int lnVTB_Book = 1;
    bool llVTB_Filter = false;
    int VTB_FIELD = 1;  // the filter's place in its list "Filter by"
    QString VTB_VALUE = {};
    bool llVTB_Save = true;    // the filter is to be saved
    quint32 lnVTB_Record = 0;  // which account it stood on, should two have that number
    quint32 lnVTB_Top = 0;     // the record of the first account in sight
};

// The journal entry that is to be edited.
struct ChosenEntry {
    QString REFNO, JCODE, HTNO = {};
};

// FILE_ACCOUNT_ADD_EDIT_GRID, which says what comes next.
ChartRun runVisualTrialBalance(const ChartRun& run);
// FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS. Nothing ends the run.
std::optional<ChosenEntry> pickAdjustment(const QString& lcDefaultAccount, int lnVTB_Book);

}  // namespace accounts
