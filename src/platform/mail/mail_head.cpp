#include "platform/mail/mail_head.h"

#include <QDateTime>
#include <QUuid>
#include <algorithm>

namespace platform {

namespace {

const QByteArray Fold = "\r\n ";

// Line breaks, and all other characters that only steer.
QString withoutBreaks(QString text, const QString& instead = {}) {
    text.replace("\r\n", "\n");
    for (qsizetype at = text.size() - 1; at >= 0; --at)
        if (text[at] < u' ' || text[at] == QChar::LineSeparator ||
            text[at] == QChar::ParagraphSeparator)
            text.replace(at, 1, text[at] == u'\t' ? " " : instead);
    return text.trimmed();
}

// Each is short enough for a line of its own.
QByteArrayList encodedWords(const QString& text) {
    constexpr qsizetype MostBytes = 39;
    QByteArrayList words;
    for (QByteArray rest = text.toUtf8(); !rest.isEmpty();) {
        qsizetype length = std::min(MostBytes, rest.size());
        while (length < rest.size() && (rest[length] & 0xc0) == 0x80)  // not within a letter
            --length;
        words += "=?UTF-8?B?" + rest.left(length).toBase64() + "?=";
        rest.remove(0, length);
    }
    return words;
}

// May it stand in the head as it is?
bool isPlain(const QString& text) {
    return text.size() <= 900 && !text.contains("=?") &&
           std::ranges::all_of(text, [](QChar letter) { return letter <= u'~'; });
}

QByteArray mailbox(QString name, const QString& address) {
    const QByteArray bare = bareAddress(address).toUtf8();
    if (name.isEmpty()) return bare;
    if (!isPlain(name)) return encodedWords(name).join(Fold) + Fold + '<' + bare + '>';
    return '"' + name.replace('\\', "\\\\").replace('"', "\\\"").toLatin1() + "\" <" + bare + '>';
}

QByteArray mailboxes(const QStringList& addresses) {
    QByteArrayList all;
    for (const QString& typed : addresses) {
        const QString address = withoutBreaks(typed, " ");
        QString name = address.left(std::max<qsizetype>(0, address.lastIndexOf('<'))).trimmed();
        if (name.size() > 1 && name.startsWith('"') && name.endsWith('"'))
            name = name.mid(1).chopped(1);
        all += mailbox(name, address);
    }
    return all.join(',' + Fold);
}

}  // namespace

QString bareAddress(const QString& address) {
    const QString line = withoutBreaks(address, " ");
    return line.section('<', -1).section('>', 0, 0).trimmed();
}

QByteArrayList headOf(const Mail& mail) {
    const QString sender = withoutBreaks(mail.senderAddress);
    const QString subject = withoutBreaks(mail.subject);
    const QDateTime now = QDateTime::currentDateTime();
    QByteArrayList head = {
        "Date: " + now.toOffsetFromUtc(now.offsetFromUtc()).toString(Qt::RFC2822Date).toLatin1(),
        "From: " + mailbox(withoutBreaks(mail.senderName), sender)};
    if (!mail.to.isEmpty()) head += "To: " + mailboxes(mail.to);
    if (!mail.cc.isEmpty()) head += "Cc: " + mailboxes(mail.cc);
    head +=
        "Subject: " + (isPlain(subject) ? subject.toLatin1() : encodedWords(subject).join(Fold));
    const QString domain = bareAddress(sender).section('@', 1);
    head += "Message-ID: <" + QUuid::createUuid().toByteArray(QUuid::Id128) + '@' +
            (domain.isEmpty() ? "localhost" : domain.toUtf8()) + '>';
    return head;
}

}  // namespace platform
