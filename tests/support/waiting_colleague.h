// A colleague at another workstation, with the same client file. What he does is done by another process,
// at the moment that the test chooses.
//
//     WaitingColleague adds([&] { addBook(stem); });  // while no table is open yet
//     FILE_ACCOUNT_ADD_EDIT screen;
//     in(screen, [&] { adds.now(), press("cmdSave"); });
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include "support/processes.h"

class WaitingColleague {
   public:
    explicit WaitingColleague(const std::function<void()>& work) {
        int ends[2];
        if (pipe(ends) != 0) throw std::runtime_error("no pipe");
        process_ = tables::startProcess([&] {
            close(ends[1]);
            char word;
            if (read(ends[0], &word, 1) == 1) work();  // else nobody has called him
        });
        close(ends[0]);
        call_ = ends[1];
    }
    ~WaitingColleague() {
        if (call_ < 0) return;
        close(call_);
        tables::endedWell(process_);
    }
    WaitingColleague(const WaitingColleague&) = delete;

    void now() {  // and comes back when he has done it
        EXPECT_EQ(write(call_, "!", 1), 1);
        close(std::exchange(call_, -1));
        EXPECT_TRUE(tables::endedWell(process_));
    }

   private:
    pid_t process_;
    int call_;
};
