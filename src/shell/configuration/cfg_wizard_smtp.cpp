#include "shell/configuration/cfg_wizard_smtp.h"

#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "core/asking.h"
#include "core/configuration/encipherment.h"
#include "platform/secrets.h"
#include "shell/configuration/mail_test.h"

namespace shell {

using namespace classes;

CFG_WIZARD_SMTP::CFG_WIZARD_SMTP(core::PendingConfiguration& pending, int smtp_number)
    : a_form("CFG_WIZARD_SMTP", "Internet Email Settings"),
      smtp_number(smtp_number),
      controls_(pending) {
    const auto box = [this](char letter, const char* name, int width,
                            a_textbox::Content content = a_textbox::OneValue) {
        return controls_.edits(field(letter), new a_textbox(name, width, content));
    };
    txtPassword = new a_textbox("txtPassword", core::LongestPassword);
    txtPassword->setAsterisks();
    txtPassword->setText(core::passwordFromStored(pending.text(field('W'))).value_or(QString()));
    shownPassword_ = txtPassword->text();

    auto* fields = new Fields;
    fields->add("Description",
                txtDescription = box('D', "txtDescription", 40, a_textbox::FreeText));
    fields->addWide(new a_line);
    fields->add("Your Name", box('N', "txtName", 30, a_textbox::FreeText));
    fields->add("Email Address", box('R', "txtAddress", 60));
    fields->addWide(new a_line);
    fields->add("Incoming mail server (POP 3)", box('O', "txtPOP3", 60));
    fields->add("Outgoing mail server (SMTP)", box('A', "txtSMTP", 60));
    fields->addWide(new a_line);
    fields->add("User Name", box('U', "txtUser", 60));
    fields->add("Password", txtPassword);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addLayout(new Buttons(
        {withTip("Send a test message using these settings.",
                 makeButton("cmdTest", "Test Internet Settings ...", [this] { test(); })),
         makeButton("cmdMore", "More Settings ...", [this] { moreSettings(); }),
         makeButton("cmdOK", "&OK", [this] { QueryUnload(); })}));
}

QByteArray CFG_WIZARD_SMTP::field(char letter) const {
    return "SMTP_" + (letter + QByteArray::number(smtp_number));
}

bool CFG_WIZARD_SMTP::takeEntries() {
    if (const ConfigControls::Misfit misfit = controls_.misfit(); misfit.control) {
        misfit.control->setFocus();
        core::asking().tell("UNABLE TO SAVE!", misfit.why);
        return false;
    }
    controls_.take();
    const QString stored = controls_.pending.text(field('W'));
    if (std::exchange(shownPassword_, txtPassword->text()) != txtPassword->text())
        controls_.pending.set(field('W'), core::ENCRYPTIT(txtPassword->text()));
    else if (!stored.isEmpty() &&
             !platform::isEncrypted(stored))  // as an older release has left it
        controls_.pending.set(field('W'), core::ENCRYPTIT(stored));
    return true;
}

void CFG_WIZARD_SMTP::QueryUnload() {
    if (takeEntries()) release();
}

void CFG_WIZARD_SMTP::moreSettings() {
    const Hidden hidden(*this);
    const QString smtp_port = controls_.pending.text(field('P'));
    CFG_WIZARD_SMTP_MORE more(txtDescription->text(), smtp_port);
    more.run();
    if (more.lcSMTP_PORT() != smtp_port) controls_.pending.set(field('P'), more.lcSMTP_PORT());
}

void CFG_WIZARD_SMTP::test() {
    if (!takeEntries()) return;
    const auto text = [this](const QByteArray& field) { return controls_.pending.text(field); };
    testMailProfile(core::mailProfile(smtp_number, text));
}

CFG_WIZARD_SMTP_MORE::CFG_WIZARD_SMTP_MORE(const QString& lcSMTP_DESC, const QString& lcSMTP_PORT)
    : a_form("CFG_WIZARD_SMTP_MORE", "Internet Email Settings - More Settings"),
      txtPort(new a_textbox("txtPort")) {
    a_textbox* txtDescription = makeDisplay("txtDescription", lcSMTP_DESC, 40);
    txtDescription->setAsterisks();
    txtPort->setMask("9999");
    txtPort->setAsterisks();
    txtPort->setText(lcSMTP_PORT);

    auto* fields = new Fields;
    fields->add("Description", txtDescription);
    fields->add("Outgoing mail server (SMTP) port", txtPort);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addLayout(new Buttons({makeButton("cmdOK", "&OK", [this] { release(); })}));
}

}  // namespace shell
