// Asks how the File Listing is to be refreshed. A new default data folder that is chosen here is saved
// at once, and stays when the dialog is cancelled.
#pragma once

#include "clientfiles/listing/list_dialog.h"

namespace clientfiles {

class FILELIST_REFRESH : public ListDialog {
   public:
    enum Option { Quick = 1, Full, DataFolder, OtherFolders, CleanUp };  // it offers the first two
    FILELIST_REFRESH();

   private:
    void changeDataFolder();

    classes::a_pathbox* const txtDataDir;
};

}  // namespace clientfiles
