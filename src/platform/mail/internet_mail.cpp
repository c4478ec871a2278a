#include "platform/mail/internet_mail.h"

#include <QDir>
#include <QEventLoop>
#include <QFile>
#include <QFileInfo>
#include <QMimeDatabase>
#include <QStringDecoder>
#include <QThread>
#include <QTimer>
#include <QUrl>
#include <cstring>
#include <list>
#include <memory>

#include "platform/late_curl.h"
#include "platform/mail/mail_head.h"

namespace platform {

namespace {

class CurlLines {
   public:
    explicit CurlLines(const QByteArrayList& lines) {
        for (const QByteArray& line : lines)
            list_ = curl_slist_append(list_, line.constData());
    }
    CurlLines(const CurlLines&) = delete;
    ~CurlLines() { curl_slist_free_all(list_); }

    curl_slist* get() const { return list_; }
    curl_slist* release() { return std::exchange(list_, nullptr); }

   private:
    curl_slist* list_ = nullptr;
};

// One connection. Each attempt has its own, so that no password sticks to the next one.
class Exchange {
   public:
    Exchange(const InternetMail& client, const QString& trustedCertificates,
             const std::atomic<bool>& hasGivenUp)
        : patience_(client.patience),
          patienceOnceSent_(client.patienceOnceSent),
          hasGivenUp_(hasGivenUp) {
        [[maybe_unused]] static const CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
        curl_ = curl_easy_init();
        if (!curl_) throw std::bad_alloc();
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_CONNECTTIMEOUT, 15L);
        // How long a silence may last is our own business: isToStop().
        set(CURLOPT_SERVER_RESPONSE_TIMEOUT,
            long(std::max(patience_, patienceOnceSent_).count()) * 2);
        set(CURLOPT_PROXY, "");  // those of the environment are for the web
        set(CURLOPT_USE_SSL, long(CURLUSESSL_TRY));
        set(CURLOPT_SSL_OPTIONS, long(CURLSSLOPT_NATIVE_CA));
        if (!trustedCertificates.isEmpty())
            set(CURLOPT_CAINFO, QFile::encodeName(trustedCertificates).constData());
        set(CURLOPT_ERRORBUFFER, error_);
        set(CURLOPT_HEADERFUNCTION, &Exchange::hear);
        set(CURLOPT_HEADERDATA, this);
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &Exchange::isToStop);
        set(CURLOPT_XFERINFODATA, this);
        set(CURLOPT_FORBID_REUSE, 1L);  // so that the farewell can be given up, too
        set(CURLOPT_QUICK_EXIT, 1L);    // and the search for the server's name
    }
    Exchange(const Exchange&) = delete;
    ~Exchange() {
        curl_easy_cleanup(curl_);
        curl_mime_free(body_);
    }

    template <class Value>
    void set(CURLoption option, Value value) {
        curl_easy_setopt(curl_, option, value);
    }

    // False: that is no name of a server.
    bool aimAt(const MailServer& server, const QString& protocol, int encryptedPort) {
        QUrl url;
        url.setScheme(server.port == encryptedPort ? protocol + 's' : protocol);
        url.setHost(server.address);
        if (server.port != 0) url.setPort(server.port);
        set(CURLOPT_URL, url.toEncoded().constData());
        return url.isValid() && !url.host().isEmpty();
    }

    void logIn(const MailLogin& login) {
        login_ = login;
        if (!login.user.isEmpty()) set(CURLOPT_USERNAME, login.user.toUtf8().constData());
        if (!login.password.isEmpty()) set(CURLOPT_PASSWORD, login.password.toUtf8().constData());
    }

    curl_mimepart* addPart(const QByteArray& content, const QByteArray& type) {
        if (!body_) body_ = curl_mime_init(curl_);
        curl_mimepart* part = curl_mime_addpart(body_);
        contents_.push_back({content, 0, this});
        const curl_off_t size =
            content.isEmpty() ? -1 : content.size();  // it asks for nothing of 0
        curl_mime_data_cb(part, size, &Exchange::handOver, nullptr, nullptr, &contents_.back());
        curl_mime_type(part, type.constData());
        return part;
    }

