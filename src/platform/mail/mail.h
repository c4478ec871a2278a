// Mail goes out by SMTP; some providers want a POP3 login before it. The connection is encrypted
// wherever the server offers that, and its certificate is checked then. Nothing of the exchange is kept
// but the reason of a failure, which never holds a user's name or password.
#pragma once

#include <QString>
#include <QStringList>
#include <atomic>
#include <functional>
#include <optional>

namespace platform {

struct MailServer {
    QString address;
    int port = 0;  // 0: the usual one. 465 for SMTP and 995 for POP3 are encrypted from the start.
};

struct MailLogin {
    QString user, password;
};

struct Mail {
    QString senderAddress = {}, senderName = {};
    QStringList to = {}, cc = {}, bcc = {};  // "ann@firm.example" or "Ann <ann@firm.example>"
    QString subject = {}, text = {};
    QStringList attachments = {};  // paths
};

struct MailResult {
    bool isDone = false;
    QString error = {};  // why not, with the server's own words where it has said any
    // It went out whole, but the server's answer never came: who sends it again may send it twice.
    bool mayHaveArrived = false;
    bool isCancelled = false;

    explicit operator bool() const { return isDone; }
};

// Both wait for the server. Windows are drawn meanwhile; keys and clicks wait, too.
class MailClient {
   public:
    virtual ~MailClient() = default;

    // To all its recipients, or to none.
    virtual MailResult send(const MailServer& server, const Mail& mail,
                            const std::optional<MailLogin>& login) = 0;
    // Reads and deletes nothing there.
    virtual MailResult logInToPop3(const MailServer& server, const MailLogin& login) = 0;

    // The program is being ended: what waits for a server fails within a second, and all else at once.
    void giveUp() { hasGivenUp_ = true; }

   protected:
    std::atomic<bool> hasGivenUp_ = false;
};

// Who has windows says how a person waits: what `begin` answers is asked now and then as long as a server
// is waited for, and false gives up.
using Waiting = std::function<bool()>;
void setWaiting(std::function<Waiting()> begin);
Waiting beginWaiting();

MailClient& mailClient();  // the real one, unless a test has put another in its place
MailClient* setMailClient(MailClient* other);  // not owned; answers which it was before

}  // namespace platform
