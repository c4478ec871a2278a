#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

// As a user for whom rights count, while it lives.
struct AnotherUser {
    AnotherUser() { EXPECT_TRUE(geteuid() != 0 || seteuid(65534) == 0); }
    ~AnotherUser() { EXPECT_TRUE(getuid() != 0 || seteuid(0) == 0); }
};
