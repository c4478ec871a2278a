#include "shell/configuration/screens.h"

#include <QRegularExpression>

#include "classes/own_window.h"
#include "classes/screens.h"
#include "shell/configuration/cfg_wizard_smtp.h"
#include "shell/configuration/config.h"
#include "shell/configuration/q_rpts.h"
#include "shell/configuration/recent_clients.h"

namespace shell {

using namespace classes;

namespace {

// Without the configuration's window, what its dialog has changed is stored when that closes.
template <class Dialog, class... More>
void editAlone(const More&... more) {
    core::PendingConfiguration pending;
    Dialog(pending, more...).run();
    abandonIfEnded();
    table_update(pending);
}

void editPort(const Arguments& arguments) {
    if (!arguments.value(1).contains(QRegularExpression(R"(\A[0-9]{0,4}\z)")))
        throw BadArguments("Argument 2 must be a port of up to four digits.");
    CFG_WIZARD_SMTP_MORE more(arguments.value(0), arguments.value(1));
    more.run();
    tellResult("lcSMTP_PORT = " + more.lcSMTP_PORT());
}

}  // namespace

void nameConfigurationScreens() {
    nameScreen(
        "CONFIG",
        [](const Arguments& arguments) { return std::make_unique<CONFIG>(arguments.value(0)); },
        Needs::Nothing);
    nameProgram(
        "CFG_WIZARD_SMTP",
        [](const Arguments& arguments) { editAlone<CFG_WIZARD_SMTP>(arguments.number(0, 1, 2)); },
        Needs::Nothing);
    nameProgram("CFG_WIZARD_SMTP_MORE", editPort, Needs::Nothing);
    nameProgram(
        "Q_RPTS", [](const Arguments&) { editAlone<Q_RPTS>(); }, Needs::Nothing);
    nameProgram(
        "RECENT_CLIENTS", [](const Arguments&) { editAlone<RECENT_CLIENTS>(); }, Needs::Nothing);
}

}  // namespace shell
