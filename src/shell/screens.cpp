#include "shell/screens.h"

#include "accounts/screens.h"
#include "classes/screens.h"
#include "classification/screens.h"
#include "clientfiles/screens.h"
#include "printing/screens.h"
#include "reports/screens.h"
#include "transactions/screens.h"

namespace shell {

void nameScreens() {
    classes::nameTemplates();
    printing::nameScreens();
    clientfiles::nameScreens();
    accounts::nameScreens();
    classification::nameScreens();
    transactions::nameScreens();
    reports::nameScreens();
}

}  // namespace shell
