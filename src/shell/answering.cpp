#include "shell/answering.h"

#include "clientfiles/file_ask2update.h"
#include "clientfiles/information/file_client_information.h"
#include "housekeeping/archives/file_archive_temp_msg.h"
#include "shell/main_window.h"

namespace shell {

Answering::Answering(MainWindow& window) : Windows(window), window_(window) {}

bool Answering::FILE_ASK2UPDATE(const QString& stem) {
    clientfiles::FILE_ASK2UPDATE question(stem);
    question.run();
    return question.llOK2Update;
}
void Answering::FILE_CLIENT_INFORMATION() { clientfiles::FILE_CLIENT_INFORMATION().run(); }
bool Answering::FILE_ARCHIVE_TEMP_MSG() {
    housekeeping::FILE_ARCHIVE_TEMP_MSG warning;
    warning.run();
    return !warning.llCancel;
}

void Answering::showStatusPanel(bool visible) { window_.showPanel(visible); }
void Answering::updateStatusPanel() { window_.showSelectedClient(); }

}  // namespace shell