    // In a thread of its own, so that this one goes on drawing.
    MailResult run() {
        if (hasGivenUp_) return {false, reason(CURLE_ABORTED_BY_CALLBACK)};
        if (body_) set(CURLOPT_MIMEPOST, body_);
        CURLcode code = CURLE_OK;
        const std::unique_ptr<QThread> thread(
            QThread::create([&] { code = curl_easy_perform(curl_); }));
        QEventLoop loop;
        QTimer ticks;
        const Waiting goesOn = beginWaiting();
        QObject::connect(thread.get(), &QThread::finished, &loop, &QEventLoop::quit);
        QObject::connect(&ticks, &QTimer::timeout, &loop, [&] {
            if (!goesOn()) isCancelled_ = true;
        });
        ticks.start(100);
        lastSign_ = Clock::now();
        thread->start();
        loop.exec(QEventLoop::ExcludeUserInputEvents);
        thread->wait();
        if (code == CURLE_OK || isAccepted_) return {true};
        if (isTooSilent_) code = CURLE_OPERATION_TIMEDOUT;
        const QString why = isCancelled_ ? QString("It was cancelled.") : reason(code);
        if (!isOut_ || !refusal_.isEmpty()) return {false, why, false, isCancelled_};
        return {false, "The mail server has received the email, but did not confirm it.\n" + why,
                true, isCancelled_};
    }

   private:
    using Clock = std::chrono::steady_clock;
    struct Content {
        QByteArray bytes;
        qsizetype given = 0;
        Exchange* exchange = nullptr;
    };

    // These run in the thread. libcurl asks the first one at least once in a second.
    static int isToStop(Exchange* exchange, curl_off_t, curl_off_t received, curl_off_t,
                        curl_off_t sent) {
        return exchange->hasGivenUp_ || exchange->isCancelled_ ||
               exchange->isSilentTooLong(received + sent);
    }
    bool isSilentTooLong(curl_off_t moved) {
        constexpr std::chrono::seconds ForFarewell{5};
        const auto now = Clock::now();
        if (std::exchange(moved_, moved) != moved) lastSign_ = now;
        const auto limit = isAccepted_ ? ForFarewell : isOut_ ? patienceOnceSent_ : patience_;
        return isTooSilent_ = now - lastSign_ > limit;
    }

    static std::size_t handOver(char* buffer, std::size_t size, std::size_t count, void* given) {
        auto& [bytes, at, exchange] = *static_cast<Content*>(given);
        const qsizetype more = std::min(bytes.size() - at, qsizetype(size * count));
        std::memcpy(buffer, bytes.constData() + at, std::size_t(more));
        at += more;
        if (at == bytes.size() && given == &exchange->contents_.back()) exchange->isOut_ = true;
        return std::size_t(more);
    }

    // libcurl's own texts are bare: "RCPT failed: 550".
    static std::size_t hear(char* bytes, std::size_t, std::size_t count, Exchange* exchange) {
        const QByteArray line = QByteArray(bytes, qsizetype(count)).trimmed();
        QByteArray& refusal = exchange->refusal_;
        const bool refuses =
            line.startsWith('4') || line.startsWith('5') || line.startsWith("-ERR");
        if (refuses && refusal.isEmpty()) refusal = line.left(300);
        if (line.startsWith("25")) {  // it went on after all
            refusal.clear();
            exchange->isAccepted_ = exchange->isOut_;
        }
        exchange->lastSign_ = Clock::now();
        return count;
    }

    QString reason(CURLcode code) const {
        QString ours = QString::fromUtf8(*error_ ? error_ : curl_easy_strerror(code)).trimmed();
        if (code == CURLE_PEER_FAILED_VERIFICATION)
            ours.prepend("The mail server's certificate cannot be trusted.  ");
        QString theirs = QString::fromUtf8(refusal_);
        for (const QString& secret : {login_.password, login_.user})
            if (code == CURLE_LOGIN_DENIED && !secret.isEmpty()) theirs.replace(secret, "***");
        return theirs.isEmpty() ? ours : ours + '\n' + theirs;
    }

