#include "classification/screens.h"

#include "classes/screens.h"
#include "classification/assign/file_account_assign_group_codes.h"
#include "classification/assign/file_account_assign_groups.h"
#include "classification/assign/file_account_assign_subgroups.h"
#include "classification/assign/file_account_assign_types.h"
#include "classification/file_journals_add_edit.h"
#include "classification/file_quick_entry_add_account.h"
#include "classification/file_quick_entry_beg_balances3.h"
#include "classification/groups/file_groups_add_edit.h"
#include "classification/groups/groups.h"
#include "classification/quick_entry/file_quick_entry_beg_balances.h"
#include "classification/quick_entry/file_quick_entry_beg_balances2.h"
#include "classification/quick_entry/file_quick_entry_wp_refs.h"
#include "classification/quick_entry/file_quick_entry_wp_refs3.h"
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

void nameClassifying() {
    classes::nameScreen<FILE_ACCOUNT_ASSIGN_TYPES>("FILE_ACCOUNT_ASSIGN_TYPES");
    classes::nameScreen<FILE_ACCOUNT_ASSIGN_GROUP_CODES>("FILE_ACCOUNT_ASSIGN_GROUP_CODES");
    classes::nameScreen<FILE_ACCOUNT_ASSIGN_SUBGROUPS>("FILE_ACCOUNT_ASSIGN_SUBGROUPS");
    classes::nameScreen<FILE_ACCOUNT_ASSIGN_GROUPS_1>("FILE_ACCOUNT_ASSIGN_GROUPS_1");
    classes::nameScreen<GROUPS>("GROUPS");
    classes::nameScreen("FILE_ACCOUNT_ASSIGN_GROUPS_2", [](const Arguments& arguments) {
        return std::make_unique<FILE_ACCOUNT_ASSIGN_GROUPS_2>(
            arguments.number(0, 1, accounts::GroupSets));
    });
    classes::nameProgram("file_account_assign_groups",
                         [](const Arguments&) { file_account_assign_groups(); });
    classes::nameScreen("FILE_GROUPS_ADD_EDIT", [](const Arguments& arguments) {
        return std::make_unique<FILE_GROUPS_ADD_EDIT>(arguments.value(0));
    });
}

}  // namespace

void nameScreens() {
    nameClassifying();
    classes::nameScreen<FILE_QUICK_ENTRY_WP_REFS3>("FILE_QUICK_ENTRY_WP_REFS3");
    classes::nameScreen<FILE_QUICK_ENTRY_WP_REFS>("FILE_QUICK_ENTRY_WP_REFS");
    classes::nameScreen<FILE_QUICK_ENTRY_BEG_BALANCES2>("FILE_QUICK_ENTRY_BEG_BALANCES2");
    classes::nameScreen<FILE_QUICK_ENTRY_BEG_BALANCES>("FILE_QUICK_ENTRY_BEG_BALANCES");
    nameForClient<FILE_JOURNALS_ADD_EDIT>("FILE_JOURNALS_ADD_EDIT");
    nameForClient<FILE_QUICK_ENTRY_BEG_BALANCES3>("FILE_QUICK_ENTRY_BEG_BALANCES3");
    classes::nameScreen("FILE_QUICK_ENTRY_ADD_ACCOUNT", [](const Arguments& arguments) {
        using Type = FILE_QUICK_ENTRY_ADD_ACCOUNT::Type;
        return std::make_unique<FILE_QUICK_ENTRY_ADD_ACCOUNT>(arguments.flag(0) ? Type::AddedLast
                                                                                : Type::First);
    });
}

}  // namespace classification
