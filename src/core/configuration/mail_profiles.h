// The two accounts through which the user sends mail, as the configuration has them, and the ways in
// which a server may want to be approached.
#pragma once

#include <functional>

#include "platform/mail/mail.h"

namespace core {

// Its fields in the configuration are SMTP_D1, SMTP_A1, ... for the first one.
struct MailProfile {
    QString description;
    platform::MailServer server;  // without an address the profile is not set up
    QString senderAddress, senderName;
    platform::MailLogin login;
    QString pop3Server;
    bool isPasswordLost = false;  // damaged, or encrypted under another key; it is empty then
};
MailProfile mailProfile(int number);
// Of a configuration that is not stored yet.
MailProfile mailProfile(int number, const std::function<QString(const QByteArray& field)>& textOf);

// How the last attempt went that had a mail to send.
struct Sent : platform::MailResult {
    int way = 0;  // the one that worked; 0: none did
};
// Tries 1 without the login, 2 with it, and where the profile has a POP3 server 3 and 4: the same two
// after a login there. None is tried any more once the mail may have arrived, or after Cancel. The mail goes
// out in the profile's name.
Sent send_email(const MailProfile& profile, platform::Mail mail,
                const std::function<void(int way)>& beforeEach = {});

}  // namespace core
