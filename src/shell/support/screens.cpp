#include "shell/support/screens.h"

#include "classes/screens.h"
#include "shell/support/system_information.h"

namespace shell {

void nameSupportScreens() {
    classes::nameScreen<SYSTEM_INFO>("system_information", classes::Needs::Nothing);
}

}  // namespace shell
