#include "clientfiles/screens.h"

#include "classes/screens.h"
#include "clientfiles/file_ask2update.h"
#include "clientfiles/file_save_as.h"
#include "clientfiles/file_select.h"
#include "clientfiles/housekeeping_rebuild_index_files.h"
#include "clientfiles/information/acclose_allocations.h"
#include "clientfiles/information/file_client_information.h"
#include "clientfiles/information/file_client_information_report.h"
#include "clientfiles/listing/filelist.h"
#include "clientfiles/locate/housekeeping_locate_data_files.h"
#include "clientfiles/new_client/file_new.h"

namespace clientfiles {

using classes::Arguments;
using classes::nameProgram;
using classes::nameScreen;
using classes::Needs;

void nameScreens() {
    nameProgram(
        "filelist", [](const Arguments&) { filelist(); }, Needs::Nothing);
    nameScreen<HOUSEKEEPING_LOCATE_DATA_FILES>("HOUSEKEEPING_LOCATE_DATA_FILES", Needs::Nothing);
    nameScreen<FILE_SAVE_AS>("FILE_SAVE_AS");
    nameScreen<HOUSEKEEPING_REBUILD_INDEX_FILES>("HOUSEKEEPING_REBUILD_INDEX_FILES");
    nameProgram(
        "file_select", [](const Arguments&) { file_select(); }, Needs::Nothing);
    nameProgram(
        "file_new", [](const Arguments&) { file_new(); }, Needs::Nothing);
    nameScreen(
        "FILE_ASK2UPDATE",
        [](const Arguments& arguments) {
            return std::make_unique<FILE_ASK2UPDATE>(arguments.needed(0, "the client file"));
        },
        Needs::Nothing);
    nameScreen("FILE_CLIENT_INFORMATION", [](const Arguments& arguments) {
        return std::make_unique<FILE_CLIENT_INFORMATION>(arguments.flag(0));
    });
    nameScreen("FILE_CLIENT_INFORMATION_REPORT", [](const Arguments& arguments) {
        return std::make_unique<FILE_CLIENT_INFORMATION_REPORT>(arguments.value(0));
    });
    nameScreen<ACCLOSE_ALLOCATIONS>("ACCLOSE_ALLOCATIONS");
}

}  // namespace clientfiles
