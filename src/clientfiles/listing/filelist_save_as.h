// Duplicates a listed client file under another name, or in another folder.
#pragma once

#include "clientfiles/new_name_screen.h"

namespace clientfiles {

class FILELIST_SAVE_AS : public NewNameScreen {
   public:
    FILELIST_SAVE_AS(FileListTable& list, const ListedFile& file);

    QString added;  // the stem of the duplicate, when the person wanted it listed

   private:
    bool ok() override;

    FileListTable& list_;
};

}  // namespace clientfiles
