// The warning that what is about to be selected is an archive copy, and not the client's own file.
#pragma once

#include "classes/a_form.h"

namespace housekeeping {

class FILE_ARCHIVE_TEMP_MSG : public classes::a_form {
   public:
    FILE_ARCHIVE_TEMP_MSG();

    bool llCancel = true;

   private:
    void shown() override;
};

}  // namespace housekeeping
