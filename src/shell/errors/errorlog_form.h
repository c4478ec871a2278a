// Offers to send a logged error to the maker, by mail or as a form for the fax. However it is closed, no
// error of the log is offered again.
#pragma once

#include "classes/a_form.h"
#include "shell/errors/error_report.h"

namespace shell {

class ERRORLOG_FORM : public classes::a_form {
    Q_OBJECT

   public:
    explicit ERRORLOG_FORM(const LoggedError& error);

   protected:
    void shown() override { txtName->setFocus(); }
    void QueryUnload() override;

   private:
    bool isByMail() const { return opgMode->chosen() == 1; }
    void showMode();
    bool isComplete();  // tells what is missing, and sets the cursor there
    void submit();
    std::optional<QStringList> attachments();  // nothing: the mail is not to be sent
    void sendMail(const QStringList& attachments);

    ErrorReport report_;
    classes::a_optiongroup* opgMode;
    classes::a_label *lblInfo, *lblRequired, *lblReply;
    classes::a_textbox *txtName, *txtCompany, *txtPhone, *txtFax, *txtEmail;
    classes::a_editbox* edtComments;
    classes::a_checkbox* chkAttach;
    classes::a_commandbutton* cmdSend;
};

}  // namespace shell
