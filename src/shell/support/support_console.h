// The console behind F4 of System Information. Support types commands into it (console_commands.h), and
// reaches through it what no menu opens.
#pragma once

#include "classes/a_form.h"

namespace shell {

class SupportConsole : public classes::a_form {
    Q_OBJECT

   public:
    SupportConsole();
    ~SupportConsole() override;

   protected:
    void shown() override;
    void keyPressEvent(QKeyEvent* event) override;

   private:
    void enter();

    classes::a_editbox* const edtOutput;
    classes::a_textbox* const txtCommand;
};

}  // namespace shell
