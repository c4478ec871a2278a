// The mail client that really sends, through libcurl.
#pragma once

#include <chrono>

#include "platform/mail/mail.h"

namespace platform {

class InternetMail : public MailClient {
   public:
    // Certificates are checked against the system's, or against those in this file.
    explicit InternetMail(QString trustedCertificates = {})
        : trustedCertificates_(std::move(trustedCertificates)) {}

    MailResult send(const MailServer& server, const Mail& mail,
                    const std::optional<MailLogin>& login) override;
    MailResult logInToPop3(const MailServer& server, const MailLogin& login) override;

    // With a server that says nothing. Once it has the whole mail, it may have to look through it first.
    std::chrono::seconds patience{60}, patienceOnceSent{600};

   private:
    const QString trustedCertificates_;
};

}  // namespace platform
