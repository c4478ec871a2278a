// The account screen, the Visual Trial Balance and the journal-entry screen lead to each other: one
// closes and says which comes next, and chart_of_accounts opens that one. This is what they hand over.
//
//     FILE_ACCOUNT_ADD_EDIT         gets  lcDefaultAccount
//                                   answers its account, when it leads back to the Visual Trial Balance
//     FILE_ACCOUNT_ADD_EDIT_GRID    gets  lcDefaultAccount, lnVTB_Book, llVTB_Filter, VTB_FIELD, VTB_VALUE
//                                   answers a ChartRun
//     ..._GRID_ADJMTS               gets  lcDefaultAccount, lnVTB_Book
//                                   answers REFNO, JCODE and HTNO of the entry to be edited, in a list
//     TRANSACTIONS_JOURNAL_ENTRIES  gets  "ADD" and an account, or "EDIT" and that list
//                                   answers lcCallForm: the text COA_GRID, when it leads back
//
// A screen that answers nothing ends the run.
#pragma once

#include <QString>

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
};

}  // namespace accounts
