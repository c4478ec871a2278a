#include "platform/mail/mail.h"

#include <utility>

#include "platform/mail/internet_mail.h"

namespace platform {

namespace {

MailClient* anotherClient = nullptr;

}  // namespace

MailClient& mailClient() {
    static InternetMail real;
    return anotherClient ? *anotherClient : real;
}

MailClient* setMailClient(MailClient* other) { return std::exchange(anotherClient, other); }

}  // namespace platform
