#include "accounts/screens.h"

#include "accounts/chart_of_accounts.h"
#include "accounts/file_account_add_edit.h"
#include "accounts/file_add_account_number.h"
#include "classes/screens.h"

namespace accounts {

void nameScreens() {
    classes::nameScreen("FILE_ADD_ACCOUNT_NUMBER", [](const QStringList&) {
        return std::make_unique<FILE_ADD_ACCOUNT_NUMBER>();
    });
    classes::nameScreen("FILE_ACCOUNT_ADD_EDIT", [](const QStringList& arguments) {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT>(arguments.value(0));
    });
    classes::nameProgram("chart_of_accounts", [](const QStringList& arguments) {
        chart_of_accounts(arguments.value(0));
    });
}

}  // namespace accounts
