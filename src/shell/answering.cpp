#include "shell/answering.h"

#include "shell/main_window.h"

namespace shell {

Answering::Answering(MainWindow& window) : Windows(window), window_(window) {}

bool Answering::FILE_ASK2UPDATE(const QString&) {
    classes::tellMissing("FILE_ASK2UPDATE");
    return false;
}
void Answering::FILE_CLIENT_INFORMATION() { classes::tellMissing("FILE_CLIENT_INFORMATION"); }
bool Answering::FILE_ARCHIVE_TEMP_MSG() {
    classes::tellMissing("FILE_ARCHIVE_TEMP_MSG");
    return false;
}

void Answering::showStatusPanel(bool visible) { window_.showPanel(visible); }
void Answering::updateStatusPanel() { window_.showSelectedClient(); }

}  // namespace shell
