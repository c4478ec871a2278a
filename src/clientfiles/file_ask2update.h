// The question whether a client file of an older release may be converted. Its answer is llOK2Update.
#pragma once

#include "classes/a_form.h"

namespace clientfiles {

class FILE_ASK2UPDATE : public classes::a_form {
    Q_OBJECT

   public:
    explicit FILE_ASK2UPDATE(const QString& lcFileSelected);

    QVariant answer() const override { return llOK2Update; }

   protected:
    void shown() override { cmdUpdate->setFocus(); }
    void QueryUnload() override;

   private:
    classes::a_commandbutton* cmdUpdate;
    bool llOK2Update = false;
};

}  // namespace clientfiles
