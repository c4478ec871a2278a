#pragma once

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <QtGlobal>
#include <csignal>

// No file grows beyond this size while it lives.
class FullDisk {
   public:
    explicit FullDisk(qint64 bytes) : handler_(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit limit = {rlim_t(bytes), before_.rlim_max};
        EXPECT_EQ(setrlimit(RLIMIT_FSIZE, &limit), 0);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before_);
        std::signal(SIGXFSZ, handler_);
    }

   private:
    void (*const handler_)(int);
    rlimit before_;
};
