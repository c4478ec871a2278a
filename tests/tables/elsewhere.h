// Work in a process of its own, for what two programs do to the same files.
#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <exception>

namespace tables {

// Runs `work` in a process of its own and answers whether it said yes.
template <class Work>
bool elsewhere(Work&& work) {
    const pid_t child = fork();
    if (child == 0) {
        int answer = 2;
        try {
            answer = work() ? 0 : 1;
        } catch (const std::exception& error) {
            std::fprintf(stderr, "in the other process: %s\n", error.what());
        }
        _exit(answer);
    }
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) < 2);
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

}  // namespace tables
