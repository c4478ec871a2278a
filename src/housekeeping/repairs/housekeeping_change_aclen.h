// Gives the selected client's account numbers another length and format. A shorter length cuts the
// numbers wherever they are stored, unless two of them would become the same.
#pragma once

#include "classes/a_form.h"
#include "clientfiles/account_format.h"
#include "core/client/client_files.h"

namespace housekeeping {

class HOUSEKEEPING_CHANGE_ACLEN : public classes::a_form {
   public:
    HOUSEKEEPING_CHANGE_ACLEN();

   private:
    void ok();
    bool isAnotherLength();
    bool isConfirmed() const;
    void change(const core::AskedClientFile& asked);

    classes::a_spinner* const spnOldACLen;
    clientfiles::AccountFormat format_;
};

}  // namespace housekeeping
