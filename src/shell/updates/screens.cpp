#include "shell/updates/screens.h"

#include "classes/screens.h"
#include "shell/updates/ftp_upload.h"
#include "shell/updates/launcher.h"
#include "shell/updates/update_options.h"

namespace shell {

void nameUpdateScreens() {
    using classes::Needs;
    classes::nameProgram(
        "update_app", [](const classes::Arguments& arguments) { update_app(arguments.flag(0)); },
        Needs::Nothing);
    classes::nameScreen<UPDATE_APP>("UPDATEUM", Needs::Nothing);
    classes::nameScreen<ftp_upload>("ftp_upload", Needs::Nothing);
}

}  // namespace shell
