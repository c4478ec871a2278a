// The mail client that really sends, through libcurl.
#pragma once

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

   private:
    const QString trustedCertificates_;
};

}  // namespace platform
