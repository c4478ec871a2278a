#include "platform/transfer/ftp.h"

#include <QCoreApplication>
#include <QEventLoop>
#include <QFile>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QThread>
#include <QTimer>
#include <QUrl>
#include <algorithm>
#include <atomic>
#include <memory>

#include "platform/late_curl.h"

namespace platform {

namespace {

constexpr qint64 LongestList = 4 << 20;

std::vector<FtpConnection*> livingConnections;

// A line break would end one command and begin another.
bool hasControlCharacter(const QString& text) {
    return std::ranges::any_of(text, [](QChar letter) { return letter < ' ' || letter == '\x7F'; });
}

QRegularExpression namesLike(const QString& pattern) {
    QString expression = QRegularExpression::escape(pattern);
    expression.replace("\\*", ".*").replace("\\?", ".");
    return QRegularExpression(QRegularExpression::anchoredPattern(expression),
                              QRegularExpression::DotMatchesEverythingOption);
}

}  // namespace

// One operation. Each logs in for itself, so that none depends on where another has left the server, and
// runs in a thread of its own, so that this one goes on drawing.
class FtpConnection::Call {
   public:
    Call(FtpConnection& connection, const QString& path) : connection_(connection), path_(path) {
        [[maybe_unused]] static const CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
        curl_ = curl_easy_init();
        if (!curl_) throw std::bad_alloc();
        const long patience = long(connection.patience.count());
        set(CURLOPT_CONNECTTIMEOUT, std::min(patience, 15L));
        set(CURLOPT_SERVER_RESPONSE_TIMEOUT, patience);
        set(CURLOPT_LOW_SPEED_TIME, patience);
        for (const CURLoption on :
             {CURLOPT_LOW_SPEED_LIMIT, CURLOPT_NOSIGNAL, CURLOPT_FORBID_REUSE, CURLOPT_QUICK_EXIT})
            set(on, 1L);
        set(CURLOPT_PROXY, "");  // those of the environment are for the web
        set(CURLOPT_USE_SSL, long(CURLUSESSL_TRY));
        set(CURLOPT_FTPSSLAUTH, long(CURLFTPAUTH_TLS));
        set(CURLOPT_SSL_OPTIONS, long(CURLSSLOPT_NATIVE_CA));
        if (!connection.trustedCertificates.isEmpty())
            set(CURLOPT_CAINFO, QFile::encodeName(connection.trustedCertificates).constData());
        set(CURLOPT_TRANSFERTEXT, long(connection.isAscii));
        set(CURLOPT_BUFFERSIZE, 256L << 10);
        set(CURLOPT_ERRORBUFFER, error_);
        set(CURLOPT_NOPROGRESS, 0L);
        answer(CURLOPT_XFERINFOFUNCTION, CURLOPT_XFERINFODATA, &Call::isToStop);
        answer(CURLOPT_WRITEFUNCTION, CURLOPT_WRITEDATA, &Call::receive);
        answer(CURLOPT_READFUNCTION, CURLOPT_READDATA, &Call::send);
        answer(CURLOPT_CHUNK_BGN_FUNCTION, CURLOPT_CHUNK_DATA, &Call::noteEntry);
    }
    Call(const Call&) = delete;
    ~Call() { curl_easy_cleanup(curl_); }

    template <class Value>
    void set(CURLoption option, Value value) {
        curl_easy_setopt(curl_, option, value);
    }

    int run() {
        if (!connection_.account_) return connection_.fail(CURLE_FAILED_INIT, "Not connected");
        if (connection_.isCancelled) return failure(CURLE_ABORTED_BY_CALLBACK);
        if (!aim(*connection_.account_)) return failure(CURLE_URL_MALFORMAT);
        const CURLcode code = perform();
        if (file.isOpen() && file.error() != QFile::NoError)
            return connection_.fail(CURLE_WRITE_ERROR, file.errorString());
        return code == CURLE_OK || bytes_ > mostBytes ? connection_.fail(0, {}) : failure(code);
    }

    int transfer(const QString& local, QIODevice::OpenMode mode) {
        file.setFileName(local);
        if (!file.open(mode | QFile::Unbuffered))
            return connection_.fail(CURLE_FILE_COULDNT_READ_FILE, file.errorString());
        const int result = run();
        tellProgress();
        connection_.progress(bytes_, -1);
        return result;
    }

    QFile file;
    qint64 mostBytes = std::numeric_limits<qint64>::max();
    std::vector<Entry> entries;

   private:
    template <class Function>
    void answer(CURLoption function, CURLoption data, Function* with) {
        set(function, with);
        set(data, this);
    }

    bool aim(const FtpAccount& account) {
        QUrl server;
        server.setScheme("ftp");
        server.setAuthority(account.host);
        set(CURLOPT_URL,
            (server.toEncoded() + '/' + QUrl::toPercentEncoding(path_, "/*")).constData());
        if (!account.user.isEmpty()) {
            set(CURLOPT_USERNAME, account.user.toUtf8().constData());
            set(CURLOPT_PASSWORD, account.password.toUtf8().constData());
        }
        return server.isValid() && !server.host().isEmpty() &&
               !hasControlCharacter(path_ + account.user + account.password);
    }

