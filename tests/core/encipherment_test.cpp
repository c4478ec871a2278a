#include "core/configuration/encipherment.h"

#include <QFile>

#include "core/configuration/installation.h"
#include "support/client.h"

using core::DECRYPTIT;
using core::ENCRYPTIT;

TEST(Encipherment, GivesBackTheTrimmedText) {
    const NewUser user;
    EXPECT_EQ(DECRYPTIT(ENCRYPTIT("  Grüße  ")), "Grüße");
    EXPECT_EQ(ENCRYPTIT("  "), "");
    EXPECT_EQ(DECRYPTIT(""), "");
    EXPECT_EQ(DECRYPTIT("never enciphered"), "");
}

TEST(Encipherment, HoldsForEveryUserUntilOneSetsHisOwnKey) {
    const QString stored = (NewUser(), ENCRYPTIT("s3cret"));
    const NewUser another;
    EXPECT_EQ(core::installationSetting("Secrets/Key").size(), 16);
    EXPECT_EQ(core::passwordFromStored(stored), "s3cret");

    QFile own(core::settings().gcSysFiles + "ZRV_SETTINGS.INI");
    ASSERT_TRUE(own.open(QFile::WriteOnly));
    own.write("[Secrets]\r\nKey=our own, and long\r\n");
    own.close();
    EXPECT_EQ(core::installationSetting("Secrets/Key"), "our own, and long");
    EXPECT_EQ(core::passwordFromStored(stored), std::nullopt);
    EXPECT_EQ(DECRYPTIT(ENCRYPTIT("s3cret")), "s3cret");
}
