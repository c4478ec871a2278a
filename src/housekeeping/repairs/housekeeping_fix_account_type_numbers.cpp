#include "housekeeping/repairs/housekeeping_fix_account_type_numbers.h"

#include <QHeaderView>

#include "classes/fields.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"
#include "core/client/selected_client.h"
#include "core/progress_note.h"
#include "housekeeping/repairs/account_types.h"
#include "printing/report_run.h"

namespace housekeeping {

using namespace classes;
using core::asking;

HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS::HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS()
    : a_form("HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS", "Accounts with Incorrect Account Types") {
    renumber();
    if (BAD_ATYPES.isEmpty()) {
        release();
        return;
    }
    auto* grdAccounts = new a_grid("grdAccounts");
    grdAccounts->setModel(new ShownRows(
        BAD_ATYPES,
        {{"ACNO", "Account Number"}, {"ACNA", "Account Name"}, {"ACTYPE", "Account Type"}}, this));
    grdAccounts->setMinimumWidth(grdAccounts->horizontalHeader()->length() + 240);
    grdAccounts->goToRow(0);
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    auto* cmdPrint = new a_commandbutton("cmdPrint", "&Print");
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(new a_label(
        "The following accounts have account types that were not recognized or empty."));
    lines->addWidget(
        new a_label("You should edit these accounts and select or re-select the account type."));
    lines->addWidget(grdAccounts, 1);
    lines->addLayout(new Buttons({cmdPrint, cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, &a_form::release);
    connect(cmdPrint, &QPushButton::clicked, this, &HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS::print);
}

void HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS::renumber() {
    if (!asking().agree(
            "RE-ASSIGN ACCOUNT TYPE NUMBERS?",
            "Do you wish to re-assign ACCOUNT TYPE numbers?\n\nNOTE:  The account type NUMBERS are "
            "used when printing certain reports to ensure they are printed in the correct order.  "
            "These numbers are automatically assigned when you select or assign your account "
            "types, but they may be incorrect if data was imported."))
        return;
    {
        const core::ProgressNote note(" UPDATING ACCOUNT TYPE NUMBERS... ");
        BAD_ATYPES = renumberAccountTypes(core::selectedClient().gcFileSelected);
    }
    if (BAD_ATYPES.isEmpty())
        return asking().tell("ACCOUNT TYPE NUMBERS UPDATED!",
                             "All account type numbers were successfully updated!");
    asking().tell(
        "SOME ACCOUNT TYPE NUMBERS COULD NOT BE RE-ASSIGNED!",
        "There were some ACCOUNT TYPES in your file that were NOT found in the MASTER file.  This "
        "could be because your data was imported OR because some of your accounts do NOT have "
        "account types assigned to them.\n\nOn the following screen you will see a list of the "
        "account numbers that could not be corrected. To correct these, you should edit the "
        "account number and SELECT(or re-select) the ACOUNT TYPE.");
}

void HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS::print() {
    printing::ReportRun run(printing::Output::Preview, "_Incorrect_Account_Types");
    run.setHeadings("ACCOUNTS WITH INCORRECT ACCOUNT TYPES");
    run.REPORT_FORM("BAD_ATYPES", BAD_ATYPES);
    run.finish();
}

}  // namespace housekeeping
