// Real mail servers on loopback while it lives; mail_servers.py tells their habits and their user.
#pragma once

#include <gtest/gtest.h>

#include <QJsonDocument>
#include <QJsonObject>
#include <QProcess>
#include <QTemporaryDir>

#include "folders.h"
#include "platform/mail/internet_mail.h"

class MailServers {
   public:
    explicit MailServers(const QStringList& habits = {}) {
        // Debian's own Python is the one that knows Debian's modules.
        process_.start(
            "/usr/bin/python3",
            QStringList{TEST_DATA "/../support/mail_servers.py", folder_.path()} + habits);
        const QByteArrayList ports = nextLine().split(' ');
        EXPECT_EQ(ports.size(), 2) << process_.readAllStandardError().toStdString();
        smtp.port = ports.value(0).toInt();
        pop3.port = ports.value(1).toInt();
    }
    ~MailServers() { end(); }

    QString certificate() const { return folder_.filePath("certificate.pem"); }
    // Ends them, and answers what has arrived.
    QList<QJsonObject> mails() {
        end();
        QList<QJsonObject> all;
        while (process_.canReadLine())
            all += QJsonDocument::fromJson(process_.readLine()).object();
        return all;
    }

    platform::MailServer smtp{"127.0.0.1"}, pop3{"127.0.0.1"};
    const platform::MailLogin ann{"ann", "s3cret pw"};

   private:
    QByteArray nextLine() {
        while (!process_.canReadLine() && process_.waitForReadyRead()) {
        }
        return process_.readLine().trimmed();
    }
    void end() {
        process_.closeWriteChannel();
        process_.waitForFinished();
    }

    QTemporaryDir folder_;
    QProcess process_;
};

// The real mail client while it lives, but at these servers' ports: a profile has no room for them.
class MailOnLoopback : public platform::InternetMail {
   public:
    explicit MailOnLoopback(const MailServers& servers) : servers_(servers) {}
    ~MailOnLoopback() override { platform::setMailClient(before_); }

    platform::MailResult send(const platform::MailServer& server, const platform::Mail& mail,
                              const std::optional<platform::MailLogin>& login) override {
        return InternetMail::send({server.address, servers_.smtp.port}, mail, login);
    }
    platform::MailResult logInToPop3(const platform::MailServer& server,
                                     const platform::MailLogin& login) override {
        return InternetMail::logInToPop3({server.address, servers_.pop3.port}, login);
    }

   private:
    const MailServers& servers_;
    platform::MailClient* const before_ = platform::setMailClient(this);
};
