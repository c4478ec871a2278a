#include "core/configuration/mail_profiles.h"

#include "core/configuration/configuration.h"
#include "core/configuration/encipherment.h"

namespace core {

MailProfile mailProfile(int number) {
    const tables::Table table = openConfiguration();
    const tables::Record record = configurationIn(table);
    return mailProfile(number, [&](const QByteArray& name) {
        const tables::Field* field = table.findField(name);
        return field ? record.text(*field) : QString();
    });
}

MailProfile mailProfile(int number, const std::function<QString(const QByteArray& field)>& textOf) {
    const auto text = [&](const char* name) {
        return textOf(name + QByteArray::number(number)).trimmed();
    };
    const std::optional<QString> password = passwordFromStored(text("SMTP_W"));
    return {.description = text("SMTP_D"),
            .server = {text("SMTP_A"), text("SMTP_P").toInt()},
            .senderAddress = text("SMTP_R"),
            .senderName = text("SMTP_N"),
            .login = {text("SMTP_U"), password.value_or(QString()).trimmed()},
            .pop3Server = text("SMTP_O"),
            .isPasswordLost = !password};
}

Sent send_email(const MailProfile& profile, platform::Mail mail,
                const std::function<void(int way)>& beforeEach) {
    platform::MailClient& client = platform::mailClient();
    mail.senderAddress = profile.senderAddress;
    mail.senderName = profile.senderName;
    const int ways = profile.pop3Server.isEmpty() ? 2 : 4;
    Sent sent;
    for (int way = 1; way <= ways && !sent && !sent.mayHaveArrived && !sent.isCancelled; ++way) {
        if (beforeEach) beforeEach(way);
        if (way > 2) {
            const auto loggedIn = client.logInToPop3({profile.pop3Server}, profile.login);
            sent.isCancelled = loggedIn.isCancelled;
            if (!loggedIn) continue;
        }
        const auto login = way % 2 == 0 ? std::optional(profile.login) : std::nullopt;
        static_cast<platform::MailResult&>(sent) = client.send(profile.server, mail, login);
        if (sent) sent.way = way;
    }
    return sent;
}

}  // namespace core
