#include "shell/composer/email_send.h"

#include <QFileInfo>

#include "classes/controls/a_pathbox.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/progress_note.h"
#include "platform/mail/mail.h"
#include "shell/composer/email_recall.h"

namespace shell {

using namespace classes;
using core::asking;

namespace {

QString askForServer(const QString& prompt) {
    return asking().askText({"SMTP ADDRESS", prompt}).value_or(QString()).trimmed();
}

}  // namespace

EMAIL_SEND::EMAIL_SEND(const ComposedMail& begun, const QString& sentFolder)
    : a_form("EMAIL_SEND", "Send Email") {
    placeControls();
    compose(begun);
    if (asking().agree(
            "SETUP SMTP ADDRESS?",
            "There is no SMTP (outgoing mail server) setup!\n\nWould you like to specify one now?"))
        txtSMTP->setText(askForServer("Enter SMTP address"));
    if (!txtSMTP->isEmpty()) {
        EMAILS_SENT = openSentMail(sentFolder);
        return;
    }
    asking().tell("SMTP NOT ENTERED!",
                  "Since you did not specify an SMTP address, no email can be sent!");
    release();
}

void EMAIL_SEND::placeControls() {
    const auto line = [](const char* name, a_textbox::Content content) {
        return new a_textbox(name, ComposedMail::LongestLine, content);
    };
    auto* fields = new Fields;
    fields->add("SMTP",
                {txtSMTP = makeDisplay("txtSMTP"),
                 withTip("Enter a temporary SMTP.",
                         makeButton<a_dots_button>("cmdSMTP", "...", [this] { changeServer(); }))});
    fields->add("Email To", txtE_To = line("txtE_To", a_textbox::OneValue));
    fields->add("From", txtE_From = line("txtE_From", a_textbox::OneValue));
    fields->add("Reply Email ", txtE_REA = line("txtE_REA", a_textbox::OneValue));
    fields->add("Subject", txtE_Subj = line("txtE_Subj", a_textbox::FreeText));
    fields->add("Email Contents", edtE_Msg = new a_editbox("edtE_Msg"));
    edtE_Msg->setMinimumSize(fontMetrics().averageCharWidth() * 80,
                             fontMetrics().lineSpacing() * 11);
    fields->add("Attachment",
                {txtE_ATTACH = new a_pathbox("txtE_ATTACH"),
                 withTip("Select file to attach.",
                         makeButton<a_dots_button>("cmdE_Attach", "...", [this] { attach(); }))});
    fields->add(chkSave = new a_checkbox("chkSave", "Save email for later recall?"));
    chkSave->setChecked(true);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addLayout(
        dialogButtons({makeButton("cmdSend", "&Send", [this] { send(); }),
                       withTip("Recall previously sent email.",
                               makeButton("cmdRecall", "&Recall", [this] { recall(); })),
                       makeButton("cmdClear", "&Clear", [this] { clear(); })}));
}

ComposedMail EMAIL_SEND::NEW_EMAIL() const {
    return {txtE_To->text().trimmed(), txtE_From->text().trimmed(), txtE_REA->text().trimmed(),
            txtE_ATTACH->text(),       txtE_Subj->text().trimmed(), edtE_Msg->toPlainText()};
}

void EMAIL_SEND::compose(const ComposedMail& mail) {
    txtE_To->setText(mail.E_TO);
    txtE_From->setText(mail.E_FROM);
    txtE_REA->setText(mail.E_REA);
    txtE_ATTACH->setText(mail.E_ATTACH);
    txtE_Subj->setText(mail.E_SUBJ);
    edtE_Msg->setText(mail.E_MSG);
}

void EMAIL_SEND::changeServer() {
    const QString server = askForServer("Enter new SMTP address");
    if (!server.isEmpty()) txtSMTP->setText(server);
}

void EMAIL_SEND::attach() {
    const QString file =
        asking().chooseFile({.title = "Attach File", .prompt = "Select File", .button = "Attach"});
    if (!file.isEmpty() ||
        (!txtE_ATTACH->isEmpty() &&
         asking().agree("REMOVE ATTACHED FILE?", "Do you want to remove the attached file?")))
        txtE_ATTACH->setText(file);
}

void EMAIL_SEND::clear() {
    if (!asking().agree(
            "CLEAR CURRENT EMAIL CONTENTS?",
            "Do you wish to clear the contents of current email?\n\nIf you answer YES, the "
            "EMAIL TO, SUBJECT, CONTENTS, and ATTACHED FILE will be removed."))
        return;
    compose({.E_FROM = txtE_From->text(), .E_REA = txtE_REA->text()});
    txtE_To->setFocus();
}

bool EMAIL_SEND::isComplete() {
    const auto refuse = [](a_textbox* box, const QString& title, const QString& text) {
        box->setFocus();
        asking().tell(title, text);
        return false;
    };
    const auto isAddress = [](const a_textbox* box) {
        return box->text().contains('@') && box->text().contains('.');
    };
    const QString mustBeValid =
        " field MUST contain a valid email address.\n\nA valid email should contain an @ character "
        "and a period.";
    if (!isAddress(txtE_To))
        return refuse(txtE_To, "VALID EMAIL ADDRESS NOT ENTERED!", "The EMAIL TO" + mustBeValid);
    if (txtE_From->isEmpty())
        return refuse(txtE_From, "NAME NOT ENTERED IN EMAIL \"FROM\"",
                      "You MUST enter a name in the FROM field.");
    if (!isAddress(txtE_REA))
        return refuse(txtE_REA, "VALID REPLY EMAIL NOT ENTERED!", "The REPLAY EMAIL" + mustBeValid);
    if (txtE_Subj->isEmpty())
        return refuse(txtE_Subj, "SUBJECT NOT ENTERED!", "You must enter a SUBJECT for the email!");
    return true;
}

bool EMAIL_SEND::hasItsAttachment() {
    if (txtE_ATTACH->isEmpty() || QFileInfo(txtE_ATTACH->text()).isFile()) return true;
    if (asking().agree("REMOVE ATTACHMENT BEFORE SENDING EMAIL?",
                       "The file you have attached was NOT found!\n\nDo you want to remove the "
                       "attachment and send the email?")) {
        txtE_ATTACH->setText({});
        return true;
    }
    asking().tell("EMAIL NOT SENT!",
                  "Since you elected to NOT remove the attachment, the email could not be sent!");
    return false;
}

void EMAIL_SEND::send() {
    if (!isComplete() || !hasItsAttachment()) return;
    const ComposedMail mail = NEW_EMAIL();
    const platform::MailResult result = [&] {
        const core::ProgressNote note(" SEND EMAIL TO " + mail.E_TO);
        return platform::mailClient().send(
            {txtSMTP->text()},
            {.senderAddress = mail.E_REA,
             .senderName = mail.E_FROM,
             .to = {mail.E_TO},
             .subject = mail.E_SUBJ,
             .text = mail.E_MSG,
             .attachments = mail.E_ATTACH.isEmpty() ? QStringList() : QStringList(mail.E_ATTACH)},
            {});
    }();
    if (!result)
        return asking().tell("EMAIL NOT SENT!",
                             "The EMAIL to " + mail.E_TO +
                                 " could NOT be sent for the following reason:\n\n" + result.error);
    asking().tell("EMAIL SENT!", "The EMAIL to " + mail.E_TO + " was successfully sent!");
    if (chkSave->isChecked())
        tryTo([&] {
            const core::ProgressNote note(" SAVING EMAIL FOR LATER RECALL... ");
            archiveSentMail(EMAILS_SENT, mail);
        });
    asking().agree("SEND ANOTHER EMAIL?", "Do you wish to send MORE emails?") ? clear() : release();
}

void EMAIL_SEND::recall() {
    const ComposedMail present = NEW_EMAIL();
    std::optional<ComposedMail> recalled;
    tryTo([&] {
        EMAIL_RECALL list(EMAILS_SENT, present.E_TO);
        list.run();
        recalled = list.selected;
    });
    if (!recalled) return;
    const bool hasSender = !present.E_FROM.isEmpty() || !present.E_REA.isEmpty();
    if (hasSender &&
        !asking().agree("RECALL ALL DATA?",
                        "Do you want to replace who the email is FROM and the REPLY EMAIL "
                        "ADDRESS with the data in the RECALLED email?")) {
        recalled->E_FROM = present.E_FROM;
        recalled->E_REA = present.E_REA;
    }
    compose(*recalled);
}

}  // namespace shell
