#include "classification/screens.h"

#include "classes/screens.h"
#include "classification/file_journals_add_edit.h"
#include "classification/file_quick_entry_add_account.h"
#include "classification/file_quick_entry_beg_balances3.h"
#include "core/client/selected_client.h"

namespace classification {

using classes::Arguments;

namespace {

template <class Screen>
void nameForClient(const char* name) {
    classes::nameScreen(name, [](const Arguments&) {
        return std::make_unique<Screen>(core::selectedClient().gcFileSelected);
    });
}

}  // namespace

void nameScreens() {
    nameForClient<FILE_JOURNALS_ADD_EDIT>("FILE_JOURNALS_ADD_EDIT");
    nameForClient<FILE_QUICK_ENTRY_BEG_BALANCES3>("FILE_QUICK_ENTRY_BEG_BALANCES3");
    classes::nameScreen("FILE_QUICK_ENTRY_ADD_ACCOUNT", [](const Arguments& arguments) {
        using Type = FILE_QUICK_ENTRY_ADD_ACCOUNT::Type;
        return std::make_unique<FILE_QUICK_ENTRY_ADD_ACCOUNT>(arguments.flag(0) ? Type::AddedLast
                                                                                : Type::First);
    });
}

}  // namespace classification
