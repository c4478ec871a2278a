#include "lookups/screens.h"

#include "classes/screens.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "lookups/file_add_account_number.h"
#include "lookups/transactions_lookup_acno_je.h"

namespace lookups {

void nameScreens() {
    classes::nameScreen<FILE_ADD_ACCOUNT_NUMBER>("FILE_ADD_ACCOUNT_NUMBER");
    classes::nameScreen("TRANSACTIONS_LOOKUP_ACNO_JE", [](const classes::Arguments& arguments) {
        return std::make_unique<TRANSACTIONS_LOOKUP_ACNO_JE>(
            core::openMember(core::selectedClient().gcFileSelected, core::Member::COA),
            arguments.value(0), arguments.value(1));
    });
}

}  // namespace lookups
