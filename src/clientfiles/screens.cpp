#include "clientfiles/screens.h"

#include "classes/screens.h"
#include "clientfiles/file_save_as.h"
#include "clientfiles/filelist.h"
#include "clientfiles/housekeeping_rebuild_index_files.h"

namespace clientfiles {

void nameScreens() {
    classes::nameProgram("filelist", [](const QStringList&) { filelist(); });
    classes::nameScreen("FILE_SAVE_AS",
                        [](const QStringList&) { return std::make_unique<FILE_SAVE_AS>(); });
    classes::nameScreen("HOUSEKEEPING_REBUILD_INDEX_FILES", [](const QStringList&) {
        return std::make_unique<HOUSEKEEPING_REBUILD_INDEX_FILES>();
    });
}

}  // namespace clientfiles
