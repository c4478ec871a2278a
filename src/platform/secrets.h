// Texts that must not be read by whoever looks into a table, a backup or a mailed copy of it. That is
// all that the key protects against: it is a setting of the installation, so that settings go on
// working when they are copied to another user or computer.
#pragma once

#include <QString>
#include <optional>

namespace platform {

// "{s1}" and base64 of a random nonce and the sealed text, which is padded so that its length doesn't
// show: 80 characters for up to 15 bytes. The mark leaves room for other schemes. Empty stays empty.
QString encrypted(const QString& text, const QString& key);
// A text without the mark is plain, as older releases have stored it, and is answered as it is.
// Nothing: it is damaged, or was encrypted under another key.
std::optional<QString> decrypted(const QString& stored, const QString& key);
bool isEncrypted(const QString& stored);

// For passwords that are only checked, never read back. About 100 characters, others each time; both
// take a tenth of a second, on purpose.
QString saltedHash(const QString& password);
bool matchesHash(const QString& password, const QString& hash);
bool isSaltedHash(const QString& stored);

}  // namespace platform
