// Says how the configuration has the program updated, and asks whether to do it now. It does not open
// when the shared folder that is needed is missing.
#pragma once

#include "classes/a_form.h"

namespace shell {

bool isNotToPromptForUpdate();  // as the user has ticked it here

class UPDATE_APP : public classes::a_form {
    Q_OBJECT

   public:
    UPDATE_APP();

    bool llContinue = false;

   private:
    void takeTick();

    classes::a_checkbox* const chkNoPrompt;
};

}  // namespace shell
