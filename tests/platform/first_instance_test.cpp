#include "platform/first_instance.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QMainWindow>
#include <QTemporaryDir>
#include <QTest>
#include <QWindow>
#include <csignal>

using platform::FirstInstance;

namespace {

// Several copies of the program, started at the same moment. They run until they are killed.
class Copies {
   public:
    Copies(int count, const QString& profile, QWindow& window) {
        int start[2], answers[2];
        if (pipe(start) != 0 || pipe(answers) != 0) throw std::runtime_error("no pipe");
        for (int copy = 0; copy < count; ++copy) {
            const pid_t process = fork();
            if (process == 0) {
                close(start[1]);
                qputenv("USERPROFILE", profile.toUtf8());
                char byte;
                [[maybe_unused]] ssize_t done = read(start[0], &byte, 1);  // until it is closed
                const char answer = FirstInstance("ZRV06", window) ? '1' : '0';
                done = write(answers[1], &answer, 1);
                for (;;)
                    pause();
            }
            processes_.push_back(process);
        }
        for (int end : {start[0], start[1], answers[1]})
            close(end);
        char answer;
        while (int(said_.size()) < count && read(answers[0], &answer, 1) == 1)
            said_ += answer;
        close(answers[0]);
        std::ranges::sort(said_);
    }
    ~Copies() {
        for (pid_t process : processes_)
            kill(process, SIGKILL);
        for (pid_t process : processes_)
            waitpid(process, nullptr, 0);
    }
    Copies(const Copies&) = delete;

    const std::string& said() const { return said_; }  // "1" is the first copy

   private:
    std::vector<pid_t> processes_;
    std::string said_;
};

class FirstInstanceTest : public testing::Test {
   protected:
    FirstInstanceTest() { main.winId(); }
    QWindow& window() { return *main.windowHandle(); }

    QTemporaryDir profile;
    QMainWindow main;
};

TEST_F(FirstInstanceTest, OneOfManyWinsAndAKilledOneIsForgotten) {
    for (int round = 0; round < 5; ++round)
        EXPECT_EQ(Copies(8, profile.path(), window()).said(), "00000001");
}

TEST_F(FirstInstanceTest, LogonsAreProfileFolders) {
    const QTemporaryDir other;
    const Copies one(1, profile.path(), window()), otherLogon(1, other.path(), window()),
        sameInOtherWords(1, profile.path() + "/./", window());
    EXPECT_EQ(one.said() + otherLogon.said() + sameInOtherWords.said(), "110");
}

TEST_F(FirstInstanceTest, SecondCopyRestoresTheWindowOfTheFirst) {
    qputenv("USERPROFILE", profile.path().toUtf8());
    ASSERT_TRUE(FirstInstance("ZRV06", window()));
    qunsetenv("USERPROFILE");
    for (int again = 0; again < 2; ++again) {
        main.showMaximized();
        main.showMinimized();
        QMainWindow inFront;
        inFront.show();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&inFront));
        ASSERT_TRUE(main.isMinimized());

        EXPECT_EQ(Copies(1, profile.path(), window()).said(), "0");
        EXPECT_TRUE(QTest::qWaitFor([&] { return main.isActiveWindow(); }));
        EXPECT_FALSE(main.isMinimized());
        EXPECT_TRUE(main.isMaximized());
    }
}

}  // namespace
