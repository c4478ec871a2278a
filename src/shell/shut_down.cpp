#include "shell/shut_down.h"

#include "core/client/auto_archive.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "platform/folders.h"
#include "shell/command.h"
#include "shell/main_window.h"
#include "shell/running_marker.h"
#include "shell/start_up.h"
#include "shell/window_place.h"

namespace shell {

namespace {

void archiveWhenDue() {
    const core::SelectedClient& client = core::selectedClient();
    if (core::settings().glAutoArc && client.glFileSelected &&
        core::NEED_TO_ARCHIVE(client.gcFileSelected))
        core::AUTO_ARCHIVE();
}

}  // namespace

void ON_SHUTDOWN() {
    MainWindow& window = MainWindow::main();
    platform::eraseTemporaryFiles(core::settings().gcTempDir);
    runCommand(archiveWhenDue);
    runCommand([&] { window.releaseParts(); });
    if (!core::settings().glDevelopment) savePlace(window);
    shareSystemFolder();
    eraseRunningMarker();
}

}  // namespace shell
