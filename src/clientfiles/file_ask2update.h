// The question whether a client file of an older release may be converted.
#pragma once

#include "classes/a_form.h"

namespace clientfiles {

class FILE_ASK2UPDATE : public classes::a_form {
    Q_OBJECT

   public:
    explicit FILE_ASK2UPDATE(const QString& lcFileSelected);

    bool llOK2Update = false;

   protected:
    void shown() override { cmdUpdate->setFocus(); }
    void QueryUnload() override;

   private:
    classes::a_commandbutton* cmdUpdate;
};

}  // namespace clientfiles
