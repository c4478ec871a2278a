#include "shell/help.h"

#include "classes/messages/page_window.h"
#include "core/documents.h"
#include "core/files.h"
#include "platform/desktop.h"
#include "platform/folders.h"

namespace shell {

void openHelp() {
    const QString book = platform::programFolder() + "ZRV.CHM";
    const QString page = platform::programFolder() + "ZRV.HTM";
    if (core::exists(book) && platform::isOpened(platform::GO_URL(book))) return;
    if (core::exists(page))
        classes::openPage(page);
    else
        core::showLocation(page);  // says that it is gone
}

}  // namespace shell