    CURLcode perform() {
        CURLcode code = CURLE_OK;
        const std::unique_ptr<QThread> thread(
            QThread::create([&] { code = curl_easy_perform(curl_); }));
        const QScopedValueRollback waiting(connection_.isWaiting_, true);
        QEventLoop loop;
        QTimer ticks;
        QObject::connect(thread.get(), &QThread::finished, &loop, &QEventLoop::quit);
        QObject::connect(&ticks, &QTimer::timeout, &loop, [this] {
            tellProgress();
            isStopped_ = connection_.isCancelled;
        });
        ticks.start(50);
        thread->start();
        loop.exec();
        isStopped_ = true;  // it still runs only when the program's loops were told to end
        thread->wait();
        return code;
    }

    void tellProgress() {
        const int buffers = buffers_;
        if (buffers > std::exchange(buffersTold_, buffers)) connection_.progress(bytes_, buffers);
    }

    int failure(CURLcode code) {
        return connection_.fail(code,
                                QString::fromUtf8(*error_ ? error_ : curl_easy_strerror(code)));
    }

    // These run in the thread. libcurl asks the first one at least once in a second.
    static int isToStop(Call* call, curl_off_t, curl_off_t received, curl_off_t, curl_off_t) {
        // A list is kept in memory, and has no file that would grow.
        return call->isStopped_ || (!call->file.isOpen() && received > call->mostBytes);
    }
    static std::size_t receive(char* bytes, std::size_t, std::size_t count, Call* call) {
        if (!call->file.isWritable()) return count;
        if (call->file.write(bytes, qint64(count)) != qint64(count)) return 0;
        call->count(qint64(count));
        return call->bytes_ > call->mostBytes ? 0 : count;
    }
    static std::size_t send(char* bytes, std::size_t size, std::size_t count, Call* call) {
        const qint64 got = call->file.read(bytes, qint64(size * count));
        if (got > 0) call->count(got);
        return got < 0 ? CURL_READFUNC_ABORT : std::size_t(got);
    }
    static long noteEntry(const curl_fileinfo* entry, Call* call, int) {
        if (entry->filetype == CURLFILETYPE_FILE)
            call->entries.push_back({QString::fromUtf8(entry->filename), entry->size});
        return CURL_CHUNK_BGN_FUNC_SKIP;
    }
    void count(qint64 bytes) {
        bytes_ += bytes;
        ++buffers_;
    }

    FtpConnection& connection_;
    const QString path_;
    CURL* curl_ = nullptr;
    char error_[CURL_ERROR_SIZE] = {};
    std::atomic<bool> isStopped_ = false;
    std::atomic<qint64> bytes_ = 0;
    std::atomic<int> buffers_ = 0;
    int buffersTold_ = 0;
};

FtpConnection::FtpConnection() {
    QCoreApplication::instance()->installEventFilter(this);
    livingConnections.push_back(this);
}

FtpConnection::~FtpConnection() { std::erase(livingConnections, this); }

void FtpConnection::giveUpAll() {
    for (FtpConnection* connection : livingConnections) {
        connection->isCancelled = connection->isGivenUp_ = true;
        connection->patience = std::chrono::seconds(3);
    }
}

int FtpConnection::connect(const FtpAccount& account) {
    account_ = account;
    Call call(*this, {});
    call.set(CURLOPT_NOBODY, 1L);
    if (call.run() != 0) close();
    return errorNumber;
}

std::vector<FtpConnection::Entry> FtpConnection::list(const QString& path) {
    const qsizetype name = path.lastIndexOf('/') + 1;
    Call call(*this, path.left(name) + '*');
    call.set(CURLOPT_WILDCARDMATCH, 1L);
    call.mostBytes = LongestList;
    if (call.run() != 0) return {};
    const QRegularExpression wanted = namesLike(path.mid(name));
    std::erase_if(call.entries, [&](const Entry& entry) { return !entry.name.contains(wanted); });
    return call.entries;
}

int FtpConnection::download(const QString& remote, const QString& local, qint64 mostBytes) {
    Call call(*this, remote);
    call.mostBytes = mostBytes;
    return call.transfer(local, QFile::WriteOnly);
}

int FtpConnection::upload(const QString& local, const QString& remote) {
    Call call(*this, remote);
    call.set(CURLOPT_UPLOAD, 1L);
    return call.transfer(local, QFile::ReadOnly);
}

int FtpConnection::remove(const QString& remote) {
    if (hasControlCharacter(remote))
        return fail(CURLE_URL_MALFORMAT, curl_easy_strerror(CURLE_URL_MALFORMAT));
    QByteArray command = "DELE " + remote.toUtf8();
    curl_slist commands{command.data(), nullptr};
    Call call(*this, {});
    call.set(CURLOPT_NOBODY, 1L);
    call.set(CURLOPT_QUOTE, &commands);
    return call.run();
}

int FtpConnection::fail(int number, QString message) {
    if (account_ && !account_->password.isEmpty()) message.replace(account_->password, "***");
    errorMessage = message;
    return errorNumber = number;
}

bool FtpConnection::eventFilter(QObject*, QEvent* event) {
    switch (event->type()) {
        case QEvent::ShortcutOverride:
        case QEvent::KeyPress:
            if (cancelKey == static_cast<QKeyEvent*>(event)->keyCombination()) isCancelled = true;
            if (isWaiting_) event->accept();
            return isWaiting_;
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
            return isWaiting_;
        case QEvent::Close:
            // The program's own closing of its main window counts as spontaneous too.
            if (!isWaiting_ || isGivenUp_ || !event->spontaneous()) return false;
            event->ignore();
            return true;
        default:
            return false;
    }
}

}  // namespace platform
