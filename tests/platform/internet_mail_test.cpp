#include "platform/mail/internet_mail.h"

#include <gmock/gmock.h>

#include <QElapsedTimer>
#include <QFile>
#include <QJsonArray>
#include <QTimer>

#include "support/mail_servers.h"

using platform::InternetMail;
using platform::MailLogin;
using testing::HasSubstr;

namespace {

const platform::Mail Note{"ann@firm.example", "Ann", {"bob@client.example"}};

std::string errorOf(const platform::MailResult& result) {
    EXPECT_FALSE(result);
    return result.error.toStdString();
}

}  // namespace

TEST(InternetMail, ArrivesAsItWasWritten) {
    const QTemporaryDir folder;
    QByteArray content;
    for (int n = 0; n < 300'000; ++n)
        content += char(n * 7);
    const QStringList names = {"Smith, John.pdf", "Müller \"2025\".xls"};
    platform::Mail mail{.senderAddress = "ann@firm.example",
                        .senderName = "Änn, CPA",
                        .to = {"bob@client.example", "Eve Smith <eve@client.example>"},
                        .cc = {"cc@firm.example"},
                        .bcc = {"blind@firm.example"},
                        .subject = QString("Bilanz für €").repeated(12),
                        .text = "Grüße\n.\n" + QString(2000, 'x')};
    for (const QString& name : names) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(content);
        mail.attachments += file.fileName();
    }
    MailServers servers;
    bool isAlive = false;
    QTimer::singleShot(0, [&] { isAlive = true; });
    EXPECT_EQ(InternetMail().send(servers.smtp, mail, {}).error, "");
    EXPECT_TRUE(isAlive);

    const QJsonObject got = servers.mails().value(0), head = got["head"].toObject();
    EXPECT_EQ(got["sender"].toString(), "ann@firm.example");
    EXPECT_EQ(got["recipients"].toString(),
              "bob@client.example,eve@client.example,cc@firm.example,blind@firm.example");
    EXPECT_EQ(head.keys().join(' '),
              "Cc Content-Type Date From Message-ID Mime-Version Subject To");
    EXPECT_EQ(head["From"].toString(), "\"Änn, CPA\" <ann@firm.example>");
    EXPECT_EQ(head["To"].toString(), "bob@client.example, Eve Smith <eve@client.example>");
    EXPECT_EQ(head["Subject"].toString(), mail.subject);
    EXPECT_EQ(got["text"].toString().remove('\r'), mail.text);
    for (const QString& name : names)
        EXPECT_TRUE(got["files"][name].toString() == content.toBase64()) << name.toStdString();
}

TEST(InternetMail, LetsNoLineBreakIntoHeadOrCommands) {
    platform::Mail mail = Note;
    mail.senderAddress += "\r\n";
    mail.senderName = "Ann\r\nX-One: 1";
    mail.subject = "Report\nX-Two: 2";
    MailServers servers;
    EXPECT_TRUE(InternetMail().send(servers.smtp, mail, {}));
    mail.to = {"bob@client.example\r\nRCPT TO:spy@evil.example"};
    EXPECT_FALSE(InternetMail().send(servers.smtp, mail, {}));

    const QList<QJsonObject> mails = servers.mails();
    ASSERT_EQ(mails.size(), 1);
    EXPECT_EQ(mails[0]["head"]["Subject"].toString(), "ReportX-Two: 2");
    EXPECT_EQ(mails[0]["head"]["From"].toString(), "\"AnnX-One: 1\" <ann@firm.example>");
}

TEST(InternetMail, LogsInAndKeepsThePasswordOutOfItsErrors) {
    MailServers servers({"login"});
    InternetMail client;
    const MailLogin wrong{"ann", "guessed"};
    EXPECT_THAT(errorOf(client.send(servers.smtp, Note, wrong)), HasSubstr("535 Wrong: ***"));
    EXPECT_THAT(errorOf(client.logInToPop3(servers.pop3, wrong)), HasSubstr("not PASS ***"));
    EXPECT_FALSE(client.logInToPop3(servers.pop3, {}));
    EXPECT_TRUE(client.send(servers.smtp, Note, servers.ann));
    EXPECT_THAT(errorOf(client.send(servers.smtp, Note, {})), HasSubstr("Authentication required"));
    EXPECT_EQ(servers.mails().size(), 1);
}

