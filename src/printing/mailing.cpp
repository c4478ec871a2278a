#include "printing/mailing.h"

#include <QRegularExpression>

#include "core/amount_text.h"
#include "core/asking.h"

namespace printing {

using core::asking;

namespace {

NotSent sendAsEntered(const core::MailProfile& profile, const platform::Mail& mail) {
    asking().notice(" SENDING EMAIL ... PLEASE WAIT ", core::Asking::Notice::Staying);
    const core::Sent sent = core::send_email(profile, mail);
    asking().clearNotice();
    if (sent) {
        asking().tell("EMAIL SENT!", "Your email was SUCCESSFULLY sent!");
        return {};
    }
    if (sent.mayHaveArrived)
        asking().tell(
            "EMAIL MAY HAVE BEEN SENT!",
            "Before you send your email again, ask whether it has arrived.\n\n" + sent.error);
    else
        asking().tell("EMAIL COULD NOT BE SENT!",
                      "Your email could NOT be successfully sent.  The following information may "
                      "help you identify why the email could not be sent.\n\n" +
                          sent.error);
    return {mail.to};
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

NotSent sendAndTell(const core::MailProfile& profile, const platform::Mail& mail,
                    EmailOption option, const std::function<bool()>& goesOn) {
    if (option == EmailOption::AsEntered) return sendAsEntered(profile, mail);

    const bool inBlocks = option == EmailOption::InBlocks;
    const qsizetype size = inBlocks ? MostAddresses : 1;
    const qsizetype count = (mail.to.size() + size - 1) / size;
    const QString sending =
        inBlocks ? "SENDING EMAIL CONTAINING 25 EMAIL ADDRESSES # " : "SENDING EMAIL # ";
    platform::Mail one = mail;
    NotSent left;
    QStringList unconfirmed;
    qsizetype sent = 0;
    bool isCancelled = false;
    for (qsizetype n = 0; n < count; ++n) {
        one.to = mail.to.mid(n * size, size);
        if (isCancelled || !goesOn()) {
            left.to += one.to;
            continue;
        }
        asking().notice(sending + countText(n + 1) + " OF " + countText(count),
                        core::Asking::Notice::Staying);
        const core::Sent result = core::send_email(profile, one);
        isCancelled = result.isCancelled;
        sent += bool(result);
        if (result || result.mayHaveArrived)
            one.cc = one.bcc = {}, left.withCopies = false;
        else
            left.to += one.to;
        if (result.mayHaveArrived) unconfirmed += one.to;
    }
    asking().clearNotice();
    asking().tell(
        {},
        "There were " + countText(sent) + " emails successfully sent " +
            (inBlocks ? "with a maximum of 25 email addresses each!"
                      : "out of " + countText(count) + " email addresses entered!") +
            (unconfirmed.isEmpty()
                 ? QString()
                 : "\n\nThe mail server did NOT confirm the email to:  " + unconfirmed.join(", ")),
        core::Icon::None);
    return left;
}

}  // namespace printing
