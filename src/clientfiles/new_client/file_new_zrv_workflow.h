// What comes after a client file was made, in six steps. It is shown until a person says that he has seen
// enough of it.
#pragma once

#include "classes/a_form.h"

namespace clientfiles {

class FILE_NEW_ZRV_WORKFLOW : public classes::a_form {
    Q_OBJECT

   public:
    FILE_NEW_ZRV_WORKFLOW();

    static bool isWanted();

   protected:
    void shown() override { cmdOK->setFocus(); }

   private:
    classes::a_commandbutton* cmdOK;
};

}  // namespace clientfiles
