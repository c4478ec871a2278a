// Copies the selected client file to another name or folder. The selection stays as it is, and the
// copy is not added to the File Listing.
#pragma once

#include "clientfiles/new_name_screen.h"

namespace clientfiles {

class FILE_SAVE_AS : public NewNameScreen {
   public:
    FILE_SAVE_AS();

   private:
    bool ok() override;
};

}  // namespace clientfiles
