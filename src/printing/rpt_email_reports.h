// The e-mailer: sends report files through one of the user's two mail profiles. Without any profile it
// says so and does not open.
#pragma once

#include "classes/entry_dialog.h"
#include "core/numbered.h"
#include "printing/mailing.h"

namespace printing {

class RPT_EMAIL_REPORTS : public classes::EntryDialog {
    Q_OBJECT

   public:
    explicit RPT_EMAIL_REPORTS(QStringList attachments);  // paths

   protected:
    void shown() override { edtTo->setFocus(); }

   private:
    void placeControls();
    void send();
    void keep(const NotSent& left, EmailOption lnEmailOption);
    // These tell what is wrong, and put the cursor there.
    bool canBeSent(const core::MailProfile& profile);
    bool hasCommas();
    bool hasFewCopies();
    EmailOption askHowToSend();

    const QStringList attachments_;
    const core::Numbered<core::MailProfile, 2> profiles_;
    classes::a_combobox* cboSMTP;
    classes::a_editbox *edtTo, *edtCC, *edtBCC, *edtMessage;
    classes::a_textbox* txtSubject;
    classes::a_checkbox* chkDelete;
};

}  // namespace printing
