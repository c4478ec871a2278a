#include "printing/mailing.h"

#include <QRegularExpression>

#include "core/amount_text.h"
#include "core/asking.h"

namespace printing {

using core::asking;

namespace {

bool sendAsEntered(const core::MailProfile& profile, const platform::Mail& mail) {
    asking().notice(" SENDING EMAIL ... PLEASE WAIT ", core::Asking::Notice::Staying);
    const core::Sent sent = core::send_email(profile, mail);
    asking().clearNotice();
    if (sent)
        asking().tell("EMAIL SENT!", "Your email was SUCCESSFULLY sent!");
    else
        asking().tell("EMAIL COULD NOT BE SENT!",
                      "Your email could NOT be successfully sent.  The following information may "
                      "help you identify why the email could not be sent.\n\n" +
                          sent.error);
    return bool(sent);
}

}  // namespace

QString tidyAddresses(QString field) {
    static const QRegularExpression lineBreak("\\R");
    return field.replace(lineBreak, " ").replace(';', ',').trimmed();
}

QStringList entriesOf(const QString& field) {
    QStringList entries;
    for (const QString& entry : field.split(','))
        if (!entry.trimmed().isEmpty()) entries += entry.trimmed();
    return entries;
}

QStringList addressesOf(const QString& field) { return entriesOf(field).filter("@").filter("."); }

QString countText(qsizetype count) { return core::numberText(tables::Decimal(count, 0)); }

bool sendAndTell(const core::MailProfile& profile, const platform::Mail& mail, EmailOption option,
                 const std::function<bool()>& goesOn) {
    if (option == EmailOption::AsEntered) return sendAsEntered(profile, mail);

    const bool inBlocks = option == EmailOption::InBlocks;
    const qsizetype size = inBlocks ? MostAddresses : 1;
    const qsizetype count = (mail.to.size() + size - 1) / size;
    const QString sending =
        inBlocks ? "SENDING EMAIL CONTAINING 25 EMAIL ADDRESSES # " : "SENDING EMAIL # ";
    platform::Mail one = mail;
    qsizetype sent = 0;
    for (qsizetype n = 0; n < count && goesOn(); ++n) {
        asking().notice(sending + countText(n + 1) + " OF " + countText(count),
                        core::Asking::Notice::Staying);
        one.to = mail.to.mid(n * size, size);
        if (!core::send_email(profile, one)) continue;
        ++sent;
        one.cc = one.bcc = {};
    }
    asking().clearNotice();
    asking().tell({},
                  "There were " + countText(sent) + " emails successfully sent " +
                      (inBlocks ? "with a maximum of 25 email addresses each!"
                                : "out of " + countText(count) + " email addresses entered!"),
                  core::Icon::None);
    return sent == count;
}

}  // namespace printing
