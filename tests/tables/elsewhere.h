// Work in a process of its own, for what two programs do to the same files. Tables that are open here
// must be opened again there.
#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <exception>
#include <utility>

#include "tables/storage/table_file.h"

namespace tables {

class Elsewhere {
   public:
    template <class Work>
    explicit Elsewhere(Work&& work) : process_(fork()) {
        if (process_ != 0) return;
        TableFile::forgetOpenFiles();
        int answer = 2;
        try {
            answer = work() ? 0 : 1;
        } catch (const std::exception& error) {
            std::fprintf(stderr, "in the other process: %s\n", error.what());
        }
        _exit(answer);
    }
    Elsewhere(const Elsewhere&) = delete;
    ~Elsewhere() {
        if (process_) answer();
    }

    bool isAtWork() const {
        siginfo_t info = {};
        return waitid(P_PID, id_t(process_), &info, WEXITED | WNOHANG | WNOWAIT) == 0 &&
               info.si_pid == 0;
    }
    // Waits for the end; did the work say yes?
    bool answer() {
        int status = -1;
        waitpid(std::exchange(process_, 0), &status, 0);
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) < 2);
        return WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }

   private:
    pid_t process_;
};

template <class Work>
bool elsewhere(Work&& work) {
    return Elsewhere(std::forward<Work>(work)).answer();
}

}  // namespace tables
