#include <fcntl.h>
#include <unistd.h>

#include <QPointer>
#include <QSocketNotifier>
#include <cerrno>
#include <csignal>
#include <system_error>

#include "platform/end_signals.h"

namespace platform {

namespace {

constexpr int EndingSignals[] = {SIGTERM, SIGINT, SIGHUP};

// A signal handler may do next to nothing; it writes a byte into this pipe, and the event loop
// reads it at the other end.
int endPipe[2] = {-1, -1};

void noteEndSignal(int) {
    const int keptError = errno;
    [[maybe_unused]] const auto written = write(endPipe[1], "", 1);
    errno = keptError;
}

void handleEndSignals(void (*handler)(int)) {
    struct sigaction action = {};
    action.sa_handler = handler;
    action.sa_flags = SA_RESTART;
    sigemptyset(&action.sa_mask);
    for (int signal : EndingSignals)
        sigaction(signal, &action, nullptr);
}

// Without a display Qt just calls exit(). That destroys the thread's objects before all static ones,
// so the program is still whole in here.
thread_local struct AtExit {
    QPointer<EndSignals> signalling;
    ~AtExit() {
        if (signalling) emit signalling->cutOff();
    }
} atExit;

}  // namespace

EndSignals::EndSignals(QObject* parent) : QObject(parent) {
    if (pipe2(endPipe, O_CLOEXEC | O_NONBLOCK) != 0)
        throw std::system_error(errno, std::generic_category(), "pipe");
    auto* notifier = new QSocketNotifier(endPipe[0], QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, [this] {
        char bytes[16];
        while (read(endPipe[0], bytes, sizeof bytes) > 0) {
        }
        emit received();
    });
    handleEndSignals(noteEndSignal);
    atExit.signalling = this;
}

EndSignals::~EndSignals() {
    handleEndSignals(SIG_DFL);
    for (int& end : endPipe)
        close(std::exchange(end, -1));
}

}  // namespace platform
