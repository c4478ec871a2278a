// Changes the first master password and the two secondary ones. None of those in force is ever shown.
#pragma once

#include <array>

#include "classes/a_form.h"

namespace shell {

class password_setup : public classes::a_form {
    Q_OBJECT

   public:
    password_setup();

   protected:
    void QueryUnload() override;

   private:
    bool isChanging() const { return txtNew[0]->isEnabled(); }
    void setChanging(bool isChanging);
    void change();
    void save();

    std::array<classes::a_textbox*, 3> txtNew;
    classes::a_commandbutton* cmdChange;
};

}  // namespace shell
