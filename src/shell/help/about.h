// Who makes the program, how he is reached, and which version this is.
#pragma once

#include "classes/a_form.h"

namespace shell {

class About : public classes::a_form {
    Q_OBJECT

   public:
    About();

   protected:
    void shown() override { findChild<QWidget*>("cmdOK")->setFocus(); }
};

}  // namespace shell
