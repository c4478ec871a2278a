// The one FTP client. It uses TLS, with a checked certificate, where the server offers it. While it waits
// for the server, windows are painted, but nothing takes a key or a click except its cancel key.
//
// Paths count from the folder in which the account begins, unless they begin with '/'. Each operation
// answers 0, or a number that stands in `errorNumber` too.
#pragma once

#include <QKeyCombination>
#include <QObject>
#include <chrono>
#include <limits>
#include <optional>
#include <vector>

namespace platform {

struct FtpAccount {
    QString host;  // "ftp.example.com", or with a port behind a colon
    QString user;
    QString password;
};

class FtpConnection : private QObject {
   public:
    FtpConnection();
    ~FtpConnection() override;

    // The program is ending: every connection is cancelled, and has little patience for tidying up.
    static void giveUpAll();

    int connect(const FtpAccount& account);
    void close() { account_.reset(); }

    // The files that match the last part of the path, in which * and ? stand for other characters. Their
    // names and sizes are what the server says. None when it fails.
    struct Entry {
        QString name;
        qint64 size;
    };
    std::vector<Entry> list(const QString& path);
    // It stops, without an error, once the local file has more than `mostBytes`.
    int download(const QString& remote, const QString& local,
                 qint64 mostBytes = std::numeric_limits<qint64>::max());
    int upload(const QString& local, const QString& remote);
    int remove(const QString& remote);

    bool isAscii = false;
    bool isCancelled = false;                  // fails what runs, and all that follows
    std::optional<QKeyCombination> cancelKey;  // sets it, at any time
    std::chrono::seconds patience{60};         // with a server that has gone silent
    QString trustedCertificates;               // a file in the place of the system's

    int errorNumber = 0;
    QString errorMessage;  // never with the password

   protected:
    // As a transfer goes on, with the buffers so far; and with -1 for them when it has ended.
    virtual void progress(qint64 /*bytes*/, int /*buffers*/) {}

   private:
    class Call;
    bool eventFilter(QObject* receiver, QEvent* event) override;
    int fail(int number, QString message);

    std::optional<FtpAccount> account_;
    bool isWaiting_ = false;
    bool isGivenUp_ = false;
};

}  // namespace platform
