// A composer for any mail. It sends without a login through a server that it asks for, and keeps what the
// server has accepted for a later recall. Reports are sent by printing::RPT_EMAIL_REPORTS.
#pragma once

#include "classes/a_form.h"
#include "shell/composer/sent_mail.h"

namespace shell {

class EMAIL_SEND : public classes::a_form {
    Q_OBJECT

   public:
    explicit EMAIL_SEND(const ComposedMail& begun = {}, const QString& sentFolder = {});

   protected:
    void shown() override { txtE_To->setFocus(); }

   private:
    void placeControls();
    ComposedMail NEW_EMAIL() const;
    void compose(const ComposedMail& mail);
    void changeServer();
    void attach();
    void clear();
    bool isComplete();  // tells what is wrong, and sets the cursor there
    bool hasItsAttachment();
    void send();
    void recall();

    tables::Table EMAILS_SENT;
    classes::a_textbox *txtSMTP, *txtE_To, *txtE_From, *txtE_REA, *txtE_Subj, *txtE_ATTACH;
    classes::a_editbox* edtE_Msg;
    classes::a_checkbox* chkSave;
};

}  // namespace shell
