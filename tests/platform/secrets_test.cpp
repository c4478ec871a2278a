#include "platform/secrets.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(Secrets, ComeBackUnderTheirKeyAlone) {
    for (const QString& text : {QString("a"), QString("fifteen letters"), QString(15, u'€')}) {
        const QString stored = encrypted(text, "key");
        EXPECT_EQ(decrypted(stored, "key"), text);
        EXPECT_EQ(decrypted(stored, "kez"), std::nullopt);
        EXPECT_NE(stored, encrypted(text, "key"));
        EXPECT_LE(stored.size(), 254);  // their column in the configuration
    }
    EXPECT_EQ(encrypted("a", "key").size(), encrypted("fifteen letters", "key").size());
}

TEST(Secrets, DamagedOnesGiveNothing) {
    QString changed = encrypted("password", "key");
    changed[50] = changed[50] == 'A' ? 'B' : 'A';
    for (const QString& stored : {changed, changed.left(60), changed.left(15), QString("{s1}")})
        EXPECT_EQ(decrypted(stored, "key"), std::nullopt);
}

TEST(Secrets, AHashKnowsItsPasswordAlone) {
    const QString hash = saltedHash("sesame");
    EXPECT_TRUE(isSaltedHash(hash));
    EXPECT_FALSE(isSaltedHash("sesame"));
    EXPECT_NE(hash, saltedHash("sesame"));
    EXPECT_TRUE(matchesHash("sesame", hash));
    EXPECT_FALSE(matchesHash("Sesame", hash));
    EXPECT_FALSE(matchesHash("", ""));
}
