#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <QCryptographicHash>
#include <QFileInfo>
#include <QSocketNotifier>
#include <QWindow>
#include <cerrno>
#include <cstring>
#include <system_error>
#include <thread>

#include "platform/first_instance.h"
#include "platform/folders.h"

namespace platform {

namespace {

// The name belongs to whoever binds it first, and is free again when his process has ended. It is one
// of Linux's abstract names (a zero byte comes first): no file stays behind.
QByteArray nameFor(const QString& abbreviation) {
    const QString folder = userFolder(), found = QFileInfo(folder).canonicalFilePath();
    const QByteArray logon = (found.isEmpty() ? folder : found).toUtf8();
    return '\0' + abbreviation.toUtf8() + '-' +
           QCryptographicHash::hash(logon, QCryptographicHash::Sha256).toHex();
}

[[noreturn]] void fail(const char* what) {
    throw std::system_error(errno, std::generic_category(), what);
}

class Socket {
   public:
    Socket() : handle_(socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {
        if (handle_ < 0) fail("socket");
    }
    ~Socket() {
        if (handle_ >= 0) close(handle_);
    }
    Socket(const Socket&) = delete;
    int handle() const { return handle_; }
    int keep() { return std::exchange(handle_, -1); }

   private:
    int handle_;
};

// Anybody on this computer can take the name; a copy of ours runs as this user.
bool belongsToThisUser(const Socket& connected) {
    ucred owner = {};
    socklen_t size = sizeof owner;
    if (getsockopt(connected.handle(), SOL_SOCKET, SO_PEERCRED, &owner, &size) != 0)
        fail("getsockopt");
    return owner.uid == geteuid();
}

void bringToFront(QWindow& window) {
    window.setWindowStates(window.windowStates() & ~Qt::WindowMinimized);
    window.raise();
    window.requestActivate();
}

}  // namespace

bool FirstInstance(const QString& lcApplicationAbbrev, QWindow& mainWindow) {
    const QByteArray name = nameFor(lcApplicationAbbrev);
    sockaddr_un address = {};
    address.sun_family = AF_UNIX;
    Q_ASSERT(std::size_t(name.size()) <= sizeof address.sun_path);
    std::memcpy(address.sun_path, name.constData(), std::size_t(name.size()));
    const auto* to = reinterpret_cast<const sockaddr*>(&address);
    const auto length = socklen_t(offsetof(sockaddr_un, sun_path) + std::size_t(name.size()));

    for (;;) {
        Socket own;
        if (bind(own.handle(), to, length) == 0) {
            if (listen(own.handle(), SOMAXCONN) != 0) fail("listen");
            const int listening = own.keep();
            auto* notifier = new QSocketNotifier(listening, QSocketNotifier::Read, &mainWindow);
            QObject::connect(notifier, &QSocketNotifier::activated, &mainWindow,
                             [listening, &mainWindow] {
                                 const int other = accept(listening, nullptr, nullptr);
                                 if (other >= 0) close(other);
                                 bringToFront(mainWindow);
                             });
            return true;
        }
        if (errno != EADDRINUSE) fail("bind");

        // Knocking is enough.
        Socket knocking;
        if (connect(knocking.handle(), to, length) == 0) return !belongsToThisUser(knocking);
        if (errno == EAGAIN) return false;  // others knock, too, and the running copy is busy
        // It has not begun to listen yet, or has just ended.
        if (errno != ECONNREFUSED) fail("connect");
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

}  // namespace platform
