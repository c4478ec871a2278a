#include "shell/configuration/mail_test.h"

#include "core/asking.h"
#include "core/configuration/installation.h"

namespace shell {

using core::asking;

namespace {

constexpr const char* WaysOfSending[] = {
    "Don't need to login to income mail server (POP3), just send email WITHOUT authentication.",
    "Don't need to login to income mail server (POP3), just send email WITH authentication.",
    "Need to login to income mail server (POP3) WITH authentication, then send email WITHOUT "
    "authentication.",
    "Need to login to income mail server (POP3) WITH authentication, then send email WITH "
    "authentication."};

QString testRecipient(const QString& server) {
    const QString domain = core::installationSetting("Maker/MailDomain");
    const bool isMakers = !domain.isEmpty() && server.contains(domain);
    return core::installationSetting(isMakers ? "Maker/TestRecipient2" : "Maker/TestRecipient1");
}

}  // namespace

void testMailProfile(const core::MailProfile& profile) {
    if (profile.pop3Server.isEmpty() && profile.server.address.isEmpty())
        return asking().tell(
            "SERVER INFORMATION MISSING!",
            "In order to test your settings, you must enter the outgoing (SMTP) mail servers, and "
            "optionally, you may also want to enter the incoming (POP3) mail server.\n\nIf your "
            "email server requires authentication, you will also need to enter your login user "
            "name and password.");
    if (profile.pop3Server.isEmpty())
        asking().tell(
            "INCOMING MAIL SERVER NOT PROVIDED!",
            "Since you did NOT enter your income (POP3) mail server, you may not be able to "
            "send out emails if your ISP (internet service provider) requires you to login "
            "to your income mail server BEFORE you can send emails.");

    const platform::Mail mail = {
        .to = {testRecipient(profile.server.address)},
        .subject = "Wynlet Test Email",
        .text = "This is a test message to verify that the SMTP settings work!"};
    const core::Sent sent = core::send_email(profile, mail, [](int way) {
        asking().notice(QString(" TESTING SETTINGS USING OPTION #%1 ").arg(way),
                        core::Asking::Notice::Staying);
    });
    asking().clearNotice();
    asking().tell(
        "TEST SETTINGS RESULTS!",
        sent ? QString("Successfully sent test email using the following procedure:\n\nOPTION #%1  "
                       "-  %2")
                   .arg(sent.way)
                   .arg(WaysOfSending[sent.way - 1])
             : "The test email could NOT be successfully sent!  Check with your ISP (internet "
               "service provider) and verify the settings that you entered.\n\n" +
                   sent.error);
}

}  // namespace shell
