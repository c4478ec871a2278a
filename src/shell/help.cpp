#include "shell/help.h"

#include "core/documents.h"
#include "core/files.h"
#include "platform/desktop.h"
#include "platform/folders.h"

namespace shell {

void openHelp() {
    const QString book = platform::programFolder() + "ZRV.CHM";
    if (core::exists(book) && platform::isOpened(platform::GO_URL(book))) return;
    core::openDocument(platform::programFolder() + "ZRV.HTM");
}

}  // namespace shell
