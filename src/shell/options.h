// What each option code does, and how codes are written where they are stored.
#pragma once

#include <QStringList>
#include <optional>

#include "classes/queued_options.h"

namespace shell {

using classes::OptionCode;

// Opens its screen or runs its program, and comes back when that has ended. An unknown code does nothing.
// Commands begin in APP_MENU (shell/app_menu.h), which calls this.
void runOption(OptionCode code);
void tellNoFileSelected();     // to whoever has chosen one that needs a client
QStringList namesOfOptions();  // of the screens and programs that they run

// "DO APP_MENU WITH 345.1", as favourite reports have it.
QString optionCommand(OptionCode code);
// Nothing for any other text: whoever can write the configuration must not run what he likes.
std::optional<OptionCode> codeOfCommand(const QString& command);

}  // namespace shell
