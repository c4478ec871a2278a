#include "accounts/screens.h"

#include "accounts/file_account_add_edit.h"
#include "accounts/summary/file_account_summary.h"
#include "accounts/trial_balance/file_account_add_edit_grid.h"
#include "accounts/trial_balance/file_account_add_edit_grid_details.h"
#include "accounts/trial_balance/file_account_add_edit_wpref.h"
#include "classes/own_window.h"
#include "classes/screens.h"
#include "core/account_rows.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"

namespace accounts {

using classes::Arguments;

namespace {

tables::Table selectedChart() {
    return core::openMember(core::selectedClient().gcFileSelected, core::Member::COA);
}

tables::Record namedAccount(const Arguments& arguments) {
    const QString ACNO = arguments.needed(0, "an account number");
    const std::optional<tables::Record> account = core::findAccount(selectedChart(), ACNO);
    if (!account) throw classes::BadArguments("There is no account " + ACNO + ".");
    return *account;
}

int namedBook(const Arguments& arguments) {
    return arguments.number(1, 1, core::selectedClient().gnNO_BOOKS);
}

void nameTrialBalance() {
    classes::nameScreen("FILE_ACCOUNT_ADD_EDIT_GRID", [](const Arguments& arguments) {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT_GRID>(
            ChartRun{.lcCallForm = COA_GRID,
                     .lcDefaultAccount = arguments.value(0),
                     .lnVTB_Book = core::selectedClient().gnDefBook});
    });
    classes::nameProgram("FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS", [](const Arguments& arguments) {
        const auto entry =
            pickAdjustment(arguments.needed(0, "an account number"), namedBook(arguments));
        if (entry) classes::tellResult("lcRefNo = " + entry->REFNO);
    });
    classes::nameScreen("FILE_ACCOUNT_ADD_EDIT_WPREF", [](const Arguments& arguments) {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT_WPREF>(
            selectedChart(), ListedAccount::of(namedAccount(arguments)));
    });
    classes::nameProgram("FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS", [](const Arguments& arguments) {
        const tables::Record account = namedAccount(arguments);
        const int book = namedBook(arguments);
        FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS details(
            classes::windowInFront(), account, book,
            account.money(account.layout().field(core::balanceField(book, 0))));
        classes::waitFor(details);
    });
}

}  // namespace

void nameScreens() {
    nameTrialBalance();
    classes::nameScreen<FILE_ACCOUNT_SUMMARY>("FILE_ACCOUNT_SUMMARY");
    classes::nameScreen("FILE_ACCOUNT_ADD_EDIT", [](const Arguments& arguments) {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT>(arguments.value(0));
    });
}

}  // namespace accounts
