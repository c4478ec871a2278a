#include "accounts/screens.h"

#include "accounts/file_account_add_edit.h"
#include "classes/screens.h"

namespace accounts {

using classes::Arguments;

void nameScreens() {
    classes::nameScreen("FILE_ACCOUNT_ADD_EDIT", [](const Arguments& arguments) {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT>(arguments.value(0));
    });
}

}  // namespace accounts
