// Asks how a mail with more than 25 addresses in To shall go out. Closing it keeps what is chosen;
// Esc sends nothing.
#pragma once

#include "classes/a_form.h"
#include "printing/mailing.h"

namespace printing {

class RPT_EMAIL_MULTI_OPTIONS : public classes::a_form {
    Q_OBJECT

   public:
    RPT_EMAIL_MULTI_OPTIONS();

    EmailOption lnEmailOption() const { return EmailOption(opgEmailOptions->chosen()); }

   protected:
    void keyPressEvent(QKeyEvent* event) override;

   private:
    classes::a_optiongroup* opgEmailOptions;
};

}  // namespace printing
