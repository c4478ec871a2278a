// A real FTP server on loopback while it lives; ftp_server.py tells its habits.
#pragma once

#include <gtest/gtest.h>

#include <QDir>
#include <QKeyEvent>
#include <QProcess>
#include <QTemporaryDir>
#include <QTimer>
#include <QWidget>

#include "folders.h"
#include "platform/transfer/ftp.h"

class FtpServer {
   public:
    explicit FtpServer(const QStringList& options = {}) {
        for (const char* served : {"users/upload", "www/zrv_updates"})
            QDir().mkpath(path(served));
        // Debian's own Python is the one that knows Debian's modules.
        process_.start(
            "/usr/bin/python3",
            QStringList{TEST_DATA "/../support/ftp_server.py", folder_.path()} + options);
        while (!process_.canReadLine() && process_.waitForReadyRead(120'000)) {
        }
        EXPECT_TRUE(process_.canReadLine()) << process_.readAllStandardError().toStdString();
        host = "127.0.0.1:" + process_.readLine().trimmed();
    }
    ~FtpServer() {
        process_.closeWriteChannel();
        process_.waitForFinished();
    }

    QString path(const QString& remote) const { return folder_.filePath("files/" + remote); }
    QString certificate() const { return folder_.filePath("certificate.pem"); }
    platform::FtpAccount account(const QString& habit = "ann") const {
        return {host, habit, "s3cret pw"};
    }

    QString host;

   private:
    QTemporaryDir folder_;
    QProcess process_;
};

// Presses a key with X as soon as something holds, while the program waits for a server.
class PressesXWhen : QTimer {
   public:
    PressesXWhen(Qt::KeyboardModifier with, const std::function<bool()>& holds) {
        callOnTimeout([=, this] {
            if (!holds()) return;
            stop();
            QWidget anywhere;
            QKeyEvent key(QEvent::KeyPress, Qt::Key_X, with);
            QCoreApplication::sendEvent(&anywhere, &key);
        });
        start(5);
    }
};