    const std::chrono::seconds patience_, patienceOnceSent_;
    const std::atomic<bool>& hasGivenUp_;
    std::atomic<bool> isCancelled_ = false;
    CURL* curl_ = nullptr;
    curl_mime* body_ = nullptr;
    std::list<Content> contents_;
    bool isOut_ = false;       // the server has, or is getting, the last of it
    bool isAccepted_ = false;  // and has said so
    Clock::time_point lastSign_;
    curl_off_t moved_ = 0;
    bool isTooSilent_ = false;
    MailLogin login_;
    char error_[CURL_ERROR_SIZE] = {};
    QByteArray refusal_;
};

MailResult noServer(const MailServer& server) {
    return {false, '"' + server.address + "\" is not the name of a mail server."};
}

void addText(Exchange& exchange, QString text) {
    text.replace("\r\n", "\n").replace('\n', "\r\n");
    curl_mime_encoder(exchange.addPart(text.toUtf8(), "text/plain; charset=UTF-8"),
                      "quoted-printable");
}

bool isInUtf8(const QByteArray& text) {
    QStringDecoder decoder(QStringDecoder::Utf8);
    const QString read = decoder(text);
    return !decoder.hasError();
}

// False: it cannot be read.
bool attach(Exchange& exchange, const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) return false;
    const QByteArray content = file.readAll();
    if (file.error() != QFile::NoError) return false;

    const QString name = QFileInfo(path).fileName();
    const QMimeType type = QMimeDatabase().mimeTypeForFile(name, QMimeDatabase::MatchExtension);
    // Without it, some programs read a report's text as that of their own country.
    const bool isUtf8 = type.name() == "text/plain" && isInUtf8(content);
    curl_mimepart* part =
        exchange.addPart(content, type.name().toLatin1() + (isUtf8 ? "; charset=UTF-8" : ""));
    curl_mime_encoder(part, "base64");
    const QByteArray escaped = QUrl::toPercentEncoding(name, " ,&'()+!#$=@[]");
    const QByteArray called = escaped == name.toUtf8()
                                  ? "filename=\"" + escaped + '"'
                                  : "filename*=UTF-8''" + QUrl::toPercentEncoding(name);
    curl_mime_headers(part, CurlLines({"Content-Disposition: attachment; " + called}).release(), 1);
    return true;
}

QByteArray inBrackets(const QString& address) { return '<' + bareAddress(address).toUtf8() + '>'; }

}  // namespace

MailResult InternetMail::send(const MailServer& server, const Mail& mail,
                              const std::optional<MailLogin>& login) {
    QByteArrayList addresses;
    for (const QString& address : mail.to + mail.cc + mail.bcc)
        addresses += inBrackets(address);
    // Without one libcurl would ask the server for its help, and call that a success.
    if (addresses.isEmpty()) return {false, "There is no valid email address to send to."};
    const CurlLines recipients(addresses), head(headOf(mail));

    Exchange exchange(*this, trustedCertificates_, hasGivenUp_);
    if (!exchange.aimAt(server, "smtp", 465)) return noServer(server);
    if (login) exchange.logIn(*login);
    exchange.set(CURLOPT_MAIL_FROM, inBrackets(mail.senderAddress).constData());
    exchange.set(CURLOPT_MAIL_RCPT, recipients.get());
    exchange.set(CURLOPT_HTTPHEADER, head.get());
    addText(exchange, mail.text);
    for (const QString& path : mail.attachments)
        if (!attach(exchange, path))
            return {false, "The attachment could not be read:  " + QDir::toNativeSeparators(path)};
    return exchange.run();
}

MailResult InternetMail::logInToPop3(const MailServer& server, const MailLogin& login) {
    // Without one libcurl would not log in at all.
    if (login.user.isEmpty()) return {false, "There is no user name to log in with."};
    Exchange exchange(*this, trustedCertificates_, hasGivenUp_);
    if (!exchange.aimAt(server, "pop3", 995)) return noServer(server);
    exchange.logIn(login);
    exchange.set(CURLOPT_CUSTOMREQUEST, "NOOP");
    exchange.set(CURLOPT_NOBODY, 1L);
    return exchange.run();
}

}  // namespace platform
