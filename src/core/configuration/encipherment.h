// Texts under the key of this installation (see platform/secrets.h for what that protects against).
#pragma once

#include <QString>
#include <optional>

namespace core {

// Without its surrounding blanks. Empty stays empty.
QString ENCRYPTIT(const QString& lcEncrypt);

// So many letters without accents have room in a password's field, once they are encrypted.
constexpr int LongestPassword = 143;

// A password is stored as ENCRYPTIT makes it; one that an older release has left is plain, and is read
// as it is. Nothing: it is damaged, or the key is another one.
std::optional<QString> passwordFromStored(const QString& stored);

// --- No screen calls this one; it belongs to the system and stays.

// Empty for anything that ENCRYPTIT has not made under this key.
QString DECRYPTIT(const QString& lcDecrypt);

}  // namespace core
