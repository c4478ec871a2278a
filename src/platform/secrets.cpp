#include "platform/secrets.h"

#include <sodium.h>

#include <array>
#include <new>
#include <stdexcept>

namespace platform {

namespace {

const QString SchemeMark = "{s1}";
constexpr std::size_t PadTo = 16;
constexpr qsizetype NonceBytes = crypto_secretbox_NONCEBYTES, SealBytes = crypto_secretbox_MACBYTES;

void prepareSodium() {
    if (sodium_init() < 0) throw std::runtime_error("The system has no random numbers to give.");
}

unsigned char* bytesOf(QByteArray& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }
std::size_t sizeOf(const QByteArray& bytes) { return std::size_t(bytes.size()); }

// The setting may be of any length; the cipher's key is not.
std::array<unsigned char, crypto_secretbox_KEYBYTES> cipherKey(const QString& setting) {
    QByteArray text = setting.toUtf8();
    std::array<unsigned char, crypto_secretbox_KEYBYTES> key;
    crypto_generichash(key.data(), key.size(), bytesOf(text), sizeOf(text), nullptr, 0);
    return key;
}

}  // namespace

QString encrypted(const QString& text, const QString& key) {
    if (text.isEmpty()) return {};
    prepareSodium();
    QByteArray plain = text.toUtf8();
    const std::size_t length = sizeOf(plain);
    std::size_t padded = 0;
    plain.resize(qsizetype(length + PadTo));
    sodium_pad(&padded, bytesOf(plain), length, PadTo, sizeOf(plain));

    QByteArray box(NonceBytes + SealBytes + qsizetype(padded), '\0');
    randombytes_buf(box.data(), NonceBytes);
    crypto_secretbox_easy(bytesOf(box) + NonceBytes, bytesOf(plain), padded, bytesOf(box),
                          cipherKey(key).data());
    return SchemeMark + QString::fromLatin1(box.toBase64());
}

std::optional<QString> decrypted(const QString& stored, const QString& key) {
    if (!isEncrypted(stored)) return stored;
    prepareSodium();
    QByteArray box = QByteArray::fromBase64(stored.mid(SchemeMark.size()).toLatin1());
    if (box.size() <= NonceBytes + SealBytes) return {};
    QByteArray plain(box.size() - NonceBytes - SealBytes, '\0');
    std::size_t length = 0;
    if (crypto_secretbox_open_easy(bytesOf(plain), bytesOf(box) + NonceBytes,
                                   sizeOf(box) - NonceBytes, bytesOf(box),
                                   cipherKey(key).data()) != 0 ||
        sodium_unpad(&length, bytesOf(plain), sizeOf(plain), PadTo) != 0)
        return {};
    return QString::fromUtf8(plain.constData(), qsizetype(length));
}

bool isEncrypted(const QString& stored) { return stored.startsWith(SchemeMark); }

QString saltedHash(const QString& password) {
    prepareSodium();
    const QByteArray text = password.toUtf8();
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, text.constData(), sizeOf(text), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        throw std::bad_alloc();
    return QString::fromLatin1(hash);
}

bool matchesHash(const QString& password, const QString& hash) {
    prepareSodium();
    const QByteArray text = password.toUtf8();
    // The library takes it for an array of its full length.
    const QByteArray stored = hash.toLatin1().leftJustified(crypto_pwhash_STRBYTES, '\0');
    return crypto_pwhash_str_verify(stored.constData(), text.constData(), sizeOf(text)) == 0;
}

bool isSaltedHash(const QString& stored) { return stored.startsWith(crypto_pwhash_STRPREFIX); }

}  // namespace platform
