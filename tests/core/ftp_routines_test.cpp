#include "core/transfer/ftp_routines.h"

#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"
#include "support/ftp_server.h"

namespace {

using core::Button;

struct FtpRoutines : testing::Test {
    FtpRoutines() {
        QDir().mkpath(local);
        writeFile(file, "1234");
        for (const char* name : {"a.txt", "b.txt", "c.exe"})
            writeFile(server.path("users/upload/") + name, QByteArray(name).repeated(300));
    }
    bool download(const char* habit, const char* pattern) {
        return core::FTP_DOWNLOAD(server.account(habit), remote, pattern, local);
    }

    NewUser user;
    Answers answers;
    const FtpServer server;
    const QString remote = "/users/upload/", local = user.path("here"), file = user.path("file");
};

TEST_F(FtpRoutines, AConnectionIsTriedAsOftenAsTheUserWants) {
    const platform::FtpAccount wrong{server.host, "ann", "wrong"};
    answers.expect("TRY TO CONNECT AGAIN?", Button::Yes);
    answers.expect("TRY TO CONNECT AGAIN?", Button::No);
    answers.expect("UNABLE TO SEND FILE TO FTP SITE!");
    EXPECT_TRUE(core::FTP_UPLOAD(wrong, file, remote + "a.txt"));
    EXPECT_EQ(answers.messages[0].text, "Unable to connect to FTP site " + server.host +
                                            ".\n\nError#:  67\n\nError Message:  Access denied: "
                                            "530\n\nWould you like to try to connect again?");
    EXPECT_TRUE(QFile::exists(server.path("users/upload/a.txt")));
}

TEST_F(FtpRoutines, AnUploadIsGivenUpAfterTenTries) {
    answers.expect("TRY TO TRANSFER AGAIN?");
    EXPECT_TRUE(core::FTP_UPLOAD(server.account("guest"), file, remote + "new"));
    EXPECT_EQ(answers.texts.filter(" PREPARING TO TRANSFER FILE ").size(), 1 + 10);
    EXPECT_EQ(answers.standingNotice, "");
}

TEST_F(FtpRoutines, AnUploadOfAnotherSizeHasFailedUnlessItIsText) {
    const QString growing = "/proc/self/status";  // says that it is empty
    answers.expect("FILE SIZE DOES NOT MATCH BYTES TRANSFERRED!");
    EXPECT_TRUE(core::FTP_UPLOAD(server.account(), growing, remote + "new"));
    EXPECT_FALSE(QFile::exists(server.path("users/upload/new")));
    EXPECT_FALSE(core::FTP_UPLOAD(server.account(), growing, remote + "new",
                                  {.llQuietMode = true, .lcFTPBinary = "A"}));
}

TEST_F(FtpRoutines, TheEndOfTheProgramCancelsAnUploadAndLeavesNoPart) {
    const QString arrived = server.path("users/upload/new");
    QFile::resize(file, 100'000'000);  // more than the system takes in at once
    QWidget window;
    window.show();
    QTimer watch;
    watch.callOnTimeout([&] {
        if (QFileInfo(arrived).size() == 0) return;
        watch.stop();
        EXPECT_FALSE(window.close());
        platform::FtpConnection::giveUpAll();
        EXPECT_TRUE(window.close());
    });
    watch.start(5);
    answers.expect("TRANSFER ABORTED!");
    EXPECT_TRUE(core::FTP_UPLOAD(server.account("slow"), file, remote + "new"));
    EXPECT_FALSE(QFile::exists(arrived));
}

TEST_F(FtpRoutines, OfSeveralUploadsOnlyTheLastIsConfirmed) {
    EXPECT_FALSE(core::FTP_UPLOAD(server.account(), file, remote + "1", {true, 1, 2}));
    EXPECT_EQ(answers.texts.back(), "1 OF 2 files successfully transferred!");
    answers.expect("FILE SUCCESSFULLY TRANSFERRED!");
    EXPECT_FALSE(core::FTP_UPLOAD(server.account(), file, remote + "2", {true, 2, 2}));
    EXPECT_EQ(answers.texts.back(), "2 OF 2 files were SUCCESSFULLY transferred!");
}

TEST_F(FtpRoutines, ADownloadFetchesWhatMatchesUnderPlainNames) {
    EXPECT_FALSE(download("ann", "*.txt"));
    EXPECT_EQ(answers.texts.back(), "2 files successfully downloaded!");
    EXPECT_FALSE(download("ann", "c.exe"));
    EXPECT_EQ(answers.texts.back(), "The file c.exe ( 1,500 bytes ) was SUCCESSFULLY transferred!");
    answers.expect("NO FILES FOUND TO DOWNLOAD!");
    EXPECT_TRUE(download("ann", "*.zip"));

    answers.expect("FILES NOT DOWNLOADED!");
    EXPECT_TRUE(download("hostile", "*.txt"));
    EXPECT_TRUE(answers.texts.back().endsWith("../up.txt\n..\\up.txt\nc:x.txt\nNUL.txt"));
    EXPECT_EQ(contentOf(local), contentOf(server.path("users/upload")));
}

TEST_F(FtpRoutines, ABrokenDownloadLeavesTheOlderFile) {
    writeFile(local + "/c.exe", "older");
    answers.expect("TRY TO TRANSFER AGAIN?", Button::Yes);
    answers.expect("TRY TO TRANSFER AGAIN?", Button::No);
    EXPECT_TRUE(download("breaks", "c.exe"));
    for (const char* habit : {"says-more", "says-less"}) {
        answers.expect("FILE SIZE DOES NOT MATCH BYTES TRANSFERRED!");
        EXPECT_TRUE(download(habit, "c.exe"));
    }
    EXPECT_EQ(contentOf(local), (Content{{"c.exe", "older"}}));

    // The key serves later files too.
    const PressesXWhen key(Qt::ControlModifier, [&] { return contentOf(local).size() == 4; });
    answers.expect("TRANSFER ABORTED!");
    EXPECT_TRUE(download("silent", "*"));
    EXPECT_EQ(contentOf(local).size(), 3u);
    EXPECT_EQ(readFile(local + "/c.exe"), "older");
}

TEST_F(FtpRoutines, FilesAreListedAndDeleted) {
    EXPECT_EQ(core::FTP_FILE_DATE(server.account(), remote, "*.txt"), "a.txt");
    answers.expect("TRY TO DELETE AGAIN?", Button::No);
    EXPECT_TRUE(core::FTP_DELETE(server.account("guest"), remote, "*.txt"));
    EXPECT_FALSE(core::FTP_DELETE(server.account(), remote, "*.txt"));
    EXPECT_EQ(answers.texts.back(), "2 files SUCCESSFULLY deleted!");
    EXPECT_EQ(contentOf(server.path("users/upload")).size(), 1u);
    answers.expect("NO FILES TO DELETE!");
    EXPECT_TRUE(core::FTP_DELETE(server.account(), remote, "*.txt"));
    EXPECT_EQ(core::FTP_FILE_DATE(server.account(), remote, "*.txt"), std::nullopt);
}

}  // namespace
