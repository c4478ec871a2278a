#include "shell/screens.h"

#include "accounts/screens.h"
#include "classes/screens.h"
#include "classification/screens.h"
#include "clientfiles/screens.h"
#include "exchange/screens.h"
#include "housekeeping/screens.h"
#include "lookups/screens.h"
#include "printing/screens.h"
#include "reports/screens.h"
#include "shell/chart_of_accounts.h"
#include "shell/configuration/screens.h"
#include "shell/help/screens.h"
#include "shell/support/screens.h"
#include "shell/updates/screens.h"
#include "statements/screens.h"
#include "superseded/screens.h"
#include "transactions/screens.h"

namespace shell {

void nameScreens() {
    classes::nameTemplates();
    lookups::nameScreens();
    printing::nameScreens();
    clientfiles::nameScreens();
    reports::nameScreens();
    statements::nameScreens();
    accounts::nameScreens();
    classification::nameScreens();
    transactions::nameScreens();
    housekeeping::nameScreens();
    exchange::nameScreens();
    superseded::nameScreens();
    nameConfigurationScreens();
    nameHelpScreens();
    nameSupportScreens();
    nameUpdateScreens();
    classes::nameProgram("chart_of_accounts", [](const classes::Arguments& arguments) {
        chart_of_accounts(arguments.needed(0, "COA_ADD_EDIT or COA_GRID"));
    });
}

}  // namespace shell
