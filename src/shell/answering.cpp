#include "shell/answering.h"

#include "classes/screens.h"
#include "shell/main_window.h"

namespace shell {

Answering::Answering(MainWindow& window) : Windows(window), window_(window) {}

bool Answering::FILE_ASK2UPDATE(const QString& stem) {
    return classes::runScreen("FILE_ASK2UPDATE", {stem}).toBool();
}
void Answering::FILE_CLIENT_INFORMATION() { classes::runScreen("FILE_CLIENT_INFORMATION"); }
bool Answering::FILE_ARCHIVE_TEMP_MSG() {
    return classes::runScreen("FILE_ARCHIVE_TEMP_MSG").toBool();
}

void Answering::showStatusPanel(bool visible) { window_.showPanel(visible); }
void Answering::updateStatusPanel() { window_.showSelectedClient(); }

}  // namespace shell
