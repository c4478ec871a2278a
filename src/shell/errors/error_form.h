// The two windows that show an error while it happens (error_handler.h): the developer's, and that of the
// older handler, from which the user prints a form for the fax.
#pragma once

#include "classes/a_form.h"
#include "report_writer/layout.h"
#include "shell/error_log.h"

namespace shell {

class ERROR_FORM_DEVELOPER : public classes::a_form {
    Q_OBJECT

   public:
    explicit ERROR_FORM_DEVELOPER(const Fault& fault);
};

class ERROR_FORM : public classes::a_form {
    Q_OBJECT

   public:
    explicit ERROR_FORM(const Fault& fault);

   private:
    QLayout* replyTo();
    QWidget* whatToTryFirst();
    report_writer::Values reportValues() const;
    void print();

    const Fault fault_;
    classes::a_editbox* edtInfo;
    classes::a_textbox *txtName, *txtPhone, *txtFax, *txtEmail;
};

}  // namespace shell
