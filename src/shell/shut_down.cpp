#include "shell/shut_down.h"

#include "core/auto_archive.h"
#include "core/selected_client.h"
#include "core/settings.h"
#include "platform/folders.h"
#include "shell/start_up.h"

namespace shell {

void ON_SHUTDOWN() {
    platform::eraseTemporaryFiles(core::settings().gcTempDir);
    const core::SelectedClient& client = core::selectedClient();
    if (core::settings().glAutoArc && client.glFileSelected &&
        core::NEED_TO_ARCHIVE(client.gcFileSelected))
        core::AUTO_ARCHIVE();
    shareSystemFolder();
}

}  // namespace shell
