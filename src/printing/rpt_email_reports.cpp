#include "printing/rpt_email_reports.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include "classes/fields.h"
#include "core/asking.h"
#include "printing/rpt_email_multi_options.h"

namespace printing {

using namespace classes;
using core::asking;

namespace {

// Of so many lines, and wide enough for a few addresses in each.
class LinesBox : public a_editbox {
   public:
    LinesBox(const char* name, int lines) : a_editbox(name), lines_(lines) {}

   protected:
    QSize sizeHint() const override {
        return {fontMetrics().averageCharWidth() * 85, fontMetrics().lineSpacing() * lines_ + 14};
    }

   private:
    const int lines_;
};

a_editbox* displayBox(const char* name, int lines, const QStringList& texts) {
    auto* box = new LinesBox(name, lines);
    box->setText(texts.join(','));
    box->setReadOnly(true);
    box->setFocusPolicy(Qt::NoFocus);
    box->viewport()->setBackgroundRole(QPalette::Window);
    return box;
}

bool refuse(QWidget* box, const QString& title, const QString& text) {
    asking().tell(title, text);
    box->setFocus();
    return false;
}

}  // namespace

RPT_EMAIL_REPORTS::RPT_EMAIL_REPORTS(QStringList attachments)
    : EntryDialog("RPT_EMAIL_REPORTS", "Email Report"),
      attachments_(std::move(attachments)),
      profiles_{core::mailProfile(1), core::mailProfile(2)} {
    placeControls();
    for (int n = 1; n <= profiles_.count; ++n) {
        const core::MailProfile& profile = profiles_[n];
        if (n == 1 || !profile.server.address.isEmpty())
            cboSMTP->add(profile.description + " - (" + profile.server.address + ") ", n);
    }
    cboSMTP->setId(1);
    txtSubject->setText("Reference attached report");

    if (profiles_[1].server.address.isEmpty() && profiles_[2].server.address.isEmpty()) {
        asking().tell("UNABLE TO EMAIL",
                      "Unable to email - no email SMTP addresses have been setup!\n\nSMTP "
                      "addresses can be setup in the Configuration Wizard, located under the "
                      "File menu.",
                      core::Icon::Information);
        release();
    }
}

void RPT_EMAIL_REPORTS::placeControls() {
    QStringList names, paths;
    for (const QString& path : attachments_) {
        names += QFileInfo(path).fileName();
        paths += QDir::toNativeSeparators(path);
    }
    auto* lines = new QVBoxLayout(this);
    auto* fields = new Fields;
    lines->addLayout(fields);
    fields->add("S&MTP:", cboSMTP = new a_combobox("cboSMTP"));
    fields->add("&To:", edtTo = new LinesBox("edtTo", 3));
    fields->add("CC:", edtCC = new LinesBox("edtCC", 2));
    fields->add("&BCC:", edtBCC = new LinesBox("edtBCC", 2));
    txtSubject = new a_textbox("txtSubject");
    txtSubject->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    fields->add("S&ubject:", txtSubject);
    fields->add(edtMessage = new LinesBox("edtMessage", 9));
    fields->add("Attachment:", displayBox("edtAttachment", 1, names));
    fields->add(displayBox("edtFullAttachment", 2, paths));
    fields->add(chkDelete = new a_checkbox("chkDelete",
                                           "&Delete attached report file after email is sent."));
    cboSMTP->setFocusPolicy(Qt::ClickFocus);
    chkDelete->setFocusPolicy(Qt::ClickFocus);

    auto* cmdSend = new a_commandbutton("cmdSend", "&Send");
    lines->addLayout(dialogButtons({cmdSend}));
    connect(cmdSend, &QPushButton::clicked, this, &RPT_EMAIL_REPORTS::send);
}

void RPT_EMAIL_REPORTS::send() {
    const core::MailProfile& profile = profiles_[cboSMTP->id()];
    for (a_editbox* box : {edtTo, edtCC, edtBCC})
        box->setText(tidyAddresses(box->toPlainText()));
    if (!canBeSent(profile)) return;
    const EmailOption lnEmailOption = askHowToSend();
    if (lnEmailOption == EmailOption::NotAtAll) return;
    if (profile.isPasswordLost)
        asking().tell("PASSWORD COULD NOT BE READ!",
                      "The stored password of this email server could not be read, so your email "
                      "is tried without it.  Please enter it again in the configuration.");

    const platform::Mail mail{.to = addressesOf(edtTo->toPlainText()),
                              .cc = entriesOf(edtCC->toPlainText()),
                              .bcc = entriesOf(edtBCC->toPlainText()),
                              .subject = txtSubject->text().trimmed(),
                              .text = edtMessage->toPlainText().trimmed(),
                              .attachments = attachments_};
    // Meanwhile only the system can close it, by ending the program.
    const NotSent left =
        sendAndTell(profile, mail, lnEmailOption, [this] { return !isReleased(); });
    if (!left.to.isEmpty()) return keep(left, lnEmailOption);
    if (lnEmailOption == EmailOption::AsEntered && chkDelete->isChecked())
        for (const QString& path : attachments_)
            QFile::remove(path);
    release();
}

// What was typed waits for another try, without those who have it already.
void RPT_EMAIL_REPORTS::keep(const NotSent& left, EmailOption lnEmailOption) {
    if (lnEmailOption != EmailOption::AsEntered) edtTo->setText(left.to.join(", "));
    if (!left.withCopies) edtCC->setText({}), edtBCC->setText({});
    edtTo->setFocus();
}

bool RPT_EMAIL_REPORTS::canBeSent(const core::MailProfile& profile) {
    const QString missing = "TO EMAIL ADDRESS MISSING!";
    if (edtTo->toPlainText().isEmpty())
        return refuse(edtTo, missing, "The 'TO:' recipient cannot be left blank!");
    if (profile.server.address.isEmpty())
        return refuse(cboSMTP, "SMTP SERVER INFORMATION MISSING!",
                      "Unable to send your email because you did NOT enter an outgoing mail server "
                      "(SMTP)!");
    if (!hasCommas()) return false;
    if (addressesOf(edtTo->toPlainText()).isEmpty())
        return refuse(edtTo, missing, "The 'TO:' field does not contain a valid email address!");
    return hasFewCopies();
}

bool RPT_EMAIL_REPORTS::hasCommas() {
    const auto check = [](a_editbox* box, const QString& name, const QString& inTitle) {
        const QString field = box->toPlainText();
        if (field.count('@') <= 1 || field.contains(',')) return true;
        return refuse(box, "SEPARATOR IN " + inTitle + " FIELD IS NOT A COMMA!",
                      "It appears that there is more than ONE email address entered in the " +
                          name +
                          " field; however, the separator between the email addresses is NOT a "
                          "COMMA.  Please ensure that the separator character between email "
                          "addresses is a comma.");
    };
    return check(edtTo, "TO", "'TO'") && check(edtCC, "CC", "CC") && check(edtBCC, "BCC", "BCC");
}

bool RPT_EMAIL_REPORTS::hasFewCopies() {
    const auto check = [](a_editbox* box, const QString& name, const QString& meaning) {
        const qsizetype count = addressesOf(box->toPlainText()).size();
        if (count <= MostAddresses) return true;
        return refuse(
            box, "UNABLE TO SEND EMAIL - TOO MANY " + name + " EMAIL ADDRESSES ENTERED!",
            QString(
                "The MAXIMUM number of email addresses that can be entered in the %1 (%2) field "
                "is 25!  There are currently %3 email addresses entered in the %1 field.  You "
                "will need to reduce the number of email addresses in this field before you "
                "can send your email.")
                .arg(name, meaning, countText(count)));
    };
    return check(edtCC, "CC", "carbon copy") && check(edtBCC, "BCC", "blind carbon copy");
}

EmailOption RPT_EMAIL_REPORTS::askHowToSend() {
    const QString to = edtTo->toPlainText();
    if (const qsizetype count = addressesOf(to).size(); count > MostAddresses) {
        asking().tell(
            "WARNING - YOUR EMAIL MAY NOT GO THROUGH!",
            "Since the number of email addresses in your TO field ( there are " + countText(count) +
                " email addresses in your TO field) exceeds 25, you should consider either sending "
                "them as individual emails (slower) or sending as separate emails with no more "
                "than 25 email addresses included in each (faster).\n\nThe reason for this is that "
                "many spam filters and ISP (internet service providers) will block emails that "
                "contain a large number of email addresses.\n\nThe following screen will allow you "
                "to select one of these options.");
        RPT_EMAIL_MULTI_OPTIONS options;
        options.run();
        return isReleased() ? EmailOption::NotAtAll : options.lnEmailOption();
    }
    const bool oneByOne =
        to.count('@') > 1 &&
        asking().agree("SEND SEPARATE EMAIL FOR EACH EMAIL ADDRESS IN 'TO' FIELD?",
                       "Since there is more than ONE email address in the TO field, do you wish to "
                       "send a separate email for each email address in the TO field?\n\nNOTE - "
                       "Even though it is slower to send a separate email for each email address, "
                       "there is a LOWER chance that your email will be blocked or rejected by a "
                       "spam filter.");
    return oneByOne ? EmailOption::OneByOne : EmailOption::AsEntered;
}

}  // namespace printing
