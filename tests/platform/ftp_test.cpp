#include "platform/transfer/ftp.h"

#include "support/files.h"
#include "support/ftp_server.h"

namespace {

using platform::FtpConnection;

TEST(Ftp, IsEncryptedWhereTheServerOffersItAndChecksTheCertificate) {
    const FtpServer server({"tls"});  // takes nothing in the clear
    const QTemporaryDir folder;
    writeFile(server.path("a b#%.txt"), "secret");
    FtpConnection ftp;
    EXPECT_NE(ftp.connect(server.account()), 0);
    EXPECT_TRUE(ftp.errorMessage.contains("certificate")) << qPrintable(ftp.errorMessage);

    ftp.trustedCertificates = server.certificate();
    ASSERT_EQ(ftp.connect(server.account()), 0) << qPrintable(ftp.errorMessage);
    EXPECT_EQ(ftp.list("a b#%.t?t").size(), 1u);
    EXPECT_EQ(ftp.download("a b#%.txt", folder.filePath("a")), 0) << qPrintable(ftp.errorMessage);
    EXPECT_EQ(readFile(folder.filePath("a")), "secret");
}

TEST(Ftp, ASilentServerEndsInAnErrorWhileTimersAreServed) {
    const FtpServer server;
    const QTemporaryDir folder;
    writeFile(server.path("a.exe"), "a");
    FtpConnection ftp;
    ASSERT_EQ(ftp.connect(server.account("silent")), 0);
    ftp.patience = std::chrono::seconds(1);
    bool wasServed = false;
    QTimer::singleShot(0, [&] { wasServed = true; });
    EXPECT_EQ(ftp.download("a.exe", folder.filePath("a")), 28) << qPrintable(ftp.errorMessage);
    EXPECT_TRUE(wasServed);
}

TEST(Ftp, AnEndlessListIsGivenUp) {
    const FtpServer server;
    FtpConnection ftp;
    ASSERT_EQ(ftp.connect(server.account("endless")), 0);
    EXPECT_EQ(ftp.list("upd_*").size(), 0u);
    EXPECT_NE(ftp.errorNumber, 0);
}

TEST(Ftp, ANameNeverBecomesACommandNorAPasswordAMessage) {
    const FtpServer server;
    writeFile(server.path("kept"), "kept");
    FtpConnection ftp;
    ASSERT_EQ(ftp.connect(server.account()), 0);
    EXPECT_NE(ftp.remove("none\r\nDELE kept"), 0);
    EXPECT_NE(ftp.upload(server.path("kept"), "new\r\nDELE kept"), 0);
    EXPECT_EQ(contentOf(server.path("")), (Content{{"kept", "kept"}}));

    EXPECT_NE(ftp.connect({server.host, "ann", "530"}), 0);  // which the refusal quotes
    EXPECT_EQ(ftp.errorMessage, "Access denied: ***");
}

}  // namespace
