// All commands: what each is called in the menu and does, and how its code is written where it is stored.
#pragma once

#include <QStringList>
#include <optional>

#include "classes/queued_options.h"

namespace shell {

using classes::OptionCode;

// Opens its screen or runs its program, and comes back when that has ended. An unknown code does nothing.
// Commands begin in APP_MENU (shell/app_menu.h), which calls this.
void runOption(OptionCode code);
// Whether it does is said where its screen is named (classes/screens.h).
bool needsClient(OptionCode code);
void tellNoFileSelected();  // to whoever has chosen such a one without a client

QString promptOf(OptionCode code);    // in the menu, with & before the access key
QString shortcutOf(OptionCode code);  // works in every screen; most have none
QStringList namesOfOptions();         // of the screens and programs that they run

// "DO APP_MENU WITH 345.1", as favourite reports have it.
QString optionCommand(OptionCode code);
// Nothing for any other text: whoever can write the configuration must not run what he likes.
std::optional<OptionCode> codeOfCommand(const QString& command);

}  // namespace shell
