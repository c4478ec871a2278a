#include "shell/errors/errorlog_form.h"

#include "classes/controls/labels.h"
#include "classes/controls/paragraph.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/messages/work_window.h"
#include "classes/own_window.h"
#include "core/client/selected_client.h"
#include "core/progress_note.h"
#include "printing/report_form.h"
#include "shell/help/pages.h"

namespace shell {

using namespace classes;
using core::asking;

ERRORLOG_FORM::ERRORLOG_FORM(const LoggedError& error)
    : a_form("ERRORLOG_FORM", "Submit Error"), report_{error} {
    opgMode = new a_optiongroup("opgMode", {"Send Email ", "Send Fax"}, {}, Qt::Horizontal);
    opgMode->changed = [this] { showMode(); };
    auto* fields = new Fields;
    fields->add("Your Name", txtName = new a_textbox("txtName", 35));
    fields->add("Company Name", txtCompany = new a_textbox("txtCompany", 35));
    fields->add("Phone", txtPhone = new a_textbox("txtPhone", 20, a_textbox::OneValue));
    fields->add("Fax", txtFax = new a_textbox("txtFax", 20, a_textbox::OneValue));
    fields->add("Your EMAIL address",
                {txtEmail = new a_textbox("txtEmail", 35, a_textbox::OneValue),
                 lblReply = makeHint("We will reply to this email address.")});
    chkAttach = new a_checkbox("chkAttach", "Attach your data files?");
    chkAttach->setEnabled(core::selectedClient().glFileSelected &&
                          !core::selectedClient().gcFileSelected.isEmpty());
    auto* updates = new QGroupBox("[  OnLine Updates  ]");
    (new QVBoxLayout(updates))
        ->addWidget(
            makeParagraph("Prior to calling HALVIK, you should check for a more current release "
                          "that may contain a fix for the error you encountered!  To check for an "
                          "update, click on the Update button on the Main Menu toolbar.",
                          105));

    auto* lines = new QVBoxLayout(this);
    lines->addWidget(opgMode);
    lines->addWidget(lblInfo = new a_label({}, "lblInfo"));
    lines->addWidget(lblRequired = new a_label({}, "lblRequired"));
    lines->addLayout(fields);
    lines->addWidget(new a_label(
        "Enter any additional information that may help identify what caused your error:"));
    lines->addWidget(edtComments = new a_editbox("edtComments"));
    lines->addWidget(chkAttach);
    lines->addWidget(updates);
    const auto view = [this] {
        asking().tell("ERROR ENCOUNTERED!", report_.summary(), core::Icon::Information);
    };
    lines->addLayout(dialogButtons({makeButton("cmdView", "&View Error", view),
                                    cmdSend = makeButton("cmdSend", {}, [this] { submit(); })}));
    showMode();
}

void ERRORLOG_FORM::showMode() {
    lblInfo->setText(isByMail()
                         ? QString("To send an EMAIL, you must have an internet connection, such "
                                   "as, dialup, cable modem, or DSL.")
                         : "A form will be printed that you can FAX to HALVIK, LLC at " +
                               makers("Fax") + " for evaluation.");
    lblRequired->setText(isByMail() ? "All fields are except Fax are required!"
                                    : "All fields are except Email are required!");
    lblReply->setVisible(isByMail());
    cmdSend->setText(isByMail() ? "&Send" : "&Print");
}

void ERRORLOG_FORM::QueryUnload() {
    markAllReviewed();
    release();
}

bool ERRORLOG_FORM::isComplete() {
    const auto has = [](a_textbox* box, const char* title, const char* text) {
        if (!box->isEmpty()) return true;
        box->setFocus();
        asking().tell(title, text);
        return false;
    };
    return has(txtCompany, "COMPANY NAME NOT ENTERED!", "You MUST enter your company name!") &&
           has(txtName, "USER NAME NOT ENTERED!", "You MUST enter your name!") &&
           has(txtPhone, "PHONE NUMBER NOT ENTERED!", "You MUST enter your phone number!") &&
           (isByMail() ? has(txtEmail, "EMAIL ADDRESS NOT ENTERED!",
                             "You MUST enter an email address if you are sending an email to us.")
                       : has(txtFax, "FAX NUMBER NOT ENTERED!", "You MUST enter your fax number."));
}

void ERRORLOG_FORM::submit() {
    if (!isComplete()) return;
    report_.USERNAME = txtName->text().trimmed();
    report_.COMPANY = txtCompany->text().trimmed();
    report_.PHONE = txtPhone->text().trimmed();
    report_.FAX = txtFax->text().trimmed();
    report_.EMAIL = txtEmail->text().trimmed();
    report_.COMMENTS = edtComments->toPlainText().trimmed();
    tryTo([this] { report_.noteSender(); });  // it can be sent without that
    if (!isByMail())
        printing::printWithDialog("error_report2", report_.forFax());
    else if (const auto files = attachments())
        sendMail(*files);
    else
        return;
    QueryUnload();
}

std::optional<QStringList> ERRORLOG_FORM::attachments() {
    if (!chkAttach->isChecked()) return QStringList();
    QString archive;
    tryTo([&] {
        WorkWindow window("Zorvane Attaching Files Status");
        archive = packForSupport(window.progress());
    });
    if (!archive.isEmpty()) return QStringList(archive);
    if (asking().agree("SEND WITHOUT DATA FILES?",
                       "The archive of your data files was not completed, so they can NOT be "
                       "attached.\n\nDo you wish to send the email without them?"))
        return QStringList();
    return {};
}

void ERRORLOG_FORM::sendMail(const QStringList& attachments) {
    const platform::MailResult result = [&] {
        const core::ProgressNote note("ATTEMPTING TO SEND EMAIL TO HALVIK ... ");
        return report_.send(attachments);
    }();
    if (result)
        return asking().tell("EMAIL SENT!",
                             "The EMAIL to HALVIK, LLC with your error log was successfully sent!");
    abandonIfEnded();  // then the next start offers it again
    asking().tell("EMAIL COULD NOT BE SENT!",
                  "The email could not be sent for the following reason:  (Make a note of the "
                  "reason!)\n\nError:  " +
                      result.error + "\n\n");
}

}  // namespace shell
