#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <QFile>
#include <climits>
#include <csignal>
#include <string_view>

#include "platform/crash_note.h"

namespace platform {

namespace {

constexpr std::pair<int, std::string_view> Kinds[] = {{SIGSEGV, "Segmentation fault\n"},
                                                      {SIGBUS, "Bus error\n"},
                                                      {SIGILL, "Illegal instruction\n"},
                                                      {SIGFPE, "Arithmetic error\n"},
                                                      {SIGABRT, "Aborted\n"}};
char notePath[PATH_MAX];
char spareStack[1 << 16];  // the crash may be that the stack is full

// Nothing in here takes memory from the heap, which may be what is broken.
void writeNote(int signal) {
    const int note = open(notePath, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0666);
    for (const auto& [known, kind] : Kinds) {
        if (known != signal || write(note, kind.data(), kind.size()) < 0) continue;
        constexpr int Own = 2;  // this function, and the system's call of it
        void* calls[32];
        backtrace_symbols_fd(calls + Own, backtrace(calls, std::size(calls)) - Own, note);
    }
    raise(signal);
}

}  // namespace

void noteCrashesIn(const QString& file) {
    qstrncpy(notePath, QFile::encodeName(file).constData(), sizeof notePath);
    void* first;
    backtrace(&first, 1);  // loads a library when it is first called

    const stack_t stack = {.ss_sp = spareStack, .ss_flags = 0, .ss_size = sizeof spareStack};
    sigaltstack(&stack, nullptr);
    struct sigaction action = {};
    action.sa_handler = writeNote;
    action.sa_flags = int(SA_ONSTACK | SA_RESETHAND);
    sigemptyset(&action.sa_mask);
    for (const auto& [signal, kind] : Kinds)
        sigaction(signal, &action, nullptr);
}

}  // namespace platform
