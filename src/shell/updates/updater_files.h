// The updater runs from the system folder, since it replaces what lies in the program folder. An update
// brings a newer one as UPDATER.NEW, which takes the place of UPDATER.EXE at the next start.
#pragma once

namespace shell {

void provideUpdater();  // where the system folder has none, neither old nor new
void CHK_FOR_NEW_UPDATE_APP();

}  // namespace shell
