#include "clientfiles/listing/filelist_ask2add.h"

#include "core/configuration/settings.h"

namespace clientfiles {

FILELIST_ASK2ADD::FILELIST_ASK2ADD(Ask& lnAsk2Add, const QString& lcZRVFile)
    : RefreshQuestion("FILELIST_ASK2ADD", "Add File to File Listing", lnAsk2Add) {
    if (isReleased()) return;
    addFile("Add this File to the File Listing:", core::settings().gcDataDir + lcZRVFile);
    addButtons(
        {{{"&Add", "Add this file, ask me each time before adding."},
          {"&Don't Add", "Don't add this file, but ask me before adding any more files found."},
          {"&Add All", "Add this file and add any more found without asking."},
          {"&Don't Add Any",
           "Dont add this file or any other files found that are not already in the file "
           "listing."}}});
}

}  // namespace clientfiles
