// Renames a listed client file within its folder, and keeps its row and the selection in step.
#pragma once

#include "clientfiles/new_name_screen.h"

namespace clientfiles {

class FILELIST_RENAME : public NewNameScreen {
   public:
    FILELIST_RENAME(FileListTable& list, const ListedFile& file);

    QString renamed;  // the new stem; empty when nothing has happened

   private:
    bool isFreeName() const;
    bool ok() override;

    FileListTable& list_;
};

}  // namespace clientfiles
