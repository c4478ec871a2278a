// Asks for a password before an option that is guarded. There are three tries.
#pragma once

#include "classes/a_form.h"
#include "shell/passwords/password_file.h"

namespace shell {

class password_entry : public classes::a_form {
    Q_OBJECT

   public:
    explicit password_entry(bool master_only = false);

    bool password_ok = false;

   protected:
    void giveUp() override { release(); }

   private:
    void check();

    const bool master_only;
    const Passwords passwords_ = Passwords::load();
    int number_of_tries = 0;
    classes::a_textbox* const txtPassword;
};

}  // namespace shell
