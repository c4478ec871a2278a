// In the place of the mail client while it lives: notes every attempt, and sends nothing.
#pragma once

#include <functional>
#include <vector>

#include "platform/mail/mail.h"

class NotedMail : public platform::MailClient {
   public:
    NotedMail() : before_(platform::setMailClient(this)) {}
    ~NotedMail() override { platform::setMailClient(before_); }

    QStringList
        attempts;  // "send SERVER:PORT", "send SERVER:PORT USER PASSWORD", "pop3 SERVER USER PASSWORD"
    std::vector<platform::Mail> sent;
    // Is the attempt that was noted last a success?
    std::function<bool(const platform::Mail&)> accepts = [](auto&) { return true; };
    bool acceptsPop3 = true;
    bool isSilent = false;  // has the mail, but does not say so

    platform::MailResult send(const platform::MailServer& server, const platform::Mail& mail,
                              const std::optional<platform::MailLogin>& login) override {
        attempts += QString("send %1:%2").arg(server.address).arg(server.port);
        if (login) attempts.back() += ' ' + login->user + ' ' + login->password;
        if (!accepts(mail))
            return {false, QString("attempt %1 failed").arg(attempts.size()), isSilent};
        sent.push_back(mail);
        return {true};
    }
    platform::MailResult logInToPop3(const platform::MailServer& server,
                                     const platform::MailLogin& login) override {
        attempts += "pop3 " + server.address + ' ' + login.user + ' ' + login.password;
        return {acceptsPop3, "no login"};
    }

   private:
    platform::MailClient* const before_;
};
