#include "clientfiles/screens.h"

#include "classes/screens.h"
#include "clientfiles/acclose_allocations.h"
#include "clientfiles/file_ask2update.h"
#include "clientfiles/file_client_information.h"
#include "clientfiles/file_client_information_report.h"
#include "clientfiles/file_new.h"
#include "clientfiles/file_save_as.h"
#include "clientfiles/file_select.h"
#include "clientfiles/filelist.h"
#include "clientfiles/housekeeping_rebuild_index_files.h"

namespace clientfiles {

using classes::nameProgram;
using classes::nameScreen;

void nameScreens() {
    nameProgram("filelist", [](const QStringList&) { filelist(); });
    nameScreen("FILE_SAVE_AS", [](const QStringList&) { return std::make_unique<FILE_SAVE_AS>(); });
    nameScreen("HOUSEKEEPING_REBUILD_INDEX_FILES", [](const QStringList&) {
        return std::make_unique<HOUSEKEEPING_REBUILD_INDEX_FILES>();
    });
    nameProgram("file_select", [](const QStringList&) { file_select(); });
    nameProgram("file_new", [](const QStringList&) { file_new(); });
    nameScreen("FILE_ASK2UPDATE", [](const QStringList& arguments) {
        return std::make_unique<FILE_ASK2UPDATE>(arguments.value(0));
    });
    nameScreen("FILE_CLIENT_INFORMATION", [](const QStringList& arguments) {
        return std::make_unique<FILE_CLIENT_INFORMATION>(arguments.value(0) != "false");
    });
    nameScreen("FILE_CLIENT_INFORMATION_REPORT", [](const QStringList& arguments) {
        return std::make_unique<FILE_CLIENT_INFORMATION_REPORT>(arguments.value(0));
    });
    nameScreen("ACCLOSE_ALLOCATIONS",
               [](const QStringList&) { return std::make_unique<ACCLOSE_ALLOCATIONS>(); });
}

}  // namespace clientfiles