TEST(InternetMail, EncryptsWhereOfferedAndTrustsNoStranger) {
    MailServers servers({"login", "starttls"});
    InternetMail wary, trusting(servers.certificate());
    const auto distrust = HasSubstr("certificate cannot be trusted");
    EXPECT_THAT(errorOf(wary.send(servers.smtp, Note, servers.ann)), distrust);
    EXPECT_THAT(errorOf(wary.logInToPop3(servers.pop3, servers.ann)), distrust);
    EXPECT_THAT(errorOf(trusting.send({"localhost", servers.smtp.port}, Note, servers.ann)),
                distrust);
    EXPECT_EQ(trusting.send(servers.smtp, Note, servers.ann).error, "");
    EXPECT_EQ(trusting.logInToPop3(servers.pop3, servers.ann).error, "");

    const QList<QJsonObject> mails = servers.mails();
    ASSERT_EQ(mails.size(), 1);
    EXPECT_TRUE(mails[0]["isEncrypted"].toBool() && mails[0]["isLoggedIn"].toBool());
}

TEST(InternetMail, SendsNothingAndSaysWhy) {
    MailServers servers;
    InternetMail client;
    platform::Mail unknown = Note, unreadable = Note;
    unknown.cc = {"nobody@client.example"};
    unreadable.attachments = {"/no/such/report.pdf"};
    EXPECT_THAT(errorOf(client.send(servers.smtp, unknown, {})), HasSubstr("Nobody of that name"));
    EXPECT_THAT(errorOf(client.send(servers.smtp, unreadable, {})), HasSubstr("report.pdf"));
    EXPECT_THAT(errorOf(client.send(servers.smtp, {}, {})), HasSubstr("no valid email address"));
    for (const char* address : {"", "x@127.0.0.1/y"})
        EXPECT_THAT(errorOf(client.send({address}, Note, {})), HasSubstr("not the name of"));
    EXPECT_EQ(servers.mails().size(), 0);
    EXPECT_THAT(errorOf(client.send(servers.smtp, Note, {})), HasSubstr("connect"));
}

TEST(InternetMail, GivesTheServerTimeForAMailThatItHas) {
    for (const QString habit : {"thinks", "hangs-at-DATA", "hangs-at-MAIL"}) {
        SCOPED_TRACE(habit.toStdString());
        MailServers servers({habit});
        InternetMail client;
        client.patience = std::chrono::seconds(1);
        client.patienceOnceSent = std::chrono::seconds(5);
        const platform::MailResult result = client.send(servers.smtp, Note, {});
        EXPECT_EQ(bool(result), habit == "thinks") << result.error.toStdString();
        EXPECT_EQ(result.mayHaveArrived, habit == "hangs-at-DATA");
        EXPECT_EQ(servers.mails().size(), habit == "hangs-at-MAIL" ? 0 : 1);
    }
}

TEST(InternetMail, ATextThatIsAttachedNamesItsCharacters) {
    const QTemporaryDir folder;
    QFile report(folder.filePath("report.txt"));
    ASSERT_TRUE(report.open(QFile::WriteOnly) && report.write("Müller") && report.flush());
    platform::Mail mail = Note;
    mail.attachments = {report.fileName()};
    MailServers servers;
    EXPECT_TRUE(InternetMail().send(servers.smtp, mail, {}));
    EXPECT_EQ(servers.mails().value(0)["texts"].toArray(), QJsonArray({"Müller"}));
}

TEST(InternetMail, DoesNotWaitForASilentServerWhenTheProgramEnds) {
    for (const QString command : {"MAIL", "DATA", "QUIT"}) {
        SCOPED_TRACE(command.toStdString());
        MailServers servers({"hangs-at-" + command});
        InternetMail client;
        QTimer::singleShot(1000, [&] { client.giveUp(); });
        QElapsedTimer time;
        time.start();
        const bool isSent = bool(client.send(servers.smtp, Note, {}));
        EXPECT_FALSE(client.send(servers.smtp, Note, {}));
        EXPECT_LT(time.elapsed(), 20'000);  // a server has a minute otherwise
        EXPECT_EQ(servers.mails().size(), isSent || command == "DATA" ? 1 : 0);
    }
}
