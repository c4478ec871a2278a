#include "platform/mail/mail.h"

#include <utility>

#include "platform/mail/internet_mail.h"

namespace platform {

namespace {

MailClient* anotherClient = nullptr;
std::function<Waiting()> beginToWait;

}  // namespace

MailClient& mailClient() {
    static InternetMail real;
    return anotherClient ? *anotherClient : real;
}

MailClient* setMailClient(MailClient* other) { return std::exchange(anotherClient, other); }

void setWaiting(std::function<Waiting()> begin) { beginToWait = std::move(begin); }

Waiting beginWaiting() {
    return beginToWait ? beginToWait() : [] { return true; };
}

}  // namespace platform
