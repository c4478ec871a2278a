#include "accounts/screens.h"

#include "accounts/file_add_account_number.h"
#include "classes/screens.h"

namespace accounts {

void nameScreens() {
    classes::nameScreen("FILE_ADD_ACCOUNT_NUMBER", [](const QStringList&) {
        return std::make_unique<FILE_ADD_ACCOUNT_NUMBER>();
    });
}

}  // namespace accounts
